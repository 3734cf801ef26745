// A JSON document on the disk that is written whole or not at all, with a checksum. Its predecessor is kept and takes
// over when the newest one is damaged or can't be read.
#pragma once

#include "base/Value.h"

#include <atomic>
#include <filesystem>
#include <mutex>

class StoreFile {
public:
    explicit StoreFile(std::filesystem::path path);

    enum class Found {
        Nothing,
        Document,
        Unreadable, // there is one, and the disk doesn't give it: nothing may be written in its place
    };
    // What the predecessor stands in for is put aside as ".damaged", for whoever may mend it.
    Found read(Value& document);

    // Several threads may write. Each document has a version, and one that a newer version has overtaken is dropped.
    int newVersion() { return ++mNewest; }
    // False when the document could not be written; the old one is still there then.
    bool write(std::string_view document, int version);
    bool hasNewest() const { return mWritten == mNewest; }

private:
    bool replace(std::string_view document) const;
    std::filesystem::path beside(const char* ending) const;

    std::filesystem::path mPath;
    std::mutex mMutex;
    std::atomic<int> mNewest = 0;
    std::atomic<int> mWritten = 0;
};
