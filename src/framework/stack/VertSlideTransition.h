// The view slides in and out vertically, as a whole.
#pragma once

#include "framework/stack/Transition.h"

// From the top, and back there.
class VertSlideTransition : public Transition {
public:
    using Transition::Transition;
    void animateOnScreen(const Callback<>& onComplete) override;
    void animateOffScreen(const Callback<>& onComplete) override;
};

// From the top, and on to the bottom.
class VertSlideDownTransition : public VertSlideTransition {
public:
    using VertSlideTransition::VertSlideTransition;
    void animateOffScreen(const Callback<>& onComplete) override;
};

// From the bottom, and back there.
class VertSlideUpTransition : public VertSlideDownTransition {
public:
    using VertSlideDownTransition::VertSlideDownTransition;
    void animateOnScreen(const Callback<>& onComplete) override;
};
