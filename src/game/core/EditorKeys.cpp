// The layout editor's keys. Unless it says otherwise they change the cell under the cursor.
#include "base/Log.h"
#include "framework/assets/Ids.h"
#include "game/core/BoardAnimConstants.h"
#include "game/core/BoardGame.h"

using B = BoardConstants;

namespace {

enum Key { Enter = 13, Left = 37, Up = 38, Right = 39, Down = 40, Comma = 188, Period = 190 };

} // namespace

void Editor::toggleEditorMode()
{
    BoardCells& cells = *mBoard.mCells;
    mEditorMode = cells.mGrid->mEditorMode = !mEditorMode;
    if (const BoardPictures* pictures = cells.mScreen.pictures; pictures && !mCursor)
        if (const Ref<Texture> texture = pictures->getTextureByID(Ids::IMG_CORE_CURSOR_ID)) {
            mCursor = cells.addChild(create<Image>(texture));
            mCursor->touchable = false;
        }
    if (mCursor)
        mCursor->visible = mEditorMode;
    if (mEditorMode)
        setCursorPos(0);
}

void Editor::setCursorPos(int position)
{
    mCursorPos = position;
    if (!mCursor)
        return;
    mCursor->setWidth(B::HEX_W);
    mCursor->setHeight(B::HEX_H);
    const Point corner = mBoard.mCells->getBlockInitPosition(position);
    mCursor->setPosition(corner.x, corner.y);
}

void Editor::handleKeyUp(int keyCode)
{
    if (!mEditorMode)
        return;
    Block& block = mBoard.mCells->block(mCursorPos);
    const int row = BoardLogic::getRow(mCursorPos), col = BoardLogic::getCol(mCursorPos);
    const auto moveTo = [&](int toRow, int toCol) { // over one edge and in at the other
        setCursorPos(HexGeometry::position((toRow + BoardLogic::NUM_ROWS) % BoardLogic::NUM_ROWS,
                                           (toCol + BoardLogic::NUM_COLS) % BoardLogic::NUM_COLS));
    };
    // clang-format off
    switch (keyCode) {
    case '1': case '2': case '3': case '4': case '5': case '6': case '7': case '8':
                 return setBlock(keyCode - '1'); // B R G P Y X # O
    case '9': {  // any berry, or blue again
                 const bool wasRandom = block.mEditorRandom;
                 setBlock(B::COLOR_BLUE);
                 return setRandom(block, !wasRandom);
    }
    case '0':    return setBlock(B::COLOR_HOLE, B::TILE_HOLE);
    case 'E':    return setBlock(B::COLOR_EGG);
    case 'R':    return block.mRemove || block.mEditorRandom ? setBlock(B::COLOR_BLUE) : setEmpty();
    case 'G':    return stepBlock(); // empty, any, then all codes
    case 'F':    return stepTile(); // field, obstacle, outside, hole
    case 'O':    return stepOil();
    case 'U':    return togglePortal(); // an entry, then its exit; or away with it
    case 'H':    return makeHexBomb();
    case Comma:  block.setCounterVal(block.mCounterVal - 1);
                 return block.mCounterVal == 0 ? block.addCounterPopAnim() : void();
    case Period: return block.setCounterVal(block.mCounterVal + 1);
    case 'K':    return fillBoard(false); // the whole field: any berry, or blue again
    case 'I':    return fillBoard(true); // the same, but claws, blockers, eggs and empty cells stay
    case 'J':    return drawColors(); // for all berries of the field
    case Enter:  return traceLine(stringifyLevel());
    case Up:     return moveTo(row - 1, col);
    case Down:   return moveTo(row + 1, col);
    case Left:   return moveTo(row, col - 1);
    case Right:  return moveTo(row, col + 1);
    default:     return;
    }
    // clang-format on
}

void Editor::setRandom(Block& block, bool random)
{
    if (block.mEditorRandom != random)
        block.editor_toggleRandom();
}

void Editor::setBlock(int color, int tile)
{
    Block& block = mBoard.mCells->block(mCursorPos);
    setRandom(block, false);
    mBoard.mCells->mGrid->setTile(tile, mCursorPos);
    block.reset(mCursorPos, color);
    mBoard.mCells->setBlockPosition(block);
}

void Editor::setEmpty()
{
    setBlock(B::COLOR_BLUE);
    mBoard.mCells->block(mCursorPos).remove();
}

void Editor::stepBlock()
{
    Block& block = mBoard.mCells->block(mCursorPos);
    const int tile = mBoard.mCells->mGrid->getTile(mCursorPos);
    const bool wasEmpty = block.mRemove, wasRandom = block.mEditorRandom;
    const bool wasLast = !wasEmpty && !wasRandom && block.mColor == B::COLOR_EGG;
    setBlock(wasEmpty || wasRandom || wasLast ? B::COLOR_BLUE : block.mColor + 1, tile);
    setRandom(block, wasEmpty);
    if (wasLast)
        block.remove();
}

void Editor::stepTile()
{
    const int tile = mBoard.mCells->mGrid->getTile(mCursorPos);
    if (BoardLogic::isStandardBlock(mBoard.mCells->block(mCursorPos)))
        setBlock(B::COLOR_OBSTACLE, B::TILE_OBSTACLE);
    else if (tile == B::TILE_OBSTACLE)
        setBlock(B::COLOR_INVIS_OBSTACLE, B::TILE_INVIS_OBSTACLE);
    else if (tile == B::TILE_INVIS_OBSTACLE)
        setBlock(B::COLOR_HOLE, B::TILE_HOLE);
    else
        setBlock(B::COLOR_BLUE);
}

void Editor::stepOil()
{
    const Oil& oil = mBoard.mCells->oil(mCursorPos);
    const int turns = oil.isActive() ? (oil.mTurns + 1) % (BoardAnimConstants::MAX_OIL_TURNS + 1) : 1;
    mBoard.mBoardLogic.setOilState(mCursorPos, turns > 0 ? Oil::STATE_ACTIVE : Oil::STATE_REMOVED, turns);
}

void Editor::togglePortal()
{
    Portal* there = mBoard.mCells->getPortal(mCursorPos);
    if (there && there->isActive())
        return there->reset(mCursorPos, Portal::TYPE_NONE);
    if (!mCursorPortalLink) {
        mCursorPortalLink = setPortal(Portal::TYPE_PORTAL_ENTRY, mCursorPos);
        return mCursorPortalLink->setColor(mBoard.mCells->getPortalColor());
    }
    Portal* exit = setPortal(Portal::TYPE_PORTAL_EXIT, mCursorPos);
    exit->setLink(mCursorPortalLink);
    mCursorPortalLink->setLink(exit);
    exit->setColor();
    mCursorPortalLink = nullptr;
}

void Editor::makeHexBomb()
{
    Block& block = mBoard.mCells->block(mCursorPos);
    if (BoardLogic::isMarked(block))
        return;
    block.mHexBomb = true;
    block.setAnimState(Block::STATE_HEX_BOMB, BoardAnimConstants::FPS, 0, block.mColor);
}

// What stands on a tile that isn't of the field; false for one that is.
bool Editor::setByTile(int position)
{
    const int tile = mBoard.mCells->mGrid->getTile(position);
    const int color = tile == B::TILE_OBSTACLE ? B::COLOR_OBSTACLE
        : tile == B::TILE_HOLE                 ? B::COLOR_HOLE
        : tile == B::TILE_INVIS_OBSTACLE       ? B::COLOR_INVIS_OBSTACLE
                                               : -1;
    if (color >= 0)
        mBoard.mCells->block(position).reset(position, color);
    return color >= 0;
}

void Editor::fillBoard(bool keepSpecialCells)
{
    for (int position = 0; position < BoardLogic::NUM_BLOCKS; ++position) {
        Block& block = mBoard.mCells->block(position);
        const bool isSpecial = block.mRemove || BoardLogic::isDestroyableBlock(block) || block.mColor == B::COLOR_EGG;
        if (setByTile(position) || (keepSpecialCells && isSpecial))
            continue;
        block.reset(position, B::COLOR_BLUE);
        block.editor_toggleRandom();
    }
}

void Editor::drawColors()
{
    for (int position = 0; position < BoardLogic::NUM_BLOCKS; ++position) {
        Block& block = mBoard.mCells->block(position);
        if (setByTile(position) || block.mRemove || !BoardLogic::isStandardBlock(block))
            continue;
        setRandom(block, false);
        block.reset(position, mBoard.mBoardLogic.getNewColor());
    }
}
