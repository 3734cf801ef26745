// Fills a panel with a score and the best one so far.
#pragma once

#include "scene/controls/Label.h"
#include "scene/controls/LayoutGroup.h"

class PrePostScoreComponent {
public:
    // The constructor takes only the padding from this and never sets it on the panel: a panel
    // with another layout would not fit the width of the labels.
    static constexpr Layout LAYOUT = {.kind = Layout::Column,
                                      .gap = 5,
                                      .padding = Insets::sides(10, 12),
                                      .horizontal = HAlign::Center,
                                      .vertical = VAlign::Center};
    static constexpr std::uint32_t HIGHSCORE_COLOR = 0xFFE98C;

    PrePostScoreComponent(LayoutGroup& panel, double width, const std::string& score, const std::string& highscore);
    // Replaces both texts, so a caller passes the unchanged one again.
    void updateText(const std::string& score, const std::string& highscore);

private:
    Ref<Label> mScoreLabel, mHighScoreLabel;
};
