/*
 * Runs each device as a forked process joined to the test by a socket pair. The parent sends a
 * plan as JSON, the child carries it out with its one Visit and sends a report back, until the
 * parent closes its end.
 */
#include "Device.h"

#include "Visit.h"
#include "base/Json.h"

#include <stdexcept>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {

void send(int socket, const Value& message)
{
    const std::string text = writeJson(message);
    // With MSG_NOSIGNAL an ended peer gives an error here instead of a SIGPIPE that would kill the
    // process.
    if (::send(socket, text.data(), text.size(), MSG_NOSIGNAL) != static_cast<ssize_t>(text.size()))
        throw std::runtime_error("a device can't be reached");
}

// None when the other side has ended.
std::optional<Value> receive(int socket)
{
    // SOCK_SEQPACKET keeps messages whole, so one recv takes one message, which must fit into
    // these 262144 bytes.
    std::string text(1 << 18, '\0');
    const ssize_t size = recv(socket, text.data(), text.size(), 0);
    return size <= 0 ? std::nullopt : readJson(std::string_view(text).substr(0, static_cast<std::size_t>(size)));
}

} // namespace

Device::Device(int number)
{
    int sockets[2];
    if (socketpair(AF_UNIX, SOCK_SEQPACKET, 0, sockets) != 0 || (mProcess = fork()) < 0)
        throw std::runtime_error("there is no room for a device");
    close(sockets[mProcess == 0 ? 0 : 1]);
    mSocket = sockets[mProcess == 0 ? 1 : 0];
    if (mProcess > 0)
        return;
    Visit visit(number);
    while (const auto plan = receive(mSocket))
        send(mSocket, visit.make(*plan));
    // Leaves without returning into the test code that the child inherited, or running its exit
    // handlers.
    _exit(0);
}

Device::~Device()
{
    // Close first: with the socket open the child would go on waiting for a plan, and waitpid for
    // the child.
    close(mSocket);
    waitpid(mProcess, nullptr, 0);
}

Value Device::visit(const Value& plan) const
{
    send(mSocket, plan);
    if (const auto report = receive(mSocket))
        return *report;
    throw std::runtime_error("a device has ended");
}
