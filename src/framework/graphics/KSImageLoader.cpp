#include "framework/graphics/KSImageLoader.h"

#include "framework/assets/AssetManager.h"

KSImageLoader::KSImageLoader(std::string address) : ImageLoader(AssetManager::getPictureSource(), std::move(address)) {}
