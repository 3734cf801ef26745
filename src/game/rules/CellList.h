// Cells of the board in the order in which they joined, each once. Columns may stand in one as well.
#pragma once

#include "configs/HexGeometry.h"

#include <algorithm>
#include <array>
#include <bitset>
#include <cstdint>
#include <initializer_list>

class CellList {
public:
    static constexpr int MOST = HexGeometry::ROWS * HexGeometry::COLS;

    CellList() = default;
    CellList(std::initializer_list<int> cells)
    {
        for (const int cell : cells)
            add(cell);
    }

    bool add(int cell) // false when it was there already
    {
        const auto index = static_cast<std::size_t>(cell);
        if (mHas.test(index))
            return false;
        mHas.set(index);
        mCells[static_cast<std::size_t>(mSize++)] = static_cast<std::int8_t>(cell);
        return true;
    }
    void add(const CellList& cells)
    {
        for (const int cell : cells)
            add(cell);
    }
    void remove(int cell)
    {
        if (!contains(cell))
            return;
        mHas.reset(static_cast<std::size_t>(cell));
        std::copy(std::find(begin(), end(), cell) + 1, end(), std::find(mCells.begin(), mCells.end(), cell));
        --mSize;
    }
    int takeLast()
    {
        const int cell = back();
        mHas.reset(static_cast<std::size_t>(cell));
        --mSize;
        return cell;
    }
    void cutTo(int size)
    {
        while (mSize > size)
            takeLast();
    }
    void clear()
    {
        mHas.reset();
        mSize = 0;
    }

    bool contains(int cell) const { return cell >= 0 && cell < MOST && mHas[static_cast<std::size_t>(cell)]; }
    int indexOf(int cell) const // -1 when it isn't here
    {
        return contains(cell) ? static_cast<int>(std::find(begin(), end(), cell) - begin()) : -1;
    }
    int size() const { return mSize; }
    bool empty() const { return mSize == 0; }
    int operator[](int index) const { return mCells[static_cast<std::size_t>(index)]; }
    int back() const { return mCells[static_cast<std::size_t>(mSize - 1)]; }
    const std::int8_t* begin() const { return mCells.data(); }
    const std::int8_t* end() const { return mCells.data() + mSize; }

    friend bool operator==(const CellList& a, const CellList& b) { return std::ranges::equal(a, b); }

private:
    std::array<std::int8_t, MOST> mCells{}; // only the first mSize count
    int mSize = 0;
    std::bitset<MOST> mHas;
};
