// Talks to servers. Nothing here ever waits: requests go out at once, their answers come with update().
#pragma once

#include "base/Value.h"

#include <string>
#include <string_view>
#include <vector>

// Header lines, in order. Names match without regard to case.
class HttpHeaders {
public:
    HttpHeaders() = default;
    HttpHeaders(std::initializer_list<std::pair<std::string, std::string>> lines) : mLines(lines) {}

    void add(std::string_view name, std::string_view value) { mLines.emplace_back(name, value); }
    const std::string* find(std::string_view name) const; // the first of this name
    auto begin() const { return mLines.begin(); }
    auto end() const { return mLines.end(); }

private:
    std::vector<std::pair<std::string, std::string>> mLines;
};

struct HttpRequest {
    std::string address;
    std::string method = "GET";
    HttpHeaders headers;
    std::string body;
    int connectTimeout = 10'000;       // milliseconds
    int timeout = 30'000;              // milliseconds for the whole of it
    std::size_t largestBody = 2 << 20; // five times the largest document that the game knows
};

enum class HttpResult {
    Complete,
    IoError,       // nobody there, too late, cut off, or a status of 400 and above
    SecurityError, // a server that can't prove who it is, or an address that isn't protected
};

struct HttpAnswer {
    HttpResult result = HttpResult::IoError;
    int status = 0; // 0 when the server never gave one
    HttpHeaders headers;
    std::string body; // with an error too, as far as it came
    std::string error;
    std::optional<Value> document; // the body, where it is JSON: the client has read it before the frame gets it
    std::string whyNoDocument;

    void readDocument(); // by the client, on any thread
    std::string_view beginning() const { return std::string_view(body).substr(0, 1000); } // enough for a log
};

class HttpClient {
public:
    using Call = std::uint64_t;
    using Answered = Callback<const HttpAnswer&>;

    virtual ~HttpClient() = default;

    // Every request gets just one answer, never before this has returned. Certificates are always checked; plain
    // "http:" reaches this very device only. Redirects are followed for GET.
    virtual Call send(HttpRequest request, Answered answered) = 0;
    // No answer will come any more.
    virtual void cancel(Call call) = 0;
    // Hands out the answers that have arrived; once a frame.
    virtual void update() = 0;
};
