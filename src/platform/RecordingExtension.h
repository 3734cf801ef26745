// Notes every call and answers as a test has laid down.
#pragma once

#include "platform/NativeExtension.h"

#include <map>

// Each call goes on a public list before its answer is looked up by function name, so a call
// without a laid-down answer is noted too, and gets a default Value.
class RecordingExtension : public NativeExtension {
public:
    struct Call {
        std::string function;
        Value::List arguments;
        friend bool operator==(const Call&, const Call&) = default;
    };
    std::vector<Call> calls;
    std::map<std::string, Value, std::less<>> answers;

    Value call(std::string_view function, const Value::List& arguments = {}) override
    {
        calls.push_back({std::string(function), arguments});
        const auto answer = answers.find(function);
        return answer == answers.end() ? Value() : answer->second;
    }
};
