// One axis of a scrolling area: follows the finger, glides on when it is let go, and comes to rest, at an edge or a
// page if need be. Positions grow toward the content's end.
#pragma once

class ScrollMotion {
public:
    double page = 0; // rests at multiples of this; 0: anywhere

    // How much is seen at once, and the furthest place to rest at. Content that has become shorter is followed at once.
    void fit(double view, double room);
    double room() const { return mRoom; }
    double position() const { return mPosition; }
    double goal() const { return mState == Resting || mState == Held ? mPosition : mTarget; } // where it will rest
    double speed() const;
    bool isResting() const { return mState == Resting; }

    void hold();                // a finger is on it
    void drag(double distance); // as far as the finger has gone, toward the content's end
    void release();
    void scrollTo(double place, double seconds); // at once after 0 seconds

    void advance(double seconds);

private:
    enum State { Resting, Held, Gliding, Pulled, Travelling };

    double clamped(double place) const;
    void pullTo(double place);

    State mState = Resting;
    double mView = 0, mRoom = 0;
    double mPosition = 0, mVelocity = 0;
    double mDragged = 0; // since the last frame
    double mTarget = 0;
    double mStart = 0, mElapsed = 0, mDuration = 0; // of a journey
};
