/*
 * Runs the main screen as the hub between the hero and the dialogs. After creation,
 * initAfterCreate() builds the parts, subscribes to the hero and shows the first marks. From then
 * on the hero's events arrive through the callbacks of listenTo(), and many of them end in
 * showGiftMarks(). Presses of feature buttons go through opens() to openFeature(), while
 * btnCallback() tells the buttons that share it apart by their tags. The list in features.inl is
 * expanded twice, once for the callbacks and once for what they open.
 */
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_sprites.h"
#include "Classes/UI/Controller/game_actions.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/progress_timer.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/chat/chat_layer.h"
#include "Classes/UI/Dialog/chat/main_screen_chat_layer.h"
#include "Classes/UI/Dialog/chat/system_msg_layer.h"
#include "Classes/UI/Dialog/dungeons/dungeon_layer.h"
#include "Classes/UI/Dialog/dungeons/new_zone.h"
#include "Classes/UI/Dialog/gifts/gift_pages.h"
#include "Classes/UI/Dialog/missions/mission_track_layer.h"
#include "Classes/UI/Dialog/timers/time_pool_layer.h"
#include "Classes/UI/GameControls/main_func_btn.h"
#include "Classes/application/activity.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/application/payment.h"
#include "Classes/subject/buddy_rank_subject.h"
#include "Classes/subject/dungeons_subject.h"
#include "Classes/subject/experience_subject.h"
#include "Classes/subject/home_subject.h"
#include "Classes/subject/missions_subject.h"
#include "Classes/subject/monthly_card_subject.h"
#include "Classes/subject/skills_subject.h"
#include "Classes/unit/hero_unit.h"
#include "framework/log.h"
#include "framework/translation.h"

#include <string_view>
#include <type_traits>

namespace Hollowmere {

/** The callback of a feature's button. */
template <Feature feature>
void CMainGameLayer::opens(pane::Object*) {
    // The feature is a template argument because a callback receives only the pressed object, so
    // each feature needs a function of its own.
    openFeature(feature);
}

// Ties the numbers and callback names of the layout to members, including those inherited from
// HeroPanel. Both sides must agree: a number or a name changed in the layout has to change here as
// well. The features at the end come from features.inl, so a new row there gets its callback
// without an edit here.
const LayoutNeeds CMainGameLayer::kNeeds =
    NeedsOf<CMainGameLayer>("ui/config/ui_config_main.xml")
        // The hero
        .part(4100, &CMainGameLayer::heroPanel_)
        .part(4101, &CMainGameLayer::experienceBar_)
        .part(4104, &CMainGameLayer::badge_)
        .part(4105, &CMainGameLayer::gold_)
        .part(4106, &CMainGameLayer::level_)
        .part(4107, &CMainGameLayer::stamina_)
        .part(4108, &CMainGameLayer::money_)
        .part(4109, &CMainGameLayer::experience_)
        .part(4110, &CMainGameLayer::power_)
        .part(4111, &CMainGameLayer::portrait_)
        .part(6001, &CMainGameLayer::buffs_)
        .callback("btnRoleInfo", &CMainGameLayer::opens<Feature::Role>)
        .callback("btnRecharge", &CMainGameLayer::btnRecharge)
        .callback("btnBuyStamina", &CMainGameLayer::btnBuyStamina)
        .callback("btn_buff_explain", &CMainGameLayer::btn_buff_explain)
        // Surroundings
        .part(4350, &CMainGameLayer::targetArea_)
        .part(4351, &CMainGameLayer::targetName_)
        .part(4352, &CMainGameLayer::targetProfession_)
        .part(4353, &CMainGameLayer::targetLevel_)
        .part(4354, &CMainGameLayer::befriend_)
        .part(4500, &CMainGameLayer::chatButton_)
        .part(4701, &CMainGameLayer::announcement_)
        .part(4750, &CMainGameLayer::sceneBanner_)
        .callback("btnCallback", &CMainGameLayer::btnCallback)
        // Bars
        .part(4200, &CMainGameLayer::homeButton_)
        .part(4250, &CMainGameLayer::functions_)
        .part(4600, &CMainGameLayer::toggle_)
        .part(4610, &CMainGameLayer::toolBarNode_)
        .part(4650, &CMainGameLayer::sideBarNode_)
        .part(9615, &CMainGameLayer::equipmentDecoy_)
        .part(9616, &CMainGameLayer::soulDecoy_)
        .part(9617, &CMainGameLayer::arrow_)
        .part(10000, &CMainGameLayer::tipRow_)
        .part(49030, &CMainGameLayer::soulMark_)
        .callback("btnReward", &CMainGameLayer::btnRewardCallback)
        .callback("btnAthletics", &CMainGameLayer::btnAthleticsCallback)
        .callback("btnTipinfo", &CMainGameLayer::btnTipinfoCallback)
        .callback("btnEquip", &CMainGameLayer::btnEquipCallback)
        .callback("btnGhost", &CMainGameLayer::btnGhostCallback)
        .callback("btnSocial", &CMainGameLayer::btnSocialCallback)
#define FEATURE(name, function, button, callbackName, opener)                                      \
    .callback(callbackName, &CMainGameLayer::opens<Feature::name>)
#include "Classes/rules/features.inl"
    ;

/** The server may send newer layouts, with buttons that the installed ones lack. */
MenuCallback CMainGameLayer::getMenuSelectorFunc(const char* name) {
    // The name must not be null, since a string_view is built from it. The two names below are
    // answered before the common lookup.
    const std::string_view asked = name;
    if (asked == "btnPlatformSum")
        return static_cast<MenuCallback>(&CMainGameLayer::opens<Feature::UserCentre>);
    if (asked == "btnJuBaoPeng")
        return static_cast<MenuCallback>(&CMainGameLayer::opens<Feature::TreasureBowl>);
    return CommonLayer::getMenuSelectorFunc(name);
}

CMainGameLayer::CMainGameLayer() {
    m_nNewbieGuideId = 0;
}

CMainGameLayer* CMainGameLayer::create(pane::Node* parent) {
    return makeFromLayout<CMainGameLayer>(parent);
}

bool CMainGameLayer::initAfterCreate() {
    // The layer is refused when one of these parts or the badges are missing. The other parts of
    // the layout are not tested here, so code that uses them has to check, as makeParts() does
    // with the chat button.
    if (!toggle_ || !toolBarNode_ || !sideBarNode_ || !targetArea_ || !loadBadges()) return false;
    initFuncBtnArea();
    makeParts();
    initNotices();
    // The mask takes both tool bars out of the set and leaves the other corners in it.
    showCorner(kAllCorners & ~kBothToolBars, false);
    const auto hero = leadHero();
    // A screen without a hero still counts as created, but it has no subscriptions, and nothing
    // below this line has been set up.
    if (!hero) return true;
    listenTo(*hero);
    setMainBtnValid(*hero);
    showAllTips();
    constexpr int kKnowsTheGame = 9;
    // The comparison is strict: at level 9 the dialog stays away, from level 10 on it opens.
    if (hero->get_Level() > kKnowsTheGame) openActivityListDialog(nullptr, ActivityWithGift());
    // One bag with a companion to hire is enough, whichever of the two kinds it is.
    setActivityBagAni(hero->Buddy_TestActBagHasHire(true) || hero->Buddy_TestActBagHasHire(false));
    showGiftMarks();
    return true;
}

/** Creates the parts that have their own classes. */
void CMainGameLayer::makeParts() {
    constexpr int kLowestCorner = 40001, kTrackerCorner = 6, kTimerCorner = 10;
    // Parts that could not be made are skipped, so a missing one does not stop the others.
    const auto showAt = [this](pane::Node* part, int z) {
        if (!part) return;
        reorderChild(part, z);
        part->setVisible(true);
    };
    // The chat takes the depth of its button, or 0 without one.
    showAt(getMainScreenChatLayer(), chatButton_ ? chatButton_->z() : 0);
    if (auto* messages = getSystemMsgLayer()) messages->setVisible(true);
    // The depths are 40001 + 10 = 40011 for the timers and 40001 + 6 = 40007 for the tracker, so
    // the timers come after it in the order.
    showAt(getTimePoolLayer(), kLowestCorner + kTimerCorner);
    showAt(getMissionTrackLayer(), kLowestCorner + kTrackerCorner);
    // The results are not needed here; the calls are made for the layers themselves.
    getChatLayer();
    getSkyLampLayer();
}

// Subscribes to everything about the hero that this screen shows. Call it once for a hero: the
// handles are appended, so a second call would add a second set of callbacks. Bags and subjects
// that are null at this moment are passed over, so they must exist before this runs.
void CMainGameLayer::listenTo(QVHeroUnit& hero) {
    // Keeps the handle of each subscription with the layer. The callbacks hold a bare `this` and
    // must not outlive it.
    const auto add = [this](PYX::Subscription subscription) {
        subscriptions_.push_back(std::move(subscription));
    };
    add(hero.CurrencyChanged.subscribe({this, &CMainGameLayer::OnMoneyChanged}));
    // The event argument is dropped because onHeroValue() does not depend on the cause of the
    // change.
    add(hero.SingleValueChanged.subscribe(
        [this](SingleValueClassify kind, int value, int change, ValueChangedEvent) {
            onHeroValue(kind, value, change);
        }));
    // Neither kind nor amount matters: the marks are worked out anew, as after the changes of
    // bags, skills and cards below.
    add(hero.Uint64ValueChanged.subscribe(
        [this](SingleValueUint64Classify, int64_t, int64_t) { showGiftMarks(); }));
    for (const auto kind : {Wallet_Backpack, Wallet_MagicEquipment})
        if (const auto bag = hero.get_Wallet(kind))
            add(bag->WalletChanged.subscribe(
                [this](QVWallet*, WalletEvent, int, ValueChangedEvent) { showGiftMarks(); }));
    // Worn goods have their own handler, because they change the portrait as well as the marks.
    if (const auto worn = hero.get_Wallet(Wallet_Worn))
        add(worn->WalletChanged.subscribe(
            [this](QVWallet*, WalletEvent, int, ValueChangedEvent) { onWornGoods(); }));
    add(hero.BuddyChanged.subscribe(
        [this](const std::shared_ptr<QVBuddyUnit>& buddy, BuddyEvent event, int) {
            // Only an arrival offers an inheritance; other events of companions are ignored.
            if (event == Buddy_Added) offerInheritance(*buddy);
        }));
    if (hero.get_Mission())
        add(hero.get_Mission()->MissionChanged.subscribe(
            [this](QVMissionSubject*, MissionEvent event, unsigned mission, int) {
                onMission(event, mission);
            }));
    if (hero.get_Home())
        add(hero.get_Home()->HomeFuncChanged.subscribe([this](HomeMainFuncClassify building,
                                                              HomeFuncEvent event, int level, int,
                                                              const XString&, ValueChangedEvent) {
            // Reports of other changes to a building are ignored, so onBuildingRose() can take
            // `level` as the one just reached.
            if (event == Home_BuildingRose) onBuildingRose(building, level);
        }));
    if (const auto experience = heroSubject<QVAccumulateExperience>())
        add(experience->ExperienceChanged.subscribe(
            [this](QVAccumulateExperience*, int) { showGiftMarks(); }));
    if (const auto card = heroSubject<QVMonthlyCardSubject>())
        add(card->MonthlyCardChanged.subscribe(
            [this](QVMonthlyCardSubject*, int) { showGiftMarks(); }));
    if (const auto skills = heroSubject<QVSkillSubject>())
        add(skills->SkillChanged.subscribe([this](int, uint8_t) { showGiftMarks(); }));
    add(hero.get_Tipinfo().TipinfoChanged.subscribe({this, &CMainGameLayer::onTipInfoChanged}));
    add(hero.get_Chat(Chat_Private)
            .ChatChanged.subscribe([this](ChatEvent event, ChatType channel, int, const XString&,
                                          const XString& sender, const XString&,
                                          unsigned) { onChatChanged(event, channel, sender); }));
}

void CMainGameLayer::onHeroValue(SingleValueClassify kind, int value, int change) {
    // Each value goes to the general handler first; the marks follow only for the kinds below. A
    // new kind that can earn a gift must be added to this condition, or its mark stays as it was
    // until another event refreshes it.
    OnSingleValueChanged(kind, value, change);
    if (kind == SingleValue_HeroLevel || kind == SingleValue_LevelGifts ||
        kind == SingleValue_DailyLogin || kind == SingleValue_TotalLoginDays ||
        kind == SingleValue_BuddyRank || kind == SingleValue_BuddyRankExp ||
        kind == SingleValue_SkillPoints)
        showGiftMarks();
}

void CMainGameLayer::onWornGoods() {
    const auto hero = leadHero();
    // The portrait needs the profession from the attributes and is left alone without them. The
    // marks are refreshed in either case.
    if (hero && hero->get_HeroAttribute()) // with another hat
        setHead(hero->get_HeroAttribute()->Profession, hero->get_Sex());
    showGiftMarks(); // other goods in the backpack may be better now
}

void CMainGameLayer::onMission(MissionEvent event, unsigned mission) {
    const auto hero = leadHero();
    // The complete list of missions decides anew which main buttons are valid. This happens before
    // onMissionChanged() passes the event on.
    if (event == Mission_AllCame && hero) {
        setMainBtnValid(*hero);
        // Starts from the corners shown now instead of all corners, so that those hidden at the
        // moment stay hidden.
        showCorner(currentCorners() & ~kBothToolBars, true); // not above a dialog
    }
    onMissionChanged(event, mission);
    // Comes last, after onMissionChanged() has dealt with the accepted mission.
    if (event == Mission_Accepted) celebrateZoneOf(mission);
}

void CMainGameLayer::onBuildingRose(HomeMainFuncClassify building, int level) {
    const auto home = heroSubject<QVHomeSubject>();
    // A level that opens no function ends here, so the loop below runs only when there is
    // something to announce.
    if (!home || home->GetOpenFuncByLevel(building, level) == HomeFunc_None) return;
    // A new building has functions of its own from its first level on.
    for (int function = HomeFunc_Farm; function < HomeFunc_None; ++function)
        if (home->GetHomeFuncData(function)) onHomeFuncOpend(HomeFuncClassify(function));
}

// Decides which guide to show when the screen is entered. The guide of the dungeon dialog depends
// on the fights won in its scene, the one of the town on whether it was seen before.
void CMainGameLayer::enter() {
    CommonLayer::enter();
    const auto hero = leadHero();
    const auto fights = heroSubject<QVBattleSchedule>();
    if (auto* dungeon = getDungeonLayer(true)) {
        // Null without a schedule or without a record of this scene; both mean that no guide is
        // due.
        const auto* won = fights ? fights->QueryScheduleScene(dungeon->SceneFile) : nullptr;
        constexpr size_t kFirstQuest = 1; // fights
        // Only with exactly one fight recorded: with none the guide would be too early, and from
        // the second on it would come again.
        if (dungeon->visible() && won && won->size() == kFirstQuest)
            openNewbieGuidLayer(dungeon, true, 0, 0);
    }
    // New players see the town first, with its people and their list of quests. If a lost fight has
    // led to a dialog, the dialog's guide is shown instead.
    constexpr float kLookedAround = 0.7f;
    // Whether the guide was seen is asked now, but open dialogs are looked for only when the 0.7
    // seconds are over, because one may open in the meantime.
    if (!hasSeenGuide(m_nNewbieGuideId))
        runAfter(*this, kLookedAround, InvokeAction::create([this] {
            if (!hasOpenDialogs()) openNewbieGuidLayer(this, true, 0, 0);
        }));
}

// Each press takes back one step: first the topmost dialog, then an open bar. Only when there is
// neither does it open the settings. closeTopmostBar() closes and reports in one call, so its
// place in the chain matters.
void CMainGameLayer::keyBack() {
    if (hasOpenDialogs())
        closeTopmostUI();
    else if (!closeTopmostBar())
        openSetUpDialog();
}

// Buttons

void CMainGameLayer::btnCallback(pane::Object* button) {
    // These are numbers of the layout: 4354 and 4500 are also bound to befriend_ and chatButton_
    // in kNeeds and must change together with them.
    enum { kAddFriend = 4354, kDetails = 4355, kPrivateChat = 4356, kChatButton = 4500 };
    auto* pressed = dynamic_cast<pane::Node*>(button);
    // A sender that is not a node has no tag to go by and is ignored.
    if (!pressed) return;
    switch (pressed->tag()) {
    case kAddFriend:
        btnScdbtnFriendCallback();
        rest(*pressed);
        break;
    case kDetails:
        acquireTargetDetails();
        rest(*pressed);
        break;
    case kPrivateChat:
        // The person is held weakly and may have left since the button appeared; then the press
        // does nothing.
        if (const auto person = getInterestUnit().lock()) openPrivateChatDialog(person->get_Name());
        break;
    case kChatButton:
        btnChat();
        break;
    case kToggleButton:
        btnToggle(pressed);
        break;
    }
}

/** If the dialog can't be opened, tells the player, because the button would seem broken. */
template <class Open>
static void openOrTell(const Open& open) {
    // Only a result of exactly the type bool counts as success or failure. Any other result, such
    // as a pointer, takes the branch below and is dropped, so an opener that can fail must return
    // bool to be heard.
    if constexpr (std::is_same_v<decltype(open()), bool>) {
        if (!open()) refuse(TR("这里还没有开张"));
    } else {
        open();
    }
}

// Each row of features.inl becomes a case here. Its opener is pasted into a lambda inside this
// method, so it may use members of the layer, and it runs only when its feature is asked for.
void CMainGameLayer::openFeature(Feature feature) {
    switch (feature) {
#define FEATURE(name, function, button, callback, opener)                                          \
    case Feature::name:                                                                            \
        openOrTell([&] { return opener; });                                                        \
        break;
#include "Classes/rules/features.inl"
    }
}

void CMainGameLayer::btnRecharge(pane::Object*) {
    openVIPDialog();
}

void CMainGameLayer::btnBuyStamina(pane::Object*) {
    GamePayment::shared()->notifyBuyStamina(false);
}

} // namespace Hollowmere
