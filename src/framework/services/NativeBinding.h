// What the game's side of a device's own service begins with: calls, and answers of the kind that is asked for. On a
// device without the service every call gives nothing.
#pragma once

#include "platform/NativeExtension.h"

class NativeBinding {
protected:
    explicit NativeBinding(Ref<NativeExtension> extension) : mExtension(std::move(extension)) {}

    bool isThere() const { return mExtension != nullptr; }
    Value call(std::string_view function, const Value::List& arguments = {}) const
    {
        return mExtension ? mExtension->call(function, arguments) : Value();
    }
    // Empty, and false, when the answer is of another kind.
    std::string text(std::string_view function, const Value::List& arguments = {}) const
    {
        const Value answer = call(function, arguments);
        const std::string* text = answer.get<std::string>();
        return text ? *text : "";
    }
    bool flag(std::string_view function, const Value::List& arguments = {}) const
    {
        return call(function, arguments) == Value(true);
    }

    const Ref<NativeExtension> mExtension;
};
