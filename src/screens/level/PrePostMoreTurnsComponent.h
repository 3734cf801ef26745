// Fills a panel with the offer of more turns, and its button. No menu shows it yet.
#pragma once

#include "framework/stack/KSScreenView.h"

class PrePostMoreTurnsComponent {
public:
    static constexpr Layout LAYOUT = {.kind = Layout::Column,
                                      .gap = 10,
                                      .padding = {10, 10, 10, 25},
                                      .horizontal = HAlign::Center,
                                      .vertical = VAlign::Center};

    PrePostMoreTurnsComponent(KSScreenView& view, LayoutGroup& panel); // the view makes the button

    Ref<Label> mDescLabel;
    Ref<DisplayObject> mMoreMovesButton;
};
