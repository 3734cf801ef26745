// A picture.
#pragma once

#include "scene/Quad.h"

class Image : public Quad {
public:
    explicit Image(Ref<Texture> texture);

    const Ref<Texture>& texture() const { return mTexture; }
    // The image keeps its size until readjustSize().
    void setTexture(Ref<Texture> texture) { mTexture = std::move(texture); }
    void readjustSize(); // to that of its texture, scaled as it is

    HAS_FIELDS(Image)

protected:
    void render(Painter& painter) override;

private:
    Ref<Texture> mTexture;
};
