#pragma once

#include "Classes/UI/Controller/Forward.h"
#include "Classes/unit/Forward.h"
#include "engine/node.h"
#include "framework/xstring.h"

#include <memory>

namespace Hollowmere {

class CMainGameLayer;
enum ChatEvent : int32_t;

/** The part of the main screen that tells what happens around the hero: whom the player selected,
 *  who talks, where he is, and what the server announces. */
class MapNotices {
public:
    // Whom the player selected. He may go at any time.
    void setTargetUnit(const std::shared_ptr<QVUnit>& unit) { target_ = unit; }
    std::weak_ptr<QVUnit> getInterestUnit() const { return target_; }
    void setTargetRoleDataShowOrHide(bool show);
    /** Asks the server for the other player's equipment, which then opens. */
    void acquireTargetDetails();

    /** Lets the chat button call for attention. */
    void runChatAnimate();
    /** Until the player has read what that person said; an empty name is everybody. */
    void stopChatAnimate(const XString& name);

    /** Names the place once when the player comes there; empty: the map that he is on. */
    void showSceneName(const XString& name);
    /** Rolls an announcement over the screen. */
    void notification(const XString& text);
    /** The list of tasks beside the map. */
    void setMissionHideOrNot(bool hide);

    // For the other parts
    /** Slides the chat button in or out, and with it the last lines of the talk where they have
     *  room. */
    void slideChat(bool in, bool linesHaveRoom);

protected:
    MapNotices() = default;
    ~MapNotices() = default;
    /** Once all are in their places. */
    void initNotices();
    void onChatChanged(ChatEvent event, ChatType channel, const XString& sender);
    void btnChat();
    /** Takes no presses for a while. */
    static void rest(pane::Node& button);

    pane::Weak<pane::Node> chatButton_, targetArea_;
    pane::Weak<CTTFLabel> targetName_, targetProfession_, targetLevel_, sceneBanner_;
    pane::Weak<CRollLabel> announcement_;

private:
    CMainGameLayer& display(); // of which this is a part

    std::weak_ptr<QVUnit> target_;
    XString sceneName_; // shown last
    XString chatSender_;
    bool chatBlinking_ = false;
    // Places of the layout
    pane::Vec2 chatHome_, linesHome_, targetHome_, bannerHome_;
};

} // namespace Hollowmere
