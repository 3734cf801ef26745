/*
 * Shows a long list with few rows. Each entry has a slot with its place and length, a real one
 * once a row has shown it and an estimate before that. measureContent() shows entries from the
 * start to get first lengths, and showRows() finds the entries in view at every layout and scroll,
 * correcting the slots as it goes. mFirst and mLast mark the entries whose rows freeRow() must
 * leave alone.
 */
#include "scene/controls/List.h"

#include <algorithm>

namespace {

constexpr double SCREEN = 1200; // no screen shows more at once, however large the list has been made

} // namespace

int List::numItems() const { return mItems.list() ? static_cast<int>(mItems.list()->size()) : 0; }

void List::setItems(const Value& items)
{
    // The same list set again keeps its scroll position, selection and known lengths, but its rows
    // are made anew.
    const bool same = items.list() == mItems.list();
    mItems = items;
    refresh();
    if (same)
        return;
    mSlots.clear();
    mWidest = 0;
    mSelectedIndex = -1;
    scrollTo({});
}

void List::refresh()
{
    mStale = true;
    invalidate();
}

void List::select(int index)
{
    // An index outside the list means none: 5 in a list of 5 entries clears the selection.
    index = index >= 0 && index < numItems() ? index : -1;
    if (!mSelectable || index == mSelectedIndex)
        return;
    mSelectedIndex = index;
    // Unused rows have index -1 too, so without the first test they would become selected when the
    // selection is cleared.
    for (const Ref<ItemRenderer>& row : mRows)
        row->setSelected(index >= 0 && row->index() == index);
    dispatchEventWith(CHANGE);
}

void List::revealItem(int index, double seconds)
{
    // Brings the slots up to date with the entries before one is looked up.
    validate();
    if (index < 0 || index >= numItems())
        return;
    const Slot& slot = mSlots[static_cast<std::size_t>(index)];
    const Point now = scrollPosition();
    // Across the list the rectangle has no extent and lies at the present position, so only the
    // place along the list matters.
    reveal(isColumn() ? Rectangle{now.x, slot.start, 0, slot.length} : Rectangle{slot.start, now.y, slot.length, 0},
           seconds);
}

Point List::measureContent()
{
    const int items = numItems();
    // The exchange comes first, so the mark is taken down in any case. Cleared rows have no index,
    // which makes showRow() build their views again.
    if (std::exchange(mStale, false) || static_cast<std::size_t>(items) != mSlots.size())
        for (const Ref<ItemRenderer>& row : mRows)
            row->clear();
    mSlots.resize(static_cast<std::size_t>(items));
    for (const Ref<ItemRenderer>& row : mRows) // their views may have changed their size
        if (row->index() >= 0)
            showRow(row->index());
    mFirst = 0;
    double length = 0;
    for (int i = 0; i < items && length < SCREEN; ++i) {
        const Slot& slot = mSlots[static_cast<std::size_t>(i)];
        // Moved on before showRow(), so that freeRow() doesn't take the rows of entries shown
        // earlier in this loop. Entries 100 long with a gap of 20 stop it after ten.
        mLast = i;
        if (!slot.seen)
            showRow(i);
        length += slot.length + layout().gap;
    }
    placeSlots();
    return needed();
}

void List::placeSlots()
{
    double place = isColumn() ? layout().padding.top : layout().padding.left;
    for (Slot& slot : mSlots) {
        slot.start = place;
        // Entry 0 has been shown by measureContent() before this runs, so its length is a real
        // one.
        if (!slot.seen)
            slot.length = mSlots.front().length;
        place += slot.length + layout().gap;
    }
}

Point List::needed() const
{
    const Insets& padding = layout().padding;
    const double end = mSlots.empty() ? (isColumn() ? padding.top : padding.left) : mSlots.back().end();
    return isColumn() ? Point{mWidest + padding.across(), end + padding.bottom}
                      : Point{end + padding.right, mWidest + padding.down()};
}

void List::showRows()
{
    const int items = numItems();
    if (static_cast<std::size_t>(items) != mSlots.size())
        return refresh(); // the list was changed in place
    const double from = along(scrollPosition()), to = from + std::min(along(size()), SCREEN);
    const auto slot = [this](int index) -> const Slot& { return mSlots[static_cast<std::size_t>(index)]; };
    mFirst = 0;
    // An entry that only touches the edge is out of view. With entries of 100, no gaps or padding,
    // a position of 250 and a view of 300, entries 2 to 5 are shown.
    while (mFirst < items && slot(mFirst).end() <= from)
        ++mFirst;
    mLast = mFirst - 1;
    while (mLast + 1 < items && slot(mLast + 1).start < to)
        ++mLast;
    for (int i = mFirst; i <= mLast; ++i) {
        const double before = slot(i).length;
        showRow(i);
        if (slot(i).length == before)
            continue;
        // A length that differs from the estimate shifts all later entries. If more of them come
        // into view, mLast grows and the outer loop goes on to them; it doesn't shrink, so rows
        // already shown stay reserved.
        placeSlots();
        while (mLast + 1 < items && slot(mLast + 1).start < to)
            ++mLast;
    }
    fitContent(needed());

    const Insets& padding = layout().padding;
    const Point room = contentSize();
    // Each row is shifted by the same share of this, so the list moves as one block.
    const Point spare = room - needed(); // of a list shorter than its view
    for (const Ref<ItemRenderer>& row : mRows) {
        // Rows out of view are hidden but keep their entry, so scrolling back finds them ready
        // until they are needed for another.
        row->visible = row->index() >= mFirst && row->index() <= mLast;
        if (!row->visible)
            continue;
        const double start = slot(row->index()).start;
        if (isColumn())
            row->setPosition(aligned(layout().horizontal, padding.left, room.x - padding.across(), row->width()),
                             aligned(layout().vertical, start, spare.y, 0));
        else
            row->setPosition(aligned(layout().horizontal, start, spare.x, 0),
                             aligned(layout().vertical, padding.top, room.y - padding.down(), row->height()));
    }
}

void List::showRow(int index)
{
    const auto found = std::ranges::find(mRows, index, [](const Ref<ItemRenderer>& row) { return row->index(); });
    ItemRenderer& row = found != mRows.end() ? **found : freeRow();
    if (row.index() != index)
        quietly([&] {
            row.show((*mItems.list())[static_cast<std::size_t>(index)], index);
            // The row still carries the selection state of its former entry, which show() leaves
            // as it is.
            row.setSelected(index == mSelectedIndex);
        });
    // The slot takes the row's real size, so the row's layout has to be done first.
    row.validate();
    const Point size = {row.width(), row.height()};
    Slot& slot = mSlots[static_cast<std::size_t>(index)];
    slot.length = along(size);
    slot.seen = true;
    mWidest = std::max(mWidest, across(size));
}

ItemRenderer& List::freeRow()
{
    // A cleared row has index -1, which is below mFirst and therefore free. A new row is made only
    // when all are in use.
    for (const Ref<ItemRenderer>& row : mRows)
        if (row->index() < mFirst || row->index() > mLast)
            return *row;
    quietly([this] { addChild(mRows.emplace_back(mMakeRenderer())); });
    return *mRows.back();
}
