// The pet jumps in from above and the controls come from below; then both leave the way they came.
#pragma once

#include "framework/stack/Transition.h"

class FeedScreenTransition : public Transition {
public:
    using Transition::Transition;
    void animateOnScreen(const Callback<>& onComplete) override;
    void animateOffScreen(const Callback<>& onComplete) override;
};
