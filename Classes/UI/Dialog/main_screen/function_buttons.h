#pragma once

#include "Classes/UI/GameControls/Forward.h"
#include "Classes/unit/Forward.h"
#include "engine/node.h"
#include "framework/delegate.h"

#include <cstdint>
#include <deque>
#include <vector>

namespace Hollowmere {

class CMainGameLayer;
class ToolBar;
enum HomeFuncClassify : int32_t;
enum MissionEvent : int32_t;

/** The part of the main screen that shows new functions to the player: their buttons fly to their
 *  places, the others make room, and an arrow points at them. */
class FunctionButtons {
public:
    /** Called when the home has a new function. */
    void onHomeFuncOpend(HomeFuncClassify function);
    /** Shows the player the button with that tag: opens its bar, lets it blink and points at it. */
    void DelayFunctionCallback(int tag);
    /** The same for a quest that needs the button. While the player does nothing, he is shown the
     *  button again, up to `times` times in all. */
    void showWay(int tag, int times = 6);

    // For the other parts
    /** True while a new button is flying; the bars do not change until it has arrived. */
    bool isFlying();
    /** Moves all flying buttons to their places at once, because the player continues. */
    void landAll();
    enum Side { Above, Below, Left };
    /** Points at a button until the player presses it, also while dialogs open. */
    void keepPointingAt(pane::Node& button);
    void endPointing();
    /** Called when the next target of the arrow is no longer visible. */
    void forgetArrowTarget() { arrowTarget_ = nullptr; }
    /** Called when a dialog covers the arrow's target. */
    void dismissArrow();
    /** Called when the bar with the arrow's target, a reward, closes. */
    void leaveRewardTarget();

protected:
    FunctionButtons() = default;
    ~FunctionButtons() = default;
    void onMissionChanged(MissionEvent event, uint32_t mission);
    void OnSingleValueChanged(SingleValueClassify kind, int value, int rankId);

    pane::Weak<pane::Node> arrow_;
    pane::Weak<MainFuncBtn> equipmentDecoy_, soulDecoy_;

private:
    /** The event that may have opened functions; unused members are 0. */
    struct Opening {
        MissionEvent event;
        unsigned mission = 0;
        int level = 0;
        int homeFunction = 0;
    };
    using Ended = PYX::Delegate<void()>;

    CMainGameLayer& display(); // the main screen that contains this part
    pane::Vec2 centreFor(const pane::Node& button);

    void showNewFunctions(const Opening& opening);
    void flyNext();
    void flyNextAfter(float seconds);
    void openQuietly(unsigned function);
    void showMainBtn(unsigned function);
    MainFuncBtn* findFunction(unsigned function);
    static bool opens(const MainFuncBtn* button, const Opening& opening);
    MainFuncBtn* findDecoy(unsigned function);
    void setFunctionValid(unsigned function);
    void openTreasures(MainFuncBtn& decoy);

    void showMainToolFunBtn(ToolBar& bar, MainFuncBtn& button, unsigned function);
    void showMainToolFunBtnGuiQiAndSoul(MainFuncBtn& decoy);
    void showScdMainBtn(int mainTag, MainFuncBtn& button);
    void showHorScdMainBtn(int mainTag, MainFuncBtn& button);
    void keepQuests();
    void fly(MainFuncBtn& button, pane::Vec2 control1, pane::Vec2 control2, pane::Vec2 place,
             float delay, const Ended& ended);
    void actionMainBtnActionEnd(MainFuncBtn& button);

    void arrowToNode();
    void pointAt(pane::Node& button, Side side, float seconds, int bounceTag);
    void pointLater(int tag, Side side, float seconds);
    void later(int motionTag, const PYX::Delegate<void()>& call, float seconds = 0.5f);

    std::deque<unsigned> waiting_; // functions whose buttons have not flown yet
    unsigned needed_ = 0;          // the function that the last quest has opened
    struct Flight {
        pane::Weak<MainFuncBtn> button;
        pane::Vec2 place; // end of the flight
    };
    std::vector<Flight> flying_;
    pane::Weak<pane::Node> arrowTarget_;
};

} // namespace Hollowmere
