#include "base/Json.h"

#include "base/Text.h"

#include <cmath>
#include <nlohmann/json.hpp>
#include <unordered_map>

namespace {

// Deep enough for any document of ours, shallow enough for the stack of whoever walks it.
constexpr std::size_t MAX_DEPTH = 200;

// Builds the values while the parser reads.
class Reader : public nlohmann::json_sax<nlohmann::json> {
public:
    Value root;
    std::string problem;
    std::size_t place = 0;

    bool null() override { return add(nullptr); }
    bool boolean(bool value) override { return add(value); }
    bool number_integer(number_integer_t value) override { return add(value); }
    bool number_unsigned(number_unsigned_t value) override { return add(value); }
    bool number_float(number_float_t value, const string_t&) override { return add(value); }
    bool string(string_t& value) override { return add(std::move(value)); }
    bool binary(binary_t&) override { return false; }
    bool start_object(std::size_t) override { return open(Value::Record()); }
    bool key(string_t& name) override
    {
        mOpen.back().key = std::move(name);
        return true;
    }
    bool end_object() override { return close(); }
    bool start_array(std::size_t) override { return open(Value::List()); }
    bool end_array() override { return close(); }
    bool parse_error(std::size_t position, const std::string&, const nlohmann::detail::exception& error) override
    {
        place = position;
        problem = error.what();
        if (const auto text = problem.rfind(": "); text != problem.npos)
            problem = problem.substr(text + 2);
        return false;
    }

private:
    struct Open {
        Value value;
        std::string key;                                     // the latest
        std::unordered_map<std::string, std::size_t> places; // of all keys: objects may have 100,000
    };

    bool add(Value value)
    {
        if (mOpen.empty())
            root = std::move(value);
        else if (Value::List* list = mOpen.back().value.list())
            list->push_back(std::move(value));
        else
            addMember(mOpen.back(), std::move(value));
        return true;
    }
    static void addMember(Open& object, Value value)
    {
        Value::Record& members = *object.value.record();
        const auto [place, isNew] = object.places.try_emplace(object.key, members.size());
        if (isNew)
            members.emplace_back(std::move(object.key), std::move(value));
        else
            members[place->second].second = std::move(value); // the last one counts
    }
    bool open(Value value)
    {
        if (mOpen.size() == MAX_DEPTH) {
            problem = "too deeply nested";
            return false;
        }
        add(value);
        mOpen.push_back({std::move(value), {}, {}});
        return true;
    }
    bool close()
    {
        mOpen.pop_back();
        return true;
    }

    std::vector<Open> mOpen;
};

std::string placeText(std::string_view text, std::size_t position)
{
    const std::string_view before = text.substr(0, position > 0 ? position - 1 : 0);
    const auto line = std::count(before.begin(), before.end(), '\n') + 1;
    const auto column = before.size() - (before.rfind('\n') + 1) + 1;
    return "line " + std::to_string(line) + ", column " + std::to_string(column);
}

void write(const Value& value, int indent, int depth, std::string& out)
{
    const auto newLine = [&](int level) {
        if (indent > 0)
            out.append("\n").append(static_cast<std::size_t>(indent * level), ' ');
    };
    const auto text = [&](const std::string& string) {
        out += nlohmann::json(string).dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
    };
    const auto members = [&](const auto& all, char open, char close, auto&& each) {
        out += open;
        for (bool first = true; const auto& member : all) {
            if (!std::exchange(first, false))
                out += ',';
            newLine(depth + 1);
            each(member);
        }
        if (!all.empty())
            newLine(depth);
        out += close;
    };

    if (const auto* list = value.list())
        members(*list, '[', ']', [&](const Value& each) { write(each, indent, depth + 1, out); });
    else if (const auto* record = value.record())
        members(*record, '{', '}', [&](const auto& member) {
            text(member.first);
            out += indent > 0 ? ": " : ":";
            write(member.second, indent, depth + 1, out);
        });
    else if (const auto* string = value.get<std::string>())
        text(*string);
    else if (const auto* real = value.get<double>())
        out += std::isfinite(*real) ? numberText(*real) : "null";
    else if (value.get<bool>() || value.get<std::int32_t>())
        out += value.text();
    else
        out += "null";
}

} // namespace

std::optional<Value> readJson(std::string_view text, std::string* error)
{
    Reader reader;
    if (nlohmann::json::sax_parse(text, &reader))
        return std::move(reader.root);
    if (error)
        *error = reader.place ? placeText(text, reader.place) + ": " + reader.problem : reader.problem;
    return std::nullopt;
}

std::string writeJson(const Value& value, int indent)
{
    std::string out;
    write(value, indent, 0, out);
    return out;
}
