#pragma once

#include "Classes/unit/buddy_unit.h"

#include <vector>

namespace Hollowmere {

/** The hero of another player. */
class QVPlayerUnit : public QVEquipableUnit {
public:
    QVPlayerUnit() : QVEquipableUnit(Unit_Player) {}

    /** As it stands on a map, without goods. */
    bool Initialize(uint32_t unitId, HeroAttribute* hero);
    /** With a place for its worn goods. False when there are no such heroes. */
    bool Initialize(uint32_t unitId, const XString& name, ProfessionClassify profession,
                    SexualityClassify sex, int level);
    void set_Name(const XString& name);
    XString GetGuildName() override { return GuildName; }
    bool WriteBattleUnitDefine(NetWriteStream& stream) override;
    bool ReadBattleUnitDefine(NetReadStream& stream) override;

    XString GuildName;
    std::vector<std::shared_ptr<QVBuddyUnit>> Buddies; // while somebody looks at the player

private:
    REF<HeroAttribute> hero_; // what all heroes of its kind are made from
};

} // namespace Hollowmere
