// Many pictures on one page, found by name.
#pragma once

#include "scene/Texture.h"

#include <map>
#include <string>

class TextureAtlas : public Object {
public:
    // The description is XML: a root TextureAtlas, with "scale" telling how many pixels make one design unit (1 when
    // it is missing), and a SubTexture for each picture with name, x, y, width, height and, when its empty edges were
    // cut off, frameX, frameY, frameWidth, frameHeight; all in pixels. None when it can't be read; the error says why.
    static Ref<TextureAtlas> read(const Ref<GpuTexture>& page, std::string_view description,
                                  std::string* error = nullptr);

    explicit TextureAtlas(std::map<std::string, Ref<Texture>, std::less<>> textures) : mTextures(std::move(textures)) {}

    Ref<Texture> texture(std::string_view name) const; // none when it isn't here
    // All whose names begin so, in the order of their names.
    std::vector<Ref<Texture>> textures(std::string_view prefix) const;
    std::vector<std::string> names(std::string_view prefix = {}) const;

private:
    std::map<std::string, Ref<Texture>, std::less<>> mTextures;
};
