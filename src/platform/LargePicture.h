// A large picture takes some frames to reach the graphics processor. Drawn earlier, it keeps the frame waiting for the
// rest.
#pragma once

#include "platform/Renderer.h"

class LargePicture : public GpuTexture {
public:
    virtual bool isWhole() const = 0;
    static bool isWhole(const GpuTexture* picture)
    {
        const auto* large = dynamic_cast<const LargePicture*>(picture);
        return !large || large->isWhole();
    }
};
