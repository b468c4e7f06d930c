#pragma once

#include "Classes/UI/Controller/Forward.h"
#include "Classes/unit/Forward.h"
#include "engine/node.h"
#include "framework/xstring.h"

#include <memory>

namespace Hollowmere {

class ChatLayer;
class CMainGameLayer;
class CMissionTrackLayer;
class CTimePoolLayer;
class MainScreenChatLayer;
class SkyLampLayer;
class SystemMsgLayer;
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

    // Null as long as they do not exist.
    ChatLayer* getChatLayer() const;
    CMissionTrackLayer* getMissionTrackLayer() const;
    SkyLampLayer* getSkyLampLayer() const;
    void setMissionHideOrNot(bool hide);

protected:
    MapNotices() = default;
    ~MapNotices() = default;
    void onChatChanged(ChatEvent event, ChatType channel, int flags, const XString& line,
                       const XString& sender, const XString& receiver, unsigned vip);

private:
    CMainGameLayer& display(); // of which this is a part

    std::weak_ptr<QVUnit> target_;
    XString sceneName_; // shown last
    bool chatBlinking_ = false;
    XString chatSender_; // for whom the chat button blinks
};

} // namespace Hollowmere
