#pragma once

#include <filesystem>
#include <fstream>
#include <iterator>
#include <sstream>
#include <string>

// A fingerprint of all that a page is made from. The page's description keeps it; while it stays the same, so does the
// page.
class Stamp {
public:
    template <class... Values>
    void add(const Values&... values)
    {
        std::ostringstream text;
        ((text << values << '\n'), ...);
        mValue = std::hash<std::string>()(std::to_string(mValue) + text.str());
    }

    void addFile(const std::filesystem::path& file)
    {
        std::ifstream stream(file, std::ios::binary);
        add(std::string(std::istreambuf_iterator<char>(stream), {}));
    }

    std::string text() const { return std::to_string(mValue); }

private:
    size_t mValue = 0;
};
