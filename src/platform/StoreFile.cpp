/*
 * Saves a document behind its SHA-256 checksum and reads it back, with the .old file as second
 * choice. replace() first brings a .new file to the disk, then renames the current file to .old
 * and the new one into its place, so an interrupted save still leaves read() a complete document.
 * write() lets one thread at a time do this, because all share the same .new name, and skips
 * versions that are overtaken.
 */
#include "platform/StoreFile.h"

#include "base/Json.h"
#include "platform/Digest.h"

#include <fcntl.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

// The file is one JSON document. Its checksum stands first and covers every byte that follows.
constexpr std::string_view BEFORE_CHECKSUM = "{\"checksum\": \"";
constexpr std::size_t CHECKSUM_SIZE = 64;
constexpr std::string_view BEFORE_VALUES = "\",\n\"values\": ";
constexpr std::string_view AFTER_VALUES = "\n}\n";

enum class State { Missing, Unreadable, Damaged, Sound };

State readText(const fs::path& path, std::string& text)
{
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    // Missing and unreadable are kept apart because read() allows a fresh start only after the
    // first.
    if (file < 0)
        return errno == ENOENT || errno == ENOTDIR ? State::Missing : State::Unreadable;
    char part[65536];
    ssize_t size = 0;
    // An interrupted call is tried again and adds nothing. The loop ends with 0 at the end of the
    // file or a negative size on an error, which the return value tells apart.
    while ((size = ::read(file, part, sizeof part)) > 0 || (size < 0 && errno == EINTR))
        text.append(part, size > 0 ? static_cast<std::size_t>(size) : 0);
    close(file);
    return size < 0 ? State::Unreadable : State::Sound;
}

State readDocument(const fs::path& path, Value& values)
{
    std::string text;
    if (const State state = readText(path, text); state != State::Sound)
        return state;
    const std::size_t covered = BEFORE_CHECKSUM.size() + CHECKSUM_SIZE;
    // The prefix has 14 characters and the checksum 64, so the covered part begins at byte 78. The
    // size is tested first because substr() throws when it starts behind the end.
    if (text.size() < covered || text.substr(BEFORE_CHECKSUM.size(), CHECKSUM_SIZE) != sha256(text.substr(covered)))
        return State::Damaged;
    const auto document = readJson(text);
    if (!document)
        return State::Damaged;
    values = (*document)["values"];
    return State::Sound;
}

// Under a name that is free.
void putAside(const fs::path& path)
{
    const fs::path first = fs::path(path) += ".damaged";
    fs::path free = first;
    std::error_code ignored;
    for (int number = 2; fs::exists(fs::symlink_status(free, ignored)); ++number)
        free = fs::path(first) += std::to_string(number);
    fs::rename(path, free, ignored);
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
        // A write may take only part of the text; the rest goes into the next round. An
        // interruption counts as progress of 0 bytes.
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

StoreFile::Found StoreFile::read(Value& document)
{
    const State newest = readDocument(mPath, document);
    if (newest == State::Sound)
        return Found::Document;
    const State old = readDocument(beside(".old"), document);
    // An unreadable file may still hold the player's data, so it is reported unless the
    // predecessor can stand in for it.
    if (old == State::Unreadable || (newest == State::Unreadable && old != State::Sound))
        return Found::Unreadable;
    // Or the next two writes would make them predecessors, and then nothing.
    putAside(mPath);
    if (old == State::Damaged)
        putAside(beside(".old"));
    return old == State::Sound ? Found::Document : Found::Nothing;
}

bool StoreFile::write(std::string_view document, int version)
{
    const std::lock_guard lock(mMutex);
    // Dropping an overtaken document counts as success, but mWritten stays, so hasNewest() is
    // false until the newest one is written.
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
    // On the first save there is nothing to rename to .old. That error doesn't count: this call
    // overwrites it with its own result.
    fs::rename(beside(".new"), mPath, error);
    if (error)
        return false;
    syncFolder(mPath.parent_path());
    return true;
}

fs::path StoreFile::beside(const char* ending) const { return fs::path(mPath) += ending; }
