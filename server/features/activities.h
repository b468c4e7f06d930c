#pragma once

#include "server/feature.h"

namespace peers {

/** Counts the daily actions of heroes. Features that reward them are told by Feature::did. */
class Activities : public Feature {
public:
    using Feature::Feature;

    /** `what` is the GUID of the record that the action concerned, for features that need it. */
    void count(Hero& hero, Activity activity, int32_t times = 1, const _GUID& what = {});
    int32_t today(const Hero& hero, Activity activity);

private:
    struct State {
        std::array<int32_t, kActivities> times{};
        void SerializeXml(XmlNode& node, int load) { keep(node, load, "times", times); }
    };

    void nextDay(Hero& hero) override { of_[hero].times = {}; }

    OfEachHero<State> of_{*this};
};

} // namespace peers
