/*
 * Turns the quests of a character into entries of its talk and carries out the hero's answers.
 * MissionFunctionsOf checks the character's quest lists against the lead hero's quests; tapping
 * such an entry opens the quest's text through GameWorld, and the command below that text accepts
 * the quest, starts the walk or hands it in. Accepting and handing in may first play a story and
 * may wait for the server's answers before goOnWith returns to the character. The commands keep
 * the quest's id and look up its state again when tapped, because it can change while the player
 * reads.
 */
#include "Classes/UI/Dialog/talks/mission_functions.h"

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/missions/mission_way.h"
#include "Classes/UI/Dialog/talks/interactive_layer.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/application/world.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/mission_purposes.h"
#include "Classes/battle/fight_story.h"
#include "Classes/netpkt/keep_alive.h"
#include "Classes/netpkt/requests.h"
#include "Classes/subject/missions_subject.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/populace_unit.h"
#include "framework/translation.h"

#include <algorithm>
#include <tuple>

namespace Hollowmere {

namespace {

// Results of CheckInteraction. The dialog tests for zero or more, so a negative result drops the
// command from its list.
constexpr int kOffered = 0, kRefused = -1;

using Hero = std::shared_ptr<QVHeroUnit>;
using Npc = std::shared_ptr<QVPopulaceUnit>;

// Null without a hero, without quest data or when the quest is not found. A result therefore
// proves that hero and hero->get_Mission() exist, and callers dereference both after this one
// test.
std::shared_ptr<QVMission> findAccepted(const Hero& hero, uint32_t id) {
    const auto missions = hero ? hero->get_Mission() : nullptr;
    return missions ? missions->LookforMission(id) : nullptr;
}

void showMissionsOf(const Npc& npc) {
    GameWorld::shared()->showNpcInteraction(npc, true);
}

/** Whether the character has a quest to give or to take back. */
bool hasBusiness(const QVPopulaceUnit& npc) {
    // Quests still underway are listed too, but do not count: a character with two of those and
    // nothing else gives false.
    return std::ranges::any_of(MissionFunctionsOf(npc), [](const auto& function) {
        return !dynamic_cast<const AcceptedTaskFunctionEffector*>(function.get());
    });
}

/** Whether the talk with that character waits for the next step. The player may have gone on before
 *  the server has answered. */
bool waitsWith(const Npc& npc) {
    CMainGameLayer* display = mainScreen();
    const InteractiveLayer* talk = display ? display->getInteractiveLayer() : nullptr;
    // The text of a quest does not count as waiting: a player who has opened one must not have it
    // replaced by a late answer.
    return talk && talk->visible() && talk->get_Npc() == npc.get() && !talk->tellsMission();
}

/** A talk with nothing left to do would only hide the list of quests, which shows the way. */
void goOnWith(const Npc& npc) {
    showMissionsOf(hasBusiness(*npc) ? npc : nullptr);
}

/** Whether the hero may have done already what the quest asks for. Only the server knows. */
bool mayBeDone(const MissionAttribute& mission) {
    // A quest given and taken back by the same character may be done at once, unless it asks for
    // kills. Otherwise a SeenDesc marks it. When this is false, accepting goes on without waiting
    // for the answer.
    const bool isTakenHere =
        mission.AcceptNavigate == mission.CompletedNavigate &&
        !dynamic_cast<const MissionPurpose_KillMonster*>(mission.Purpose.get());
    return isTakenHere || !mission.SeenDesc.IsEmpty();
}

/** The character speaks about what was done before it asked for that; false when nothing was. */
bool hasSeen(const Npc& npc, uint32_t id) {
    // This runs after the answers have come, so hero and quest are looked up anew. A quest that is
    // payable right after being accepted was done before.
    const auto hero = leadHero();
    const auto mission = findAccepted(hero, id);
    if (!mission || !hero->get_Mission()->IsPayable(mission.get())) return false;
    if (mission->Attribute->CompletedNavigate == npc->get_Attribute()->Guid)
        return SeenTaskFunctionEffector<CompleteTaskFunctionEffector>(id).OnInteraction(hero, npc);
    return SeenTaskFunctionEffector<AcceptedTaskFunctionEffector>(id).OnInteraction(hero, npc);
}

/** If the quest has a story for that moment, plays it, then calls `step`. False when there is
 *  none. */
bool playFirst(const MissionAttribute& mission, MissionAnimateType time,
               const PYX::Delegate<void()>& step) {
    // With another moment PlayStory is not called at all. On true the story calls the step, so the
    // caller must run it on false alone, or the request would be sent twice.
    return mission.AnimateType == time && PlayStory(mission.guidAnimate, step);
}

/** The command below the text of a quest. */
template <class Command>
class MissionCommand : public PopulaceFunctionEffector {
public:
    explicit MissionCommand(uint32_t id) : id_(id) {}
    REF<PopulaceFunctionEffector> Clone() const override {
        // Command must derive from MissionCommand<Command>, or the cast is invalid. A class
        // derived further needs its own Clone, since this one would copy just the Command part.
        return REF<PopulaceFunctionEffector>(new Command(static_cast<const Command&>(*this)));
    }

protected:
    const uint32_t id_;
};

class InteractAcceptTaskFunctionEffector
    : public MissionCommand<InteractAcceptTaskFunctionEffector> {
public:
    using MissionCommand::MissionCommand;

    // A hero is enough here. AcceptTaskFunctionEffector checks whether the quest may be taken
    // before it opens the text.
    int CheckInteraction(const Hero& hero) const override { return hero ? kOffered : kRefused; }
    bool OnInteraction(const Hero& hero, const Npc& npc) const override {
        const auto missions = hero ? hero->get_Mission() : nullptr;
        if (!npc || !missions) return false;
        // With a full list nothing is sent; the player is told, and the talk goes on below.
        if (missions->get_Missions().size() >= QVMissionSubject::kMostMissions) {
            inform(TR("不能再接取更多任务了"));
        } else {
            // Holds its own copies, because after a story it may run when the dialog has long
            // replaced this command.
            const auto accept = [npc, missions, id = id_] {
                missions->AcceptFrom(npc->get_UnitId(), id);
            };
            const auto* record = theAtt.Find<MissionAttribute>(id_);
            // The story takes over: when it ends, the dialogs are closed before the quest is
            // accepted, and the talk is not resumed. A quest without a record skips the story but
            // is still sent.
            if (record && playFirst(*record, MissionAnimate_OnAccept, [accept] {
                    if (auto* display = mainScreen()) display->closeAllUI(true);
                    accept();
                }))
                return true;
            accept();
            // The request must go out before this waits for its answer. If there is no waiting,
            // the talk goes on at once below; otherwise the callback first checks that the player
            // has not moved on.
            if (record && mayBeDone(*record) && WhenAllIsAnswered([npc, id = id_] {
                    if (waitsWith(npc) && !hasSeen(npc, id)) goOnWith(npc);
                }))
                return true;
        }
        goOnWith(npc);
        return true;
    }
};

// Also used by ReportsAbout directly as an entry of the talk, where a tap starts the walk without
// showing a text first.
class InteractAcceptedTaskFunctionEffector
    : public MissionCommand<InteractAcceptedTaskFunctionEffector> {
public:
    using MissionCommand::MissionCommand;

    /** After the quest was accepted, the hero starts to walk to its destination. */
    bool OnInteraction(const Hero& hero, const Npc& npc) const override {
        if (!npc || CheckInteraction(hero) != kOffered) return false;
        GameWorld::shared()->showNpcInteraction(nullptr, false);
        FollowMission(id_);
        return true;
    }
};

class InteractCompleteTaskFunctionEffector
    : public MissionCommand<InteractCompleteTaskFunctionEffector> {
public:
    using MissionCommand::MissionCommand;

    bool OnInteraction(const Hero& hero, const Npc& npc) const override {
        if (!npc) return false;
        // The quest can't be handed in now, so the character's current list replaces its text. The
        // tap still counts as handled.
        if (CheckInteraction(hero) != kOffered) {
            showMissionsOf(npc);
            return true;
        }
        const auto missions = hero->get_Mission();
        const auto mission = findAccepted(hero, id_);
        if (!mission || !missions->IsPayable(mission.get())) return true;
        // The reward must fit before anything is sent. If the money would fit, the bag is what
        // lacks room; otherwise the money is too much.
        if (!missions->_CheckAdward(mission.get())) {
            refuse(missions->HasRoomForMoney(*mission->Attribute)
                       ? TR("你带不下这份奖励，先整理一下背包吧")
                       : TR("纸钱多得拿不动了，先花掉一些吧"));
            return true;
        }
        const auto handIn = [npc, missions, id = id_] {
            missions->HandInTo(npc->get_UnitId(), id);
            // The reward may raise the hero's level, so that the same character offers the next
            // quest.
            const auto goOn = [npc, talked = waitsWith(npc)] {
                // A talk that was waiting when the request went out must still be waiting. Without
                // one, the character may speak up only if no dialog is open, so that nothing the
                // player has opened since is covered.
                const CMainGameLayer* display = mainScreen();
                if (talked ? waitsWith(npc) : display && !display->hasOpenDialogs()) goOnWith(npc);
            };
            // False means that there is nothing to wait for, so the next step is taken here.
            if (!WhenAllIsAnswered(goOn)) goOn();
        };
        if (!playFirst(*mission->Attribute, MissionAnimate_BeforeHandIn, handIn)) handIn();
        return true;
    }
};

} // namespace

// Text of a quest

PopulaceFunction_Mission_Effector::PopulaceFunction_Mission_Effector(uint32_t id, const char* icon)
    : id_(id) {
    // Without a record mission_ stays null and the title empty; textOf and setCommand then use
    // their fallback texts.
    if (auto* record = theAtt.Find<MissionAttribute>(id)) {
        mission_ = REF<MissionAttribute>::share(record);
        Title.key = record->Name;
    }
    Icon = icon;
}

XString PopulaceFunction_Mission_Effector::textOf(const LString MissionAttribute::*text) const {
    return mission_ ? (mission_.get()->*text).Translate() : TR("无");
}

void PopulaceFunction_Mission_Effector::setCommand(PopulaceFunctionEffector* command,
                                                   const LString MissionAttribute::*text,
                                                   const char* missing) {
    // Takes ownership, so the command must be newly created. Its title is the quest's own answer,
    // or the given key if that is empty: a quest without AcceptAnswer shows "接受任务".
    command_ = REF<PopulaceFunctionEffector>(command);
    if (mission_) command->Title = mission_.get()->*text;
    if (command->Title.IsEmpty()) command->Title.key = missing;
}

bool PopulaceFunction_Mission_Effector::OnInteraction(const Hero& hero, const Npc& npc) const {
    if (!npc) return false;
    // Checked again at the tap, since the entry may be outdated; then the list is shown anew
    // instead of the text.
    if (CheckInteraction(hero) >= kOffered) {
        const auto self = Clone(); // the dialog releases this object when it shows the text
        GameWorld::shared()->showMissionInteraction(
            npc, static_cast<PopulaceFunction_Mission_Effector*>(self.get()));
    } else {
        showMissionsOf(npc);
    }
    return true;
}

AcceptTaskFunctionEffector::AcceptTaskFunctionEffector(uint32_t id)
    : PopulaceFunction_Mission_Effector(id, "MissionAcceptable") {
    // The base constructor must have found the record by now, because setCommand reads the answer
    // from it.
    setCommand(new InteractAcceptTaskFunctionEffector(id), &MissionAttribute::AcceptAnswer,
               "接受任务");
}

REF<PopulaceFunctionEffector> AcceptTaskFunctionEffector::Clone() const {
    return REF<PopulaceFunctionEffector>(new AcceptTaskFunctionEffector(*this));
}

int AcceptTaskFunctionEffector::CheckInteraction(const Hero& hero) const {
    const auto missions = hero ? hero->get_Mission() : nullptr;
    return missions && missions->_CheckAcceptMission(get_Mission(), 0) ? kOffered : kRefused;
}

AcceptedTaskFunctionEffector::AcceptedTaskFunctionEffector(uint32_t id)
    : PopulaceFunction_Mission_Effector(id, "MissionAccepted") {
    setCommand(new InteractAcceptedTaskFunctionEffector(id), &MissionAttribute::UnderwayAnswer,
               "任务未完成");
}

REF<PopulaceFunctionEffector> AcceptedTaskFunctionEffector::Clone() const {
    return REF<PopulaceFunctionEffector>(new AcceptedTaskFunctionEffector(*this));
}

int AcceptedTaskFunctionEffector::CheckInteraction(const Hero& hero) const {
    // A quest that is already payable passes as well; MissionFunctionsOf tells the two apart.
    return get_Mission() && findAccepted(hero, id_) ? kOffered : kRefused;
}

CompleteTaskFunctionEffector::CompleteTaskFunctionEffector(uint32_t id)
    : PopulaceFunction_Mission_Effector(id, "MissionAccomplished") {
    setCommand(new InteractCompleteTaskFunctionEffector(id), &MissionAttribute::CompleteAnswer,
               "完成任务");
}

REF<PopulaceFunctionEffector> CompleteTaskFunctionEffector::Clone() const {
    return REF<PopulaceFunctionEffector>(new CompleteTaskFunctionEffector(*this));
}

int CompleteTaskFunctionEffector::CheckInteraction(const Hero& hero) const {
    const auto mission = findAccepted(hero, id_);
    // The test of mission must stay before the use of hero, which may be null.
    return get_Mission() && mission && hero->get_Mission()->IsPayable(mission.get()) ? kOffered
                                                                                     : kRefused;
}

// Quests of a character

PopulaceFunctions MissionFunctionsOf(const QVPopulaceUnit& npc) {
    const auto hero = leadHero();
    const PopulaceAttribute* record = npc.get_PopulaceAttribute();
    const auto missions = hero ? hero->get_Mission() : nullptr;
    if (!missions || !record) return {};

    // The values are the first sort key. Waiting quests must stay last: refreshNpcUnit looks at
    // the front entry alone to learn whether there is anything new. The dialog also considers just
    // its first four commands, so the order decides what is cut.
    enum Order { kHandsIn, kAccepts, kWaits };
    struct Found {
        Order order;
        REF<PopulaceFunction_Mission_Effector> function;
    };
    std::vector<Found> found;
    const auto offer = [&](Order order, PopulaceFunction_Mission_Effector* function) {
        // Takes hold of the new function before the check, so that a refused one is released on
        // return.
        const REF<PopulaceFunction_Mission_Effector> held(function);
        if (held->CheckInteraction(hero) >= kOffered) found.push_back({order, held});
    };
    for (const uint32_t id : record->CompleteMission) {
        const auto mission = missions->LookforMission(id);
        if (!mission) continue;
        if (missions->IsPayable(mission.get()))
            offer(kHandsIn, new CompleteTaskFunctionEffector(id));
        else
            offer(kWaits, new AcceptedTaskFunctionEffector(id));
    }
    for (const uint32_t id : record->AcceptMission)
        offer(kAccepts, new AcceptTaskFunctionEffector(id));

    // Within a group, TaskClassify comes first, then level, then ID: of two offers of the same
    // class for levels 12 and 5, the latter leads. The key dereferences the record, so a function
    // that passes its check must have one.
    std::ranges::sort(found, {}, [](const Found& one) {
        const MissionAttribute& mission = *one.function->get_Mission();
        return std::tuple(one.order, mission.TaskClassify, mission.RequireMinLevel, mission.ID);
    });
    PopulaceFunctions functions;
    for (const Found& one : found) functions.push_back(one.function);
    return functions;
}

PopulaceFunctions ReportsAbout(const QVPopulaceUnit& npc) {
    const auto missions = heroSubject<QVMissionSubject>();
    const PopulaceAttribute* record = npc.get_PopulaceAttribute();
    if (!missions || !record) return {};
    PopulaceFunctions reports;
    for (const auto& [mission, talk] : missions->Payable<MissionPurpose_TalkWithNpc>()) {
        const MissionAttribute& quest = *mission->Attribute;
        const auto* waits = theAtt.Find<PopulaceAttribute>(quest.CompletedNavigate);
        // Keeps quests whose talk was with this character but which another one takes back. If B
        // was to be talked to and C waits for the news, B gets the entry and C does not; C offers
        // the hand-in itself.
        if (!waits || waits->Guid == record->Guid || talk->NPC != record->Guid) continue;
        const REF<PopulaceFunctionEffector> report(
            new InteractAcceptedTaskFunctionEffector(quest.ID));
        report->Title.key = PYX::FormatTranslated("去告诉%s", waits->Name.c_str());
        report->Icon = "MissionAccomplished";
        reports.push_back(report);
    }
    return reports;
}

} // namespace Hollowmere
