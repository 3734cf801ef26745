// One end of a pair: blocks that fall into the entry come out of the exit. Both have the pair's colour. The object
// itself lies behind the block of its cell; the rim, and what glows while blocks pass, lie in front of all blocks.
#pragma once

#include "game/view/BoardScreen.h"
#include "scene/particles/ParticleSystem.h"

class Portal : public Container {
public:
    Portal(int position, bool isExit, std::uint32_t color, const BoardScreen& screen)
        : mPos(position), mIsExit(isExit), mColor(color), mScreen(screen)
    {
    }
    void init() override;

    void glow(); // a block passes
    void fade(); // no more come
    void update();

    const int mPos;
    const bool mIsExit;
    const std::uint32_t mColor;
    const Ref<Container> mFront = create<Container>();

    HAS_FIELDS(Portal)

private:
    Ref<GameSprite> addClip(Container& parent, std::string_view prefix);

    const BoardScreen& mScreen;
    Ref<GameSprite> mGlow;
    Ref<ParticleSystem> mParticles;
    double mGlowStep = 0; // a frame
};
