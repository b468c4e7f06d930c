#pragma once

#include <functional>

namespace Hollowmere {

/** What the server may have done without the player hearing of it, because the connection ended
 *  before its answer. After the return, the player is told how it came out. */
class MissedAnswers {
public:
    /** Compares the hero with how it was, and tells the player. Returns false if it can't say
     *  anything certain. */
    using Report = std::function<bool()>;

    static void Add(Report report);
    /** Called after the return, when the hero's data have arrived. There is room for one notice:
     *  the latest report that is certain. */
    static void Tell();
    /** Called when there is another hero. */
    static void Forget();
};

} // namespace Hollowmere
