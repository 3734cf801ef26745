/*
 * Puts portraits together from layers of pictures: a base, the face, a frame over its edges and,
 * where there is one, a pet in the corner. addProfileImages chooses between the player and a
 * friend and hands an empty container to the matching method. A method that finds nobody leaves it
 * empty, and that is the sign that no portrait is to be shown. Sizes follow from the frame
 * pictures, less the pads in the header.
 */
#include "screens/map/MapScreenButton.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/graphics/KSImageLoader.h"
#include "framework/services/FacebookUsers.h"
#include "metagame/profile/ProfileMossbud.h"
#include "metagame/progression/PetController.h"
#include "screens/map/MapScreen.h"
#include "screens/map/MapScreenView.h"

namespace {

// The pad is taken off on all four sides: 100 by 80 at (0, 0) with a pad of 6 becomes 88 by 68 at
// (6, 6).
Rectangle padded(const Rectangle& area, double pad)
{
    return {area.x + pad, area.y + pad, area.width - 2 * pad, area.height - 2 * pad};
}

// Stretches the picture to fill the area. Each one is added on top of those before it, so the
// order of the calls is the order of the layers.
void addInto(Container& container, const Ref<DisplayObject>& picture, const Rectangle& area)
{
    picture->setWidth(area.width);
    picture->setHeight(area.height);
    container.addChild(picture)->setPosition(area.x, area.y);
}

void addFace(Container& container, const std::string& address, const Rectangle& area)
{
    addInto(container, AssetManager::getImageByID(Ids::IMG_ALWAYS_LOADED_PROFILE_PIC_DEFAULT_ID), area);
    const auto photo = create<KSImageLoader>(address); // covers the other one when it has come
    // The photo has to fill the whole area, even if that distorts it; otherwise the default
    // picture would show at its sides.
    photo->setKeepAspect(false);
    addInto(container, photo, area);
}

} // namespace

Ref<Container> MapScreenButton::addProfileImages()
{
    const auto portrait = create<Container>();
    // A finger goes through the portrait to what lies beneath.
    portrait->touchable = false;
    if (MapScreen::isPlayersHighestLevel(mLevelOrGateObjDef->mId)) {
        addPlayerImage(*portrait);
        // The view moves this icon when the player walks to the next level. It is set only here,
        // so other buttons return none.
        mPlayerIcon = portrait;
    } else
        addFriendsImages(*portrait);
    return portrait->numChildren() > 0 ? mView.mLayers.portraits->addChild(portrait) : nullptr;
}

void MapScreenButton::addPlayerImage(Container& container)
{
    const Ref<Image> frame = AssetManager::getImageByID(Ids::IMG_ALWAYS_LOADED_USER_FRAME_ID);
    Rectangle face = padded({0, 0, frame->width(), frame->height()}, PLAYER_PROFILE_PIC_PAD);
    // The lower part of the frame is its arrow, and the face must end above it. A frame of 100 by
    // 125 leaves 88 by 113 after the pad of 6, and then a face of 88 by 88.
    face.height -= PLAYER_PROFILE_ARROW_HEIGHT;

    container.addChild(AssetManager::getImageByID(Ids::IMG_ALWAYS_LOADED_PROFILE_BASE_ID));
    const auto me = FacebookUsers::getInstance().me();
    addFace(container, me ? me->picture : "", face);
    container.addChild(frame);
    if (const PetController& pets = PetController::getInstance(); pets.isValidPet())
        addPetImage({face.right(), face.bottom()}, pets.getPetSelectedIconImgId(), container);
}

// One of them, another each time.
void MapScreenButton::addFriendsImages(Container& container) const
{
    FacebookUsers& users = FacebookUsers::getInstance();
    const auto progress = profile().getRandFriendDataOnLevel(mLevelOrGateObjDef->mId);
    const auto person = progress ? users.getFBUser(users.getFbidFromUid(progress->getUid())) : std::nullopt;
    // Without a picture there is no portrait at all: the container stays empty, and
    // addProfileImages returns null. The player himself is shown in any case.
    if (!person || person->picture.empty())
        return;
    const Ref<Image> frame = AssetManager::getImageByID(Ids::IMG_SCREEN_MAP_FRIEND_FRAME_ID);
    const Rectangle face = padded({0, 0, frame->width(), frame->height()}, FRIENDS_PROFILE_PIC_PAD);

    container.addChild(AssetManager::getImageByID(Ids::IMG_SCREEN_MAP_FRIEND_BASE_ID));
    addFace(container, person->picture, face);
    container.addChild(frame);
    const Ref<Pet> pet = PetController::getInstance().getPet(progress->getPetId());
    // A friend without a valid pet or icon still gets his portrait, just without the pet.
    if (pet && PetController::isValidPet(pet->mId) && pet->mIconId >= 0)
        addPetImage({face.right(), face.bottom()}, pet->mIconId, container);
}

// The centre is the lower right corner of the face, so the pet hangs over it. With a base of 40 by
// 40 and a centre at (94, 94), the area begins at (74, 74), and the pet itself, 36 by 36, at (76,
// 76).
void MapScreenButton::addPetImage(Point centre, int petImgId, Container& container)
{
    const Ref<Image> base = AssetManager::getImageByID(Ids::IMG_SCREEN_MAP_PET_BASE_ID);
    const Rectangle area{centre.x - base->width() / 2, centre.y - base->height() / 2, base->width(), base->height()};
    addInto(container, base, area);
    addInto(container, AssetManager::getImageByID(petImgId), padded(area, PET_PROFILE_PIC_PAD));
    addInto(container, AssetManager::getImageByID(Ids::IMG_SCREEN_MAP_PET_FRAME_ID), area);
}
