// Lies over the current screen while the game waits for an answer from outside, and takes every touch.
#pragma once

#include "scene/Container.h"
#include "scene/Image.h"
#include "scene/TextField.h"

class LoadingAnim : public Container {
public:
    enum Type { TYPE_DEFAULT, TYPE_STATIC_STRING }; // something that turns; or a text, for when nothing is drawn anew

    // There is one at most. Without a screen there is none.
    static void add(int type);
    // After so many milliseconds, unless it is wanted again meanwhile.
    static void remove(double delay);
    static bool hasInstance() { return sInstance != nullptr; }

    void init() override;

protected:
    void onDispose() override;

private:
    void setType(int type);
    void end() { removeFromParent(true); }

    static inline Ref<LoadingAnim> sInstance;

    Ref<Image> mLoadingImg;
    Ref<TextField> mLoadingStr;
};
