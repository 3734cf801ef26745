// Values as JSON documents.
#pragma once

#include "base/Value.h"

// None when the text is no whole document; the error then says what is wrong and where ("line 3, column 7: ...").
std::optional<Value> readJson(std::string_view text, std::string* error = nullptr);

// Keys keep their order. What a document can't hold (not-a-number, infinity, functions, objects) becomes null.
// An indent of 0 writes everything on one line.
std::string writeJson(const Value& value, int indent = 0);
