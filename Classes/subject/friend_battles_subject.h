#pragma once

#include "Classes/att/Forward.h"
#include "Classes/netpkt/Forward.h"
#include "Classes/subject/subject.h"
#include "framework/delegate.h"

#include <array>
#include <set>

namespace Hollowmere {

/** Battles that are fought with the help of guild members. */
class QVFriendBattle : public QVSubject {
public:
    struct FirendUnit {
        XString Name;
        uint32_t Level = 0;
        const HeroAttribute* Hero = nullptr; // record from which such a hero is created
        std::weak_ptr<QVEquipableUnit> Unit;
        std::shared_ptr<QVPlayerUnit> Own; // retains the unit
    };
    enum Event { kFriendsCame = 0, kPassedCame = 1, kAssistCame = 2 };

    PYX::MultDelegate<void(QVFriendBattle*, int event)> FriendBattleChanged;

    const char* get_SubjectName() const override { return "FriendBattle"; }
    int SerializeXml(XmlNode& node, int load) override;

    void QueryFriends();
    /** Whether that unit was not beaten yet; `scene` is the map's path below the scene folder. */
    bool IsFigthable(const XString& scene, uint32_t unitId) const;

    void FlushFriends(const NetPacket_FriendBattle_FlushFriends& packet);
    void SynchPassed(const NetPacket_FriendBattle_SynchPassed& packet);
    void FlushAssist(int32_t value);

    std::array<FirendUnit, 4> Friends; // the first one is the hero, or empty until the allies come
    int32_t Assist = 0;

private:
    std::set<XString> passed_; // "unit@scene"
};

} // namespace Hollowmere
