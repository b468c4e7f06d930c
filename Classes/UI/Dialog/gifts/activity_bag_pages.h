#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/subject/missions_subject.h"
#include "Classes/unit/hero_buddies.h"

#include <set>

namespace Hollowmere {

class CommonPageScroll;

/** Cards of companions: those of VIP gifts, or those that join after three quests. */
class CActivityCommonPageScroll : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    /** `kind` is an ActivityListClassify. */
    void addUintName(unsigned kind) { kind_ = kind; }
    void updateShow();
    /** Accepts a quest that is only offered here. Each is requested once. */
    void accept(uint32_t mission);

private:
    void onSingleValueChanged(QVMissionSubject*, MissionEvent, unsigned, int) { updateShow(); }
    void onBuddyChanged(const std::shared_ptr<QVBuddyUnit>&, BuddyEvent, int);

    pane::Weak<CommonPageScroll> cards_;
    unsigned kind_ = 0;
    std::set<uint32_t> asked_;
    PYX::Subscription ofMissions_, ofBuddies_;
};

} // namespace Hollowmere
