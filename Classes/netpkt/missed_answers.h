#pragma once

#include <functional>

namespace Hollowmere {

/** What the server may have done without the player hearing of it, because the connection ended
 *  before its answer. When the hero is back, the player is told how it came out. */
class MissedAnswers {
public:
    /** Compares the hero with how it was, and tells the player. Returns false if it can't say
     *  anything certain. */
    using Report = std::function<bool()>;

    /** The report is only for the player of the present hero. */
    static void Add(Report report);
    /** Called after a return or a login, when the hero's data have arrived. There is room for one
     *  notice: the latest report that is certain. */
    static void Tell();
};

} // namespace Hollowmere
