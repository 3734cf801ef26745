// How menus come and go: the dialog from the left and on to the right, the friends' scores from below.
#pragma once

#include "framework/stack/Transition.h"

class MBScreenView;

class MBScreenTransition : public Transition {
public:
    using Transition::Transition;

    void animateOnScreen(const Callback<>& onComplete) override;
    void animateOffScreen(const Callback<>& onComplete) override;
    bool canBeSwitchedOff() const override { return true; }

protected:
    MBScreenView& view() const;
    // The close button stays on the dialog's corner, and all else in its place that rides on the dialog.
    virtual void followWithCloseButton(const Ref<Tween>& slide);
};
