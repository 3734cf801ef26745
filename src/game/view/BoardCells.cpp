#include "game/view/BoardCells.h"

#include "configs/Config.h"

FIELDS(BoardCells, Container)

using B = BoardConstants;

void BoardCells::init()
{
    touchable = false;
    mGrid = addChild(create<Grid>(mScreen, mLogic.mTiles));
    const Rectangle& field = mGrid->mVisibleBounds; // stands in the middle of the canvas
    mGrid->setPosition((Config::GAME_WIDTH - field.width) / 2 - field.x, B::GRID_OFFSET_Y);
    for (int position = 0; position < BoardLogic::NUM_BLOCKS; ++position)
        mOils.push_back(addChild(create<Oil>(position, mScreen)));
    for (int position = 0; position < BoardLogic::NUM_BLOCKS; ++position)
        mBlocks.push_back(addChild(create<Block>(*this, position)));
    refresh();
}

void BoardCells::refresh()
{
    for (int position = 0; position < BoardLogic::NUM_BLOCKS; ++position) {
        const auto index = static_cast<std::size_t>(position);
        mGrid->setTile(mLogic.mTiles[index], position);
        block(position).show(mLogic.mCells[index]);
        Oil& oil = this->oil(position);
        oil.setTurns(mLogic.mOils[index]);
        const Point centre = getBlockInitCenterPosition(position);
        oil.setPosition(centre.x - oil.width() / 2, centre.y - oil.height() / 2);
    }
    for (const Ref<Portal>& portal : mPortals)
        portal->removeFromParent(true);
    mPortals.clear();
    addPortals();
}

void BoardCells::addPortals()
{
    std::size_t pair = 0;
    for (int entry = 0; entry < BoardLogic::NUM_BLOCKS; ++entry) {
        const int exit = mLogic.portalExit(entry);
        if (exit == BoardLogic::NO_PORTAL)
            continue;
        const std::uint32_t color = B::PORTAL_COLOR_VALS[++pair % B::PORTAL_COLOR_VALS.size()];
        addPortal(entry, false, color);
        if (exit >= 0)
            addPortal(exit, true, color);
    }
}

// Just behind the block of its cell.
void BoardCells::addPortal(int position, bool isExit, std::uint32_t color)
{
    const Ref<Portal>& portal = mPortals.emplace_back(create<Portal>(position, isExit, color, mScreen));
    addChildAt(portal, childIndex(&block(position)));
    const Point centre = getBlockInitCenterPosition(position);
    portal->setPosition(centre.x - portal->width() / 2,
                        centre.y + (isExit ? B::PORTAL_EXIT_OFFSET_Y : B::PORTAL_ENTRY_OFFSET_Y));
}

Point BoardCells::getBlockInitPosition(int position, bool forDrawing) const
{
    return forDrawing ? HexGeometry::cellFoot(position, gridPlace()) : HexGeometry::cellOrigin(position, gridPlace());
}

Point BoardCells::getBlockInitCenterPosition(int position) const
{
    return HexGeometry::cellCentre(position, gridPlace());
}

Point BoardCells::standingPlace(const Block& block, int position) const
{
    const Point foot = getBlockInitPosition(position, true);
    const Rectangle still = block.getStaticBounds();
    return {foot.x - still.width / 2, foot.y - still.height};
}

void BoardCells::setBlockPosition(Block& block) const
{
    const Point place = standingPlace(block, block.mPos);
    block.setPosition(place.x, place.y);
}

void BoardCells::onDispose()
{
    Container::onDispose();
    mBlocks.clear();
    mOils.clear();
    mPortals.clear();
    mGrid = nullptr;
}
