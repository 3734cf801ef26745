/*
 * Creates the display objects of a board and works out their places. The grid leads: init() makes
 * it, initGridSprite() centres it, and the oils, blocks and portals take their points from its x
 * and y, so it must be in place before they are added. Oils and blocks are found by index, portals
 * by a search.
 */
#include "game/core/BoardCells.h"

#include "configs/Config.h"

FIELDS(BoardCells, Container)

using B = BoardConstants;

void BoardCells::init()
{
    touchable = false;
    mGrid = addChild(create<Grid>(mScreen));
}

// The field's tiles stand in the middle of the canvas.
void BoardCells::initGridSprite()
{
    mGrid->initTiles();
    const Rectangle& field = mGrid->mVisibleBounds;
    // With a canvas of 640, a scaled field of 500 and a field.x of 30, the grid goes to 70 - 30 =
    // 40.
    mGrid->setPosition((Config::GAME_WIDTH - field.width * B::BOARD_SCALE_X) / 2 - field.x, B::GRID_OFFSET_Y);
}

// The index in the vector is the cell, so cells must be added from 0 upwards without a gap; the
// same holds for addBlock().
void BoardCells::addOil(int position) { setOilPosition(*mOils.emplace_back(addChild(create<Oil>(position, mScreen)))); }

void BoardCells::addBlock(int position, int color)
{
    setBlockPosition(*mBlocks.emplace_back(addChild(create<Block>(*this, position, color))));
}

// Just behind the block of its cell.
Portal* BoardCells::addPortal(int position, Portal::Type type)
{
    // The block of the cell must exist already, as its child index is looked up.
    const Ref<Portal> portal = create<Portal>(position, type, mScreen);
    addChildAt(portal, childIndex(&block(position)));
    setPortalPosition(*portal);
    mPortals.push_back(portal);
    return portal.get();
}

Portal* BoardCells::getPortal(int position) const
{
    for (const Ref<Portal>& portal : mPortals)
        if (portal->mPos == position)
            return portal.get();
    return nullptr;
}

std::uint32_t BoardCells::getPortalColor()
{
    const auto& colors = B::PORTAL_COLOR_VALS;
    // The index moves before it is read: after a reset, three colours come as 1, 2, 0.
    mPortalColorIndex = (mPortalColorIndex + 1) % static_cast<unsigned>(colors.size());
    return colors[mPortalColorIndex];
}

Point BoardCells::gridPlace() const { return {mGrid->x, mGrid->y}; }

Point BoardCells::getBlockInitPosition(int position, bool forDrawing) const
{
    const auto place =
        forDrawing ? HexGeometry::cellFoot(position, gridPlace()) : HexGeometry::cellOrigin(position, gridPlace());
    return {place.x, place.y};
}

Point BoardCells::getBlockInitCenterPosition(int position) const
{
    const auto place = HexGeometry::cellCentre(position, gridPlace());
    return {place.x, place.y};
}

void BoardCells::setPositionTo(Block& block, int position) const
{
    const Point foot = getBlockInitPosition(position, true);
    const Rectangle still = block.getStaticBounds();
    // The foot is the middle of the lower edge: a block 40 by 50 with its foot at (100, 200) is
    // put at (80, 150).
    block.setPosition(foot.x - still.width / 2, foot.y - still.height);
}

void BoardCells::centerBlockX(Block& block) const
{
    block.x = getBlockInitPosition(block.mPos, true).x - block.getStaticBounds().width / 2;
}

void BoardCells::setOilPosition(Oil& oil) const
{
    const Point centre = getBlockInitCenterPosition(oil.mPos);
    oil.setPosition(centre.x - oil.width() / 2, centre.y - oil.height() / 2);
}

void BoardCells::setPortalPosition(Portal& portal) const
{
    const Point centre = getBlockInitCenterPosition(portal.mPos);
    portal.setPosition(centre.x - portal.width() / 2,
                       centre.y + (portal.isExit() ? B::PORTAL_EXIT_OFFSET_Y : B::PORTAL_ENTRY_OFFSET_Y));
}

void BoardCells::onDispose()
{
    Container::onDispose();
    mBlocks.clear();
    mOils.clear();
    mPortals.clear();
    mGrid = nullptr;
}
