#pragma once

#include "Classes/UI/Controller/Forward.h"
#include "Classes/unit/Forward.h"
#include "engine/node.h"
#include "framework/xstring.h"

#include <memory>

namespace Hollowmere {

class CMainGameLayer;
enum ChatEvent : int32_t;

/** The part of the main screen that shows the hero's surroundings: the selected unit, chat
 *  messages, the name of the place, and announcements of the server. */
class MapNotices {
public:
    // The selected unit. It may disappear at any time.
    void setTargetUnit(const std::shared_ptr<QVUnit>& unit) { target_ = unit; }
    std::weak_ptr<QVUnit> getInterestUnit() const { return target_; }
    void setTargetRoleDataShowOrHide(bool show);
    /** Requests the other player's equipment, which then opens. */
    void acquireTargetDetails();

    /** Highlights the chat button. */
    void runChatAnimate();
    /** Called when the player has read the messages of that sender; an empty name means all. */
    void stopChatAnimate(const XString& name);

    /** Shows the name of a place when the player enters it, but waits while a guide speaks; empty:
     *  the present map. */
    void showSceneName(XString name);
    /** For a guide that opens over that name: it is shown again afterwards. */
    void postponeSceneName();
    /** Moves the text of an announcement across the screen. */
    void notification(const XString& text);
    bool isAnnouncing() const;
    /** The only place for notices and gains, which take turns there: the middle of a row at the
     *  lower edge, because titles, tabs, purses and people are above. On the map it is over the
     *  water, above the chat and the open bars. A point of the world. */
    pane::Vec2 messagePlace();
    /** Call it in each frame. News of the server are told on the map only. They stand where the
     *  chat repeats them, and its lines wait meanwhile. */
    void placeNews();
    /** Hides or shows the list of quests beside the map. */
    void setMissionHideOrNot(bool hide);

    // For the other parts
    /** Moves the chat button in or out, and the last messages, too, if there is room. */
    void slideChat(bool in, bool linesHaveRoom);

protected:
    MapNotices() = default;
    ~MapNotices() = default;
    /** Call it when all parts are in their places. */
    void initNotices();
    void onChatChanged(ChatEvent event, ChatType channel, const XString& sender);
    void btnChat();
    /** Disables a button for a short time. */
    static void rest(pane::Node& button);

    pane::Weak<pane::Node> chatButton_, targetArea_;
    pane::Weak<CTTFLabel> targetName_, targetProfession_, targetLevel_, sceneBanner_;
    pane::Weak<CMenuTTFLabel> befriend_;
    pane::Weak<CRollLabel> announcement_;

private:
    CMainGameLayer& display(); // the main screen that contains this part

    std::weak_ptr<QVUnit> target_;
    XString sceneName_; // the last name shown
    XString chatSender_;
    bool chatBlinking_ = false;
    int64_t announcedAt_ = 0;
    // Positions in the layout
    pane::Vec2 chatHome_, linesHome_, newsHome_, targetHome_, bannerHome_;
};

} // namespace Hollowmere
