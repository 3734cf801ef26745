// Saved values by their ids, in the order in which they came.
#pragma once

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

template <class T>
struct SavedMap : std::vector<std::pair<std::string, T>> {
    using mapped_type = T;

    bool has(std::string_view id) const
    {
        return std::ranges::any_of(*this, [&](const auto& entry) { return entry.first == id; });
    }
    T get(std::string_view id) const // the empty value without an entry
    {
        for (const auto& [key, value] : *this)
            if (key == id)
                return value;
        return {};
    }
    T& operator[](std::string_view id) // with a new entry if need be
    {
        for (auto& [key, value] : *this)
            if (key == id)
                return value;
        return this->emplace_back(id, T()).second;
    }
};
