// Builds armatures from the skeletons and atlases that it knows by name. It shares them: they outlive it.
#pragma once

#include "scene/skeleton/Armature.h"

#include <map>

class SkeletonFactory : public Object {
public:
    void addSkeletonData(const Ref<SkeletonData>& data) { mSkeletons[data->name()] = data; }
    void addTextureAtlas(const std::string& name, const Ref<TextureAtlas>& atlas) { mAtlases[name] = atlas; }
    bool hasSkeletonData(const std::string& name) const { return mSkeletons.contains(name); }
    bool hasTextureAtlas(const std::string& name) const { return mAtlases.contains(name); }

    // None when it doesn't know one of them.
    Ref<Armature> buildArmature(const std::string& skeleton, const std::string& atlas) const
    {
        const auto data = mSkeletons.find(skeleton);
        const auto textures = mAtlases.find(atlas);
        if (data == mSkeletons.end() || textures == mAtlases.end())
            return nullptr;
        return create<Armature>(data->second, textures->second);
    }

private:
    std::map<std::string, Ref<SkeletonData>> mSkeletons;
    std::map<std::string, Ref<TextureAtlas>> mAtlases;
};
