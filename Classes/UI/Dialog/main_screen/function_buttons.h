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
 *  places, and the others make room. */
class FunctionButtons {
public:
    /** Called when the home has a new function. */
    void onHomeFuncOpend(HomeFuncClassify function);

    // For the other parts
    /** True while a new button is flying; the bars do not change until it has arrived. */
    bool isFlying();
    /** Moves all flying buttons to their places at once, because the player continues. */
    void landAll();
    /** Opens the function of the button with that tag at once, if it waits for its flight. */
    void openWaiting(int tag);

protected:
    FunctionButtons() = default;
    ~FunctionButtons() = default;
    void onMissionChanged(MissionEvent event, uint32_t mission);
    void OnSingleValueChanged(SingleValueClassify kind, int value, int rankId);

    pane::Weak<MainFuncBtn> equipmentDecoy_, soulDecoy_;

private:
    void restore(MainFuncBtn& button);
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

    std::deque<unsigned> waiting_; // functions whose buttons have not flown yet
    unsigned needed_ = 0;          // the function that the last quest has opened
    struct Flight {
        pane::Weak<MainFuncBtn> button;
        pane::Vec2 place; // end of the flight
    };
    std::vector<Flight> flying_;
};

} // namespace Hollowmere
