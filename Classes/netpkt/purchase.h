#pragma once

#include <cstdint>

namespace Hollowmere {

/** Only one request that pays or uses something up can be open: until the server has answered,
 *  further ones are refused. Otherwise a second tap on a slow connection would buy twice, and at a
 *  price that was not shown. Such requests do this by themselves: see requests.h. After a lost
 *  connection, the player is told what the last one has cost. */
class Purchase {
public:
    /** Returns false, and tells the player, while a request waits for its answer. */
    static bool MayBegin();
    static bool IsWaiting() { return waits_; }
    /** Whether the last request has been waiting for its answer for a while, or had to. */
    static bool IsSlow();
    /** Called when the request was sent. */
    static void Begun();
    /** Called for each message of the server. If none comes before the server is done with the
     *  request, the player is told so. */
    static void Heard() { heard_ = true; }
    /** Called when the server has answered completely, or when no answer can arrive any more. */
    static void Answered();

private:
    static inline bool waits_ = false;
    static inline int64_t begun_ = 0, answered_ = 0; // ms
    static inline bool heard_ = false;
};

} // namespace Hollowmere
