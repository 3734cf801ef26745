#include "platform/HttpClient.h"

#include <algorithm>

const std::string* HttpHeaders::find(std::string_view name) const
{
    const auto small = [](char letter) {
        return letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter + 32) : letter;
    };
    const auto line = std::ranges::find_if(
        mLines, [&](const auto& each) { return std::ranges::equal(each.first, name, {}, small, small); });
    return line == mLines.end() ? nullptr : &line->second;
}
