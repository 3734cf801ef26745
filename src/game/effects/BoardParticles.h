// All sparks over the board: bursts of popped blocks, shells, sparks of bolts, the charge that flies into the
// pet, and the board's fireworks. Places are those of the board's cells.
#pragma once

#include "game/effects/FireworkController.h"
#include "game/effects/MatchParticle.h"

class BoardParticles : public Object {
public:
    // All of them fly in the layer. Each spark of charge that reaches the pet tells so.
    BoardParticles(Ref<Container> layer, Ref<Juggler> juggler);
    Callback<> onCharge;
    Rectangle mPetBounds;

    void update(double seconds); // once a frame

    void addPopParticle(int color, Point centre, bool reduced); // reduced: fewer, in the block's colour
    void addPopBadParticle(Point centre) { burst(mPollutions, centre, 0.05); }
    void addPopDestructableParticle(Point centre) { burst(mDestructables, centre, 0.1); }
    void addPopTrappedParticle(Point centre) { burst(mTrapped, centre, 0.1); }
    void addPuffParticle(Point centre);
    void addEggShell(Point centre);
    void addBoltParticleFromPoint(Point where);
    void addMatchParticle(Point centre, double delay = 0);

    void doFireWorks(int numFireworks);
    void doExplosisons(int number, double delay);

    const Ref<FireworkController> mFireworkController;

protected:
    void onDispose() override;

private:
    Ref<ParticleSystem> burst(ParticlePool& pool, Point where, double seconds);
    void updateMatchParticles(double seconds);

    const Ref<Container> mLayer;
    const Ref<Juggler> mJuggler;
    ParticlePool mPops, mPollutions, mDestructables, mTrapped, mPuffs, mBoltParticles, mMatches;
    std::vector<ParticlePool> mEggShellParticles; // one for each piece
    std::vector<Ref<MatchParticle>> mMatchParticles;
};
