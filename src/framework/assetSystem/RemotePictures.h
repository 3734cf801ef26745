// Pictures that data files name by their addresses: of offers, rewards and friends.
#pragma once

#include "platform/BulkLoader.h"
#include "scene/controls/ImageLoader.h"

class RemotePictures : public Object, public PictureSource {
public:
    void init() override;
    void load(const std::string& address, Callback<const Ref<Texture>&> arrived) override;

private:
    void takeItem(BulkLoader::Item& item);
    void answer(const std::string& name, const Ref<Texture>& texture);

    Ref<BulkLoader> mLoader;
    std::map<std::string, Callback<const Ref<Texture>&>> mWaiting; // by the name that the loader knows
    int mAsked = 0;
};
