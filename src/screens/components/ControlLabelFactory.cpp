/*
 * Builds the game's text labels. Each public function only picks a font, and for some a size, and
 * leaves the rest to make, which sets the format and, if asked, the wrapping. Alignment, wrap
 * width and colour pass through unchanged, so their defaults are decided in the header. A change
 * in make therefore reaches every kind of label.
 */
#include "screens/components/ControlLabelFactory.h"

#include "configs/FontConstants.h"
#include "framework/assets/AssetManager.h"

namespace {

constexpr double BODY_LEADING = 5; // the outlines of two lines would touch
constexpr double DISCOUNT_SIZE = 21;
constexpr double SPECIAL_OFFER_SIZE = 55;

// Without a size of its own a label gets the common native control size.
Ref<Label> make(const std::string& text, int font, HAlign alignment, double wrap, std::uint32_t color,
                double size = FontConstants::FONT_SIZE_NATIVE_CONTROL)
{
    // Extra leading depends on the font alone, so any label in the body font gets 5 between its
    // lines, whatever its size; the others get 0.
    const auto label = create<Label>(text,
                                     TextFormat{.font = AssetManager::getFontName(font),
                                                .size = size,
                                                .color = color,
                                                .align = alignment,
                                                .leading = font == FontConstants::FONT_BODY_ID ? BODY_LEADING : 0});
    // Any value but -1 turns wrapping on. A wrap of 200 sets both the width and its upper limit to
    // 200, so even a short text gets a label 200 wide and is aligned within that.
    if (wrap != ControlLabelFactory::NO_WRAP) {
        label->setWrap(true);
        label->setWidth(wrap);
        label->setLimits({.maxWidth = wrap});
    }
    return label;
}

} // namespace

Ref<Label> ControlLabelFactory::createHeaderLabel(const std::string& text, HAlign alignment, double wrap,
                                                  std::uint32_t color)
{
    return make(text, FontConstants::FONT_MENU_HEADER_ID, alignment, wrap, color);
}

Ref<Label> ControlLabelFactory::createOutlinedHeaderLabel(const std::string& text, HAlign alignment, double wrap,
                                                          std::uint32_t color)
{
    return make(text, FontConstants::FONT_SCORE_STROKE_ID, alignment, wrap, color);
}

Ref<Label> ControlLabelFactory::createDefaultLabel(const std::string& text, HAlign alignment, double wrap,
                                                   std::uint32_t color)
{
    return make(text, FontConstants::FONT_FLAT_ID, alignment, wrap, color);
}

Ref<Label> ControlLabelFactory::createOutlinedLabel(const std::string& text, HAlign alignment, double wrap,
                                                    std::uint32_t color)
{
    return make(text, FontConstants::FONT_MAIN_ID, alignment, wrap, color);
}

Ref<Label> ControlLabelFactory::createPaperLabel(const std::string& text, HAlign alignment, double wrap,
                                                 std::uint32_t color)
{
    return make(text, FontConstants::FONT_PAPER_ID, alignment, wrap, color);
}

Ref<Label> ControlLabelFactory::createBodyLabel(const std::string& text, HAlign alignment, double wrap,
                                                std::uint32_t color)
{
    return make(text, FontConstants::FONT_BODY_ID, alignment, wrap, color);
}

// Shares the body font and so its leading of 5, but at size 21.
Ref<Label> ControlLabelFactory::createDiscountLabel(const std::string& text, HAlign alignment, double wrap,
                                                    std::uint32_t color)
{
    return make(text, FontConstants::FONT_BODY_ID, alignment, wrap, color, DISCOUNT_SIZE);
}

// Uses the flat font at the common size, not the body font of the smaller kind, so it gets no
// extra leading.
Ref<Label> ControlLabelFactory::createDiscountLabelLarge(const std::string& text, HAlign alignment, double wrap,
                                                         std::uint32_t color)
{
    return make(text, FontConstants::FONT_FLAT_ID, alignment, wrap, color);
}

// The size of 55 is fixed here; callers can't change it through the parameters.
Ref<Label> ControlLabelFactory::createSpecialOfferLabel(const std::string& text, HAlign alignment, double wrap,
                                                        std::uint32_t color)
{
    return make(text, FontConstants::FONT_HEADER_ID, alignment, wrap, color, SPECIAL_OFFER_SIZE);
}
