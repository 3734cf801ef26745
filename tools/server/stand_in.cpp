// The stand-in server as a program: see run.
#include "base/Log.h"
#include "server/GameServices.h"

#include <csignal>
#include <cstring>
#include <iostream>
#include <unistd.h>

int main(int count, char** arguments)
{
    int port = 8080;
    bool isOnePlayer = false;
    for (int i = 1; i < count; ++i)
        if (!std::strcmp(arguments[i], "--one-player"))
            isOnePlayer = true;
        else if (!std::strcmp(arguments[i], "--port") && i + 1 < count)
            port = std::atoi(arguments[++i]);
        else {
            std::cerr << "usage: run [--one-player] [--port NUMBER]\n";
            return 2;
        }

    StandInServer server(port);
    GameServices game(server, isOnePlayer);
    // Paths hold ids only: what is secret travels in headers, variables and bodies.
    server.onAnswer = [](const StandInServer::Request& request, const StandInServer::Answer& answer) {
        trace(request.method, request.path, "got", request.body.size(), "bytes, gave", answer.status,
              answer.body.size());
    };

    std::cout << "./play --server " << server.address() << "\nSpoil the next answer by typing:";
    for (const std::string& fault : StandInServer::faults())
        std::cout << " \"" << fault << '"';
    std::cout << std::endl;
    for (std::string line; std::getline(std::cin, line);)
        if (!line.empty())
            std::cout << (server.spoil(line) ? "The next answer is spoilt." : "There is no such fault.") << std::endl;
    if (!isatty(STDIN_FILENO)) // started without anybody who could type
        pause();
}
