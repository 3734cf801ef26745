// One end of a pair: blocks that fall into the entry come out of the exit.
#pragma once

#include "game/core/BoardScreen.h"
#include "game/core/CellList.h"

class Portal : public Container {
public:
    enum Type { TYPE_NONE = -1, TYPE_PORTAL_ENTRY, TYPE_PORTAL_EXIT };
    static constexpr std::uint32_t NO_COLOR = 0xFFFFFF;

    Portal(int position, Type type, const BoardScreen& screen) : mPos(position), mScreen(screen), mType(type) {}
    void init() override;

    void reset(int position, Type type); // without a partner
    void setType(Type type);             // none hides it
    Type getType() const { return mType; }
    void setLink(Portal* link) { mLink = link; }
    bool isActive() const { return mType != TYPE_NONE; }
    bool isEntry() const { return mType == TYPE_PORTAL_ENTRY; }
    bool isExit() const { return mType == TYPE_PORTAL_EXIT; }
    // Blocks pass only between an entry and an exit that belong to each other.
    bool isLinked() const;

    // A pair has one colour: that of the partner comes first. Without a colour it asks the partner only.
    void setColor(std::uint32_t color = 0);

    int mPos;
    Portal* mLink = nullptr; // the partner; the board holds both
    std::uint32_t mColor = NO_COLOR;

    // Of an exit, while blocks fall: the empty cells at and below it, the holes among them, and the cells that are
    // given away already.
    int mResolveRowsToFall = 0;
    int mResolveHolesToFall = 0;
    CellList mResolveOccupiedPositionsInCol;

    HAS_FIELDS(Portal)

private:
    void resetAnim();

    const BoardScreen& mScreen;
    Type mType;
    Ref<GameSprite> mAnim;
};
