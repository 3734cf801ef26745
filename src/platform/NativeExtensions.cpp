#include "platform/NativeExtensions.h"

Ref<NativeExtension> NativeExtensions::open(std::string_view name)
{
    Ref<NativeExtension>& extension = mExtensions[std::string(name)];
    if (!extension)
        extension = create<NativeExtension>();
    return extension;
}

void NativeExtensions::add(std::string_view name, Ref<NativeExtension> extension)
{
    mExtensions.insert_or_assign(std::string(name), std::move(extension));
}

void NativeExtensions::update()
{
    for (const auto& [name, extension] : mExtensions)
        extension->update();
}
