#include "server/pairing.h"

namespace peers {

namespace {

struct Search {
    const std::function<bool(size_t, size_t)>& haveMet;
    bool mayRepeat; // then it never has to step back
    std::vector<bool> taken;
    std::vector<size_t> pairs{};
    /** If everybody has met only a few others, the search steps back among the last entrants only,
     *  and needs hardly more steps than there are pairs. */
    size_t stepsLeft = 10'000 + taken.size();

    /** Pairs all free entrants, of whom none is before `first`. */
    bool pairFrom(size_t first) {
        while (first < taken.size() && taken[first]) ++first;
        if (first == taken.size()) return true;
        for (const bool again : {false, true}) {
            if (again && !mayRepeat) break;
            for (size_t other = first + 1; other < taken.size() && stepsLeft > 0; ++other) {
                if (taken[other] || haveMet(first, other) != again) continue;
                --stepsLeft;
                taken[other] = true;
                pairs.insert(pairs.end(), {first, other});
                if (pairFrom(first + 1)) return true;
                pairs.resize(pairs.size() - 2);
                taken[other] = false;
            }
        }
        return false;
    }
};

} // namespace

std::vector<size_t> pairWithNearest(size_t count,
                                    const std::function<bool(size_t, size_t)>& haveMet) {
    std::vector<size_t> pairs;
    for (const bool mayRepeat : {false, true}) {
        Search search{haveMet, mayRepeat, std::vector<bool>(count - count % 2)};
        if (!search.pairFrom(0)) continue;
        pairs = std::move(search.pairs);
        break;
    }
    if (count % 2) pairs.push_back(count - 1);
    return pairs;
}

} // namespace peers
