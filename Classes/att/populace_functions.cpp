/*
 * Registers the kinds of functions that map characters offer, and reads or writes their settings.
 * Loading a character creates each function by its class ID and calls its virtual SerializeXml,
 * which handles the common part first and then the kind's own fields from the same node.
 */
#include "Classes/att/populace_functions.h"

#include "Classes/att/xml_fields.h"

namespace Hollowmere {

namespace {

// Takes the ID from the class itself. A kind derived from another needs its own
// PopulaceFunctionKind layer, or it would inherit kClassID and be registered under its parent's
// ID.
template <class Kind>
void add(const char* name) {
    PYXFactoryT<uint64_t, PopulaceFunctionEffector>::GetInstance().Register(
        Kind::kClassID, PYXFactoryCreatorImplT<Kind, PopulaceFunctionEffector>::sm_Factory, name);
}

} // namespace

// A new kind needs a line here besides its class; loading skips functions of unknown kinds.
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

// Copies the whole object, as PopulaceFunctionKind::Clone does for the kinds built on it.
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

int PopulaceFunction_Shop_Effector::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    PopulaceFunctionEffector::SerializeXml(node, load);
    XmlFields(node, load)("Wallet", Wallet);
    // Must follow the read: it maps the configured value to the wallet that is used.
    Wallet = WalletOfConfigured(Wallet);
    // The goods are in the function's own node, and their result becomes the result of this
    // method.
    return Goods.SerializeXml(node, load);
}

int PopulaceFunction_HireBuddy_Effector::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    PopulaceFunctionEffector::SerializeXml(node, load);
    XmlFields(node, load)("Buddies", Buddies);
    return 1;
}

int PopulaceFunction_Battle_Effector::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    PopulaceFunctionEffector::SerializeXml(node, load);
    // The drops are a second, separate base, which the call above does not reach.
    GoodsDropInstance::SerializeXml(node, load);
    XmlFields fields(node, load);
    fields("Formation", Formation);
    fields("Recommend", Recommend);
    fields("MonsterLv", MonsterLv);
    fields("Scene", Scene);
    fields("Exp", Exp);
    fields("Money", Money);
    return 1;
}

// FinishBattleCopy and NextSamsaraTower inherit these fields, so a change here affects their
// records too.
int PopulaceFunction_AwardRandom_Effector::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    PopulaceFunctionEffector::SerializeXml(node, load);
    GoodsDropInstance::SerializeXml(node, load);
    XmlFields fields(node, load);
    fields("Exp", Exp);
    fields("Money", Money);
    fields("Gold", Gold);
    return 1;
}

// Kinds without data of their own

#define PLAIN(Kind)                                                                                \
    int PopulaceFunction_##Kind##_Effector::SerializeXml(pyx_singlebyte::XmlNode& node,            \
                                                         int load) {                               \
        return PopulaceFunctionKind::SerializeXml(node, load);                                     \
    }
// PopulaceFunctionKind names the direct base of each class, so the call continues with the parent
// of that kind. For FinishBattleCopy this is AwardRandom, and its drops, Exp, Money and Gold are
// still handled.
PLAIN(TreasureShop)
PLAIN(FinishBattleCopy)
PLAIN(BattleCopy)
PLAIN(FireBuddy)
PLAIN(BuddyRank)
PLAIN(EquipGem)
PLAIN(BuddyInherit)
PLAIN(RedeemCode)
#undef PLAIN

} // namespace Hollowmere
