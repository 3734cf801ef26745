#include "platform/StoreFile.h"

#include "base/Json.h"
#include "platform/Digest.h"

#include <fcntl.h>
#include <fstream>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

// The file is one JSON document. Its checksum stands first and covers every byte that follows.
constexpr std::string_view BEFORE_CHECKSUM = "{\"checksum\": \"";
constexpr std::size_t CHECKSUM_SIZE = 64;
constexpr std::string_view BEFORE_VALUES = "\",\n\"values\": ";
constexpr std::string_view AFTER_VALUES = "\n}\n";

std::optional<Value> readSound(const fs::path& path)
{
    std::ifstream file(path, std::ios::binary);
    const std::string text{std::istreambuf_iterator<char>(file), {}};
    const std::size_t covered = BEFORE_CHECKSUM.size() + CHECKSUM_SIZE;
    if (text.size() < covered || text.substr(BEFORE_CHECKSUM.size(), CHECKSUM_SIZE) != sha256(text.substr(covered)))
        return std::nullopt;
    const auto document = readJson(text);
    return document ? std::optional((*document)["values"]) : std::nullopt;
}

// Returns when the disk has it.
bool writeThrough(const fs::path& path, std::string_view text)
{
    const int file = open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    if (file < 0)
        return false;
    bool done = true;
    while (done && !text.empty()) {
        const ssize_t size = ::write(file, text.data(), text.size());
        done = size > 0 || (size < 0 && errno == EINTR);
        text.remove_prefix(size > 0 ? static_cast<std::size_t>(size) : 0);
    }
    done = done && fsync(file) == 0;
    return close(file) == 0 && done;
}

void syncFolder(const fs::path& folder)
{
    if (const int handle = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC); handle >= 0) {
        fsync(handle); // not every file system can; the renames are in order all the same
        close(handle);
    }
}

} // namespace

StoreFile::StoreFile(fs::path path) : mPath(std::move(path)) {}

std::optional<Value> StoreFile::read()
{
    if (auto values = readSound(mPath))
        return values;
    std::error_code ignored;
    fs::rename(mPath, beside(".damaged"), ignored); // or the next write would make it the predecessor
    return readSound(beside(".old"));
}

bool StoreFile::write(std::string_view document, int version)
{
    const std::lock_guard lock(mMutex);
    if (version != mNewest)
        return true;
    if (!replace(document))
        return false;
    mWritten = version;
    return true;
}

bool StoreFile::replace(std::string_view document) const
{
    std::string covered;
    covered.append(BEFORE_VALUES).append(document).append(AFTER_VALUES);
    std::error_code error;
    fs::create_directories(mPath.parent_path(), error);
    if (!writeThrough(beside(".new"), std::string(BEFORE_CHECKSUM) + sha256(covered) + covered)) {
        fs::remove(beside(".new"), error);
        return false;
    }
    // Between these two steps the predecessor is the one that counts.
    fs::rename(mPath, beside(".old"), error);
    fs::rename(beside(".new"), mPath, error);
    if (error)
        return false;
    syncFolder(mPath.parent_path());
    return true;
}

fs::path StoreFile::beside(const char* ending) const { return fs::path(mPath) += ending; }
