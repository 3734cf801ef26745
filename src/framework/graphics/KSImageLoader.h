// Shows a picture from the web: a friend's portrait, an offer of the shop. It is fetched when it is laid out first, or
// by load(); copies share it.
#pragma once

#include "scene/controls/ImageLoader.h"

class KSImageLoader : public ImageLoader {
public:
    // Items of data files also name one of the game's own pictures. It is shown until the other has come, or when there
    // is no address; its atlas has to be loaded by now.
    explicit KSImageLoader(std::string address, std::string_view fallbackImgKey = {});
    void init() override;

protected:
    Point measure() override;
    void arrange() override;

private:
    const Ref<ImageLoader> mOwn; // or none
};
