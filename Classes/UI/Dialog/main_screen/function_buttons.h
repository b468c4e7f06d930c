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

/** The part of the main screen that shows the player new functions: their buttons fly to their
 *  places, where the others make room, and an arrow points at them. */
class FunctionButtons {
public:
    /** The home offers something new. */
    void onHomeFuncOpend(HomeFuncClassify function);
    /** Shows the player where the button of that tag is: opens its bar, lets it blink and points at
     *  it. */
    void DelayFunctionCallback(int tag);

    // For the other parts
    /** A new button is on its way; until it is there the bars stay as they are. */
    bool isFlying();
    /** The player has gone on: all are where they were flying to. */
    void landAll();
    enum Side { Above, Below };
    /** Points at a button until the player follows, also while dialogs open. */
    void keepPointingAt(pane::Node& button);
    void endPointing();
    /** Where the arrow was to point next is out of sight. */
    void forgetArrowTarget() { arrowTarget_ = nullptr; }
    /** A dialog covers what the arrow points at. */
    void dismissArrow();
    /** The reward that the arrow points at goes with its bar. */
    void leaveRewardTarget();

protected:
    FunctionButtons() = default;
    ~FunctionButtons() = default;
    void onMissionChanged(MissionEvent event, uint32_t mission);
    void OnSingleValueChanged(SingleValueClassify kind, int value, int rankId);

    pane::Weak<pane::Node> arrow_;
    pane::Weak<MainFuncBtn> equipmentDecoy_, soulDecoy_;

private:
    /** What may have opened functions; what does not apply is 0. */
    struct Opening {
        MissionEvent event;
        unsigned mission = 0;
        int level = 0;
        int homeFunction = 0;
    };
    using Ended = PYX::Delegate<void()>;

    CMainGameLayer& display(); // of which this is a part
    pane::Vec2 centreFor(const pane::Node& button);

    void showNewFunctions(const Opening& opening);
    void flyNext();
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
    void fly(MainFuncBtn& button, pane::Vec2 control1, pane::Vec2 control2, pane::Vec2 place,
             float delay, const Ended& ended);
    void actionMainBtnActionEnd(MainFuncBtn& button);

    void arrowToNode();
    void pointAt(pane::Node& button, Side side, float seconds, int bounceTag);
    void pointLater(int tag, Side side, float seconds);
    void later(int motionTag, const PYX::Delegate<void()>& call, float seconds = 0.5f);

    std::deque<unsigned> waiting_; // functions whose buttons are still to fly
    struct Flight {
        pane::Weak<MainFuncBtn> button;
        pane::Vec2 place; // where it ends
    };
    std::vector<Flight> flying_;
    pane::Weak<pane::Node> arrowTarget_;
};

} // namespace Hollowmere
