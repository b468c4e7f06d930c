#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/subject/missions_subject.h"
#include "Classes/unit/hero_buddies.h"

#include <set>

namespace Hollowmere {

class CMenuTTFLabel;
class CommonPageScroll;
class CommonSprite;
class IconValueCtl;

/** Cards of companions: those who come with VIP gifts, or those who come after three quests. */
class CActivityCommonPageScroll : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    /** An ActivityListClassify. */
    void addUintName(unsigned kind) { kind_ = kind; }
    void updateShow();
    /** The server offers these quests here only. Each is asked for once. */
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
