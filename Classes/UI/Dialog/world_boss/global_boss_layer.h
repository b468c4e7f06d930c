#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/subject/Forward.h"
#include "framework/delegate.h"

#include <array>

namespace Hollowmere {

class CProgressTimer;
class CMenuTTFLabel;
class CTTFLabel;
class CommonPageScroll;
class TimeCountCtl;
class globalBossChartLable;
struct GlobalBossRankEntry;

/** The dialog during the fights against the world bosses. The map with the bosses stays visible:
 *  opening the dialog brings the hero there, closing it brings him back. */
class GlobalBossLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    GlobalBossLayer() { m_nNewbieGuideId = 60; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    void setVisible(bool visible) override;
    void btnCloseCallback(pane::Object* sender) override { leaveCallback(sender); }
    void keyBack() override { leaveCallback(nullptr); }
    /** Also called when the event has ended. */
    void leaveCallback(pane::Object*);
    void Refresh(QVGlobalBossSubject* boss, int event);
    /** The plate behind the ranking, which covers a part of the map. */
    const pane::Node* ranking() const { return rankingPlate_; }
    /** Whether the hero is on his way home. */
    static bool Leaves() { return leaves_; }

private:
    enum Chart { kHeroes, kGuilds };

    void btnInspiring(pane::Object*);
    void btnRevive(pane::Object*);
    void btnHeroSortCallback(pane::Object*);
    void btnGuildSortCallback(pane::Object*);

    bool isRefused() const;
    void watchBoss(float);
    void showChart(Chart chart);
    void showRanking(const QVGlobalBossSubject& boss);
    void showOwnRow(const QVGlobalBossSubject& boss);
    void fitRanking(size_t rows);
    void showPhase(const QVGlobalBossSubject& boss);
    void showBonus(const QVGlobalBossSubject& boss);
    void showRevival(const QVGlobalBossSubject& boss);
    void endRevival();
    void showCoolDown(bool lasts);
    static void tellWave(const QVGlobalBossSubject& boss);

    static constexpr int32_t kNoWave = -1;
    static inline bool leaves_ = false;

    Chart chart_ = kHeroes;
    int32_t toldWave_ = kNoWave;
    bool isAnswered_ = false; // the server has let the hero in, or has refused him
    pane::Weak<CTTFLabel> phase_, wave_, bonus_, title_, bossName_, bossShare_, advice_;
    pane::Weak<pane::Node> boss_, revivalPlace_, actions_;
    pane::Weak<CProgressTimer> bossLife_;
    pane::Weak<TimeCountCtl> revival_, timeLeft_;
    pane::Weak<CMenuTTFLabel> revive_;
    pane::Weak<CommonPageScroll> ranking_;
    pane::Weak<globalBossChartLable> ownRow_;
    pane::Weak<pane::Node> vacant_, rankingPlate_, rankingFoot_;
    PYX::Subscription subscription_;
};

} // namespace Hollowmere
