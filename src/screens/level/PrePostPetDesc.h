// Fills a panel with a pet: its picture, name and level, and how much it has eaten on the way to the next. No menu
// shows it yet.
#pragma once

#include "scene/Image.h"
#include "scene/controls/Label.h"
#include "scene/controls/LayoutGroup.h"
#include "screens/components/PetLevelBar.h"

class PrePostPetDesc {
public:
    static constexpr Layout LAYOUT = {
        .kind = Layout::Row, .gap = 5, .padding = Insets::even(8), .vertical = VAlign::Center};

    PrePostPetDesc(LayoutGroup& panel, const Ref<Juggler>& juggler, const std::string& name, const std::string& level,
                   int progress, int goal, int imageId);
    void updateFill(int progress, int goal, const std::string& level);
    void updateText(const std::string& name, const std::string& level, int progress, int goal);
    void updateImgId(int imageId);

private:
    LayoutGroup& mPanel;
    Ref<Image> mPetImg;
    int mPetImgId = -1;
    Ref<Label> mPetNameLvlLable, mLvlProgLabel;
    Ref<PetLevelBar> mPetLevelBar;
};
