/*
 * Works out, before goods are bought or awarded, whether they would do the hero any good. An
 * item's effector decides the path: dynamic casts tell stored values, secret skills and buddy
 * scrolls apart, and a value that belongs in the home is matched to the home function that must be
 * open for it. The checks read the given state and change nothing. Objections are texts for the
 * player, and an empty one means that nothing was found against the item.
 */
#include "Classes/rules/purchase_rules.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/item_effectors.h"
#include "Classes/att/role_attributes.h"
#include "Classes/rules/gems_rules.h"
#include "Classes/rules/home_functions.h"
#include "Classes/rules/home_souls_rules.h"
#include "Classes/rules/home_state.h"
#include "framework/translation.h"

namespace Hollowmere {

const char* ShortageOf(int money) {
    switch (money) {
    case Money_Paper:
        return "你的纸钱不足";
    case Money_Ingots:
        return "你的元宝不足";
    case Money_GhostCrystals:
        return "你的鬼灵晶不足";
    default:
        return "你的货币不足";
    }
}

/** The function of the home that stores what the item adds; 0 for what the hero carries. */
static int storeOf(int32_t classify) {
    // The 0 is more than a default: callers test it to tell that no home function is involved, and
    // then skip the checks of the home.
    switch (classify) {
    case Item_AddValue_Effector::kSkySoul:
        return HomeFunc_SkySoul;
    case Item_AddValue_Effector::kEarthSoul:
        return HomeFunc_EarthSoul;
    case Item_AddValue_Effector::kForgeStones:
        return HomeFunc_ForgeStones;
    case Item_AddValue_Effector::kPhosphor:
        return HomeFunc_GhostFire;
    case Item_AddValue_Effector::kLifeSoul:
        return HomeFunc_LifeSoul;
    default:
        return 0;
    }
}

bool IsUsedOnArrival(const ItemAttribute& item, const HomeState& home) {
    const auto* adds = dynamic_cast<const Item_AddValue_Effector*>(item.Effector.get());
    if (!adds) return false;
    if (adds->IsMaterial()) {
        // IsMaterial has to be tested first, because only then is the difference a valid index
        // into the kitchen's materials.
        const auto material = size_t(adds->Classify - Item_AddValue_Effector::kFirstMaterial);
        // The comparison is strict: with room for 50, a material is used while 49 are stored but
        // stays in the bag at 50.
        return int64_t(home.Kitchen.Materials[material]) < home.GetHomeFuncData(HomeFunc_FoodStore);
    }
    const int store = storeOf(adds->Classify);
    // Without a store AutoUse alone decides. With one, its function must also have a value other
    // than 0, which means that it is open.
    return adds->AutoUse && (!store || home.GetHomeFuncData(store) != 0);
}

/** The building that opens the function, with the level that it needs, or the hall for it. */
static XString openerOf(int function, const HomeState& home) {
    // The first building that supports the function and has data for it at level 1 is named. If
    // none does, the function itself is looked up.
    for (const QVHomeMainFuncUnit& building : home.Buildings)
        if (building.IsValiddFuncClassify(function) && building.GetChildFuncData(function, 1))
            return PYX::FormatTranslated(
                "%s（%s）", building.GetName().c_str(),
                QVHomeMainFuncUnit::WhereOpens(building.get_Kind()).c_str());
    return QVHomeMainFuncUnit::WhereOpens(function);
}

static XString objectionToStored(int32_t classify, const HomeState& home) {
    const int store = storeOf(classify);
    // A closed store is reported before completed souls, so the last two checks concern only
    // heroes who already have the function.
    if (store && !home.GetHomeFuncData(store))
        return PYX::FormatTranslated("自宅要有%s才用得上，到时再买", openerOf(store, home).c_str());
    if (classify == Item_AddValue_Effector::kSkySoul && AreSkySoulsComplete(home.Souls))
        return "你的天魂已完全开启";
    if (classify == Item_AddValue_Effector::kEarthSoul && AreEarthSoulsComplete(home.Souls))
        return "已没有可开启的地魂点";
    return {};
}

// Null has two causes: the item has another effector, or its Guid is not in the buddy table.
// ObjectionToScroll treats both as nothing to object to.
const BuddyAttribute* CalledBuddy(const ItemAttribute& item) {
    const auto* call = dynamic_cast<const Item_HireBuddy_Effector*>(item.Effector.get());
    return call ? theAtt.Find<BuddyAttribute>(call->Guid) : nullptr;
}

// The first objection found is returned, and the branches for stored values and skills return at
// once, so only what is left reaches the buddy checks. `knows` and `leads` must be set for skill
// and buddy scrolls, as calling an empty std::function throws.
XString ObjectionToScroll(const ItemAttribute& item, const ScrollReader& hero) {
    static_assert(kFirstGemLevel == 31, "the text names the level");
    if (item.GemClassify && hero.level < kFirstGemLevel) return "宝石31级才镶得上，到时再买";
    const ItemEffector* effect = item.Effector.get();
    // While the home is unknown there is no objection, since nothing can be said about its
    // functions yet.
    if (const auto* adds = dynamic_cast<const Item_AddValue_Effector*>(effect))
        return hero.home ? objectionToStored(adds->Classify, *hero.home) : XString();
    if (const auto* secret = dynamic_cast<const Item_ActiveSkill_Effector*>(effect))
        return hero.knows(secret->SkillIndex) ? "技能已经激活" : "";
    const BuddyAttribute* buddy = CalledBuddy(item);
    if (!buddy) return {};
    if (hero.leads(buddy->Guid)) return "已经招募了";
    if (uint32_t(hero.buddyRank) < buddy->Quality) return "鬼品不够，他还不肯来，到时再买";
    return uint32_t(hero.vipLevel) < buddy->Vip ? "VIP等级不足，无法招募" : "";
}

} // namespace Hollowmere
