#pragma once

#include "Classes/UI/Controller/Forward.h"
#include "Classes/unit/Forward.h"
#include "engine/node.h"
#include "framework/xstring.h"

#include <memory>

namespace Hollowmere {

class CMainGameLayer;
enum ChatEvent : int32_t;

/** Messages that find their place by themselves, one after the other. */
enum class MessageRow { Notice, Gains };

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

    /** Shows the name of a place when the player enters it; empty: the present map. */
    void showSceneName(const XString& name);
    /** Moves the text of an announcement across the screen. */
    void notification(const XString& text);
    /** Announcements roll under the hero's panel, or at the lower edge where the panel is hidden.
     */
    void placeAnnouncement();
    /** Dialogs have titles, tabs and purses at the top: messages then stand on each other at the
     *  lower edge. On the map they follow each other under the hero's panel. */
    bool messagesAreAtFoot();
    /** The middle of that row. Rows that show nothing take no room. */
    pane::Vec2 placeOf(MessageRow row);
    /** Hides or shows the list of quests beside the map. */
    void setMissionHideOrNot(bool hide);

    // For the other parts
    /** Moves the chat button in or out, and the
     *  last messages, too, if there is room. */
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
    pane::Weak<CRollLabel> announcement_;

private:
    CMainGameLayer& display(); // the main screen that contains this part

    std::weak_ptr<QVUnit> target_;
    XString sceneName_; // the last name shown
    XString chatSender_;
    bool chatBlinking_ = false;
    // Positions in the layout
    pane::Vec2 chatHome_, linesHome_, messagesHome_, targetHome_, bannerHome_, announcementHome_;
};

} // namespace Hollowmere
