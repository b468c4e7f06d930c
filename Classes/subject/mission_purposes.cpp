#include "Classes/att/mission_purposes.h"

#include "Classes/application/lead_hero.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/populace_functions.h"
#include "Classes/rules/features.h"
#include "Classes/rules/plain_equipment.h"
#include "Classes/subject/home_subject.h"
#include "Classes/subject/missions_subject.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/populace_unit.h"
#include "framework/translation.h"

#include <algorithm>
#include <functional>

namespace Hollowmere {

using pyx_singlebyte::XString;

namespace {

/** The name of a record, or `unknown` when there is none. */
template <class Record>
XString nameOf(const _GUID& guid, const char* unknown) {
    const Record* record = theAtt.Find<Record>(guid);
    return record ? record->Name : XString(unknown);
}

NavigateRefPopulace button(Feature feature) {
    NavigateRefPopulace way;
    way.kind = NavigateRefPopulace::kFunction;
    way.Target.Data1 = uint32_t(buttonOf(feature));
    return way;
}

/** The record of a character on the map that offers this kind of function to the hero, or zero. */
template <class Function>
_GUID findOffer(const MissionPurpose::Populace& units) {
    const auto hero = leadHero();
    for (const auto& [id, unit] : units) {
        unsigned cursor = 0;
        while (const auto* offer = unit->LookupNextEffector(cursor, typeid(Function)))
            if (!hero || offer->CheckInteraction(hero) == 0) return unit->get_Attribute()->Guid;
    }
    return {};
}

/** The record of the first character in any town with a function of this kind that serves the
 *  purpose, or zero. */
template <class Function>
_GUID findAnywhere(const std::function<bool(const Function&)>& serves) {
    for (const auto& person : theAtt.List<PopulaceAttribute>().Records()) {
        const auto isIt = [&](const auto& function) {
            const auto* offer = dynamic_cast<const Function*>(&*function);
            return offer && serves(*offer);
        };
        if (!person->Navigate.empty() && std::ranges::any_of(person->Effectors, isIt))
            return person->Guid;
    }
    return {};
}

/** The way to a shop with a plain item for that slot, if the hero has none that it could put on. */
NavigateRefPopulace wayToBuy(size_t slot) {
    const auto hero = leadHero();
    const auto bag = hero ? hero->get_Wallet(Wallet_Backpack) : nullptr;
    if (!bag) return {};
    for (int place = 0; place < bag->get_SlotCount(); ++place)
        if (const auto goods = (*bag)[size_t(place)];
            goods && size_t(goods->Attribute->Slot) == slot)
            return {};
    const auto* item =
        FindPlainEquipment(slot, hero->get_Level(), hero->get_HeroAttribute()->Profession);
    if (!item) return {};
    const _GUID seller =
        findAnywhere<PopulaceFunction_Shop_Effector>([item](const auto& shop) -> bool {
            return std::ranges::count(shop.Goods.Items, item->Guid, &ItemSaleAttribute::Item);
        });
    if (!seller) return {};
    return {seller, NavigateRefPopulace::kGoods, {}, item->Guid};
}

} // namespace

int CountedPurpose::progressOf(const QVMission* mission, const QVMissionSubject*) const {
    return mission ? mission->Progress : 0;
}

bool CountedPurpose::IsPayable(QVMission* mission, const QVMissionSubject* subject) const {
    return progressOf(mission, subject) >= Needed();
}

XString CountedPurpose::GetDescription(QVMission* mission, QVMissionSubject* subject, bool) const {
    const XString text = Desc.IsEmpty() ? describe(mission) : XString(Desc.Translate());
    if (counted() <= 1) return text;
    return PYX::FormatTranslated("%s(%d/%d)", text.c_str(), progressOf(mission, subject),
                                 counted());
}

XString CountedPurpose::GetCount(const QVMission* mission, const QVMissionSubject* subject) const {
    XString text;
    if (counted() > 1) text.Format("%d/%d", progressOf(mission, subject), counted());
    return text;
}

XString MissionPurpose_None::describe(const QVMission* mission) const {
    const _GUID takes = mission ? mission->Attribute->CompletedNavigate : _GUID{};
    return PYX::FormatTranslated("拜访 %s",
                                 nameOf<PopulaceAttribute>(takes, TR("未知人士")).c_str());
}

// Beat somebody

XString MissionPurpose_KillMonster::describe(const QVMission*) const {
    return PYX::FormatTranslated("击败 %s", nameOf<PopulaceAttribute>(NPC, TR("未知目标")).c_str());
}

/** If the monster is not on this map, look for a character that leads to the dungeons. */
NavigateRefPopulace MissionPurpose_KillMonster::GetNavigateRefs(const Populace& units) const {
    NavigateRefPopulace way{NPC, NavigateRefPopulace::kMonster, {}, NPC};
    for (const auto& [id, unit] : units)
        if (unit->get_Attribute()->Guid == NPC) return way;
    if (const _GUID guide = findOffer<PopulaceFunction_BattleCopy_Effector>(units))
        way.Populace = guide;
    return way;
}

// Have something

XString MissionPurpose_HaveItems::describe(const QVMission*) const {
    return PYX::FormatTranslated("获得 %s", nameOf<ItemAttribute>(Goods, TR("未知物品")).c_str());
}

/** Leads to who sells the goods, or else to the last monster that drops them. */
NavigateRefPopulace MissionPurpose_HaveItems::GetNavigateRefs(const Populace& units) const {
    NavigateRefPopulace way{{}, NavigateRefPopulace::kGoods, {}, Goods};
    const ItemAttribute* item = theAtt.Find<ItemAttribute>(Goods);
    if (!item || item->RefPopulace.empty()) return way;
    way.Populace = item->RefPopulace.front();
    MissionPurpose_KillMonster kill;
    for (const _GUID& source : item->RefPopulace)
        if (IsTarget(source)) kill.NPC = source;
    return kill.NPC ? kill.GetNavigateRefs(units) : way;
}

/** The first source of goods that nobody sells is the character who leads to the dungeons; the
 *  others are the monsters that drop them. */
bool MissionPurpose_HaveItems::IsTarget(const _GUID& populace) const {
    const auto* item = theAtt.Find<ItemAttribute>(Goods);
    if (!item || !std::ranges::count(item->RefPopulace, populace)) return false;
    const auto* guide = theAtt.Find<PopulaceAttribute>(item->RefPopulace.front());
    return guide && std::ranges::any_of(guide->Effectors, [](const auto& function) {
               return dynamic_cast<const PopulaceFunction_BattleCopy_Effector*>(&*function);
           });
}

// Ask somebody

XString MissionPurpose_TalkWithNpc::describe(const QVMission*) const {
    return PYX::FormatTranslated("拜访 %s", nameOf<PopulaceAttribute>(NPC, TR("未知人士")).c_str());
}

NavigateRefPopulace MissionPurpose_TalkWithNpc::GetNavigateRefs(const Populace&) const {
    return {NPC, NavigateRefPopulace::kTalk, Tag, {}};
}

// Hire somebody

XString MissionPurpose_HireBuddy::describe(const QVMission*) const {
    if (!Buddy) return TR("招募伙伴");
    return PYX::FormatTranslated("招募 %s", nameOf<BuddyAttribute>(Buddy, TR("未知人士")).c_str());
}

NavigateRefPopulace MissionPurpose_HireBuddy::GetNavigateRefs(const Populace& units) const {
    NavigateRefPopulace way{{}, NavigateRefPopulace::kBuddy, {}, Buddy};
    using Hires = PopulaceFunction_HireBuddy_Effector;
    if (!Buddy) {
        way.Populace = findOffer<Hires>(units);
        if (!way.Populace) way.Populace = findAnywhere<Hires>([](const auto&) { return true; });
    } else if (const BuddyAttribute* record = theAtt.Find<BuddyAttribute>(Buddy))
        way.Populace = record->RefPopulace;
    return way;
}

// Tasks that use a function of the main screen

XString MissionPurpose_UseFormat::describe(const QVMission*) const {
    return TR("使用阵型");
}

NavigateRefPopulace MissionPurpose_UseFormat::GetNavigateRefs(const Populace&) const {
    return button(Feature::Formation);
}

XString MissionPurpose_EquipmentForge::describe(const QVMission*) const {
    return TR("强化装备");
}

NavigateRefPopulace MissionPurpose_EquipmentForge::GetNavigateRefs(const Populace&) const {
    // Without a required forge level, the hero only has to put the item on, which is done in the
    // bag. The forge sells items for companions.
    if (Count == 0 && !Buddy)
        if (const NavigateRefPopulace shop = wayToBuy(Slot); shop.Populace) return shop;
    NavigateRefPopulace way = button(Count > 0 || Buddy ? Feature::Forging : Feature::Bag);
    way.Populace.Data1 = Buddy;
    return way;
}

int MissionPurpose_Building::progressOf(const QVMission*, const QVMissionSubject* subject) const {
    const auto hero = subject ? subject->get_Master() : nullptr;
    const auto home = hero ? hero->get_Home() : nullptr;
    if (!home) return 0;
    return std::min(home->GetHomeMainFuncLev(HomeMainFuncClassify(Slot)), Needed());
}

NavigateRefPopulace MissionPurpose_Building::GetNavigateRefs(const Populace&) const {
    return button(Feature::Home);
}

NavigateRefPopulace MissionPurpose_Athletics::GetNavigateRefs(const Populace&) const {
    return button(Feature::Arena);
}

NavigateRefPopulace MissionPurpose_HellRoad::GetNavigateRefs(const Populace&) const {
    return button(Feature::HellRoad);
}

} // namespace Hollowmere
