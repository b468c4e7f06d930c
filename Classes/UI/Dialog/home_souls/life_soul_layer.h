#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/Dialog/main_screen/result_show.h"
#include "Classes/netpkt/Forward.h"
#include "Classes/rules/home_functions.h"
#include "Classes/rules/home_souls_rules.h"
#include "Classes/unit/Forward.h"
#include "Classes/unit/hero_values.h"
#include "framework/delegate.h"
#include "framework/xstring.h"

#include <array>
#include <memory>
#include <vector>

namespace pane {
class MenuItem;
class Sprite;
} // namespace pane

namespace Hollowmere {

class BDValueCtl;
class CMenuTTFLabel;
class CProgressTimer;
class CTTFLabel;
class CheckBoxButton;
class CommonGrid;
class IconValueCtl;
class LifeSoulCasinoUnitCtl;
class UnitColumn;
enum MoneyClassify : int32_t;

/** The reels of the soul house.
 *
 *  A series of turns wins life souls, which raise the order of the hero and of each buddy; a single
 *  turn raises one of the seven souls of the selected unit. The server decides all results. Results
 *  that arrive while the reels turn are queued. Hiding the dialog ends all animations. */
class CHomeLifeSoulLayer : public CommonFullScreenFuncLayer, public ResultShow {
public:
    static const LayoutNeeds kNeeds;

    CHomeLifeSoulLayer() { m_nNewbieGuideId = 7; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    bool isPlaying() const override { return rolling_ || !rows_.empty(); }
    /** Plays a series of turns. */
    void Push20Times(const NetPacket_LifeSoulPushTimes& turns);

private:
    using Unit = std::shared_ptr<QVEquipableUnit>;
    static constexpr size_t kReels = LifeSoulPull::kReels, kSymbols = LifeSoulPull::kSymbols;
    using Ends = std::array<uint8_t, kReels>;

    // life_soul_layer.cpp: contents and actions
    void btnTimes(pane::Object*);
    void btnVIPTimes(pane::Object*);
    void btnUpLev(pane::Object*);
    void btnOpenEarthSoul(pane::Object*);
    void btnOpenSkySoul(pane::Object*);
    void chkboxDouble(pane::Object*) { showCosts(); }
    void chkboxDoAnime(pane::Object*);
    void pull(const Unit& unit, bool ingots);
    void stopWaiting();
    void showUnit(const Unit&);
    void showStatistics(bool flash);
    void showStatisticsSoon();
    /** Called when the hero has updated all statistics. */
    void onGrown(float) { showStatistics(true); }
    void showOrder();
    void celebrateOrder(const Unit& unit, int order);
    void showWhatCanBeDone();
    void showPullButtons();
    /** Whether the hero has the ingots for a pull, and may still make one today. */
    static bool canPullForIngots();
    void showCosts();
    void showAmount(int amount, int change);
    void onHomeFuncChanged(HomeMainFuncClassify building, HomeFuncEvent event, int value,
                           int change, const XString&, ValueChangedEvent);
    void onMoneyChanged(MoneyClassify kind, int amount, int change, ValueChangedEvent);

    // life_soul_reels.cpp: animations
    void makeReels();
    /** Whether the player has switched the animations off, so that nobody waits for the reels. */
    bool isStill() const;
    void lockWhilePlaying();
    void setEnds(LifeSoulPull turn);
    void playSingle(LifeSoulPull turn);
    void onRollEnd(pane::Node* reel);
    void flyToLegend(size_t reel, bool tells);
    void onTaught();
    void raiseBar(int soul);
    void onBarFull(pane::Node* bar);
    void spinFor(const std::vector<LifeSoulPull>& turns, float interval);
    void popSymbols(LifeSoulPull turn, unsigned mask, float start);
    void flyPoints(int points, float start);
    void onPointsArrive(pane::Node* points);
    void onRowEnds();
    void playWaiting();
    void endAll();
    void removeFlying();
    pane::Vec2 placeOfReel(size_t reel) const;
    float popUpHeight() const;

    pane::Weak<UnitColumn> units_;
    pane::Weak<CommonGrid> window_;
    pane::Weak<pane::Node> popUpHeight_;
    pane::Weak<pane::MenuItem> toSkySouls_, toEarthSouls_, raise_, lever_;
    pane::Weak<CMenuTTFLabel> free_, paid_;
    pane::Weak<CTTFLabel> chances_, freeCost_, order_, orderLevel_, nextOrder_, needs_;
    pane::Weak<IconValueCtl> price_, money_, ingots_, amount_, orderPrice_, paidCost_;
    pane::Weak<IconValueCtl> won_; // by the last series
    pane::Weak<pane::Node> freeCostMark_, paidCostMark_, next_, raiseGlow_, freeGlow_;
    pane::Weak<CheckBoxButton> ten_, animated_;
    std::array<pane::Weak<CProgressTimer>, kSymbols> bars_;
    std::array<pane::Weak<CTTFLabel>, kSymbols> levels_;
    std::array<pane::Weak<pane::Node>, kSymbols> legend_;
    std::array<pane::Weak<BDValueCtl>, kSymbols> statistics_; // that the seven souls raise
    std::array<pane::Weak<BDValueCtl>, 4> nextStatistics_;

    std::array<LifeSoulCasinoUnitCtl*, kReels> reels_{}; // children, like the next members
    std::array<pane::Sprite*, kReels> copies_{};         // flying copies of the symbols
    std::array<int, kSymbols> shownLevels_{};
    Ends ends_{};
    unsigned stopped_ = 0;              // mask of reels that have stopped
    bool rolling_ = false;              // a single turn is running, until its symbol has arrived
    LifeSoulPull turn_;                 // result of that turn
    std::vector<LifeSoulPull> waiting_; // queued single turns
    std::vector<bool> rows_;            // the running series: whether each turn wins
    PYX::Subscription ofHome_, ofMoney_;
};

} // namespace Hollowmere
