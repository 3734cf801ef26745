/*
 * Turns a piece of text into pixels with Pango and Cairo. draw() lays the text out, measures its
 * ink, paints it in white on a transparent surface and copies that out. Only then can it tell
 * whether the font brought its own colors; if not, and an outline is wanted, it paints the outline
 * beneath the letters and copies again. Each call builds its own context, layout and surface, and
 * shares none of them with another.
 */
#include "scene/DeviceFont.h"

#include <pango/pangocairo.h>

#include <algorithm>
#include <cmath>
#include <memory>

namespace {

constexpr double INK[] = {0x31 / 255.0, 0x16 / 255.0, 0x44 / 255.0}; // of the outlines in the game's own fonts
// Applies to the letters alone: a size of 50 is laid out at 46, while outline and drop stay as
// given.
constexpr double SIZE = 0.92;                                        // device fonts look larger than the game's

// Makes a C function the deleter of a unique_ptr, so each early return frees what was made.
template <auto FREE>
struct Free {
    template <class Type>
    void operator()(Type* object) const
    {
        FREE(object);
    }
};
using Layout = std::unique_ptr<PangoLayout, Free<g_object_unref>>;
using Surface = std::unique_ptr<cairo_surface_t, Free<cairo_surface_destroy>>;
using Canvas = std::unique_ptr<cairo_t, Free<cairo_destroy>>;

Layout layOut(std::string_view text, double size)
{
    const std::unique_ptr<PangoContext, Free<g_object_unref>> context(
        pango_font_map_create_context(pango_cairo_font_map_get_default())); // each thread has its own
    const std::unique_ptr<cairo_font_options_t, Free<cairo_font_options_destroy>> smooth(cairo_font_options_create());
    // Gray smoothing keeps red, green and blue alike in white letters, which hasColors() relies
    // on. Without hinting and rounding, widths and positions keep their fractions.
    cairo_font_options_set_antialias(smooth.get(), CAIRO_ANTIALIAS_GRAY);
    cairo_font_options_set_hint_style(smooth.get(), CAIRO_HINT_STYLE_NONE);
    cairo_font_options_set_hint_metrics(smooth.get(), CAIRO_HINT_METRICS_OFF);
    pango_cairo_context_set_font_options(context.get(), smooth.get());
    pango_context_set_round_glyph_positions(context.get(), false);

    Layout layout(pango_layout_new(context.get()));
    const std::unique_ptr<PangoFontDescription, Free<pango_font_description_free>> font(
        pango_font_description_from_string("Sans Bold"));
    // An absolute size is in pixels, independent of the screen's resolution; Pango counts in units
    // of 1/PANGO_SCALE.
    pango_font_description_set_absolute_size(font.get(), size * PANGO_SCALE);
    pango_layout_set_font_description(layout.get(), font.get());
    pango_layout_set_single_paragraph_mode(layout.get(), true);
    pango_layout_set_text(layout.get(), text.data(), static_cast<int>(text.size()));
    return layout;
}

bool hasColors(const Pixels& pixels)
{
    return std::ranges::any_of(pixels.colors, [](std::uint32_t each) {
        const std::uint32_t red = each & 0xFF, green = each >> 8 & 0xFF, blue = each >> 16 & 0xFF;
        return red != green || green != blue;
    });
}

// Cairo keeps blue in the lowest byte, pictures red.
void copy(cairo_surface_t* surface, Pixels& pixels)
{
    cairo_surface_flush(surface);
    const unsigned char* row = cairo_image_surface_get_data(surface);
    std::uint32_t* to = pixels.colors.data();
    // The stride is in bytes and may be more than the width needs, so each row starts from it.
    for (int y = 0; y < pixels.height; ++y, row += cairo_image_surface_get_stride(surface))
        for (int x = 0; x < pixels.width; ++x) {
            const std::uint32_t color = reinterpret_cast<const std::uint32_t*>(row)[x];
            *to++ = (color & 0xFF00FF00) | (color >> 16 & 0xFF) | (color & 0xFF) << 16;
        }
}

void drawOutline(cairo_t* canvas, PangoLayout* layout, const DeviceFont::Style& style)
{
    cairo_set_operator(canvas, CAIRO_OPERATOR_DEST_OVER); // below the letters
    cairo_set_source_rgb(canvas, INK[0], INK[1], INK[2]);
    // A stroke lies half on either side of the path, so twice the width leaves the full outline
    // outside the letters.
    cairo_set_line_width(canvas, 2 * style.outline);
    cairo_set_line_join(canvas, CAIRO_LINE_JOIN_ROUND);
    // Gathers three copies in one path, for a drop of 4 at 0, 2 and 4. Restoring takes back the
    // shift but not the path.
    for (const double drop : {0.0, style.drop / 2, style.drop}) {
        cairo_save(canvas);
        cairo_translate(canvas, 0, drop);
        pango_cairo_layout_path(canvas, layout);
        cairo_restore(canvas);
    }
    cairo_stroke_preserve(canvas);
    cairo_fill(canvas);
}

} // namespace

std::optional<DeviceFont::Drawn> DeviceFont::draw(std::string_view text, const Style& style)
{
    const Layout layout = layOut(text, style.size * SIZE);
    if (pango_layout_get_unknown_glyphs_count(layout.get()) > 0)
        return {};
    PangoRectangle ink, line;
    pango_layout_get_extents(layout.get(), &ink, &line);
    const double baseline = pango_layout_get_baseline(layout.get());
    const double edge = 1 + style.outline;

    Drawn drawn;
    drawn.left = std::floor(pango_units_to_double(ink.x) - edge);
    // Pango measures from the layout's top, the result from the baseline. With ink at 5, a
    // baseline at 20 and an outline of 2, the edge is 3 and the top is 5 - 20 - 3 = -18.
    drawn.top = std::floor(pango_units_to_double(ink.y) - baseline / PANGO_SCALE - edge);
    drawn.advance = pango_units_to_double(line.width) + style.outline / 2;
    constexpr double MOST = 2048; // whatever somebody calls himself
    // The extra pixel makes up for what floor() shifted the corner. Text beyond the limit is cut
    // off at the right and bottom.
    drawn.pixels.width = static_cast<int>(std::min(MOST, std::ceil(pango_units_to_double(ink.width) + 2 * edge + 1)));
    drawn.pixels.height =
        static_cast<int>(std::min(MOST, std::ceil(pango_units_to_double(ink.height) + 2 * edge + style.drop + 1)));
    drawn.pixels.colors.resize(static_cast<std::size_t>(drawn.pixels.width * drawn.pixels.height));

    const Surface surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, drawn.pixels.width, drawn.pixels.height));
    const Canvas canvas(cairo_create(surface.get()));
    cairo_translate(canvas.get(), -drawn.left, -drawn.top - baseline / PANGO_SCALE);
    cairo_set_source_rgb(canvas.get(), 1, 1, 1);
    pango_cairo_show_layout(canvas.get(), layout.get());
    copy(surface.get(), drawn.pixels);
    // Must come before the outline, whose ink has unequal channels and would pass for color.
    drawn.hasColors = hasColors(drawn.pixels);
    if (style.outline > 0 && !drawn.hasColors) {
        drawOutline(canvas.get(), layout.get(), style);
        copy(surface.get(), drawn.pixels);
    }
    return drawn;
}
