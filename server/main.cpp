/*
 * Starts the game, list and HTTP servers from the command line, prints their ports and waits for a
 * signal to end. The order matters: signals are blocked first, the data folder is set before the
 * servers are constructed, and the script is parsed afterwards because it belongs to them. Wrong
 * arguments or a bad script exit with 2, an unreadable world or a missing port with 1.
 */
#include "framework/data_folder.h"
#include "server/peers.h"

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <iterator>

namespace {

constexpr char kUsage[] = "usage: server [OPTION VALUE]...\n"
                          "Serves the game on the loopback address until it is ended.\n"
                          "  --game PORT     game server\n"
                          "  --list PORT     server-list server\n"
                          "  --http PORT     HTTP server\n"
                          "  --files FOLDER  what the HTTP server offers\n"
                          "  --pushed FOLDER what the game server sends on request\n"
                          "  --tables FOLDER the assets of the game's package, for its rules\n"
                          "  --world FILE    keeps the players and all they have\n"
                          "  --script FILE   what goes wrong\n";

// The options go to Peers as they are; main itself handles the tables and the script.
struct Command {
    // No player sends more than fifty requests a second.
    peers::Options options{.pace = std::chrono::milliseconds(20)};
    std::string tables, script;
};

bool Read(int count, char** arguments, Command& command) {
    for (int i = 1; i + 1 < count; i += 2) {
        const std::string_view name = arguments[i];
        const char* value = arguments[i + 1];
        if (name == "--game")
            command.options.gamePort = uint16_t(atoi(value));
        else if (name == "--list")
            command.options.listPort = uint16_t(atoi(value));
        else if (name == "--http")
            command.options.httpPort = uint16_t(atoi(value));
        else if (name == "--files")
            command.options.httpFolder = value;
        else if (name == "--pushed")
            command.options.pushedFiles = value;
        else if (name == "--tables")
            command.tables = value;
        else if (name == "--world")
            command.options.worldFile = value;
        else if (name == "--script")
            command.script = value;
        else
            return false;
    }
    // The count includes the program's name, so complete pairs make it odd. With "--game" alone it
    // is 2: the loop does not run, and this line rejects the command.
    return count % 2 == 1;
}

} // namespace

int main(int count, char** arguments) {
    // Blocks the signals before any thread starts, so that all threads inherit the mask and only
    // the call below receives them.
    sigset_t ends;
    sigemptyset(&ends);
    sigaddset(&ends, SIGINT);
    sigaddset(&ends, SIGTERM);
    struct sigaction hangUp;
    // Without a new action, this call only reads the current one.
    sigaction(SIGHUP, nullptr, &hangUp);
    // The terminal was closed. A server that was started with nohup goes on.
    if (hangUp.sa_handler != SIG_IGN) sigaddset(&ends, SIGHUP);
    // A signal that arrives during the start stays pending until sigwait takes it, so it does not
    // interrupt the construction of the servers.
    pthread_sigmask(SIG_BLOCK, &ends, nullptr);

    Command command;
    if (!Read(count, arguments, command)) {
        fputs(kUsage, stderr);
        return 2;
    }
    if (!command.tables.empty()) Hollowmere::ReadDataFrom(command.tables);
    peers::Peers servers(command.options);
    if (!servers.worldOpen()) {
        fprintf(stderr, "server: cannot read the world in %s\n", command.options.worldFile.c_str());
        return 1;
    }
    if (!command.script.empty()) {
        std::ifstream file(command.script);
        // These iterators read the buffer directly and leave the stream's state alone. The check
        // of `file` below therefore detects a file that could not be opened, while an empty one
        // goes to Parse.
        const std::string text(std::istreambuf_iterator<char>(file), {});
        if (!file || !servers.script().Parse(text)) {
            fprintf(stderr, "server: cannot follow %s\n", command.script.c_str());
            return 2;
        }
    }
    if (!servers.gamePort() || !servers.listPort() || !servers.httpPort()) {
        fputs("server: a port is taken\n", stderr);
        return 1;
    }
    printf("game %d\nlist %d\nhttp %d\n", servers.gamePort(), servers.listPort(),
           servers.httpPort());
    // Output to a pipe is buffered, so without this a program waiting for the ports would see
    // nothing while sigwait blocks.
    fflush(stdout);
    int signal;
    // Whichever signal came, main then returns 0 and the destructor of `servers` runs.
    sigwait(&ends, &signal);
}
