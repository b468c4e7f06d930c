/*
 * Keeps a queue of faults for each request name. Parse reads them from text, one per line, and Add
 * appends them; Take hands out the oldest one once, so repeated requests meet their faults in
 * order. The mutex makes this possible from several threads.
 */
#include "server/script.h"

#include "Classes/netpkt/packet_ids.h"

#include <algorithm>
#include <cstdlib>
#include <iterator>
#include <sstream>

namespace peers {

void Script::Add(const std::string& request, Fault fault) {
    const std::lock_guard lock(mutex_);
    faults_[request].push(std::move(fault));
}

bool Script::Parse(const std::string& text) {
    // The position of a name becomes its Fault::Kind, so both must have the same order.
    static constexpr const char* kNames[] = {"delay", "cut",     "refuse",
                                             "close", "silence", "rubbish"};
    std::istringstream lines(text);
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        std::string request, name;
        if (!(words >> request)) continue;
        // Faults from earlier lines stay in the queues when a later line is rejected.
        if (!request.starts_with('/') && !Hollowmere::PacketOfName(request)) return false;
        words >> name;
        const auto* found = std::find(std::begin(kNames), std::end(kNames), name);
        if (found == std::end(kNames)) return false;
        Fault fault{Fault::Kind(found - kNames), 0, {}};
        // "/list cut 20" gives the text "20" and the number 20; a text that does not begin with a
        // number gives 0.
        std::getline(words >> std::ws, fault.text);
        fault.number = atoi(fault.text.c_str());
        Add(request, std::move(fault));
    }
    return true;
}

bool Script::Waits(const std::string& request) {
    const std::lock_guard lock(mutex_);
    return !faults_[request].empty();
}

std::optional<Fault> Script::Take(const std::string& request) {
    const std::lock_guard lock(mutex_);
    auto& waiting = faults_[request];
    if (waiting.empty()) return {};
    Fault fault = std::move(waiting.front());
    waiting.pop();
    return fault;
}

} // namespace peers
