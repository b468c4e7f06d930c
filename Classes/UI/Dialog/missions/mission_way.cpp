#include "Classes/UI/Dialog/missions/mission_way.h"

#include "Classes/UI/Controller/cover.h"
#include "Classes/UI/Dialog/dungeons/big_map.h"
#include "Classes/UI/Dialog/dungeons/dungeon_layer.h"
#include "Classes/UI/Dialog/dungeons/dungeon_select_layer.h"
#include "Classes/UI/Dialog/forging/equipment_forge_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/talks/mission_functions.h"
#include "Classes/UI/GameControls/main_func_btn.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/application/world.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/mission_purposes.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/att/populace_functions.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/subject/banquet_subject.h"
#include "Classes/subject/buddy_rank_subject.h"
#include "Classes/subject/missions_subject.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/interaction.h"
#include "Classes/unit/populace_unit.h"
#include "framework/path.h"
#include "framework/translation.h"

#include <algorithm>
#include <tuple>

namespace Hollowmere {

namespace {

using Way = NavigateRefPopulace;

constexpr unsigned kTipSeconds = 3;
constexpr uint32_t kForgeButton = buttonOf(Feature::Forging);

/** Whether the function leads the hero towards the quest's place without a further question. */
bool leadsOn(const PopulaceFunctionEffector& offer, const Way& way) {
    switch (way.kind) {
    case Way::kMonster:
        return dynamic_cast<const PopulaceFunction_BattleCopy_Effector*>(&offer);
    case Way::kBuddy: {
        const auto* hires = dynamic_cast<const PopulaceFunction_HireBuddy_Effector*>(&offer);
        return hires && (!way.Target || std::ranges::count(hires->Buddies, way.Target));
    }
    case Way::kGoods: {
        const auto* shop = dynamic_cast<const PopulaceFunction_Shop_Effector*>(&offer);
        return shop && std::ranges::count(shop->Goods.Items, way.Target, &ItemSaleAttribute::Item);
    }
    default:
        return false;
    }
}

/** The hero's action at the quest's character: runs the function that serves the quest, or else
 *  talks, about the quest if the character gives it or takes it back. */
class MeetForMission : public PopulaceInteractionAction {
public:
    static MeetForMission* create(const std::shared_ptr<QVPopulaceUnit>& person, const Way& way) {
        return pane::pooled<MeetForMission>(person, way);
    }
    bool init(const std::shared_ptr<QVPopulaceUnit>& person, const Way& way) {
        way_ = way;
        return PopulaceInteractionAction::init(person);
    }

private:
    void meet(const std::shared_ptr<QVPopulaceUnit>& person) override {
        if (takeOffer(person)) return;
        person->OnInteraction(person);
        talkOfMission(person);
    }
    void talkOfMission(const std::shared_ptr<QVPopulaceUnit>& person) const {
        if (way_.kind != Way::kOffers && way_.kind != Way::kTakes) return;
        for (const REF<PopulaceFunctionEffector>& one : MissionFunctionsOf(*person)) {
            const auto* talk = dynamic_cast<const PopulaceFunction_Mission_Effector*>(one.get());
            if (talk && talk->get_Mission()->ID == way_.Target.Data1)
                talk->OnInteraction(leadHero(), person);
        }
    }
    bool takeOffer(const std::shared_ptr<QVPopulaceUnit>& person) const {
        const auto hero = leadHero();
        for (const REF<PopulaceFunctionEffector>& offer : person->Functions)
            if (leadsOn(*offer, way_) && offer->CheckInteraction(hero) >= 0)
                return offer->OnInteraction(hero, person);
        return false;
    }

    Way way_;
};

Way wayOf(const MissionAttribute& record, QVMissionSubject& missions, const SceneWithRole& map) {
    const auto accepted = missions.LookforMission(record.ID);
    const _GUID mission{.Data1 = record.ID};
    if (!accepted) return {record.AcceptNavigate, Way::kOffers, {}, mission};
    if (missions.IsPayable(accepted.get()))
        return {record.CompletedNavigate, Way::kTakes, {}, mission};
    return record.Purpose ? record.Purpose->GetNavigateRefs(map.get_Populace()) : Way();
}

/** Points at the button. Who taps the quest again while the arrow is there wants to go in, and so
 *  does who sees the button anyway. */
void pointAt(CMainGameLayer& display, uint32_t function) {
    MainFuncBtn* button = display.findButton(int(function));
    const bool isAlwaysInView = function == buttonOf(Feature::Home) && isShownIn(display, button);
    if (button && (isAlwaysInView || display.isShowingWayTo(int(function))) &&
        !display.hasOpenDialogs())
        return button->activate();
    if (function == kForgeButton)
        if (auto* forge = display.getEquipForgeLayer(true)) forge->OnBuddyClicked(kForgeButton, 1);
    display.closeAllUI(true); // dialogs would cover the button
    display.showWay(int(function));
}

/** The open dungeon, or null. */
DungeonLayer* openDungeon(CMainGameLayer& display) {
    auto* dungeon = display.getDungeonLayer(true);
    return dungeon && dungeon->visible() ? dungeon : nullptr;
}

/** The monster that the way leads to, if it stands in the open dungeon. */
std::shared_ptr<QVPopulaceUnit> findInDungeon(CMainGameLayer& display, const Way& way) {
    const DungeonLayer* dungeon = way.kind == Way::kMonster ? openDungeon(display) : nullptr;
    const SceneWithRole* map = dungeon ? dungeon->get_Map() : nullptr;
    return map ? map->FindBestTarget(way.Target) : nullptr;
}

/** The figure of the monster, or of the one that must be beaten first. */
ActionShape* nextOnTheWayTo(const QVPopulaceUnit& monster, const SceneWithRole& map) {
    ActionShape* figure = monster.GetActionShape();
    const auto before = figure && figure->get_Gray() ? map.FindNextFight(nullptr) : nullptr;
    return before ? before->GetActionShape() : figure;
}

/** In an open dungeon, selects the monster on its map, or the one before it, and returns true. A
 *  dungeon without it is closed. */
bool settledInDungeon(CMainGameLayer& display, const Way& way) {
    if (way.kind != Way::kOffers && way.kind != Way::kTakes && way.kind != Way::kMonster)
        return false;
    DungeonLayer* dungeon = openDungeon(display);
    const auto monster = findInDungeon(display, way);
    if (monster)
        dungeon->get_Map()->set_SelectedUnit(nextOnTheWayTo(*monster, *dungeon->get_Map()));
    else if (dungeon)
        display.popTopmostUI(dungeon);
    return monster != nullptr;
}

/** The last of the places on this map, or else the first of all. */
const PopulaceNavigate& placeFor(const PopulaceAttribute& person, const XString& scene) {
    const PopulaceNavigate* chosen = &person.Navigate.front();
    for (const PopulaceNavigate& place : person.Navigate)
        if (place.Scene == scene) chosen = &place;
    return *chosen;
}

/** Accepted quests, and those that can be accepted. */
std::vector<const MissionAttribute*> openQuests(const QVMissionSubject& missions) {
    std::vector<const MissionAttribute*> quests = missions.LookforAcceptableMission(false);
    for (const auto& accepted : missions.get_Missions())
        quests.push_back(accepted->Attribute.get());
    const int level = leadHero()->get_Level();
    std::erase_if(quests, [level](const auto* quest) {
        return !quest || quest->HideOnUI || int64_t(quest->RequireMinLevel) > level;
    });
    return quests;
}

bool isMain(const MissionAttribute* quest) {
    return quest->TaskClassify == 0;
}

} // namespace

bool IsFinished(const MissionAttribute& quest) {
    const auto missions = heroSubject<QVMissionSubject>();
    const auto accepted = missions ? missions->LookforMission(quest.ID) : nullptr;
    return accepted && missions->IsPayable(accepted.get());
}

/** The best of these for a hero who lacks levels, or null. After a defeat, fights of the main quest
 *  come last: it may want the very foe who has won. */
static const MissionAttribute* bestForLevels(const std::vector<const MissionAttribute*>& quests,
                                             bool afterDefeat) {
    const auto value = [afterDefeat](const MissionAttribute* quest) {
        const bool isFinished = IsFinished(*quest),
                   isFight = dynamic_cast<const MissionPurpose_KillMonster*>(quest->Purpose.get());
        return std::tuple(isFinished, isFinished && isMain(quest),
                          !(afterDefeat && isMain(quest) && isFight), quest->AwardExp);
    };
    const auto best = std::ranges::max_element(quests, {}, value);
    return best == quests.end() ? nullptr : *best;
}

const MissionAttribute* FindQuestForLevels() {
    const auto missions = heroSubject<QVMissionSubject>();
    return missions ? bestForLevels(openQuests(*missions), false) : nullptr;
}

const MissionAttribute* FindQuestAfterDefeat() {
    const auto missions = heroSubject<QVMissionSubject>();
    CMainGameLayer* display = mainScreen();
    const SceneWithRole* map = GameWorld::shared()->get_Map();
    if (!missions || !display || !map) return nullptr;
    std::vector<const MissionAttribute*> quests = openQuests(*missions);
    std::erase_if(quests, [&](const MissionAttribute* quest) {
        return findInDungeon(*display, wayOf(*quest, *missions, *map));
    });
    return bestForLevels(quests, true);
}

const MissionAttribute* FindQuestForMoney() {
    const auto missions = heroSubject<QVMissionSubject>();
    const MissionAttribute* best = nullptr;
    if (!missions) return best;
    for (const auto& accepted : missions->get_Missions()) {
        const MissionAttribute* quest = accepted->Attribute.get();
        if (quest->AwardMoney > (best ? best->AwardMoney : 0) &&
            missions->IsPayable(accepted.get()))
            best = quest;
    }
    return best;
}

void TravelTo(const PopulaceAttribute& person) {
    CMainGameLayer* display = mainScreen();
    if (!display || person.Navigate.empty()) return;
    const PopulaceNavigate& place = person.Navigate.front();
    display->openOrCloseBigMap(true);
    XString command;
    command.Format("talk %s %d,%d", _Guid2StringA(person.Guid).c_str(), place.Location[0],
                   place.Location[1]);
    if (auto* world = display->getBigMap(true)) world->DelayNavigateTo(place.Scene, command);
}

/** Whether the banquet has dishes for the hero: those of his first visit, or of a new day. */
static bool isBanquetServed() {
    const auto banquet = heroSubject<QVDinnerSubject>();
    return banquet && (banquet->Dishes == 0 || banquet->Resets == 0) &&
           GameWorld::shared()->checkMainBtnFuncOpen(int(functionOf(Feature::Banquet)), false);
}

/** Tells how to gain the levels that a quest asks for, and sets out. */
static void tellWayToLevel(CMainGameLayer& display, int level) {
    const MissionAttribute* quest = FindQuestForLevels();
    XString text = TR("你还不能接取这个任务");
    text += PYX::FormatTranslated("，要%d级。", level);
    const Feature place = isBanquetServed() ? Feature::Banquet : Feature::CanDo;
    if (quest)
        text += PYX::FormatTranslated("先做「%s」，升得最快", quest->Name.c_str());
    else if (place == Feature::Banquet)
        text += TR("先去百鬼宴坐坐，多吃几道");
    if (quest)
        FollowMission(quest->ID);
    else
        display.DelayFunctionCallback(int(buttonOf(place)));
    inform(text, kTipSeconds); // replaces the name of whom the hero is led to
}

void FollowMission(unsigned mission) {
    const auto* record = theAtt.Find<MissionAttribute>(mission);
    GameWorld& world = *GameWorld::shared();
    const auto hero = leadHero();
    const auto missions = hero ? hero->get_Mission() : nullptr;
    CMainGameLayer* display = mainScreen();
    const SceneWithRole* map = world.get_Map();
    if (!record || !missions || !display || !map) return;
    if (int64_t(record->RequireMinLevel) > hero->get_Level())
        return tellWayToLevel(*display, int(record->RequireMinLevel));
    missions->Followed = mission;
    const Way way = wayOf(*record, *missions, *map);
    if (way.kind == Way::kFunction) return pointAt(*display, way.Target.Data1);
    // More companions come to a higher rank.
    const auto ranks = heroSubject<QVBuddyRankSubject>();
    if (way.kind == Way::kBuddy && ranks && ranks->CanRise())
        return display->openFeature(Feature::BuddyRank);
    const auto* person = theAtt.Find<PopulaceAttribute>(way.Populace);
    if (!person || person->Navigate.empty() || settledInDungeon(*display, way)) return;

    DungeonSelectLayer::Seek(way.kind == Way::kMonster ? way.Target : _GUID{});
    const XString scene = _pyxFileGetRelativePathA("scene/", map->get_FilePath());
    const PopulaceNavigate& place = placeFor(*person, scene);
    const auto [x, y] = place.Location;
    const auto unit =
        place.Scene == scene ? map->FindPopulaceUnit(person->Guid, float(x), float(y)) : nullptr;
    pane::Finite* talk = unit ? MeetForMission::create(unit, way) : nullptr;
    const ActionShape* figure = unit ? unit->GetActionShape() : nullptr;
    // Who has just set out for somewhere else comes back for the talk.
    if (figure && figure->get_Node() && StandsBefore(*hero, *figure) &&
        !hero->get_Move().get_Moving()) {
        display->closeAllUI(true);
        figure->get_Node()->run(talk);
    } else if (world.NavigateTo(place.Scene, x, y, talk)) {
        display->closeAllUI(true);
        answer(PYX::FormatTranslated("去找%s", person->Name.c_str()));
    } else {
        TravelTo(*person);
    }
}

} // namespace Hollowmere
