#pragma once

#include "Classes/UI/Controller/Forward.h"
#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/GameControls/Forward.h"
#include "Classes/UI/GameControls/standing_figure.h"
#include "Classes/att/Forward.h"
#include "Classes/netpkt/Forward.h"
#include "Classes/unit/Forward.h"
#include "framework/reference.h"

#include <memory>

namespace Hollowmere {

/** Repeats a fight many times without showing it. Every two seconds it requests one round from the
 *  server and adds up the awards. */
class DungeonSweepLayer : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    DungeonSweepLayer() { m_nNewbieGuideId = 42; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    void setVisible(bool visible) override;

    void OnShow(const std::shared_ptr<QVPopulaceUnit>& monster,
                const REF<PopulaceFunctionEffector>& battle);
    void AddAward(const NetPacket_BattleAward& award);
    /** Returns false when no series is running. */
    bool CancelAttack();

private:
    static constexpr int kNoQuest = -1;

    void AttackCallback(pane::Object*);
    void attackOnceCallback(pane::Object*);
    void btnQuestion(pane::Object*);
    void hideCallback(pane::Object*);

    /** The number of rounds that the player has picked. */
    int GetAttackNum() const;
    void BeginAttack(int rounds);
    /** Requests the next round. */
    void QuickAttack(float);
    void awaitLastRound();
    void endSeries() { CancelAttack(); }
    void showRound();
    void showTotals();
    void ClearAward();

    std::shared_ptr<QVPopulaceUnit> monster_;
    int round_ = 0, rounds_ = 0;         // 0 while no series is running
    int forQuest_ = kNoQuest;            // the pick that the page has made for a quest
    int64_t money_ = 0, experience_ = 0; // sum of all rounds
    StandingFigure foe_;
    pane::Weak<pane::Node> clearing_, broom_;
    pane::Weak<CTTFLabel> name_, running_, nothing_;
    pane::Weak<IconValueCtl> moneyIcon_, experienceIcon_;
    pane::Weak<CommonPageScroll> awards_, drops_;
    pane::Weak<CMenuTTFLabel> start_;
    pane::Weak<WheelScroll> picker_;
};

} // namespace Hollowmere
