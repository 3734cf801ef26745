/*
 * Queues reports under a lock; update() swaps the queue out before calling onStatus, so a handler
 * may call report() itself without a deadlock.
 */
#include "platform/NativeExtension.h"

#include "base/UncaughtErrors.h"

void NativeExtension::report(std::string_view code, std::string_view level)
{
    const std::lock_guard lock(mMutex);
    mReports.emplace_back(code, level);
}

void NativeExtension::update()
{
    std::vector<std::pair<std::string, std::string>> reports;
    {
        const std::lock_guard lock(mMutex);
        reports.swap(mReports);
    }
    for (const auto& report : reports)
        UncaughtErrors::guard([&] { onStatus(report.first, report.second); });
}
