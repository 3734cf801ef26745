// What is known of one call, for the report of an error.
#pragma once

#include "framework/utils/StackTrace.h"

struct BackendCallDetails {
    std::string func; // the operation, and what it was given
    Value func_args;
    StackTrace stacktrace; // who called it

    std::string url, method, contentType;
    Value headers;
    Value sent_data;
    std::string recv_data; // how it begins
    std::string error_text;

    std::string toString() const; // without secrets
};
