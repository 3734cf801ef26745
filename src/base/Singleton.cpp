#include "base/Singleton.h"

namespace {

std::vector<std::function<void()>>& all()
{
    static std::vector<std::function<void()>> all;
    return all;
}

} // namespace

void Singletons::remember(std::function<void()> forget) { all().push_back(std::move(forget)); }

void Singletons::clear()
{
    while (!all().empty()) { // ending one may ask for another
        const auto forget = std::move(all().back());
        all().pop_back();
        forget();
    }
}
