/*
 * Builds buddies from a table record, a server packet or a stored battle, and renews their
 * statistics when worn goods change. Each way ends in Initialize(record, level), which gives the
 * buddy a private copy of the record to change while record_ stays on the shared one. The
 * constructor makes the wallet for worn goods; the others are taken from the hero, if there is
 * one.
 */
#include "Classes/unit/buddy_unit.h"

#include "Classes/att/attribute_content.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/statistics.h"
#include "framework/translation.h"

#include <map>

namespace Hollowmere {

namespace {

constexpr uint8_t kDefine = 3; // code in the list of fighters

} // namespace

BuddyAttribute* QVBuddyUnit::FindRecord(uint32_t id) {
    static std::map<uint32_t, REF<BuddyAttribute>> placeholders;
    if (BuddyAttribute* record = theAtt.Find<BuddyAttribute>(id)) return record;
    // The static map holds a reference to each placeholder, so the plain pointer returned stays
    // valid.
    REF<BuddyAttribute>& placeholder = placeholders[id];
    if (!placeholder) placeholder = REF<BuddyAttribute>(new BuddyAttribute);
    placeholder->Guid.Data1 = id; // the null GUID would mean the hero
    placeholder->Name = TR("未知伙伴");
    return placeholder.get();
}

QVBuddyUnit::QVBuddyUnit() : QVEquipableUnit(Unit_Buddy) {
    set_Wallet(Wallet_Worn, std::make_shared<QVWallet>(this, Wallet_Worn));
}

bool QVBuddyUnit::Initialize(const std::shared_ptr<QVHeroUnit>& hero, BuddyAttribute* record) {
    if (!Initialize(record, 1)) return false;
    __set_Master(hero);
    // Relies on the order of the enum: the kinds from Wallet_Backpack up to Wallet_None are
    // shared. Without a hero the loop does nothing.
    for (int kind = Wallet_Backpack; hero && kind < Wallet_None; ++kind)
        set_Wallet(WalletClassify(kind), hero->get_Wallet(WalletClassify(kind)));
    return true;
}

bool QVBuddyUnit::Initialize(BuddyAttribute* record, int level) {
    if (!record) return false;
    // A copy, so that the level and statistics of one buddy do not change the others of its kind.
    const REF<BuddyAttribute> own(new BuddyAttribute(*record));
    record_ = REF<BuddyAttribute>::share(record);
    attribute_ = own;
    // Has to follow the assignment of attribute_, because set_Level does nothing without a record.
    set_Level(level);
    stats_ = &own->BD;
    skill_ = REF<SkillAttribute>::share(theAtt.Find<SkillAttribute>(record->SkillId));
    exp_ = 0;
    set_Flags(get_Flags() & ~1);
    get_Wallet(Wallet_Worn)->ResizeSlot(kWornSlots);
    return true;
}

bool QVBuddyUnit::Initialize(const std::shared_ptr<QVHeroUnit>& hero,
                             const NetPacket_SynchBuddy& packet) {
    // Comes first, since it sets level 1 and experience 0, which the values of the packet then
    // replace. FindRecord supplies a placeholder for an unknown id, so such a buddy is set up too.
    if (!Initialize(hero, FindRecord(packet.buddyId))) return false;
    exp_ = packet.experience;
    set_Level(int(packet.level));
    RankId = packet.index;
    SoulSlotLv = packet.soulSlotLevels;
    return true;
}

_GUID QVBuddyUnit::GetBuddyIdentify() const {
    return record_ ? record_->Guid : _GUID{};
}

void QVBuddyUnit::AddExp(unsigned exp) {
    // Stored before the event, so a listener that calls get_Exp finds the new total.
    exp_ = exp;
    if (const auto master = get_Master())
        master->SingleValueChanged(SingleValue_Experience, int(exp), RankId, ValueChanged_Shown);
}

void QVBuddyUnit::OnWalletChanged(int rankId, WalletClassify wallet, int slot) {
    // Renews EquipBD first, then the statistics are worked out from the unchanged shared record.
    // The base class has already told the master, but before FlushStatistics, hence the second
    // call below. Without a master the team's share is an empty BattleData.
    QVEquipableUnit::OnWalletChanged(rankId, wallet, slot);
    if (wallet != Wallet_Worn || !record_) return;
    const auto master = get_Master();
    FlushStatistics(*this, *record_, master ? master->get_SubjectTeamBD() : BattleData());
    if (master) master->FormationFigtPowerChange();
}

bool QVBuddyUnit::WriteBattleUnitDefine(NetWriteStream& stream) {
    if (!record_) return false;
    stream.WriteRaw(kDefine);
    stream.WriteUInt64(record_->ID);
    stream.WriteUInt64(uint32_t(get_Level()));
    return true;
}

bool QVBuddyUnit::ReadBattleUnitDefine(NetReadStream& stream) {
    // Read in a statement of its own, because C++ does not fix the order in which arguments are
    // evaluated, and the ID precedes the level in the stream. An unknown ID fails here and gets no
    // placeholder.
    BuddyAttribute* record = theAtt.Find<BuddyAttribute>(uint32_t(stream.ReadUInt64()));
    return Initialize(record, int(stream.ReadUInt64()));
}

} // namespace Hollowmere
