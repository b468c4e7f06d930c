/*
 * Sets up another player's hero from a shared hero record and passes its definition through
 * network streams. The named Initialize and ReadBattleUnitDefine both run the basic Initialize
 * first, because set_Name has no effect until attribute_ exists.
 */
#include "Classes/unit/player_unit.h"

#include "Classes/att/attribute_content.h"
#include "Classes/netpkt/net_stream.h"

namespace Hollowmere {

namespace {

constexpr uint8_t kDefine = 2; // code in the list of fighters

} // namespace

bool QVPlayerUnit::Initialize(uint32_t unitId, HeroAttribute* hero) {
    if (!hero) return false;
    const REF<BattleAttribute> own(new BattleAttribute(*hero));
    set_UnitId(unitId);
    hero_ = REF<HeroAttribute>::share(hero);
    attribute_ = own;
    // Points into the copy that attribute_ holds, so both must be replaced together.
    stats_ = &own->BD;
    return true;
}

bool QVPlayerUnit::Initialize(uint32_t unitId, const XString& name, ProfessionClassify profession,
                              SexualityClassify sex, int level) {
    if (!Initialize(unitId, theAtt.FindHero(profession, sex))) return false;
    set_Name(name);
    set_Level(level);
    const auto worn = std::make_shared<QVWallet>(this, Wallet_Worn);
    set_Wallet(Wallet_Worn, worn);
    worn->ResizeSlot(kWornSlots);
    return true;
}

void QVPlayerUnit::set_Name(const XString& name) {
    if (attribute_) attribute_->Name = name;
}

bool QVPlayerUnit::WriteBattleUnitDefine(NetWriteStream& stream) {
    if (!hero_) return false;
    // ReadBattleUnitDefine starts with the id, so its caller must have consumed this byte.
    stream.WriteRaw(kDefine);
    stream.WriteUInt64(hero_->ID);
    stream.WriteUInt64(uint32_t(get_Level()));
    stream.WriteBinary(get_Name().view());
    return true;
}

bool QVPlayerUnit::ReadBattleUnitDefine(NetReadStream& stream) {
    // With an unknown id, the level and the name stay unread in the stream.
    if (!Initialize(0, theAtt.Find<HeroAttribute>(uint32_t(stream.ReadUInt64())))) return false;
    set_Level(int(stream.ReadUInt64()));
    set_Name(XString(stream.ReadBinary()));
    return true;
}

} // namespace Hollowmere
