#include "Classes/att/populace_functions.h"

#include "Classes/UI/Dialog/dungeons/big_map.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/messages/tip_info_layer.h"
#include "Classes/application/connections.h"
#include "Classes/application/content.h"
#include "Classes/application/dialogs.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/xml_fields.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/populace_unit.h"
#include "framework/bits.h"
#include "framework/translation.h"

namespace Hollowmere {

namespace {

enum : uint16_t { kUseFunction = 77, kTravel = 123 };

/** False while there is no main screen. */
bool open(void (*dialog)(CMainGameLayer&)) {
    CMainGameLayer* display = GameDialogs::shared()->get_MainGameLayer();
    if (display) dialog(*display);
    return display;
}

/** Null also when the function is not offered. */
CMainGameLayer* displayFor(const PopulaceFunctionEffector& function, const OfferedHero& hero,
                           const OfferingUnit& unit) {
    const bool offered = unit && function.CheckInteraction(hero) == 0;
    return offered ? GameDialogs::shared()->get_MainGameLayer() : nullptr;
}

void travel(const PopulaceFunction_SwitchScene_Effector& way, const QVHeroUnit& hero,
            const QVPopulaceUnit& gate) {
    CMainGameLayer* display = GameDialogs::shared()->get_MainGameLayer();
    if (hero.get_Scene() && hero.get_Scene()->get_FilePath() == way.Scene) {
        if (display) display->openOrCloseBigMap(false);
        return;
    }
    const BigMap* world = display ? display->getBigMap(true) : nullptr;
    GameConnections::shared()->netSend(
        kTravel, NetPacket_IntString(int32_t(gate.get_UnitId()),
                                     world ? world->get_TargetCommand() : XString()));
}

template <class Kind>
void add(const char* name) {
    PYXFactoryT<uint64_t, PopulaceFunctionEffector>::GetInstance().Register(
        Kind::kClassID, PYXFactoryCreatorImplT<Kind, PopulaceFunctionEffector>::sm_Factory, name);
}

} // namespace

void PopulaceFunctionEffector::RegisterEffectors() {
    add<PopulaceFunction_Shop_Effector>("商店功能");
    add<PopulaceFunction_TreasureShop_Effector>("鬼市功能");
    add<PopulaceFunction_Battle_Effector>("战斗功能");
    add<PopulaceFunction_FinishBattleCopy_Effector>("副本奖励(扣体)");
    add<PopulaceFunction_SwitchScene_Effector>("切换场景");
    add<PopulaceFunction_BattleCopy_Effector>("打开副本");
    add<PopulaceFunction_HireBuddy_Effector>("招募伙伴");
    add<PopulaceFunction_FireBuddy_Effector>("解雇伙伴");
    add<PopulaceFunction_BuddyRank_Effector>("鬼品界面");
    add<PopulaceFunction_EquipGem_Effector>("宝石镶嵌");
    add<PopulaceFunction_AwardRandom_Effector>("轮回塔宝箱(随机宝箱,不扣体)");
    add<PopulaceFunction_NextSamsaraTower_Effector>("下层轮回塔");
    add<PopulaceFunction_BuddyInherit_Effector>("鬼仆传承");
    add<PopulaceFunction_RedeemCode_Effector>("兑换码兑取");
}

// All functions

int PopulaceFunctionEffector::CheckInteraction(const std::shared_ptr<QVHeroUnit>& hero) const {
    constexpr int kOffered = 0, kRefused = -1;
    if (!hero || hero->get_Level() < R_Level) return kRefused;
    if (!PYX::HasBit(R_Prof, hero->get_HeroAttribute()->Profession)) return kRefused;
    const bool known =
        !R_Mission || hero->IsMissionCompleted(R_Mission) || hero->HoldsMission(R_Mission);
    return known ? kOffered : kRefused;
}

bool PopulaceFunctionEffector::OnInteraction(const std::shared_ptr<QVHeroUnit>& hero,
                                             const std::shared_ptr<QVPopulaceUnit>& unit) const {
    if (CheckInteraction(hero) != 0 || !unit) return false;
    GameConnections::shared()->netSend(kUseFunction,
                                       NetPacket_IntInt(int32_t(unit->get_UnitId()), Index));
    return true;
}

// The way to another map

REF<PopulaceFunctionEffector> PopulaceFunction_SwitchScene_Effector::Clone() const {
    return REF<PopulaceFunctionEffector>(new PopulaceFunction_SwitchScene_Effector(*this));
}

int PopulaceFunction_SwitchScene_Effector::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    PopulaceFunctionEffector::SerializeXml(node, load);
    XmlFields fields(node, load);
    fields("Scene", Scene);
    fields.Pair("Location", Location[0], Location[1]);
    fields("Assemble", Assemble);
    fields("FreeSwitch", FreeSwitch);
    return 1;
}

bool PopulaceFunction_SwitchScene_Effector::OnInteraction(
    const std::shared_ptr<QVHeroUnit>& hero, const std::shared_ptr<QVPopulaceUnit>& unit) const {
    constexpr unsigned kTipSeconds = 3;
    // A signpost has no command that could be hidden.
    if (hero && hero->get_Level() < R_Level)
        TipInfoLayer::create(PYX::FormatTranslated("%d级才能走这条路", int(R_Level)), kTipSeconds,
                             false);
    if (CheckInteraction(hero) != 0 || !unit) return false;
    if (FreeSwitch) return PopulaceFunctionEffector::OnInteraction(hero, unit);
    const REF<PopulaceFunction_SwitchScene_Effector> way(
        new PopulaceFunction_SwitchScene_Effector(*this));
    GameContent::shared()->CheckAndDownloadAssemble(Assemble.c_str(),
                                                    [=](const XString&, bool isThere) {
                                                        if (isThere) travel(*way, *hero, *unit);
                                                    });
    return true;
}

// Shops

int PopulaceFunction_Shop_Effector::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    PopulaceFunctionEffector::SerializeXml(node, load);
    XmlFields(node, load)("Wallet", Wallet);
    Wallet = WalletOfConfigured(Wallet);
    return Goods.SerializeXml(node, load);
}

bool PopulaceFunction_Shop_Effector::OnInteraction(const OfferedHero& hero,
                                                   const OfferingUnit& unit) const {
    CMainGameLayer* display = displayFor(*this, hero, unit);
    if (!display) return false;
    const Attributes* record = unit->get_Attribute();
    display->openShopKitbagDialog(this, unit->get_UnitId(), record ? record->Guid : _GUID{});
    return true;
}

bool PopulaceFunction_TreasureShop_Effector::OnInteraction(const OfferedHero& hero,
                                                           const OfferingUnit& unit) const {
    CMainGameLayer* display = displayFor(*this, hero, unit);
    if (display) display->openTreasureShopKitbagDialog();
    return display;
}

// Buddies

int PopulaceFunction_HireBuddy_Effector::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    PopulaceFunctionEffector::SerializeXml(node, load);
    XmlFields(node, load)("Buddies", Buddies);
    return 1;
}

int PopulaceFunction_HireBuddy_Effector::CheckInteraction(const OfferedHero& hero) const {
    const int offered = PopulaceFunctionEffector::CheckInteraction(hero);
    if (offered < 0) return offered;
    const int64_t highest = int64_t(hero->get_SingleValue(SingleValue_BuddyRank)) + 1;
    for (const _GUID& guid : Buddies) {
        const BuddyAttribute* buddy = theAtt.Find<BuddyAttribute>(guid);
        if (buddy && buddy->Quality <= highest && !hero->get_EquipableUnit(guid)) return offered;
    }
    return -1;
}

bool PopulaceFunction_HireBuddy_Effector::OnInteraction(const OfferedHero& hero,
                                                        const OfferingUnit& unit) const {
    CMainGameLayer* display = displayFor(*this, hero, unit);
    if (display) display->openBuddyExchangeDialog(&Buddies);
    return display;
}

// Dialogs that ask for nothing

bool PopulaceFunction_BattleCopy_Effector::OnInteraction(const OfferedHero&,
                                                         const OfferingUnit&) const {
    return open([](CMainGameLayer& display) { display.openOrCloseDungeonSelect(true); });
}

bool PopulaceFunction_FireBuddy_Effector::OnInteraction(const OfferedHero&,
                                                        const OfferingUnit&) const {
    return open([](CMainGameLayer& display) { display.openBuddyExchangeDialog(nullptr); });
}

bool PopulaceFunction_BuddyRank_Effector::OnInteraction(const OfferedHero&,
                                                        const OfferingUnit&) const {
    return open([](CMainGameLayer& display) { display.openBuddyRankDialog(); });
}

bool PopulaceFunction_EquipGem_Effector::OnInteraction(const OfferedHero&,
                                                       const OfferingUnit&) const {
    return open([](CMainGameLayer& display) { display.openEquipGemDialg(-1); });
}

bool PopulaceFunction_BuddyInherit_Effector::OnInteraction(const OfferedHero&,
                                                           const OfferingUnit&) const {
    return open([](CMainGameLayer& display) { display.openBuddyInheritDialog(); });
}

bool PopulaceFunction_RedeemCode_Effector::OnInteraction(const OfferedHero&,
                                                         const OfferingUnit&) const {
    return open([](CMainGameLayer& display) { display.openRedeemCodeDialog(); });
}

} // namespace Hollowmere
