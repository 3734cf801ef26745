/*
 * Keeps one extension for each name, a later one replacing the earlier, and passes update() on to
 * them in the order of their names.
 */
#include "platform/NativeExtensions.h"

Ref<NativeExtension> NativeExtensions::open(std::string_view name) const
{
    const auto found = mExtensions.find(name);
    return found == mExtensions.end() ? nullptr : found->second;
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
