/*
 * Copies a text and leaves out what follows certain names. At each position the lowered text is
 * compared with the names; after a match a colon or equals sign must follow, then the value's end
 * is sought and copying goes on from there. "api_key=abc&x=1" becomes "api_key=&x=1".
 */
#include "framework/utils/Credentials.h"

#include "base/Text.h"

#include <algorithm>
#include <array>

namespace {

struct Name {
    std::string_view text;
    bool isHeader; // its value reaches to the end of the line
};
// Written in lower case and without underscores, as lengthOf() needs them.
constexpr std::array<Name, 9> NAMES = {{
    {"accesstoken", false}, // "fbaccess_token" and "fbAccessToken" too
    {"sessiontoken", false},
    {"apikey", false},
    {"receipt", false}, // of purchases
    {"signature", false},
    {"signeddata", false},
    {"purchasetoken", false},
    {"cookie", true},
    {"authorization", true},
}};

// How much of the text's beginning is this name, with underscores or without; 0 when it is another.
std::size_t lengthOf(std::string_view name, std::string_view text)
{
    std::size_t at = 0;
    for (const char letter : name) {
        // One underscore may stand between two letters, so "access_token" matches "accesstoken"
        // with length 12.
        if (at > 0 && at < text.size() && text[at] == '_')
            ++at;
        if (at == text.size() || text[at] != letter)
            return 0;
        ++at;
    }
    return at;
}

// Where the value ends that begins here.
std::size_t endOfValue(std::string_view text, std::size_t begin, std::string_view quote, bool isHeader)
{
    if (quote.empty())
        return std::min(text.find_first_of(isHeader ? "\r\n\"" : "&;, \t\r\n\"'}])<", begin), text.size());
    for (std::size_t at = begin; at < text.size(); ++at) {
        // Tested before the backslash is skipped, because the quote may itself begin with one.
        if (text.substr(at).starts_with(quote))
            return at;
        if (text[at] == '\\')
            ++at; // a quote that belongs to the value
    }
    return text.size();
}

} // namespace

std::string withoutCredentials(std::string_view text)
{
    // Positions found in this copy are used in the original, so both must have the same length.
    const std::string lower = lowerCase(text);

    std::string result;
    std::size_t done = 0;
    for (std::size_t at = 0; at < text.size(); ++at) {
        const std::string_view rest = std::string_view(lower).substr(at);
        const auto name = std::ranges::find_if(NAMES, [&](const Name& each) { return lengthOf(each.text, rest) > 0; });
        if (name == NAMES.end())
            continue;
        const auto sign = text.find_first_not_of("\\\"' \t", at + lengthOf(name->text, rest));
        if (sign == text.npos || (text[sign] != ':' && text[sign] != '='))
            continue;
        std::size_t begin = std::min(text.find_first_not_of(" \t", sign + 1), text.size());
        // Inside nested JSON the quote has backslashes before it; they are part of the quote, and
        // the same sequence has to end the value.
        const auto quoteEnd = text.find_first_not_of('\\', begin);
        std::string_view quote;
        if (quoteEnd != text.npos && (text[quoteEnd] == '"' || text[quoteEnd] == '\''))
            quote = text.substr(begin, quoteEnd + 1 - begin);
        begin += quote.size();
        result.append(text.substr(done, begin - done));
        done = endOfValue(text, begin, quote, name->isHeader);
        // The loop adds one, so the search goes on exactly at the value's end.
        at = done - 1;
    }
    return result.append(text.substr(done));
}
