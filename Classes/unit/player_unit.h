#pragma once

#include "Classes/unit/buddy_unit.h"

#include <vector>

namespace Hollowmere {

/** The hero of another player. */
class QVPlayerUnit : public QVEquipableUnit {
public:
    QVPlayerUnit() : QVEquipableUnit(Unit_Player) {}

    /** For a hero on a map, without goods. */
    bool Initialize(uint32_t unitId, HeroAttribute* hero);
    /** With a wallet for worn goods. False when the tables lack such heroes. */
    bool Initialize(uint32_t unitId, const XString& name, ProfessionClassify profession,
                    SexualityClassify sex, int level);
    void set_Name(const XString& name);
    XString GetGuildName() override { return GuildName; }
    bool WriteBattleUnitDefine(NetWriteStream& stream) override;
    bool ReadBattleUnitDefine(NetReadStream& stream) override;

    XString GuildName;
    std::vector<std::shared_ptr<QVBuddyUnit>> Buddies; // only while the player's profile is shown

private:
    REF<HeroAttribute> hero_; // shared by all heroes of that kind
};

} // namespace Hollowmere
