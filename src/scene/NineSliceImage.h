// A picture whose corners keep their size while the middle stretches.
#pragma once

#include "scene/Image.h"

class NineSliceImage : public Image {
public:
    // The middle cell in design units of the texture; without one the middle third both ways.
    explicit NineSliceImage(Ref<Texture> texture, const Rectangle& middle = {});

    // Stretches the middle, not the object's scale.
    void setWidth(double width) override;
    void setHeight(double height) override;

protected:
    void render(Painter& painter) override;

private:
    Rectangle mMiddle;
};
