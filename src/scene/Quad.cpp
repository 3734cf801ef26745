/*
 * Fills its rectangle with plain colour, without a picture.
 */
#include "scene/Quad.h"

FIELDS(Quad, DisplayObject, FIELD(color))

void Quad::render(Painter& painter) { painter.drawRectangle(mSize, nullptr, {}, color); }
