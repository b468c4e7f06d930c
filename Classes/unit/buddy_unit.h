#pragma once

#include "Classes/unit/equipable_unit.h"

namespace Hollowmere {

/** A servant that fights beside a hero: the player's, another player's, or one in a stored battle.
 *  Only the player's buddies have a master. They share its wallets, except the worn goods. */
class QVBuddyUnit : public QVEquipableUnit {
public:
    QVBuddyUnit();
    static std::shared_ptr<QVBuddyUnit> make() { return std::make_shared<QVBuddyUnit>(); }
    /** The record of a buddy. If the tables lack it, because the server is newer, a placeholder is
     *  returned, always the same for one id. */
    static BuddyAttribute* FindRecord(uint32_t id);

    /** Starts at level 1. Returns false without a record, and so does the next function. */
    bool Initialize(const std::shared_ptr<QVHeroUnit>& hero, BuddyAttribute* record);
    bool Initialize(BuddyAttribute* record, int level);
    bool Initialize(const std::shared_ptr<QVHeroUnit>& hero, const NetPacket_SynchBuddy& packet);

    /** Shared by all buddies of that kind; get_Attribute is this buddy's own copy. */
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
