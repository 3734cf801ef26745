/*
 * Turns stack traces from two sources, function names of the running program and text with frames,
 * into the same list of lines. Names are first rewritten by frameText into the form that text
 * frames have, so that FromLine is the one parser for both. The factories of StackTrace differ in
 * where the names and the title come from; toString puts the result back into text.
 */
#include "framework/utils/StackTrace.h"

#include "base/Text.h"
#include "platform/CallStack.h"

#include <algorithm>
#include <typeinfo>

namespace {

constexpr std::string_view FRAME = "\n\tat ";

// The text sought must not be empty, or the loop would never end. The search goes on behind what
// was put in, so a replacement isn't replaced again.
void replaceAll(std::string& text, std::string_view what, std::string_view with)
{
    for (auto at = text.find(what); at != text.npos; at = text.find(what, at + with.size()))
        text.replace(at, what.size(), with);
}

// On one line: line breaks go, tabs become blanks, several blanks one.
std::string titleText(std::string_view text)
{
    std::string title;
    for (const char c : text) {
        const char sign = c == '\t' ? ' ' : c;
        // "a\t b" becomes "a b", but "a\nb" becomes "ab": a line break leaves no blank behind.
        if (c != '\n' && c != '\r' && !(sign == ' ' && title.ends_with(' ')))
            title += sign;
    }
    return title;
}

// "Board::update(int) const" as the frame "Board/update()".
std::string frameText(std::string name)
{
    // Both marks would mislead the parsing: the round bracket would pass for the start of the
    // parameters, and FromLine would take the square one for a source position.
    replaceAll(name, "(anonymous namespace)::", "");
    replaceAll(name, "[abi:cxx11]", "");
    // Counts open brackets, so that a "::" within template arguments or parameters doesn't split
    // the name. In "Board::update(int) const" the function starts at 7 and the parameters at 13.
    int depth = 0;
    std::size_t parameters = name.size();
    std::size_t function = 0;
    for (std::size_t i = 0; i < name.size(); ++i) {
        if (name[i] == '(' && depth == 0 && i > 0)
            parameters = std::min(parameters, i);
        depth += name[i] == '(' || name[i] == '<' || name[i] == '{';
        depth -= name[i] == ')' || name[i] == '>' || name[i] == '}';
        if (depth == 0 && i < parameters && name.compare(i, 2, "::") == 0)
            function = i + 2;
    }
    const std::string owner = function > 0 ? name.substr(0, function - 2) + "/" : "";
    return owner + name.substr(function, parameters - function) + "()";
}

std::vector<StackTraceLine> linesOf(std::vector<std::string> functions)
{
    std::vector<StackTraceLine> lines;
    for (std::string& name : functions)
        lines.push_back(StackTraceLine::FromLine(frameText(std::move(name))));
    return lines;
}

} // namespace

StackTraceLine StackTraceLine::FromLine(std::string_view text)
{
    StackTraceLine result;
    std::string file;

    const auto bracket = text.find('[');
    if (bracket != text.npos) {
        std::string_view source = text.substr(bracket + 1);
        source = source.substr(0, source.find('['));
        // The last colon counts, since a path such as "C:/Board.as:120" has one of its own.
        const auto colon = source.rfind(':');
        const auto digits = colon == source.npos ? "" : source.substr(colon + 1, source.find(']', colon) - colon - 1);
        const auto isDigit = [](char c) { return c >= '0' && c <= '9'; };
        // Unless digits and a closing bracket end the part, the whole position is ignored and the
        // line stays 1.
        if (source.ends_with(']') && !digits.empty() && std::ranges::all_of(digits, isDigit)) {
            file = source.substr(0, colon);
            result.line = Value(digits).integer();
        }
    }

    const std::string_view call = text.substr(0, bracket);
    const auto slash = call.find('/');
    if (slash == call.npos) {
        result.func = call;
    } else {
        file = call.substr(0, slash);
        replaceAll(file, "::", "/");
        replaceAll(file, ".", "/");
        const std::string_view rest = call.substr(slash + 1);
        result.func = rest.substr(0, rest.find('/'));
    }
    // A "$" at the end of the class marks a static call: "Board$/init()" becomes the file "Board"
    // and the function "init() (static)".
    if (file.ends_with('$')) {
        file.pop_back();
        result.func += " (static)";
    }
    if (!file.empty())
        result.file = file;
    return result;
}

Value StackTraceLine::toValue() const { return Value::Record{{"method", func}, {"filepath", file}, {"line", line}}; }

std::string StackTraceLine::toString() const { return file + ":" + func + " (line " + std::to_string(line) + ")"; }

// Kept from being inlined because the number given to names counts on this function having a frame
// of its own.
[[gnu::noinline]] StackTrace StackTrace::FromError(const std::exception& error, int errorId)
{
    const std::string name = readableName(typeid(error).name());
    return {titleText(name + ": " + error.what()), linesOf(CallPlace::here().names(1)), errorId, name};
}

StackTrace StackTrace::FromThrown(const std::exception& error)
{
    StackTrace trace = FromError(error);
    // FromError supplies title and name; its lines, which lead to this call, give way to those of
    // the throw.
    trace.lines = linesOf(CallPlace::thrown().names());
    return trace;
}

StackTrace StackTrace::FromStackTraceString(std::string_view text, int errorId, std::string errorName)
{
    StackTrace trace;
    auto end = text.find(FRAME);
    trace.title = titleText(text.substr(0, end));
    // Each frame reaches up to the next mark, the last one to the end of the text. Without a mark
    // the whole text is the title and there are no lines.
    while (end != text.npos) {
        const auto begin = end + FRAME.size();
        end = text.find(FRAME, begin);
        trace.lines.push_back(StackTraceLine::FromLine(text.substr(begin, end == text.npos ? end : end - begin)));
    }
    trace.errorId = errorId;
    trace.errorName = errorName.empty() ? trace.title : std::move(errorName);
    return trace;
}

// The count is 2 to leave out this function and the one that calls it, so it must not be inlined
// either.
[[gnu::noinline]] StackTrace StackTrace::GenerateNew() { return {"", linesOf(CallPlace::here().names(2)), 0, ""}; }

StackTrace StackTrace::FromFunctions(std::string title, std::vector<std::string> functions)
{
    return {title, linesOf(std::move(functions)), 0, title};
}

std::string StackTrace::toString() const
{
    // Without an error id the title is left out and only the lines are written.
    std::string text = errorId != 0 ? title + " (" + errorName + ": " + std::to_string(errorId) + ")\n" : "";
    for (std::size_t i = 0; i < lines.size(); ++i)
        text.append(i > 0 ? "\n" : "").append(lines[i].toString());
    return text;
}
