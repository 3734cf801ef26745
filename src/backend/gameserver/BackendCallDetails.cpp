/*
 * Turns the record of one server call into the text of an error report, one titled section after
 * another, and takes the credentials out at the end.
 */
#include "backend/gameserver/BackendCallDetails.h"

#include "base/Json.h"
#include "framework/utils/Credentials.h"

std::string BackendCallDetails::toString() const
{
    const std::string received = "\n\n" + std::string(50, 'v') + "\n" + recv_data + "\n" + std::string(50, '^') + "\n";
    const std::pair<std::string_view, std::string> SECTIONS[] = {
        {"URL: ", url},
        {"RECV_DATA: ", received},
        {"ERROR_TEXT: ", error_text},
        {"METHOD: ", method},
        {"HEADERS: ", writeJson(headers)},
        {"CONTENT_TYPE: ", contentType},
        {"SENT_DATA: ", writeJson(sent_data)},
        {"FUNC: ", func},
        {"FUNC_ARGS: ", writeJson(func_args)},
    };
    std::string text = "[CALL DETAILS]";
    for (const auto& [title, content] : SECTIONS)
        text.append("\n").append(50, '-').append("\n").append(title).append(content);
    // Runs over the joined text, so address, headers, sent data and reply all pass through it.
    return withoutCredentials(text);
}
