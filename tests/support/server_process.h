/*
 * Runs a server program as a child process for the length of a test. Start launches it and then
 * tries to connect to the port until a connection succeeds; the destructor ends the process. Start
 * does not add the port to the arguments, so a caller reads port() first and passes it along.
 */
#pragma once

#include "server/loopback.h"

#include <chrono>
#include <csignal>
#include <spawn.h>
#include <sys/wait.h>
#include <vector>

/** A server program on a free loopback port. It is stopped when the test ends. */
class ServerProcess {
public:
    ServerProcess() = default;
    ServerProcess(const ServerProcess&) = delete;
    ~ServerProcess() {
        if (!process_) return;
        kill(process_, SIGTERM);
        /* Waits for the exit, so that no zombie process remains. */
        waitpid(process_, nullptr, 0);
    }

    int port() const { return port_.number(); }

    /** False when the program is missing or does not answer. */
    bool Start(std::vector<std::string> arguments) {
        std::vector<char*> pointers;
        /* The pointers lead into the caller's copied strings, which live until Start returns. */
        for (std::string& argument : arguments) pointers.push_back(argument.data());
        pointers.push_back(nullptr);
        if (posix_spawn(&process_, pointers[0], nullptr, nullptr, pointers.data(), environ) != 0)
            return false;
        /* 6000 pauses of 10 ms give the program about a minute. */
        for (int i = 0; i < 6000; ++i) {
            if (Answers()) return true;
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        }
        return false;
    }

private:
    bool Answers() const {
        const int probe = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_port = htons(port_.number());
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        const int result = connect(probe, reinterpret_cast<sockaddr*>(&address), sizeof address);
        close(probe);
        return result == 0;
    }

    const loopback::ReservedPort port_;
    pid_t process_ = 0;
};
