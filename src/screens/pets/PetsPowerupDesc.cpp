/*
 * Fills one fixed-size panel with a power, an unlock text or a row of buttons. Icon and labels are
 * made once in init and kept; each show method first takes out whatever is there and then adds
 * what it needs, so the row centres just that. The buttons belong to the caller and are only
 * placed here.
 */
#include "screens/pets/PetsPowerupDesc.h"

#include "framework/assets/AssetManager.h"
#include "screens/components/ControlLabelFactory.h"
#include "screens/dialogs/MBScreenView.h"

namespace {

constexpr double HEIGHT = 150, GAP = 14;
// Icon room, gap and text take 154 + 14 + 300 = 468 of the panel's width.
constexpr double ICON_WIDTH = 124, ICON_HEIGHT = 130, ICON_ROOM = 154, TEXT_WIDTH = 300;

Ref<Label> text(double width, int maxLines)
{
    const Ref<Label> label =
        ControlLabelFactory::createDefaultLabel("", HAlign::Center, width, ControlLabelFactory::WHITE);
    label->setFit(maxLines);
    return label;
}

} // namespace

PetsPowerupDesc::PetsPowerupDesc(double width, Ref<SkeletonClock> clock)
    : LayoutGroup({.kind = Layout::Row, .gap = GAP, .horizontal = HAlign::Center, .vertical = VAlign::Center}),
      mWidth(width), mClock(std::move(clock))
{
}

void PetsPowerupDesc::init()
{
    const Ref<NineSliceImage> background = AssetManager::getScale9Images(Ids::IMG_ALWAYS_LOADED_GENERIC_TAB_ID);
    background->color = MBScreenView::COLOR_INSET;
    setBackground(background);
    setWidth(mWidth);
    setHeight(HEIGHT);

    mPowerupAnim = create<SkeletonAnim>(AnimAtlasConfig::POWER_ICON_ID);
    mPowerupAnim->setSkeletonClock(mClock.get());
    // The animation sits at (62, 65), the middle of the icon's place. The group around it has a
    // fixed size, so its movement doesn't shift the text beside it.
    mPowerupAnim->setPosition(ICON_WIDTH / 2, ICON_HEIGHT / 2);
    mPowerIcon = create<LayoutGroup>();
    mPowerIcon->setWidth(ICON_ROOM);
    mPowerIcon->setHeight(ICON_HEIGHT);
    mPowerIcon->addChild(mPowerupAnim);
    mPowerupDesc = text(TEXT_WIDTH, 2);
    mUnlockDesc = text(mWidth - 2 * GAP, 1);
}

void PetsPowerupDesc::clear()
{
    // Only detaches the children: icon and labels live on in the members, buttons in the view that
    // made them.
    while (numChildren() > 0)
        children().back()->removeFromParent();
}

void PetsPowerupDesc::showPower(std::string_view animTrackId, std::string_view desc)
{
    clear();
    mPowerupDesc->setText(desc);
    if (!animTrackId.empty()) {
        // A track that is already current isn't started again, so renewing the texts doesn't make
        // the icon jump.
        if (mPowerupAnim->getCurrentAnimTrackId() != animTrackId)
            mPowerupAnim->playAnim(animTrackId);
        addChild(mPowerIcon);
    }
    addChild(mPowerupDesc);
}

void PetsPowerupDesc::showUnlockText(std::string_view text)
{
    clear();
    mUnlockDesc->setText(text);
    addChild(mUnlockDesc);
}

void PetsPowerupDesc::showButtons(const std::vector<Ref<DisplayObject>>& buttons)
{
    clear();
    for (const Ref<DisplayObject>& button : buttons)
        addChild(button);
}
