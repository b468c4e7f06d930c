#pragma once

#include "Classes/unit/equipable_unit.h"

namespace Hollowmere {

/** A servant that fights beside a hero: the player's, another player's, or one of a stored battle.
 *  Only the player's has a master, whose wallets it shares, all but the worn goods. */
class QVBuddyUnit : public QVEquipableUnit {
public:
    QVBuddyUnit();
    static std::shared_ptr<QVBuddyUnit> make() { return std::make_shared<QVBuddyUnit>(); }
    /** What a buddy is made from. The server may know some that our tables don't: those share a
     *  placeholder. */
    static BuddyAttribute* FindRecord(uint32_t id);

    /** At level 1. False without a record, as below. */
    bool Initialize(const std::shared_ptr<QVHeroUnit>& hero, BuddyAttribute* record);
    bool Initialize(BuddyAttribute* record, int level);
    bool Initialize(const std::shared_ptr<QVHeroUnit>& hero, const NetPacket_SynchBuddy& packet);

    /** Shared by all of its kind; get_Attribute is the buddy's own. */
    const BuddyAttribute* get_BuddyAttribute() const { return record_.get(); }
    _GUID GetBuddyIdentify() const override;
    void AddExp(unsigned exp) override;
    unsigned get_Exp() const override { return exp_; }
    void OnWalletChanged(int rankId, WalletClassify wallet, int slot) override;
    bool WriteBattleUnitDefine(NetWriteStream& stream) override;
    bool ReadBattleUnitDefine(NetReadStream& stream) override;

private:
    REF<BuddyAttribute> record_;
    uint32_t exp_ = 0;
};

} // namespace Hollowmere
