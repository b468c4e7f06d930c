/*
 * Drives what the main screen tells about the hero's surroundings: the panel of the selected unit,
 * the chat button, the banner with the name of a place, announcements and news. initNotices has to
 * run first, because it stores the layout positions that the later slides start from or return to.
 * After that, events start motions, and a repeated call stops the motion of the one before it.
 * placeNews instead works frame by frame and derives from the open bars, dialogs and banner what
 * may be seen and where.
 */
#include "Classes/UI/Dialog/main_screen/map_notices.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/game_actions.h"
#include "Classes/UI/Dialog/chat/chat_layer.h"
#include "Classes/UI/Dialog/chat/chat_private_layer.h"
#include "Classes/UI/Dialog/chat/main_screen_chat_layer.h"
#include "Classes/UI/Dialog/chat/system_msg_layer.h"
#include "Classes/UI/Dialog/main_screen/function_bar.h"
#include "Classes/UI/Dialog/main_screen/main_game_func_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/main_screen/voices.h"
#include "Classes/UI/Dialog/missions/mission_track_layer.h"
#include "Classes/UI/GameControls/player_actions.h"
#include "Classes/UI/GameControls/value_names.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/world.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/rules/names.h"
#include "Classes/unit/hero_unit.h"
#include "engine/clock.h"
#include "engine/motion_ease.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "framework/translation.h"

#include <algorithm>
#include <utility>

namespace Hollowmere {

using pane::Vec2;

namespace {

// Tags of motions
constexpr int kWiggle = 1, kSlide = 997, kNameLater = -17;

constexpr float kBars = 98; // height of the lower bar, and with it of what stands at that edge
constexpr float kRow = 92;  // a row of buttons above the bar
// Tag of the display's child that pointsAtBar looks up.
constexpr int kArrow = 9617;
constexpr float kArrowHeight = 64; // with its movement

} // namespace

// The cast is not checked at run time, so an object of this class may exist only as a part of a
// CMainGameLayer.
CMainGameLayer& MapNotices::display() {
    return static_cast<CMainGameLayer&>(*this);
}

// The chat button, banner, lines and news may be missing, but targetArea_ must exist, because it
// is used without a test.
void MapNotices::initNotices() {
    if (chatButton_) chatHome_ = chatButton_->position();
    if (sceneBanner_) {
        bannerHome_ = sceneBanner_->position();
        sceneBanner_->setVisible(false);
    }
    if (auto* lines = display().getMainScreenChatLayer()) {
        linesHome_ = lines->position();
        lines->setVisible(true);
    }
    if (auto* news = display().getSystemMsgLayer()) newsHome_ = news->position();
    // The panel waits one width to the left of its place in the layout: if it is 300 wide and laid
    // out at x = 0, it waits at -300 and slides back to 0.
    targetHome_ = targetArea_->position() - Vec2{targetArea_->contentSize().width, 0};
    targetArea_->setPosition(targetHome_);
    targetArea_->setVisible(false);
}

// Selected unit

/** The panel leaves again after a while, because the list of quests waits for its place. */
void MapNotices::setTargetRoleDataShowOrHide(bool show) {
    constexpr float kStays = 6; // seconds
    const float width = targetArea_->contentSize().width;
    // This also ends the countdown of an earlier selection, which would otherwise deselect the new
    // unit too soon.
    targetArea_->stopAllMotions();
    if (!show) {
        targetArea_->run(pane::Sequence::create(
            {pane::Ease::create(pane::moveTo(0.2f, targetHome_), pane::ease::backIn),
             pane::hide()}));
        return;
    }
    targetArea_->setPosition(targetHome_);
    targetArea_->setVisible(true);
    const auto deselect = [] {
        if (SceneWithRole* map = GameWorld::shared()->get_Map()) map->set_SelectedUnit(nullptr);
    };
    // The sequence does not move the panel out again; after the wait it only clears the selection
    // of the map.
    targetArea_->run(pane::Sequence::create(
        {pane::Ease::create(pane::moveTo(0.2f, targetHome_ + Vec2{width, 0}), pane::ease::backOut),
         pane::delay(kStays), InvokeAction::create(deselect)}));
    const auto unit = target_.lock();
    // Only a unit whose attribute is a RoleAttribute has the level and profession shown here, and
    // the unit may have disappeared since it was selected.
    const auto* record = unit ? dynamic_cast<RoleAttribute*>(unit->get_Attribute()) : nullptr;
    if (!record) return;
    XString level;
    level.Format("Lv%d", record->Level);
    SetText(targetName_, unit->get_Name());
    SetText(targetProfession_, ProfessionName(record->Profession));
    SetText(targetLevel_, level);
    if (befriend_) befriend_->setString(isFriend(unit->get_Name()) ? TR("好友") : TR("加好友"));
}

void MapNotices::acquireTargetDetails() {
    const auto unit = target_.lock();
    if (unit && unit->get_Classify() == Unit_Player) lookAtPlayer(unit->get_Name());
}

// Call it while the button has its usual flags, because whatever it has now is what it gets back
// after two seconds.
void MapNotices::rest(pane::Node& button) {
    const unsigned usual = button.touchFlags();
    button.setTouchFlags(0);
    button.run(pane::Sequence::create({pane::delay(2), TouchFlagsAction::create(usual)}));
}

// Chat

void MapNotices::slideChat(bool in, bool linesHaveRoom) {
    // Read once for both nodes. While a dialog is open, slideChat(true, true) still brings the
    // button in but hides the lines at once.
    const bool isCovered = display().hasOpenDialogs();
    const auto slide = [isCovered](pane::Node& node, Vec2 home, bool isIn) {
        // Only an earlier slide is stopped; the wiggle has its own tag and goes on during the
        // movement.
        node.stopMotionByTag(kSlide);
        if (!isIn && isCovered) { // it would cover the dialog during the movement
            node.setPosition({home.x, 0});
            return node.setVisible(false);
        }
        // On the way in, the node becomes visible only after the half second of waiting. On the
        // way out, it keeps its x, moves to the height 0 and is hidden there.
        pane::Motion* motion =
            isIn ? pane::Sequence::create(
                       {pane::delay(0.5f), pane::show(),
                        pane::Ease::create(pane::moveTo(0.25f, home), pane::ease::backOut)})
                 : pane::Sequence::create(
                       {pane::Ease::create(pane::moveTo(0.25f, {home.x, 0}), pane::ease::backIn),
                        pane::hide()});
        motion->setTag(kSlide);
        node.run(motion);
    };
    if (!chatButton_) return;
    slide(*chatButton_, chatHome_, in);
    if (auto* lines = display().getMainScreenChatLayer(true))
        slide(*lines, linesHome_, in && linesHaveRoom && !isCovered);
}

void MapNotices::runChatAnimate() {
    if (!chatButton_) return;
    chatBlinking_ = true;
    // Without this, a second message would add another wiggle to the one that is running.
    chatButton_->stopMotionByTag(kWiggle);
    pane::Motion* motion = callForAttention();
    motion->setTag(kWiggle);
    chatButton_->run(motion);
}

void MapNotices::stopChatAnimate(const XString& name) {
    // Only the latest sender is stored, so reading the messages of somebody else leaves the
    // highlight on.
    if (!name.IsEmpty() && !IsSameName(name, chatSender_)) return;
    chatBlinking_ = false;
    if (!chatButton_) return;
    chatButton_->stopMotionByTag(kWiggle);
    // The motion may have been stopped in the middle of a turn.
    chatButton_->setRotation(0);
}

void MapNotices::btnChat() {
    if (auto* chat = display().getChatLayer()) {
        // The flag selects the private channel, so it must not be cleared before this.
        if (chatBlinking_) chat->setChannel(Chat_Private);
        display().pushFullscreenUI(chat, CMainGameLayer::kNoCorner);
    }
    if (chatBlinking_) stopChatAnimate("");
}

/** Highlights the chat button for a message that the player does not see. */
void MapNotices::onChatChanged(ChatEvent event, ChatType channel, const XString& sender) {
    const auto hero = leadHero();
    if (event != Chat_Added || channel != Chat_Private) return;
    if (!hero || IsSameName(sender, hero->get_Name())) return;
    // A private message counts as seen in either of two windows: the chat on its private channel,
    // or the private chat with this very sender.
    bool seen = false;
    if (auto* chat = display().getChatLayer(true))
        seen |= chat->visible() && chat->getChannel() == Chat_Private;
    if (auto* chat = display().getChatPrivateLayer(true))
        seen |= chat->visible() && IsSameName(chat->getTargetName(), sender);
    if (seen) return;
    chatSender_ = sender;
    runChatAnimate();
}

// Places and announcements

/** By value, because a call that has waited ends here together with what it holds. */
void MapNotices::showSceneName(XString name) {
    constexpr float kAskAgain = 0.3f;      // seconds
    display().stopMotionByTag(kNameLater); // an earlier place that still waits
    // While a guide is open, the call repeats itself every 0.3 seconds. The tag lets a newer name
    // replace the one that waits.
    if (display().isGuideOpen())
        return callAfter(display(), kNameLater, kAskAgain, [this, name] { showSceneName(name); });
    const SceneWithRole* map = GameWorld::shared()->get_Map();
    if (!sceneBanner_ || (name.IsEmpty() && !map)) return;
    const XString shown = name.IsEmpty() ? map->SceneName : name;
    sceneBanner_->stopAllMotions();
    sceneBanner_->setVisible(false);
    // The same place is not announced twice in a row. An earlier banner has been stopped and
    // hidden by now, even if nothing new follows.
    if (shown.IsEmpty() || shown == sceneName_) return;
    sceneName_ = shown;
    const float height = sceneBanner_->contentSize().height;
    sceneBanner_->setText(shown);
    sceneBanner_->setOpacity(0);
    sceneBanner_->setVisible(true);
    sceneBanner_->setPosition(bannerHome_ + Vec2{0, height});
    // One second of sinking into place, one of rest and 0.8 of fading make 2.8 seconds in all.
    sceneBanner_->run(pane::Sequence::create(
        {pane::Together::create({pane::fadeIn(1), pane::moveTo(1, bannerHome_)}), pane::delay(1),
         pane::Together::create(
             {pane::fadeOut(0.8f), pane::moveTo(0.8f, bannerHome_ - Vec2{0, height / 2})}),
         pane::hide()}));
    // A talk or another dialog ends it: signs would appear on top of it.
    constexpr int kLooks = 28; // until it is gone
    const auto giveWay = [this, player = WaitingPlayer(&display())] {
        if (!player.waits()) sceneBanner_->setVisible(false);
    };
    // This runs beside the sequence above: 28 looks, 0.1 seconds apart, cover its 2.8 seconds. If
    // one of the durations changes, kLooks has to change with it.
    sceneBanner_->run(pane::Repeat::create(
        pane::Sequence::create({pane::delay(0.1f), InvokeAction::create(giveWay)}), kLooks));
}

// The guide must already be open, otherwise showSceneName starts the banner again at once instead
// of waiting.
void MapNotices::postponeSceneName() {
    if (!sceneBanner_ || !sceneBanner_->visible()) return;
    sceneBanner_->setVisible(false);
    // The stored name is emptied before the call, because showSceneName ignores a name that equals
    // the last one shown.
    showSceneName(std::exchange(sceneName_, {}));
}

void MapNotices::notification(const XString& text) {
    SetText(announcement_, text);
    // From this moment placeNews measures how long the text has been waiting.
    announcedAt_ = pane::Clock::seconds();
}

bool MapNotices::isAnnouncing() const {
    return announcement_ && announcement_->parent()->visible();
}

static bool hasRow(CMainGameLayer& display) {
    constexpr int kButtons[] = {ToolBars::kTreasuresButton, ToolBars::kSoulsButton,
                                ToolBars::kPeopleButton};
    return std::ranges::any_of(kButtons,
                               [&](int button) { return display.secondBarOf(button)->isOpen(); });
}

/** Whether an arrow stands above the lower bar and points at one of its buttons. */
static bool pointsAtBar(CMainGameLayer& display) {
    const pane::Node* arrow = display.childByTag(kArrow);
    return !hasRow(display) && arrow && arrow->visible() && arrow->rotation() == 0;
}

/** The height of the bars that are open, and of the arrow above them. */
static float footOf(CMainGameLayer& display) {
    // This gives 98 for the bar alone, 190 with a row and 162 with an arrow. Row and arrow never
    // add up, because pointsAtBar is false while a row is open.
    return kBars + (hasRow(display) ? kRow : 0) + (pointsAtBar(display) ? kArrowHeight : 0);
}

/** While the lower bar is open, the news stand in the sky: above the bar, its rows would push them
 *  over the hero. */
void MapNotices::placeNews() {
    constexpr float kBelowTop = 150;
    auto* news = display().getSystemMsgLayer(true);
    if (!news) return;
    const bool isOnMap = !display().hasOpenDialogs();
    const bool barIsOpen = display().toolBar().isOpen();
    const bool namesPlace = sceneBanner_ && sceneBanner_->visible(); // in the sky, too
    const CMainGameFuncLayer* changes = CMainGameFuncLayer::shared();
    const bool hasNewLevel =
        changes && changes->isCelebrating(); // in the sky and at the lower edge
    // News and the name of a place meet in the sky only while the bar is open; otherwise the news
    // stand at newsHome_ and both can be seen.
    news->setVisible(isOnMap && !hasNewLevel && !(barIsOpen && namesPlace));
    if (announcement_) {
        constexpr int64_t kNews = 30; // seconds
        // With a dialog open, takeTurn is not even called, so the announcement claims no turn that
        // it could not use.
        announcement_->setWaits(!isOnMap || !takeTurn(Voice::Announcement, &display()));
        const int64_t now = pane::Clock::seconds();
        // A text announced at second 100 that never becomes visible ends at 131. While it is
        // visible, its time moves along with the clock, so a long text is not cut off.
        if (now > announcedAt_ + kNews)
            announcement_->end();
        else if (isAnnouncing())
            announcedAt_ = now; // only waiting makes it old
    }
    const pane::Size screen = display().contentSize(), size = news->contentSize();
    // The upper edge stays 150 below the top of the screen: news 40 high on a screen 720 high
    // stand at 530.
    const Vec2 inSky{(screen.width - size.width) / 2, screen.height - kBelowTop - size.height};
    news->setPosition(barIsOpen ? inSky : newsHome_);
    if (auto* lines = display().getMainScreenChatLayer(true))
        lines->setWaits(isOnMap && (news->hasMessage() || hasNewLevel));
}

Vec2 MapNotices::messagePlace() {
    constexpr float kBelowDialogs = 23, kAboveBars = 24;
    const float middle = display().contentSize().width / 2;
    const bool isOnMap = !display().hasOpenDialogs() && display().showsHeroPanel();
    // Above the map this is 122 with the bar alone, 214 with a row and 186 with an arrow. Ask
    // again for each message, because the bars may have changed.
    return display().toWorld({middle, isOnMap ? footOf(display()) + kAboveBars : kBelowDialogs});
}

// Hiding passes a time of 0, showing one of 0.2. The last argument is false only when the list is
// hidden while a dialog is open.
void MapNotices::setMissionHideOrNot(bool hide) {
    if (auto* tasks = display().getMissionTrackLayer(true))
        tasks->setHide(hide, hide ? 0 : 0.2f, !(hide && display().hasOpenDialogs()));
}

} // namespace Hollowmere
