/*
 * Builds the views of the board once and then copies the state of the logic into them as often as
 * asked. init makes the grid first, because every place of a cell is reckoned from where the grid
 * stands, and refresh fills in tiles, blocks and oil by position. Portals are the exception: they
 * are thrown away and made anew at each refresh. The order of the children is the order of
 * drawing, so blocks cover oil and oil covers the grid.
 */
#include "game/view/BoardCells.h"

#include "configs/Config.h"

FIELDS(BoardCells, Container)

using B = BoardConstants;

void BoardCells::init()
{
    touchable = false;
    mGrid = addChild(create<Grid>(mScreen, mLogic.mTiles));
    const Rectangle& field = mGrid->mVisibleBounds; // stands in the middle of the canvas
    // The visible part is centred, not the whole grid, hence the subtraction of its own offset. On
    // a canvas 640 wide, a field that starts at 10 and is 600 wide puts the grid at 10, and the
    // field then runs from 20 to 620.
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
        showOil(position, mLogic.mOils[index]);
        Oil& oil = this->oil(position);
        const Point centre = getBlockInitCenterPosition(position);
        // Centred only after showOil, so that the size is read with the layers already set.
        oil.setPosition(centre.x - oil.width() / 2, centre.y - oil.height() / 2);
    }
    showPortals();
}

void BoardCells::showOil(int position, int layers)
{
    oil(position).setTurns(layers);
    block(position).showOil(layers);
}

void BoardCells::showPortals()
{
    for (const Ref<Portal>& portal : std::exchange(mPortals, {})) {
        // The front is a child of the cells and not of its portal, so it has to be removed
        // separately.
        portal->mFront->removeFromParent(true);
        portal->removeFromParent(true);
    }
    for (int entry = 0; entry < BoardLogic::NUM_BLOCKS; ++entry) {
        const int exit = mLogic.portalExit(entry);
        std::uint32_t& color = mPortalColors[static_cast<std::size_t>(entry)];
        if (exit == BoardLogic::NO_PORTAL) {
            // Zero means that no colour has been given. An entry that loses its portal forgets its
            // colour, while one that keeps it looks the same after each refresh.
            color = 0;
            continue;
        }
        // The counter goes up before it is used: with four colours, the portals get 1, 2, 3, 0 and
        // then 1 again.
        if (color == 0)
            color = B::PORTAL_COLOR_VALS[++mNumPortalColors % B::PORTAL_COLOR_VALS.size()];
        addPortal(entry, false, color);
        // A negative exit has no cell to stand on, so only the entry is drawn.
        if (exit >= 0)
            addPortal(exit, true, color);
    }
}

void BoardCells::addPortal(int position, bool isExit, std::uint32_t color)
{
    const Ref<Portal>& portal = mPortals.emplace_back(create<Portal>(position, isExit, color, mScreen));
    // The portal goes in just beneath the block of its cell and its front on top of all, so a
    // block can pass between the two.
    addChildAt(portal, childIndex(&block(position)));
    const Point centre = getBlockInitCenterPosition(position);
    const Point place = {centre.x - portal->width() / 2,
                         centre.y + (isExit ? B::PORTAL_EXIT_OFFSET_Y : B::PORTAL_ENTRY_OFFSET_Y)};
    for (const Ref<Container>& side : {Ref<Container>(portal), addChild(portal->mFront)})
        side->setPosition(place.x, place.y);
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
    // The foot is the middle of the lower edge: for a foot at (100, 200), a block of 60 by 80 has
    // its corner at (70, 120).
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
