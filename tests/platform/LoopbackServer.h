// A server on this very device that behaves as badly as a test wants.
#pragma once

#include <arpa/inet.h>
#include <atomic>
#include <chrono>
#include <functional>
#include <netinet/in.h>
#include <string>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>
#include <vector>

// Listens on a port of its own and runs one thread that accepts connections and one more for each
// connection. The answer goes out unchecked, so a test can send broken headers, cut bodies or
// nothing at all. Answers run on the threads of the connections, several possibly at once, so what
// they share needs protection.
class LoopbackServer {
public:
    // Gets the whole request and says byte for byte what to send back; then the connection closes.
    using Answer = std::function<std::string(const std::string& request)>;

    // The port is left at zero, so the system picks a free one and getsockname reads it back. The
    // thread starts last, when the socket is listening and all members exist.
    explicit LoopbackServer(Answer answer) : mAnswer(std::move(answer)), mSocket(socket(AF_INET, SOCK_STREAM, 0))
    {
        sockaddr_in place{};
        place.sin_family = AF_INET;
        place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof place;
        if (bind(mSocket, reinterpret_cast<sockaddr*>(&place), size) || listen(mSocket, 64)
            || getsockname(mSocket, reinterpret_cast<sockaddr*>(&place), &size))
            throw std::runtime_error("no loopback server");
        mPort = ntohs(place.sin_port);
        mThread = std::thread([this] { accept(); });
    }

    ~LoopbackServer()
    {
        // The order matters. The flag releases answers that are waiting, and the shutdown wakes
        // the blocked accept. Only when the accepting thread has ended does the list of guests
        // stop growing and can be walked; the socket is closed after the last of them.
        mEnding = true;
        shutdown(mSocket, SHUT_RDWR);
        mThread.join();
        for (std::thread& guest : mGuests)
            guest.join();
        close(mSocket);
    }

    std::string address(const std::string& path) const { return "http://127.0.0.1:" + std::to_string(mPort) + path; }

    // For answers that take long: ends early when the server does.
    void wait(int milliseconds) const
    {
        for (int waited = 0; waited < milliseconds && !mEnding; waited += 5)
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }

private:
    void accept()
    {
        for (;;) {
            const int guest = ::accept(mSocket, nullptr, nullptr);
            if (guest < 0)
                return;
            mGuests.emplace_back([this, guest] {
                const std::string answer = mAnswer(read(guest));
                // send may take only a part, so the rest is offered again. MSG_NOSIGNAL turns a
                // client that hung up into an error instead of a signal that would end the test
                // program.
                for (std::size_t sent = 0; sent < answer.size();) {
                    const ssize_t now = send(guest, answer.data() + sent, answer.size() - sent, MSG_NOSIGNAL);
                    if (now <= 0)
                        break;
                    sent += static_cast<std::size_t>(now);
                }
                close(guest);
            });
        }
    }

    static std::string read(int guest)
    {
        std::string request;
        char data[4096];
        for (;;) {
            const auto head = request.find("\r\n\r\n");
            const auto length = request.find("Content-Length: ");
            // A request is complete with the blank line, or with as many bytes after it as
            // Content-Length says: a head ending at 60 and a length of 10 need 74 bytes. 16 is the
            // length of the searched text itself.
            if (head != request.npos
                && (length == request.npos || request.size() >= head + 4 + std::stoul(request.substr(length + 16))))
                return request;
            const ssize_t size = recv(guest, data, sizeof data, 0);
            // The client closed or failed; the answer gets whatever has arrived.
            if (size <= 0)
                return request;
            request.append(data, static_cast<std::size_t>(size));
        }
    }

    Answer mAnswer;
    int mSocket;
    int mPort = 0;
    // Set by the destroying thread and read by answers on the threads of their connections.
    std::atomic<bool> mEnding = false;
    std::vector<std::thread> mGuests;
    std::thread mThread;
};
