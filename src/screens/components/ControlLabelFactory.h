// The game's texts, each kind in its font and colour. With a wrap width the label is that wide and breaks its lines.
#pragma once

#include "scene/controls/Label.h"

namespace ControlLabelFactory {

constexpr double NO_WRAP = -1;
constexpr std::uint32_t INK = 0x311644, WHITE = 0xFFFFFF;

Ref<Label> createHeaderLabel(const std::string& text, HAlign alignment = HAlign::Center, double wrap = NO_WRAP,
                             std::uint32_t color = INK);
Ref<Label> createOutlinedHeaderLabel(const std::string& text, HAlign alignment = HAlign::Center, double wrap = NO_WRAP,
                                     std::uint32_t color = WHITE);
Ref<Label> createDefaultLabel(const std::string& text, HAlign alignment = HAlign::Left, double wrap = NO_WRAP,
                              std::uint32_t color = INK);
Ref<Label> createOutlinedLabel(const std::string& text, HAlign alignment = HAlign::Left, double wrap = NO_WRAP,
                               std::uint32_t color = WHITE);
// Running text: dark on paper, outlined on coloured and dark grounds.
Ref<Label> createPaperLabel(const std::string& text, HAlign alignment = HAlign::Left, double wrap = NO_WRAP,
                            std::uint32_t color = INK);
Ref<Label> createBodyLabel(const std::string& text, HAlign alignment = HAlign::Left, double wrap = NO_WRAP,
                           std::uint32_t color = WHITE);
Ref<Label> createDiscountLabel(const std::string& text, HAlign alignment = HAlign::Left, double wrap = NO_WRAP,
                               std::uint32_t color = WHITE);
Ref<Label> createDiscountLabelLarge(const std::string& text, HAlign alignment = HAlign::Left, double wrap = NO_WRAP,
                                    std::uint32_t color = WHITE);
Ref<Label> createSpecialOfferLabel(const std::string& text, HAlign alignment = HAlign::Left, double wrap = NO_WRAP,
                                   std::uint32_t color = INK);

} // namespace ControlLabelFactory
