#include "game/editor/Editor.h"

#include "base/Log.h"
#include "framework/assets/AssetManager.h"
#include "framework/assets/Ids.h"
#include "game/rules/BoardLayout.h"
#include "game/view/BoardAnimConstants.h"

using B = BoardConstants;

namespace {

enum Key { Enter = 13, Left = 37, Up = 38, Right = 39, Down = 40, Comma = 188, Period = 190 };

} // namespace

std::string Editor::stringifyLevel() const { return BoardLayout::stringifyLevel(mBoard, mRandomCells); }

void Editor::toggleEditorMode()
{
    mEditorMode = !mEditorMode;
    if (mCells) {
        mCells->mGrid->mEditorMode = mEditorMode;
        if (!mCursor) {
            mCursor = mCells->addChild(create<Image>(AssetManager::getTextureByID(Ids::IMG_CORE_CURSOR_ID)));
            mCursor->touchable = false;
        }
        mCursor->visible = mEditorMode;
    }
    if (mEditorMode)
        setCursorPos(0);
    refresh();
}

void Editor::setCursorPos(int position)
{
    mCursorPos = position;
    if (!mCursor)
        return;
    mCursor->setWidth(B::HEX_W);
    mCursor->setHeight(B::HEX_H);
    const Point corner = mCells->getBlockInitPosition(position);
    mCursor->setPosition(corner.x, corner.y);
}

void Editor::refresh()
{
    if (!mCells)
        return;
    mCells->refresh();
    for (const Ref<Block>& block : mCells->mBlocks)
        block->editor_showRandom(mEditorMode && mRandomCells.contains(block->mPos));
}

void Editor::handleKeyUp(int keyCode)
{
    if (!mEditorMode)
        return;
    handleKey(keyCode);
    if (!cell().isSeen()) // nobody would find the trap there, and no match would open it
        cell().mCounterVal = 0;
    refresh();
}

// Unless it says otherwise a key changes the cell under the cursor.
void Editor::handleKey(int keyCode)
{
    std::int8_t& oil = mBoard.mOils[static_cast<std::size_t>(mCursorPos)];
    const int row = HexGeometry::row(mCursorPos), col = HexGeometry::col(mCursorPos);
    const auto moveTo = [&](int toRow, int toCol) { // over one edge and in at the other
        setCursorPos(HexGeometry::position((toRow + BoardLogic::NUM_ROWS) % BoardLogic::NUM_ROWS,
                                           (toCol + BoardLogic::NUM_COLS) % BoardLogic::NUM_COLS));
    };
    // clang-format off
    switch (keyCode) {
    case '1': case '2': case '3': case '4': case '5': case '6': case '7': case '8':
                 return setBlock(keyCode - '1'); // B R G P Y X # O
    case '9': {  // any berry, or blue again
                 const bool wasRandom = mRandomCells.contains(mCursorPos);
                 setBlock(B::COLOR_BLUE);
                 return setRandom(mCursorPos, !wasRandom);
    }
    case '0':    return setBlock(B::COLOR_HOLE, B::TILE_HOLE);
    case 'E':    return setBlock(B::COLOR_EGG);
    case 'R': {  // empty, or blue again
                 const bool wasFull = !cell().mRemove && !mRandomCells.contains(mCursorPos);
                 setBlock(B::COLOR_BLUE);
                 return wasFull ? void(cell() = EMPTY) : void();
    }
    case 'G':    return stepBlock(); // empty, any, then all codes
    case 'F':    return stepTile(); // field, obstacle, outside, hole
    case 'O':    oil = static_cast<std::int8_t>((oil + 1) % (BoardAnimConstants::MAX_OIL_TURNS + 1)); return;
    case 'U':    return togglePortal(); // an entry, then its exit; or away with it
    case 'H':    return stepMark(); // the next special berry, or a plain one again
    case Comma:  return stepCounter(-1);
    case Period: return stepCounter(1);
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

void Editor::setRandom(int position, bool random)
{
    random ? void(mRandomCells.add(position)) : mRandomCells.remove(position);
}

void Editor::setBlock(int color, int tile)
{
    setRandom(mCursorPos, false);
    mBoard.mTiles[static_cast<std::size_t>(mCursorPos)] = static_cast<std::int8_t>(tile);
    cell() = {.mColor = static_cast<std::int8_t>(color), .mCounterVal = cell().mCounterVal};
}

void Editor::stepBlock()
{
    const bool wasEmpty = cell().mRemove, wasRandom = mRandomCells.contains(mCursorPos);
    const bool wasLast = !wasEmpty && !wasRandom && cell().mColor == B::COLOR_EGG;
    setBlock(wasEmpty || wasRandom || wasLast ? B::COLOR_BLUE : cell().mColor + 1, tile());
    setRandom(mCursorPos, wasEmpty);
    if (wasLast)
        cell() = EMPTY;
}

void Editor::stepTile()
{
    if (cell().isStandardBlock() || cell().mRemove)
        setBlock(B::COLOR_OBSTACLE, B::TILE_OBSTACLE);
    else if (tile() == B::TILE_OBSTACLE)
        setBlock(B::COLOR_INVIS_OBSTACLE, B::TILE_INVIS_OBSTACLE);
    else if (tile() == B::TILE_INVIS_OBSTACLE)
        setBlock(B::COLOR_HOLE, B::TILE_HOLE);
    else
        setBlock(B::COLOR_BLUE);
}

void Editor::stepCounter(int by)
{
    cell().mCounterVal = static_cast<std::int16_t>(std::max(cell().mCounterVal + by, 0));
}

void Editor::stepMark()
{
    if (cell().isStandardBlock())
        cell().mMark = static_cast<Mark>((static_cast<std::size_t>(cell().mMark) + 1) % MARK_CODES.size());
}

void Editor::togglePortal()
{
    if (mBoard.portalExit(mCursorPos) != BoardLogic::NO_PORTAL || mBoard.isPortalExit(mCursorPos)) {
        if (mCursorPos == mCursorPortalLink)
            mCursorPortalLink = -1;
        return mBoard.removePortal(mCursorPos);
    }
    const int entry = std::exchange(mCursorPortalLink, mCursorPortalLink < 0 ? mCursorPos : -1);
    mBoard.setPortal(entry < 0 ? mCursorPos : entry, entry < 0 ? BoardLogic::NOWHERE : mCursorPos);
}

// What stands on a tile that isn't of the field; false for one that is.
bool Editor::setByTile(int position)
{
    const int tile = mBoard.mTiles[static_cast<std::size_t>(position)];
    if (tile == B::TILE_EXISTS)
        return false;
    mBoard.cell(position) = {.mColor = tile == B::TILE_OBSTACLE ? std::int8_t(B::COLOR_OBSTACLE)
                                 : tile == B::TILE_HOLE         ? std::int8_t(B::COLOR_HOLE)
                                                                : std::int8_t(B::COLOR_INVIS_OBSTACLE)};
    return true;
}

void Editor::fillBoard(bool keepSpecialCells)
{
    for (int position = 0; position < BoardLogic::NUM_BLOCKS; ++position) {
        Cell& block = mBoard.cell(position);
        const bool isSpecial = block.mRemove || block.isDestroyableBlock() || block.mColor == B::COLOR_EGG;
        if (setByTile(position) || (keepSpecialCells && isSpecial))
            continue;
        block = {.mColor = B::COLOR_BLUE, .mCounterVal = block.mCounterVal};
        setRandom(position, !mRandomCells.contains(position));
    }
}

void Editor::drawColors()
{
    for (int position = 0; position < BoardLogic::NUM_BLOCKS; ++position)
        if (!setByTile(position) && mBoard.cell(position).isStandardBlock()) {
            setRandom(position, false);
            mBoard.cell(position).mColor = static_cast<std::int8_t>(mBoard.getNewColor(mChance));
        }
}
