#pragma once

#include "Classes/UI/Controller/list_cell.h"
#include "Classes/UI/GameControls/player_menu_layer.h"
#include "Classes/UI/GameControls/standing_figure.h"
#include "framework/delegate.h"
#include "framework/guid.h"

namespace pane {
class MenuItem;
class Sprite;
} // namespace pane

namespace Hollowmere {

class AthleticsUnit;
class CommonGrid;
class CTTFLabel;
class IconValueCtl;
class QVAthleticsSubject;
class TimeCountCtl;
struct FightRecordEntry;
struct ItemCountDroprate;

/** A past fight, which can be replayed. */
class AthleticsHistoryLine : public ListCell {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void show(const FightRecordEntry& fight);
    const _GUID& battle() const { return battle_; }

private:
    _GUID battle_;
    pane::Weak<CTTFLabel> text_;
    pane::Weak<pane::Sprite> face_;
};

/** The arena: the player's rank and its award, the six opponents above him, and the last fights. */
class AthleticsLayer : public PlayerMenuLayer {
public:
    static const LayoutNeeds kNeeds;

    AthleticsLayer() { m_nNewbieGuideId = 25; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    /** Shows the possible actions beside the player's row; hides them if they are visible. */
    void SetSelect(AthleticsUnit* unit);

private:
    void btnHistory(pane::Object* button);
    void btnBuyChallengeNum(pane::Object*);
    void btnChallenge(pane::Object*);
    void btnCooldown(pane::Object*);
    void btnTopList(pane::Object*);
    void btnAthleticsShop(pane::Object*);

    void Refresh(QVAthleticsSubject* arena, int event);
    void askForOpponents(QVAthleticsSubject& arena);
    void showStanding(const QVAthleticsSubject& arena);
    void showReward(uint32_t rank);
    void ShowAwardItem(const ItemCountDroprate& award);
    void showHero();
    void showOpponents(const QVAthleticsSubject& arena);
    std::array<pane::Node*, 4> menuButtons() const override;
    std::array<CommonGrid*, 2> cardGrids() const override;
    void CancelSelect() override;
    void cooldownIsOver();
    /** Pays for the remaining time. Asks the player first, unless he has switched the question
     *  off. */
    void askForCooldown(const pyx_singlebyte::XString& question, int price,
                        const pyx_singlebyte::XString& opponent);

    pane::Weak<CTTFLabel> rank_, challenges_, ready_;
    pane::Weak<CommonPageScroll> history_;
    pane::Weak<IconValueCtl> item_, prestige_, money_;
    pane::Weak<TimeCountCtl> reward_, cooldown_;
    pane::Weak<pane::Node> waiting_; // shown instead of `ready_`
    pane::Weak<pane::Node> noHistory_;
    StandingFigure hero_; // stands there
    pane::Weak<pane::MenuItem> buy_;
    pane::Weak<CommonGrid> rows_;
    std::array<pane::Weak<pane::Node>, 4> actions_;
    pane::Weak<AthleticsUnit> selected_;
    PYX::Subscription ofArena_;
};

} // namespace Hollowmere
