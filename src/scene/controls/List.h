// Shows the entries of a live list, one row each, in a row or column layout. Only the rows in view exist; they are used
// again as the list scrolls.
#pragma once

#include "scene/controls/ItemRenderer.h"
#include "scene/controls/ScrollContainer.h"

class List : public ScrollContainer {
public:
    static constexpr auto CHANGE = "change"; // another entry is selected, by the finger or by the program

    using RendererFactory = std::function<Ref<ItemRenderer>()>;

    List(const Layout& layout, RendererFactory makeRenderer)
        : ScrollContainer(layout), mMakeRenderer(std::move(makeRenderer))
    {
    }

    // The list itself, not a copy: refill it in place and set it again, or refresh(). Every row in view is made anew.
    void setItems(const Value& items); // another list begins at its start
    void refresh();
    int numItems() const;

    void setSelectable(bool selectable) { mSelectable = selectable; }
    int selectedIndex() const { return mSelectedIndex; } // -1: none
    void select(int index);                              // does nothing in a list that isn't selectable

    void revealItem(int index, double seconds = 0);

protected:
    Point measureContent() override;
    void arrangeContent() override { showRows(); }
    void onScroll() override { showRows(); }

private:
    // An entry's place along the list. Entries not seen yet count as large as the first.
    struct Slot {
        double start = 0, length = 0;
        bool seen = false;
        double end() const { return start + length; }
    };

    bool isColumn() const { return layout().kind != Layout::Row; }
    double along(Point size) const { return isColumn() ? size.y : size.x; }
    double across(Point size) const { return isColumn() ? size.x : size.y; }

    void showRows(); // those in view, and no others
    void showRow(int index);
    ItemRenderer& freeRow();
    void placeSlots();
    Point needed() const;

    RendererFactory mMakeRenderer;
    Value mItems;
    std::vector<Slot> mSlots;
    std::vector<Ref<ItemRenderer>> mRows;
    int mFirst = 0, mLast = -1; // entries in use; rows of others wait for their next entry
    double mWidest = 0;         // of the rows seen, across the list
    bool mStale = false;        // the rows show entries of before
    bool mSelectable = true;
    int mSelectedIndex = -1;
};
