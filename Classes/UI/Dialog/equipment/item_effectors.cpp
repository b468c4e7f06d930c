/*
 * Does the client's part of using an item: it tests whether a unit may use it, carries out what
 * happens locally and makes the description text. The ItemEffectorKind templates near the end
 * check for null and then pass the call to the overload of test, act or describe that fits the
 * kind of effect. A test answers with a Test value, and an act tells by its Outcome whether a
 * request to the server follows. A combo calls the same entry points on its parts, so effects can
 * be nested.
 */
#include "Classes/att/item_effectors.h"

#include "Classes/UI/Controller/money_text.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_home.h"
#include "Classes/application/messages.h"
#include "Classes/application/screen_marks.h"
#include "Classes/att/attribute_content.h"
#include "Classes/subject/foods_subject.h"
#include "Classes/subject/home_openings.h"
#include "Classes/subject/skills_subject.h"
#include "Classes/subject/team_order.h"
#include "Classes/unit/hero_unit.h"
#include "framework/data_file.h"
#include "framework/translation.h"

#include <map>

namespace Hollowmere {

using pyx_singlebyte::XString;

namespace {

// These values leave TestDoEffector as plain int. kAtOnce is the only negative one, and the combo
// test relies on that when it looks for a result above zero.
enum Test : int { kRefused = 0, kUsable = 1, kAtOnce = -1 };
/** Whether a request is sent after the client's part. */
enum Outcome : int { kDone = 0, kAskServer = 1 };

/** The unit and the goods that it wants to use. */
struct Use {
    // The unit is held by reference, so a Use must not outlive the call it is made for. The tests
    // use hero and goods without a null check; whoever builds a Use has to make sure of both
    // first, as TestDoEffector does.
    const QVEquipableUnit& unit;
    std::shared_ptr<QVHeroUnit> hero;
    std::shared_ptr<QVGoods> goods;
};

// Often called as usable(condition || refuse(text)): refuse runs only when the condition fails, so
// a usable item shows no message. The answer is never kAtOnce.
Test usable(bool allowed) {
    return allowed ? kUsable : kRefused;
}

XString nameOf(HomeFuncClassify function) {
    const XString* name = RowOrLast(theAtt.Home_Func_Name, function);
    return name ? *name : XString();
}

/** The description in the item's record, or one made by the kind of effect. */
template <class Make>
XString described(const ItemEffector& effect, const Make& make) {
    // The maker runs only when the record has no text of its own, so its table lookups are skipped
    // otherwise.
    return effect.desc.IsEmpty() ? XString(make()) : XString(effect.desc.Translate());
}

// Two effects

Test test(const Item_Combo_Effector& combo, const Use& use) {
    // The strictest part decides. Parts that answer -1, 1, -1 give 1, and parts that all answer -1
    // give -1. A refusal ends the loop, so later parts are not tested and add no message. An empty
    // entry counts as kAtOnce, which is also the answer for a combo without parts.
    Test result = kAtOnce;
    for (const auto& part : combo.Parts) {
        const int single = part ? part->TestDoEffector(&use.unit, use.goods) : kAtOnce;
        if (single == kRefused) return kRefused;
        if (single > 0) result = kUsable;
    }
    return result;
}

Outcome act(const Item_Combo_Effector& combo, QVEquipableUnit& unit,
            const std::shared_ptr<QVGoods>& goods) {
    // The outcomes of the parts are dropped: the combo asks the server even if a part alone would
    // have answered kDone.
    for (const auto& part : combo.Parts)
        if (part) part->DoEffector(&unit, goods, ValueChanged_Shown);
    return kAskServer;
}

XString describe(Item_Combo_Effector& combo) {
    return described(combo, [&] {
        XString text;
        for (const auto& part : combo.Parts) {
            const XString single = part ? part->GetDescription() : XString();
            // The comma is added only between two texts that aren't empty: "A", "" and "B" become
            // "A,B".
            if (!text.IsEmpty() && !single.IsEmpty()) text += ",";
            text += single;
        }
        return text.IsEmpty() ? XString(TR("无作用文字")) : text;
    });
}

// Values of the hero

using AddValue = Item_AddValue_Effector;

const char* nameOfValue(int32_t classify) {
    // The table is built once with untranslated names, and TR is applied at each lookup. Several
    // numbers share a name on purpose of display, as 1 and 4 to 8 do; a number without an entry,
    // such as 9, gives an empty name, so the description ends with the amount.
    static const std::map<int32_t, const char*> kNames = {
        {0, "经验"},      {1, "纸钱"},      {2, "元宝"},      {3, "鬼灵晶"},    {4, "纸钱"},
        {5, "纸钱"},      {6, "纸钱"},      {7, "纸钱"},      {8, "纸钱"},      {10, "食材<水>"},
        {11, "食材<米>"}, {12, "食材<菜>"}, {13, "食材<鱼>"}, {14, "食材<肉>"}, {16, "体力"},
        {17, "英雄榜"},   {18, "VIP"},      {19, "经验"},     {20, "声望"},     {21, "鬼品"},
        {22, "未知2"},    {23, "技能点"},   {24, "天灯"},     {37, "天魂"},     {38, "地魂"},
        {39, "强化石"},   {40, "磷粉"},     {41, "命魂"},
    };
    const auto found = kNames.find(classify);
    return found == kNames.end() ? "" : TR(found->second);
}

/** Materials stored at home need an open function of a building there. */
bool testHome(const AddValue& adds, const QVHomeSubject& home) {
    constexpr int kMostStones = 1'000'000, kMostPhosphor = 1000;
    const auto isOpen = [&home](HomeFuncClassify function) {
        return home.GetHomeFuncData(function) != 0;
    };
    // Building numbers are used as indexes into the same name table as home functions, hence the
    // cast. The message also names the level of the hall that opens the building.
    const auto needs = [&home](int building) {
        const XString name =
            PYX::FormatTranslated("%s（奈何厅%d级）", nameOf(HomeFuncClassify(building)).c_str(),
                                  HallLevelThatOpens(home, building));
        return leadHome(
            PYX::FormatTranslated("不能使用此物品，请先升级自宅以开放%s功能", name.c_str()));
    };
    // For functions that come with a higher level of the soul house: the message asks to upgrade
    // that building rather than the hall.
    const auto needsBuilding = [](HomeFuncClassify function) {
        return leadHome(PYX::FormatTranslated("不能使用此物品，请先升级自宅的%s以开放%s功能",
                                              nameOf(HomeFuncClassify(Home_SoulHouse)).c_str(),
                                              nameOf(function).c_str()));
    };
    // The kinds listed here are decided inside the switch. Whatever falls out of it is treated as
    // a food material, so a new kind that is stored at home needs its own case.
    switch (adds.Classify) {
    case AddValue::kSkySoul:
        return isOpen(HomeFunc_SkySoul) || needs(Home_SoulHouse);
    case AddValue::kEarthSoul:
        return isOpen(HomeFunc_EarthSoul) || needsBuilding(HomeFunc_EarthSoul);
    case AddValue::kLifeSoul:
        return isOpen(HomeFunc_LifeSoul) || needsBuilding(HomeFunc_LifeSoul);
    case AddValue::kForgeStones:
        if (!isOpen(HomeFunc_ForgeStones)) return needs(Home_Workshop);
        // The present amount is compared, not the sum after use: 999,999 stones pass and 1,000,000
        // are refused. Phosphor below works the same way with 1000.
        return home.GetForgeStoneAmount() < kMostStones || refuse(TR("强化石数量已达最大"));
    case AddValue::kPhosphor:
        if (!isOpen(HomeFunc_GhostFire)) return needs(Home_Cemetery);
        return home.Cemetery_GetData(Home_Phosphor) < kMostPhosphor ||
               refuse(TR("磷粉数量已达最大"));
    }
    if (home.GetHomeMainFuncLev(Home_Kitchen) == 0) return needs(Home_Kitchen);
    // Food materials are counted from kFirstMaterial, so that Classify itself is material 0. The
    // amount to be tested is worked out from the present stock.
    const int material = adds.Classify - AddValue::kFirstMaterial;
    return home.TestChgFoodMaterialAmount(material,
                                          adds.GetWholeValue(home.GetFoodMaterial(material)), true);
}

Test test(const AddValue& adds, const Use& use) {
    constexpr int kMostSkyLamps = 100;
    const int32_t kind = adds.Classify;
    if (adds.IsMaterial() || (kind >= AddValue::kSkySoul && kind <= AddValue::kLifeSoul)) {
        const auto home = use.hero->get_Home();
        if (!home || !testHome(adds, *home)) return kRefused;
    }
    // The limit is reached at 100 lamps: 99 still pass.
    if (kind == AddValue::kSkyLamps &&
        use.hero->get_SingleValue(SingleValue_SkyLamps) >= kMostSkyLamps)
        return usable(refuse(TR("天灯已满")));
    // A material is used at once even when its record doesn't set AutoUse.
    return adds.IsMaterial() || adds.AutoUse ? kAtOnce : kUsable;
}

XString describe(AddValue& adds) {
    return described(adds, [&] {
        const XString amount = MoneyConvert(adds.Value);
        const char* name = nameOfValue(adds.Classify);
        return adds.WholeTeam ? PYX::FormatTranslated("使用后全队获得%s%s", amount.c_str(), name)
                              : PYX::FormatTranslated("使用后获得%s%s", amount.c_str(), name);
    });
}

// Elixirs

const FoodsAttribute* rowOf(const Item_Foods_Effector& elixir) {
    // The level is unsigned but the index is an int. Without the cap a level of 4,000,000,000
    // would turn into -294,967,296; with it the index is 2,147,483,647.
    return RowOrLast(theAtt.Foods, int(std::min<uint32_t>(elixir.Lev, INT32_MAX)));
}

/** Who can eat it: if possible the unit itself, but rather a comrade who needs it. */
std::shared_ptr<QVEquipableUnit> eaterOf(const Item_Foods_Effector& elixir,
                                         const QVEquipableUnit& unit) {
    const auto hero = unit.get_Master();
    const auto foods = hero ? hero->QuerySubject<QVFoodsSubject>("Foods") : nullptr;
    if (!foods) return {};
    std::vector<TeamMember> team = TeamInOrder(hero, hero->get_Buddies());
    // The unit is put in front, so it wins among several that need the elixir and is also the
    // choice when nobody does. If A is the unit and can eat but has no need, while B has one, B is
    // chosen. The lookup by RankId turns the plain reference into a shared pointer.
    team.insert(team.begin(), {hero->get_EquipableUnit(unsigned(unit.RankId)), true});
    // Those who can't eat are removed first, so need is only asked of units that could really take
    // the elixir. If nobody remains, the result is null.
    std::erase_if(team, [&](const TeamMember& one) {
        return !foods->Test_EatFoods(one.unit, elixir.Classify, elixir.Lev);
    });
    const auto needy = std::ranges::find_if(
        team, [&](const TeamMember& one) { return NeedsElixirs(*one.unit, elixir.Classify); });
    if (needy != team.end()) return needy->unit;
    return team.empty() ? nullptr : team.front().unit;
}

Test test(const Item_Foods_Effector& elixir, const Use& use) {
    const FoodsAttribute* row = rowOf(elixir);
    // A level that is too low is refused without a message, unlike the case below where nobody can
    // eat any more.
    if (!row || use.hero->get_Level() < row->RequireLevel()) return kRefused;
    return usable(eaterOf(elixir, use.unit) || refuse(TR("这种丹大家都吃满了")));
}

Outcome act(const Item_Foods_Effector& elixir, QVEquipableUnit& unit,
            const std::shared_ptr<QVGoods>&) {
    // Nothing is eaten here. The eater is worked out anew and the dialog opens for that unit;
    // kDone means that using the item sends no request by itself.
    const auto eater = eaterOf(elixir, unit);
    if (CMainGameLayer* display = mainScreen(); display && eater)
        display->openFoodsDialog(elixir.Classify, int(eater->RankId));
    return kDone;
}

XString describe(Item_Foods_Effector& elixir) {
    return described(elixir, [&] {
        const char* const names[] = {TR("气力"), TR("身法"), TR("灵根"), TR("生命")};
        const FoodsAttribute* row = rowOf(elixir);
        // As an unsigned number a negative kind becomes very large, so the single comparison with
        // the size of the names covers both ends of the range.
        const auto kind = uint32_t(elixir.Classify);
        return PYX::FormatTranslated("使用后增加%d%s", row ? row->GetLevelValue(kind, 0) : 0,
                                     kind < std::size(names) ? names[kind] : "");
    });
}

// Recipes

Test test(const Item_Recipe_Effector&, const Use& use) {
    const auto home = use.hero->get_Home();
    if (!home) return kRefused;
    return usable(
        home->GetHomeFuncData(HomeFunc_Cooking) ||
        refuse(PYX::FormatTranslated("尚未开启%s功能", nameOf(HomeFunc_Cooking).c_str())));
}

Outcome act(const Item_Recipe_Effector& scroll, QVEquipableUnit&, const std::shared_ptr<QVGoods>&) {
    CMainGameLayer* display = mainScreen();
    const RecipeAttribute* recipe = scroll.GetRecipeAtt();
    // The scroll only leads to the recipe in the kitchen, so nothing is asked of the server at
    // this point.
    if (display && recipe) display->openKitchenDialog(recipe->ID);
    return kDone;
}

XString describe(Item_Recipe_Effector& scroll) {
    return described(scroll, [&] {
        XString text = TR("使用后制作");
        const RecipeAttribute* recipe = scroll.GetRecipeAtt();
        // Without a recipe or a food the text stays at its opening words; a food without a name
        // gets a general word for food.
        if (recipe && recipe->Food)
            text += recipe->Food->Name.IsEmpty() ? XString(TR("食物")) : recipe->Food->Name;
        return text;
    });
}

// Boxes

Test test(const Item_Drop_Effector& box, const Use& use) {
    const auto wallet = use.hero->get_Wallet(use.goods->Attribute->Wallet);
    if (!wallet) return kRefused;
    // Exactly as many free slots as the box demands are enough: for 3 demanded, 3 pass and 2 are
    // refused.
    return usable(wallet->get_FreeSlots() >= int64_t(box.FreeSlot) ||
                  refuse(TR("你的背包空间不足")));
}

Outcome act(const Item_Drop_Effector&, QVEquipableUnit&, const std::shared_ptr<QVGoods>& goods) {
    ShowOpenedBox(*goods->Attribute);
    return kAskServer;
}

XString describe(Item_Drop_Effector& box) {
    // The record's text is a phrase inside the sentence here, not a replacement for it, so
    // described() isn't used.
    return PYX::FormatTranslated("使用后%s", box.desc.Translate());
}

// Pieces to be combined

/** Removes the pieces from `left`, which contains the stacks of the slots checked so far. */
bool takePieces(const QVWallet& wallet, const _GUID& item, int needed,
                std::map<unsigned, int>& left) {
    // The loop has no step of its own and relies on FindNextSlot moving the cursor. try_emplace
    // keeps what an earlier ingredient left in a stack: if a recipe lists the same item twice with
    // 3 each and there is one stack of 5, the first takes 3, the second finds 2 and fails. The
    // wallet itself is not changed.
    for (unsigned cursor = 0; const auto goods = wallet.FindNextSlot(cursor, item);) {
        int& stack = left.try_emplace(cursor, goods->get_Stack()).first->second;
        const int taken = std::min(stack, needed);
        stack -= taken;
        needed -= taken;
        if (needed == 0) return true;
    }
    return false;
}

Test test(const Item_Compound_Effector& piece, const Use& use) {
    const auto* recipe = theAtt.Find<ItemCompoundAttribute>(piece.Guid);
    const auto wallet = use.hero->get_Wallet(use.goods->Attribute->Wallet);
    if (!recipe || !theAtt.Find<ItemAttribute>(recipe->After) || !wallet) return kRefused;
    // Shared by all ingredients of the recipe, so no piece is counted for two of them.
    std::map<unsigned, int> left;
    bool any = false;
    for (size_t i = 0; i < recipe->Before.size(); ++i) {
        if (!recipe->Before[i]) continue;
        any = true;
        // A number below 1 in the record counts as one piece.
        if (!takePieces(*wallet, recipe->Before[i], std::max(recipe->BeforeNum[i], 1), left))
            return usable(refuse(TR("物品没收集齐")));
    }
    // A recipe whose ingredient entries are all empty can't be used.
    return usable(any);
}

XString describe(Item_Compound_Effector& piece) {
    const auto* recipe = theAtt.Find<ItemCompoundAttribute>(piece.Guid);
    const auto* result = recipe ? theAtt.Find<ItemAttribute>(recipe->After) : nullptr;
    // Without a recipe or a known result the description is empty.
    if (!result) return {};
    return PYX::FormatTranslated("集齐以上物品可合成\n%s", result->Name.c_str());
}

// Skills

XString nameOf(const Item_ActiveSkill_Effector& scroll) {
    const SkillUpLevAttribute* row = RowOrLast(theAtt.SkillUpLevs, scroll.SkillIndex);
    return row ? row->Name : XString();
}

Test test(const Item_ActiveSkill_Effector& scroll, const Use& use) {
    const auto skills = use.hero->QuerySubject<QVSkillSubject>("Skill");
    if (!skills) return usable(refuse(TR("墓地没开启")));
    return usable(!skills->IsActive(scroll.SkillIndex) || refuse(TR("技能已经激活")));
}

Outcome act(const Item_ActiveSkill_Effector& scroll, QVEquipableUnit& unit,
            const std::shared_ptr<QVGoods>& goods) {
    const auto hero = unit.get_Master();
    // DoEffector doesn't test by itself, so the skill is tested again here. The subject fetched
    // below is used without a null check and relies on this test having turned a missing one away.
    if (test(scroll, {unit, hero, goods}) == kRefused) return kDone;
    const auto skills = hero->QuerySubject<QVSkillSubject>("Skill");
    if (!skills->Active(scroll.SkillIndex)) return kDone;
    // Here refuse carries the news of success. Its result is ignored, and the server is still
    // asked.
    refuse(PYX::FormatTranslated("激活技能[%s]成功", nameOf(scroll).c_str()));
    return kAskServer;
}

XString describe(Item_ActiveSkill_Effector& scroll) {
    return PYX::FormatTranslated("使用后激活技能[%s]", nameOf(scroll).c_str());
}

// Buddies

Test test(const Item_HireBuddy_Effector& scroll, const Use& use) {
    const auto* buddy = theAtt.Find<BuddyAttribute>(scroll.Guid);
    if (!buddy) return kRefused;
    // Buddy_TestHire gives no reason in these two cases.
    if (buddy->Quality > uint32_t(use.hero->get_SingleValue(SingleValue_BuddyRank)))
        return usable(refuse(TR("鬼品不够，它不肯跟你走")));
    if (buddy->Vip > uint32_t(use.hero->get_SingleValue(SingleValue_VipLevel)))
        return usable(refuse(TR("VIP等级不足，无法招募")));
    return usable(use.hero->Buddy_TestHire(buddy));
}

Outcome act(const Item_HireBuddy_Effector& scroll, QVEquipableUnit& unit,
            const std::shared_ptr<QVGoods>&) {
    const auto hero = unit.get_Master();
    auto* buddy = theAtt.Find<BuddyAttribute>(scroll.Guid);
    if (!hero->Buddy_Hire(buddy)) return kDone;
    // The hired buddy is looked up among the hero's units to show its actual level. If it isn't
    // found, the display is left out but the request is still sent.
    const auto arrived = buddy ? hero->get_EquipableUnit(buddy->Guid) : nullptr;
    if (arrived) ShowHiredBuddy(*buddy, arrived->get_Level());
    return kAskServer;
}

XString describe(Item_HireBuddy_Effector& scroll) {
    const auto* buddy = theAtt.Find<BuddyAttribute>(scroll.Guid);
    return buddy ? PYX::FormatTranslated("使用后招募%s", buddy->Name.c_str()) : XString();
}

/** All other effects are done by the server. */
Outcome act(const ItemEffector&, QVEquipableUnit&, const std::shared_ptr<QVGoods>&) {
    return kAskServer;
}

} // namespace

template <class Kind, uint64_t classId>
int ItemEffectorKind<Kind, classId>::TestDoEffector(const QVEquipableUnit* unit,
                                                    const std::shared_ptr<QVGoods>& goods) const {
    const auto hero = unit ? unit->get_Master() : nullptr;
    // A missing unit, master or item is refused silently, and the overloads of test can count on
    // all three.
    if (!hero || !goods) return kRefused;
    return test(static_cast<const Kind&>(*this), Use{*unit, hero, goods});
}

template <class Kind, uint64_t classId>
int ItemEffectorKind<Kind, classId>::DoEffector(QVEquipableUnit* unit,
                                                const std::shared_ptr<QVGoods>& goods,
                                                ValueChangedEvent) {
    if (!unit || !unit->get_Master() || !goods) return kDone;
    // An overload for the exact kind is preferred to the one for ItemEffector, which takes the
    // kinds without their own act, such as Item_AddValue_Effector and Item_Compound_Effector. The
    // overloads have to be declared above these templates to be found.
    return act(static_cast<const Kind&>(*this), *unit, goods);
}

template <class Kind, uint64_t classId>
XString ItemEffectorKind<Kind, classId>::GetDescription() {
    return describe(static_cast<Kind&>(*this));
}

// The templates are defined in this source, so other sources can link to them only if they are
// instantiated here. A new kind handled here needs its line below.
#define KIND(Class)                                                                                \
    template int ItemEffectorKind<Class, Class::kClassID>::TestDoEffector(                         \
        const QVEquipableUnit*, const std::shared_ptr<QVGoods>&) const;                            \
    template int ItemEffectorKind<Class, Class::kClassID>::DoEffector(                             \
        QVEquipableUnit*, const std::shared_ptr<QVGoods>&, ValueChangedEvent);                     \
    template XString ItemEffectorKind<Class, Class::kClassID>::GetDescription();
KIND(Item_Combo_Effector)
KIND(Item_AddValue_Effector)
KIND(Item_Foods_Effector)
KIND(Item_Recipe_Effector)
KIND(Item_Drop_Effector)
KIND(Item_Compound_Effector)
KIND(Item_ActiveSkill_Effector)
KIND(Item_HireBuddy_Effector)
#undef KIND

const RecipeAttribute* RecipeOf(const QVGoods* goods) {
    // Only the item's own effector is looked at: a recipe that is part of a combo gives null, as
    // do null goods and other kinds.
    const auto* scroll =
        goods ? dynamic_cast<const Item_Recipe_Effector*>(goods->Attribute->Effector.get())
              : nullptr;
    return scroll ? scroll->GetRecipeAtt() : nullptr;
}

} // namespace Hollowmere
