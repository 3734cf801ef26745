// What reading documents costs: the frame waits for it.
#include "CpuTime.h"
#include "Figure.h"
#include "base/Json.h"
#include "platform/Files.h"

#include <cmath>

namespace {

// The mean over all the readings. A single failed reading ends it with NaN, so a text that can't
// be read yields no time at all.
double millisecondsToRead(const std::string& text, int times)
{
    const double start = cpuTime();
    for (int i = 0; i < times; ++i)
        if (!readJson(text))
            return std::nan("");
    return (cpuTime() - start) / times;
}

std::string manyKeys()
{
    // This first key lets the loop put a comma before each key of its own.
    std::string text = "{\"first\":0";
    for (int i = 0; i < 100'000; ++i)
        text.append(",\"").append(std::to_string(i)).append("\":1");
    return text + "}";
}

} // namespace

int main()
{
    atMost("1 MB with 100,000 keys in one object", millisecondsToRead(manyKeys(), 5), "ms", 100);
    atMost("the level table", millisecondsToRead(readFile("data/levels.json").value_or(""), 50), "ms", 10);
}
