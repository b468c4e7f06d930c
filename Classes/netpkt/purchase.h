#pragma once

namespace Hollowmere {

/** What pays or uses something up goes one at a time: until the server has answered, another press
 *  buys nothing, whatever it would buy. Else a slow server sells twice what was wanted once, and
 *  takes another price than the one that was shown. Requests of that kind do all this themselves:
 *  see requests.h. */
class Purchase {
public:
    /** False while one waits for its answer; the player is told. */
    static bool MayBegin();
    /** Its request has been sent. The button that was pressed for it waits, too. */
    static void Begun();
    /** All that the server had to say has come, or nothing will come any more. */
    static void Answered();

private:
    static inline bool waits_ = false;
};

} // namespace Hollowmere
