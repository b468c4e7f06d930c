#pragma once

#include "server/delays.h"

#include <map>
#include <mutex>
#include <optional>
#include <queue>
#include <string>

namespace peers {

/** A fault of a server, used once, instead of its normal answer or before it. */
struct Fault {
    enum Kind {
        Delay,   // answers after `number` milliseconds
        Cut,     // sends `number` bytes of its answer and ends the connection
        Refuse,  // refuses, with `text` as the reason
        Close,   // ends the connection
        Silence, // never answers
        Rubbish, // sends `number` random bytes
    };
    Kind kind;
    int number = 0;
    std::string text;
};

/** The faults that the servers simulate. Each line of the text has the request, the fault, and
 *  its number or text:
 *
 *      Login refuse 密码错误
 *      VerifyVersion delay 500
 *      /pack.zip cut 1000
 *
 * A request is named by its packet or its path. The lines are used once each, in their order. */
class Script {
public:
    void Add(const std::string& request, Fault fault);
    /** Returns false at the first invalid line. */
    bool Parse(const std::string& text);
    std::optional<Fault> Take(const std::string& request);
    /** Whether a fault for that request is still pending. */
    bool Waits(const std::string& request);

    Delays delays;

private:
    std::mutex mutex_;
    std::map<std::string, std::queue<Fault>> faults_;
};

} // namespace peers
