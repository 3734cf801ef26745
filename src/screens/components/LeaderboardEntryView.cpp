/*
 * Lays out one leaderboard entry on a card of fixed size, with all positions counted from the
 * card's corner. init() chooses between two kinds of card: an invitation with a text and a button,
 * or a friend's card put together from score, portrait, position and pet. Children added later lie
 * over earlier ones, so the order within the portrait and the position matters.
 */
#include "screens/components/LeaderboardEntryView.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/graphics/KSImageLoader.h"
#include "framework/utils/KSString.h"
#include "metagame/friends/LeaderboardController.h"
#include "metagame/profile/ProfileMossbud.h"
#include "screens/components/ControlButtonFactory.h"
#include "screens/components/ControlLabelFactory.h"

namespace {

constexpr std::uint32_t SCORE_FONT_COLOR = 0xFCDA25; // of the player's own card
constexpr std::uint32_t INSET_COLOUR = 0x5C3672;

constexpr double LINE_PAD = 4;
constexpr double NAME_Y = 3, SCORE_Y = 31, INVITE_Y = 7;
constexpr Point PORTRAIT = {9, 61};
constexpr double PORTRAIT_SIZE = 72, PIC_OFFSET = 2; // inside its frame
constexpr Rectangle POSITION = {81, 105, 48, 32};
constexpr double POSITION_SIZE = 22;
constexpr Point PET_MIDDLE = {104, 81};
constexpr double PET_SIZE = 42;
// At 149 it lies past the card's own width of 138, in the gap that the row leaves before the next
// card.
constexpr Point DIVIDER = {149, 17}; // between this card and the next
constexpr Rectangle INVITE_BUTTON = {4, 46, 130, 88};

constexpr int CROWNS[] = {Ids::IMG_ALWAYS_LOADED_CROWN_GOLD_ID, Ids::IMG_ALWAYS_LOADED_CROWN_SILVER_ID,
                          Ids::IMG_ALWAYS_LOADED_CROWN_BRONZE_ID};

} // namespace

void LeaderboardEntryView::init()
{
    setWidth(WIDTH);
    setHeight(HEIGHT);
    const Ref<NineSliceImage> background = AssetManager::getScale9Images(Ids::IMG_ALWAYS_LOADED_ROUNDED_RECT_ID);
    background->color = INSET_COLOUR;
    setBackground(background);
    // An invitation gets none of the parts below, nor a divider.
    if (mEntry->isInviteFriendsBtn())
        return addInvitation();
    addScore();
    addPortrait();
    addPosition();
    addPet();
    const Value::List& all = *LeaderboardController::getInstance().getLeaderboardEntries().list();
    // Objects are compared, not their contents, so the entry has to be the very one in the
    // controller's list. The last has no neighbour to be divided from.
    if (all.back().object<LeaderboardEntry>() != mEntry)
        addImage(Ids::IMG_ALWAYS_LOADED_DIVIDER_ID, DIVIDER.x, DIVIDER.y);
}

void LeaderboardEntryView::addImage(int imageId, double x, double y)
{
    addChild(AssetManager::getImageByID(imageId))->setPosition(x, y);
}

Ref<Label> LeaderboardEntryView::addLine(const std::string& text, double y)
{
    // With a pad of 4 on both sides, 130 of the card's 138 remain for the text.
    const Ref<Label> line = addChild(ControlLabelFactory::createBodyLabel(text, HAlign::Center, WIDTH - 2 * LINE_PAD));
    line->setFit(1);
    line->setPosition(LINE_PAD, y);
    return line;
}

void LeaderboardEntryView::addInvitation()
{
    addLine(mEntry->getName(), INVITE_Y);
    const auto button = addChild(ControlButtonFactory::createIconButton(
        std::string(LeaderboardController::INVITE_BTN_ID), Ids::IMG_ALWAYS_LOADED_INVITE_ICON_ID));
    button->setPosition(INVITE_BUTTON.x, INVITE_BUTTON.y);
    button->setWidth(INVITE_BUTTON.width);
    button->setHeight(INVITE_BUTTON.height);
    // The press goes straight to the controller; the card itself has no part in it.
    button->addEventListener(PushButton::TRIGGERED,
                             Listener(&LeaderboardController::getInstance(), &LeaderboardController::onInvitePressed));
}

void LeaderboardEntryView::addScore()
{
    // The player's own card is known by its user id, and both its lines take the highlight colour.
    // Other cards keep the label's default.
    const bool isOwn = mEntry->getUid() == profile().mUid;
    for (const Ref<Label>& line :
         {addLine(mEntry->getName(), NAME_Y), addLine(KSString::format("%n", mEntry->getScore()), SCORE_Y)})
        if (isOwn)
            line->setColor(SCORE_FONT_COLOR);
}

void LeaderboardEntryView::addPortrait()
{
    // Default picture and photo pass through here, so they cover exactly the same square: 72 wide
    // and high, at 11, 63.
    const auto add = [this](const Ref<DisplayObject>& picture) {
        picture->setPosition(PORTRAIT.x + PIC_OFFSET, PORTRAIT.y + PIC_OFFSET);
        picture->setWidth(PORTRAIT_SIZE);
        picture->setHeight(PORTRAIT_SIZE);
        addChild(picture);
    };
    // From bottom to top: frame, default picture, photo if there is one, overlay. The default
    // stays in place beneath the photo, so there is something to see while that loads, and an
    // entry without an address simply keeps it.
    addImage(Ids::IMG_ALWAYS_LOADED_PROFILE_PIC_ID, PORTRAIT.x, PORTRAIT.y);
    add(AssetManager::getImageByID(Ids::IMG_ALWAYS_LOADED_PROFILE_PIC_DEFAULT_ID));
    if (const std::string address = mEntry->getFBImgURL(); !address.empty()) {
        const auto photo = create<KSImageLoader>(address); // covers the other one when it has come
        // Without this a photo that isn't square would not fill the square, and the default
        // picture would show beside it.
        photo->setKeepAspect(false);
        add(photo);
    }
    addImage(Ids::IMG_ALWAYS_LOADED_PROFILE_PIC_OVERLAY_ID, PORTRAIT.x, PORTRAIT.y);
}

// The number and its crown share the room; without one the number stands in the middle.
void LeaderboardEntryView::addPosition()
{
    addImage(Ids::IMG_ALWAYS_LOADED_POSITION_BASE_ID, POSITION.x, POSITION.y);
    const int position = mEntry->getPosition();
    const Ref<Label> number = addChild(ControlLabelFactory::createDefaultLabel(KSString::format("%n", position)));
    TextFormat format = number->format();
    format.size = POSITION_SIZE;
    number->setFormat(format);
    // The width is needed for the gaps below, and has to be that of the new font size.
    number->validate();
    const double middle = POSITION.y + POSITION.height / 2;
    double gap = (POSITION.width - number->width()) / 2;
    // Positions count from 1, so 1 to 3 pick crowns 0 to 2.
    if (position <= static_cast<int>(std::size(CROWNS))) {
        const Ref<Image> crown = addChild(AssetManager::getImageByID(CROWNS[position - 1]));
        // Three equal gaps: before the number, between the two, and after the crown. A number 10
        // wide and a crown 20 wide leave 18 of 48, so each gap is 6, with the number at 87 and the
        // crown at 103. Rounding down leaves any remainder to the gap between them.
        gap = std::floor((POSITION.width - number->width() - crown->width()) / 3);
        crown->setPosition(POSITION.x + POSITION.width - gap - crown->width(), middle - crown->height() / 2);
    }
    number->setPosition(POSITION.x + gap, middle - number->height() / 2);
}

void LeaderboardEntryView::addPet()
{
    const int icon = mEntry->getPetImgId();
    // -1 stands for no pet, and the place stays empty.
    if (icon == -1)
        return;
    const Ref<Image> pet = addChild(AssetManager::getImageByID(icon));
    // The width alone decides the scale, and the height follows. A picture of 84 by 100 becomes 42
    // by 50 and is put at 83, 56, about the fixed middle.
    pet->setScale(PET_SIZE / pet->width());
    pet->setPosition(PET_MIDDLE.x - pet->width() / 2, PET_MIDDLE.y - pet->height() / 2);
}
