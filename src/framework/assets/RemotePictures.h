// Pictures that data files name by their addresses: of offers, rewards and friends.
#pragma once

#include "platform/BulkLoader.h"
#include "scene/controls/ImageLoader.h"

class RemotePictures : public Object, public PictureSource {
public:
    void init() override;
    void load(const std::string& address, Callback<const Ref<Texture>&> arrived) override;

private:
    void update(); // once a frame

    std::vector<Ref<BulkLoader>> mLoaders; // one for each picture: a server that is silent holds up no other
};
