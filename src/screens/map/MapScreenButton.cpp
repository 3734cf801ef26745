#include "screens/map/MapScreenButton.h"

#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "framework/graphics/KSImageLoader.h"
#include "framework/services/FacebookUsers.h"
#include "metagame/progression/PetController.h"
#include "screens/map/MapScreen.h"
#include "screens/map/MapScreenView.h"

namespace {

Rectangle padded(const Rectangle& area, double pad)
{
    return {area.x + pad, area.y + pad, area.width - 2 * pad, area.height - 2 * pad};
}

void addInto(Container& container, const Ref<DisplayObject>& picture, const Rectangle& area)
{
    picture->setWidth(area.width);
    picture->setHeight(area.height);
    container.addChild(picture)->setPosition(area.x, area.y);
}

} // namespace

void MapScreenButton::addProfileImages()
{
    if (!MapScreen::isPlayersHighestLevel(mLevelOrGateObjDef->mId))
        return;
    mPlayerIcon = mView.mLayers.portraits->addChild(create<Container>());
    mPlayerIcon->touchable = false;
    addPlayerImage(*mPlayerIcon);
}

void MapScreenButton::addPlayerImage(Container& container)
{
    const Ref<Image> frame = AssetManager::getImageByID(Ids::IMG_ALWAYS_LOADED_USER_FRAME_ID);
    Rectangle face = padded({0, 0, frame->width(), frame->height()}, PLAYER_PROFILE_PIC_PAD);
    face.height -= PLAYER_PROFILE_ARROW_HEIGHT;

    container.addChild(AssetManager::getImageByID(Ids::IMG_ALWAYS_LOADED_PROFILE_BASE_ID));
    addInto(container, AssetManager::getImageByID(Ids::IMG_ALWAYS_LOADED_PROFILE_PIC_DEFAULT_ID), face);
    if (const auto me = FacebookUsers::getInstance().me(); me && !me->picture.empty()) {
        const auto photo = create<KSImageLoader>(me->picture); // covers the other one when it has come
        photo->setKeepAspect(false);
        addInto(container, photo, face);
    }
    container.addChild(frame);
    if (const PetController& pets = PetController::getInstance(); pets.isValidPet())
        addPetImage({face.right(), face.bottom()}, pets.getPetSelectedIconImgId(), container);
}

void MapScreenButton::addPetImage(Point centre, int petImgId, Container& container)
{
    const Ref<Image> base = AssetManager::getImageByID(Ids::IMG_SCREEN_MAP_PET_BASE_ID);
    const Rectangle area{centre.x - base->width() / 2, centre.y - base->height() / 2, base->width(), base->height()};
    addInto(container, base, area);
    addInto(container, AssetManager::getImageByID(petImgId), padded(area, PET_PROFILE_PIC_PAD));
    addInto(container, AssetManager::getImageByID(Ids::IMG_SCREEN_MAP_PET_FRAME_ID), area);
}
