/*
 * Builds a picture, two labels and a level bar inside a panel that it only refers to, so the panel
 * must outlive it. The constructor creates the labels empty and then fills everything through the
 * same three update methods that serve later changes.
 */
#include "screens/level/PrePostPetDesc.h"

#include "framework/assets/AssetManager.h"
#include "screens/components/ControlLabelFactory.h"

PrePostPetDesc::PrePostPetDesc(LayoutGroup& panel, const Ref<Juggler>& juggler, const std::string& name,
                               const std::string& level, int progress, int goal, int imageId)
    : mPanel(panel)
{
    const auto column =
        panel.addChild(create<LayoutGroup>(Layout{.kind = Layout::Column, .gap = 5, .padding = {.left = 10}}));
    const auto addLabel = [&] {
        return column->addChild(
            ControlLabelFactory::createDefaultLabel("", HAlign::Left, ControlLabelFactory::NO_WRAP, 0xFFFFFF));
    };
    mPetNameLvlLable = addLabel();
    mPetLevelBar = column->addChild(create<PetLevelBar>(juggler));
    mLvlProgLabel = addLabel();
    updateFill(progress, goal, level);
    updateText(name, level, progress, goal);
    updateImgId(imageId);
}

void PrePostPetDesc::updateFill(int progress, int goal, const std::string& level)
{
    // The level is shown twice, here and in the label of updateText, so a new level needs both
    // calls.
    mPetLevelBar->setFillTarget(progress, goal);
    mPetLevelBar->updateLevel(level);
}

void PrePostPetDesc::updateText(const std::string& name, const std::string& level, int progress, int goal)
{
    mPetNameLvlLable->setText(name + " " + level);
    mLvlProgLabel->setText(std::to_string(progress) + " / " + std::to_string(goal));
}

void PrePostPetDesc::updateImgId(int imageId)
{
    constexpr double WIDTH = 120;
    // Stores the new id and compares the old one, so the same picture isn't built again.
    if (std::exchange(mPetImgId, imageId) == imageId)
        return;
    if (mPetImg)
        mPetImg->removeFromParent(true);
    // Index 0 puts the picture before the column, which the constructor added earlier.
    mPetImg = mPanel.addChildAt(AssetManager::getImageByID(imageId), 0);
    // A picture 240 wide gets the scale 0.5.
    mPetImg->setScale(WIDTH / mPetImg->width());
}
