/*
 * Finds the first header line whose name matches once both are in lower case, and parses an
 * answer's body into its document.
 */
#include "platform/HttpClient.h"

#include "base/Json.h"
#include "base/Text.h"

#include <algorithm>

const std::string* HttpHeaders::find(std::string_view name) const
{
    const auto line =
        std::ranges::find(mLines, lowerCase(name), [](const auto& each) { return lowerCase(each.first); });
    return line == mLines.end() ? nullptr : &line->second;
}

void HttpAnswer::readDocument() { document = readJson(body, &whyNoDocument); }
