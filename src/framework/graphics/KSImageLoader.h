// Shows a picture from the web: a friend's portrait, an offer of the shop. It is fetched when it is laid out first, or
// by load(); copies share it.
#pragma once

#include "scene/controls/ImageLoader.h"

class KSImageLoader : public ImageLoader {
public:
    explicit KSImageLoader(std::string address);
};
