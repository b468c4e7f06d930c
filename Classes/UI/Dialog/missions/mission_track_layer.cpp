/*
 * Keeps a short quest list at the edge of the main screen and tells the player when a quest is
 * fulfilled. Events of the hero and the quests lead to updateMissionList(), which picks the tab,
 * ranks the records, creates the rows and stacks them; plain progress refreshes a single row
 * instead. Fulfilled quests wait in fulfilled_ until a timer finds the screen free for their
 * message. Separately, folded_ holds whether the tracker should be folded and state_ what is
 * displayed now, so that hiding does not lose the former. Changes of state go through setState(),
 * which stops running motions before it starts new ones.
 */
#include "Classes/UI/Dialog/missions/mission_track_layer.h"

#include "Classes/UI/Controller/container_layers.h"
#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/tab_bars.h"
#include "Classes/UI/Controller/touch_flags.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/loading/loading_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/missions/mission_animate_layer.h"
#include "Classes/UI/Dialog/missions/mission_way.h"
#include "Classes/UI/Dialog/talks/interactive_layer.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/battle/fight_request.h"
#include "Classes/subject/missions_subject.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/populace_unit.h"
#include "engine/motion_ease.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "framework/log.h"
#include "framework/translation.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace Hollowmere {

using pane::Vec2;

namespace {

constexpr const char* kRow = "mission_track_unit";
constexpr unsigned kPassesOn = kTouchReachable | kTouchChildren;
// Flags of the tracker itself while it is open. Folded adds the click, and Hidden has none.
constexpr unsigned kSwipes = kTakesSlides | kTouchChildren;
// Stands for the time that the button takes to leave, when open() finds it already invisible.
constexpr float kNoWait = 0.001f;
constexpr float kNewsDelay = 1; // seconds
constexpr size_t kInView = 2;   // quests; the player has to drag the list to see more

// Works on its own copy and keeps the order. Records that come out are not null, which the ranking
// and the creation of rows rely on.
std::vector<const MissionAttribute*> shown(std::vector<const MissionAttribute*> records) {
    std::erase_if(records, [](const auto* record) { return !record || record->HideOnUI; });
    return records;
}

// The pointers are borrowed from the quests and used only during one update; the rows are given
// the ID instead.
std::vector<const MissionAttribute*> acceptedBy(const QVMissionSubject& missions) {
    std::vector<const MissionAttribute*> records;
    for (const auto& mission : missions.get_Missions()) records.push_back(mission->Attribute.get());
    return shown(std::move(records));
}

/** The main quest leads both tabs, so that side quests never hide the way of the story. While it
 *  still asks for a level, it comes second: the first place belongs to what can be done meanwhile.
 *  Quests whose reward is waiting follow it, then the newest one. */
void putUrgentFirst(std::vector<const MissionAttribute*>& records,
                    const std::vector<const MissionAttribute*>& ofOtherTab,
                    const QVMissionSubject& missions, unsigned newest) {
    const auto isMain = [](const auto* record) { return record->TaskClassify == 0; };
    const auto pays = [&missions](const auto* record) {
        const auto accepted = missions.LookforMission(record->ID);
        return accepted && missions.IsPayable(accepted.get());
    };
    // Quests of the other tab join if they are payable. A main quest that is not payable joins
    // only while needsMain is true, and the exchange clears that with the first one it lets in.
    bool needsMain = std::ranges::none_of(records, isMain);
    for (const auto* record : ofOtherTab)
        if (pays(record) || (isMain(record) && std::exchange(needsMain, false)))
            records.push_back(record);
    // The sort is stable, so quests of equal rank keep their order. Given side quest 4, newest
    // quest 5, payable quest 8 and main quest 2, the ranks are 3, 2, 1 and 0, and the result is 2,
    // 8, 5, 4.
    std::ranges::stable_sort(records, {}, [&](const auto* record) {
        return isMain(record) ? 0 : pays(record) ? 1 : record->ID == newest ? 2 : 3;
    });
    // If main quest 2 of that example asks for level 30 and the hero has 28, the order becomes 8,
    // 2, 5, 4. A single record has nothing to change places with.
    if (records.size() > 1 && int64_t(records[0]->RequireMinLevel) > leadHero()->get_Level())
        std::swap(records[0], records[1]);
}

/** Where the player finds something to do if the list that he has opened is empty. */
const char* elsewhere(const QVMissionSubject& missions) {
    // Accepted quests are looked for first: if there are some, the empty list is that of the
    // offers, and the player is sent back to them. Offers are suggested next, and the last text is
    // for when both are missing.
    if (!acceptedBy(missions).empty()) return TR("眼下没人找你帮忙，先办手上的事");
    if (!shown(missions.LookforAcceptableMission(true)).empty())
        return TR("手上没有要办的事，看看「可接」");
    return TR("眼下没有任务，看看「今日」");
}

// Moves only sideways, to an absolute x. The height is read when the motion is created, not when
// it starts.
pane::Finite* slide(const pane::Node& node, float x, float seconds, pane::Ease::Curve curve) {
    return pane::Ease::create(pane::moveTo(seconds, {x, node.position().y}), curve);
}

} // namespace

// The button at the edge

MissionTrackHideCtl::MissionTrackHideCtl() {
    addTouchFlags(kTakesClicks | kTakesSlides);
}

unsigned MissionTrackHideCtl::qkOnNativeTouchEvent(Vec2, unsigned event, pane::Touch* touch) {
    const unsigned answer = event & touchFlags();
    // Compares the last two locations of the touch: going from 118 to 120 opens the tracker, from
    // 120 to 118 does not, and an equal x counts as opening.
    const bool swipedOut =
        event == kTouchSlideEnd && touch && touch->location().x >= touch->previousLocation().x;
    if (event == kTouchClick || swipedOut) listener_();
    return answer;
}

// The tracker

const LayoutNeeds CMissionTrackLayer::kNeeds =
    NeedsOf<CMissionTrackLayer>("ui/config/ui_config_mission_track.xml")
        .part(13201, &CMissionTrackLayer::tabs_)
        .part(13203, &CMissionTrackLayer::unfoldArea_)
        .part(13204, &CMissionTrackLayer::panel_)
        .part(13205, &CMissionTrackLayer::scroll_)
        .part(13206, &CMissionTrackLayer::container_)
        .part(13208, &CMissionTrackLayer::contents_)
        .part(13209, &CMissionTrackLayer::all_)
        .part(13210, &CMissionTrackLayer::offers_)
        .callback("OpenMission", &CMissionTrackLayer::btnMissionLayerCallback)
        .callback("Accepted", &CMissionTrackLayer::btnTabCallback)
        .callback("Acceptable", &CMissionTrackLayer::btnTabCallback)
        .callback("hide", &CMissionTrackLayer::btnHideCallback);

bool CMissionTrackLayer::initAfterCreate() {
    foldButton_ = UIXMLMgr::sharedUIXMLMgr()->createNodeFromCommonCtlName<MissionTrackHideCtl>(
        "mission_track_hide", this);
    // setState() does nothing without the panel and the button, and the tabs decide which quests
    // are listed, so these three are required.
    if (!tabs_ || !panel_ || !foldButton_) return false;
    foldButton_->setShowListener({this, &CMissionTrackLayer::onMissionTrackShow});
    panel_->setTouchFlags(kPassesOn);
    if (contents_) contents_->setTouchFlags(kPassesOn);
    // The tracker passes the slides on; the list has their flag for the mouse wheel.
    if (scroll_) scroll_->setTouchFlags(kPassesOn | kTouchSlide);
    if (const auto hero = leadHero())
        subscriptions_.push_back(hero->SingleValueChanged.subscribe(
            [this](SingleValueClassify kind, int, int, ValueChangedEvent) {
                // The level decides whether the main quest comes first or second, so the order can
                // change without any change of a quest.
                if (kind == SingleValue_HeroLevel) updateMissionList(true);
            }));
    if (const auto missions = heroSubject<QVMissionSubject>())
        subscriptions_.push_back(missions->MissionChanged.subscribe(
            [this](QVMissionSubject* subject, MissionEvent event, unsigned mission, int) {
                onMissionChanged(*subject, event, mission);
            }));
    updateMissionList(true);
    // Brings touch flags and positions in line with the open state at once, without a motion.
    setMini(false, 0, false);
    return true;
}

void CMissionTrackLayer::setVisible(bool visible) {
    CommonLayer::setVisible(visible);
    if (visible) updateMissionList(true);
}

void CMissionTrackLayer::btnMissionLayerCallback(pane::Object*) {
    if (CMainGameLayer* display = mainScreen()) display->openMissionDialog();
}

void CMissionTrackLayer::btnTabCallback(pane::Object*) {
    // Passes false so that the tab the player has tapped stays selected even if it is empty. With
    // true, chooseTab() could switch back at once, and the message below would not fit.
    updateMissionList(false);
    const auto missions = heroSubject<QVMissionSubject>();
    if (missions && rows_.empty()) inform(elsewhere(*missions));
}

void CMissionTrackLayer::onMissionTrackUnitClicked(unsigned mission) {
    FollowMission(mission);
}

// The list

/** Changes the tab if the present one has no quest that the hero can continue or accept now. */
void CMissionTrackLayer::chooseTab(QVMissionSubject& missions) {
    const bool hasAccepted = !acceptedBy(missions).empty();
    if (!hasAccepted && tabs_->getChoosedIndex() == Accepted) tabs_->activateBtn(Acceptable, false);
    // Without accepted quests the offers stay selected, even if none can be taken yet. The two
    // switches cannot undo each other, since one needs an empty list of accepted quests and the
    // other a filled one.
    if (!hasAccepted || tabs_->getChoosedIndex() != Acceptable) return;
    const auto offers = shown(missions.LookforAcceptableMission(true));
    if (std::ranges::none_of(
            offers, [&](const auto* record) { return missions._CheckAcceptMission(record, 0); }))
        tabs_->activateBtn(Accepted, false);
}

void CMissionTrackLayer::updateMissionList(bool autoSwitch) {
    if (!container_ || !tabs_) return;
    // Nodes and rows_ are cleared together, before the quests are looked up, so that without a
    // quest subject the list is empty rather than outdated.
    container_->removeAllChildren();
    rows_.clear();
    const auto missions = heroSubject<QVMissionSubject>();
    if (!missions) return;
    if (autoSwitch) chooseTab(*missions);
    auto records = acceptedBy(*missions), others = shown(missions->LookforAcceptableMission(true));
    // Taken before the swap below, because the button counts accepted quests whichever tab is
    // open.
    const size_t accepted = records.size();
    SetShown(all_.get(), accepted > 0); // it opens the list of the accepted ones
    if (tabs_->getChoosedIndex() != Accepted) records.swap(others);
    // An empty tab of offers has to stay empty. putUrgentFirst() would fill it with accepted
    // quests, and btnTabCallback() would then find rows and not tell the player where to look. The
    // accepted tab may be filled with an offered main quest.
    const bool offersNothing = tabs_->getChoosedIndex() == Acceptable && records.empty();
    if (!offersNothing) putUrgentFirst(records, others, *missions, newest_);
    // placeRows() stacks from the bottom, so the most urgent quest must come last to end up on
    // top: 2, 8, 5 is created as 5, 8, 2.
    std::ranges::reverse(records);
    for (const MissionAttribute* record : records) {
        auto* row = UIXMLMgr::sharedUIXMLMgr()->createNodeFromCommonCtlName<MissionTrackListUnit>(
            kRow, container_);
        if (!row) {
            PYX::Log("CMissionTrackLayer::updateMissionList failed: cannot create "
                     "MissionTrackListUnit from common ctl=[%s]",
                     kRow);
            break;
        }
        row->initWithMissionAttId(int(record->ID));
        row->setDelegate(this);
        rows_.push_back(row);
    }
    // Two whole rows fit if only the quest that leads on tells its rewards.
    if (!rows_.empty() && !records.empty() && records.back()->TaskClassify == 0)
        rows_.back()->showRewards();
    // Rows can include an offer that putUrgentFirst() has added, so their number only decides
    // whether to tell a count; the count itself is that of the accepted quests.
    const bool hidesSome = tabs_->getChoosedIndex() == Accepted && rows_.size() > kInView;
    if (all_)
        all_->setString(hidesSome ? PYX::FormatTranslated("全部%d件", int(accepted))
                                  : XString(TR("全部")));
    countOffers(*missions);
    // Comes last, because it adds up the heights and so needs rows with their final content.
    placeRows();
}

void CMissionTrackLayer::countOffers(const QVMissionSubject& missions) {
    const size_t offers = shown(missions.LookforAcceptableMission(false)).size();
    // Three offers put their number on the tab, while two or fewer leave the plain word.
    if (offers_)
        offers_->setString(offers > kInView ? PYX::FormatTranslated("可接%d", int(offers))
                                            : XString(TR("可接")));
}

void CMissionTrackLayer::placeRows() {
    // Sums the heights from the bottom up: rows of 60, 60 and 90 lie at 0, 60 and 120, and the
    // content is 210 high.
    float height = 0;
    for (MissionTrackListUnit* row : rows_) {
        row->setPosition({0, height});
        height += row->contentSize().height;
    }
    if (!scroll_) return;
    scroll_->setContentSize({container_->contentSize().width, height});
    // A short list lies on the edge of the panel, so that it covers fewer people of the town.
    const float free = std::max(scroll_->viewSize().height - height, 0.f);
    // With a view of 250 and rows of 210, free is 40 and the contents move down by 40. Rows higher
    // than the view give 0, and the list scrolls instead.
    if (contents_) contents_->setPosition({0, -free});
}

void CMissionTrackLayer::onMissionChanged(QVMissionSubject& missions, MissionEvent event,
                                          unsigned mission) {
    if (event == Mission_LevelChanged) return; // the hero's own event is handled, too
    if (event != Mission_Progressed) {
        if (event == Mission_Accepted) {
            // Must be set before the list is rebuilt, since the ranking reads it.
            newest_ = mission;
            if (folded_) setMini(false, kSoon, true);
            if (tabs_) tabs_->activateBtn(Accepted, false); // where the quest is now
        }
        return updateMissionList(true);
    }
    // A payable quest gets another rank and may appear in both tabs, so refreshing its row would
    // not be enough.
    const auto accepted = missions.LookforMission(mission);
    if (accepted && missions.IsPayable(accepted.get())) {
        // A visit is fulfilled as soon as it is accepted: that is no news.
        if (accepted->Attribute->PurposeType != MissionPurpose_Visit) {
            fulfilled_.push_back(mission);
            schedule(&CMissionTrackLayer::tellFulfilled, kNewsDelay);
        }
        return updateMissionList(true);
    }
    for (MissionTrackListUnit* row : rows_) {
        if (row->mission() != int(mission)) continue;
        // The other rows move only if this one has changed its height, for example through a
        // longer text.
        const float before = row->contentSize().height;
        row->initWithMissionAttId(int(mission));
        if (row->contentSize().height != before) placeRows();
    }
}

static XString tellNextStep(const MissionAttribute& mission) {
    const XString title = MissionTitle(mission);
    // Without a known taker the message only says that the quest is done.
    const auto* taker = theAtt.Find<PopulaceAttribute>(mission.CompletedNavigate);
    return taker ? PYX::FormatTranslated("%s 已完成，去找%s", title.c_str(), taker->Name.c_str())
                 : PYX::FormatTranslated("%s 已完成", title.c_str());
}

/** Whether the player is talking to whoever takes the quest back. */
static bool isWithTaker(CMainGameLayer& display, const MissionAttribute& mission) {
    const InteractiveLayer* talk = display.getInteractiveLayer();
    return talk && talk->visible() && talk->get_Npc() &&
           talk->get_Npc()->get_Attribute()->Guid == mission.CompletedNavigate;
}

/** The server knows the result of a fight before the player does, so the message waits until the
 *  fight and the story after it have ended. */
void CMissionTrackLayer::tellFulfilled(float) {
    CMainGameLayer* display = mainScreen();
    // Returning here leaves the timer running, so the same tests are made again after another
    // kNewsDelay, and fulfilled_ keeps its quests until then.
    if (!display || FightRequest::Waits() || LoadingLayer::isShown()) return;
    const auto* story = display->getMissionAnimateLayer(true);
    if (story && story->visible()) return;
    // Stopped before the loop, so that a quest fulfilled during one of the calls below can start
    // the timer anew.
    unschedule(&CMissionTrackLayer::tellFulfilled);
    const auto missions = heroSubject<QVMissionSubject>();
    // The member is emptied before the loop goes over the old contents, so an addition meanwhile
    // does not disturb the iteration and waits for the next round.
    for (const unsigned mission : std::exchange(fulfilled_, {})) {
        const auto accepted = missions ? missions->LookforMission(mission) : nullptr;
        // A quest may have been handed in during the wait, in which case it is not found and its
        // message is dropped.
        if (!accepted || isWithTaker(*display, *accepted->Attribute)) continue;
        inform(tellNextStep(*accepted->Attribute));
        for (pane::Node* dialog : display->children())
            if (auto* page = dynamic_cast<CommonFullScreenFuncLayer*>(dialog);
                page && page->visible()) // others are only kept for later
                page->offerHandIn(mission);
    }
    // The next step is in the list. Dialogs have a button for it.
    if (folded_ && !display->hasOpenDialogs()) setMini(false, 0, true);
}

void CMissionTrackLayer::enter() {
    CommonLayer::enter();
    // Quests still queued from before get their timer again; otherwise their message would wait
    // for the next fulfilled quest.
    if (!fulfilled_.empty()) schedule(&CMissionTrackLayer::tellFulfilled, kNewsDelay);
}

// Open, folded and hidden

void CMissionTrackLayer::setHide(bool hide, float delay, bool animate) {
    // folded_ may have been changed while the tracker was hidden, so the state to return to is
    // worked out now. Hiding is skipped if the whole layer is invisible.
    if (!hide)
        setState(folded_ ? Folded : Open, delay, animate);
    else if (visible())
        setState(Hidden, delay, animate);
}

void CMissionTrackLayer::makeRoomFor(Vec2 hero) {
    constexpr float kHalfBody = 50; // the list also leaves when it covers only a shoulder
    // Tests the hero's point and one 50 to its left: with the right edge of the tracker at 300, a
    // hero at 330 still counts as covered, because 280 is inside.
    const bool covers = Covers(this, hero) || Covers(this, hero - Vec2{kHalfBody, 0});
    // Acts only when the answer changes, so a player who unfolds the list over a standing hero
    // does not see it fold again with the next call. If the player had folded it already,
    // madeRoom_ stays false, and the list does not open by itself when the hero walks away.
    if (covers == madeRoom_ || (covers && folded_)) return;
    madeRoom_ = covers;
    setMini(covers, 0, true);
}

void CMissionTrackLayer::setMini(bool fold, float delay, bool animate) {
    folded_ = fold;
    if (visible() && state_ != Hidden) setState(fold ? Folded : Open, delay, animate);
}

void CMissionTrackLayer::setState(State state, float delay, bool animate) {
    if (!panel_ || !foldButton_) return;
    // Set before the motions, so isHidden() already gives the new answer while the tracker is
    // still sliding or waiting.
    state_ = state;
    // Sequences of fold() and hide() end by hiding their node. One left running would make the
    // panel vanish after it had been opened again.
    panel_->stopAllMotions();
    foldButton_->stopAllMotions();
    switch (state) {
    case Hidden:
        // Cleared at the start, not at the end of the slide, so a leaving tracker takes no more
        // touches.
        setTouchFlags(0);
        return hide(delay, animate);
    case Folded:
        setTouchFlags(kSwipes | kTouchClick);
        return fold(delay, animate);
    case Open:
        setTouchFlags(kSwipes);
        return open(delay, animate);
    }
}

void CMissionTrackLayer::open(float delay, bool animate) {
    const float width = foldButton_->contentSize().width;
    float wait = kNoWait;
    if (foldButton_->visible()) {
        // The panel waits for the button to be gone. A button 30 wide takes 0.1 seconds, then a
        // panel 300 wide slides in for 0.5; without animation both times are 0.
        wait = animate ? width / 300 : 0;
        foldButton_->run(pane::Sequence::create(
            {pane::delay(delay), slide(*foldButton_, -width, wait, pane::ease::backIn),
             pane::hide()}));
    }
    const float seconds = animate ? panel_->contentSize().width / 600 : 0;
    panel_->run(pane::Sequence::create({pane::delay(wait + delay), pane::show(),
                                        slide(*panel_, 0, seconds, pane::ease::backOut)}));
}

void CMissionTrackLayer::fold(float delay, bool animate) {
    const float width = contentSize().width, buttonWidth = foldButton_->contentSize().width;
    // The reverse of open(): with a width of 300 the panel leaves in 0.5 seconds, and only then
    // does the button come in.
    const float wait = animate ? width / 600 : 0;
    panel_->run(
        pane::Sequence::create({pane::delay(delay), pane::show(),
                                slide(*panel_, -width, wait, pane::ease::backIn), pane::hide()}));
    // A visible button at 0 is already in place. A hidden one is first put just outside the edge,
    // while one stopped halfway goes on from where it is.
    if (foldButton_->visible() && foldButton_->position().x == 0) return;
    if (!foldButton_->visible())
        foldButton_->setPosition({-buttonWidth, foldButton_->position().y});
    foldButton_->run(pane::Sequence::create(
        {pane::delay(wait + delay), pane::show(),
         slide(*foldButton_, 0, animate ? buttonWidth / 300 : 0, pane::ease::backOut)}));
}

void CMissionTrackLayer::hide(float delay, bool animate) {
    const float width = contentSize().width, buttonWidth = foldButton_->contentSize().width;
    const auto leave = [&](pane::Node& node, float x, float seconds) {
        if (!node.visible()) return;
        if (!animate && delay == 0) { // must be hidden before the first frame of a dialog
            node.setPosition({x, node.position().y});
            return node.setVisible(false);
        }
        node.run(pane::Sequence::create({pane::delay(delay),
                                         slide(node, x, animate ? seconds : 0, pane::ease::backIn),
                                         pane::hide()}));
    };
    // The time follows the way that is left: 300 wide and fully open takes 0.3 seconds, and a
    // panel already at -150 takes 0.15.
    leave(*panel_, -width, (width + panel_->position().x) / 1000);
    leave(*foldButton_, -buttonWidth, buttonWidth / 600);
}

// Touches

unsigned CMissionTrackLayer::qkOnNativeTouchEvent(Vec2 point, unsigned event, pane::Touch* touch) {
    if (folded_) {
        // While folded, the tracker reacts only to a finished tap or slide within unfoldArea_. A
        // result of 0 leaves the touch to what lies behind.
        if (!touch || !(event & (kTouchClick | kTouchSlideEnd))) return 0;
        if (!Covers(unfoldArea_, touch->location())) return 0;
        onMissionTrackShow();
        return event;
    }
    if (event == kTouchPress && container_) {
        pressed_ = point;
        // Above the tabs and beside the rows the town is in view, and takes the touch.
        const Vec2 corner = toLocal(container_->toWorld({container_->contentSize().width, 0}));
        if (point.x > corner.x || (contents_ && !Covers(contents_, toWorld(point)))) return 0;
    }
    // The tracker receives the touches for the list, so it has to hand them on, or the list could
    // not be dragged.
    if (scroll_) scroll_->qkOnNativeTouchEvent(point, event, touch);
    if (event == kTouchSlideEnd) {
        const Vec2 way = point - pressed_;
        if (way.x > 0 && way.x > 1.25f * std::fabs(way.y)) setMini(true, kSoon, true);
    }
    return event & touchFlags();
}

} // namespace Hollowmere
