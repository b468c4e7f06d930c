#pragma once

#include "Classes/subject/subject.h"
#include "framework/delegate.h"

#include <array>

namespace Hollowmere {

enum HeroStateClassify : int32_t {
    HeroState_SavesStamina = 0,   // value: points that can still be saved
    HeroState_MoreExperience = 1, // value: remaining battles
    HeroState_Count = 8,
};

/** Temporary states that help the hero; each is shown as an icon. */
class QVHeroStateSubject : public QVSubject {
public:
    struct State {
        int32_t value = 0;    // not 0: the state is active
        uint64_t value64 = 0; // end in seconds since 1970, or 0
    };
    enum Change { kReplaced = -1, kEnded = 0, kBegun = 1 };

    PYX::MultDelegate<void(HeroStateClassify, int value, int change)> StateChanged;

    const char* get_SubjectName() const override { return "HeroState"; }
    int SerializeXml(XmlNode& node, int load) override;
    /** Invalid states are ignored. */
    void ModifyState(HeroStateClassify classify, int value, uint64_t value64);
    const std::array<State, HeroState_Count>& get_States() const { return states_; }

private:
    std::array<State, HeroState_Count> states_;
};

} // namespace Hollowmere
