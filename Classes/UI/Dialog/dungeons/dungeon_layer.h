#pragma once

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Dialog/dungeons/remedy.h"
#include "Classes/UI/Dialog/main_screen/hero_panel.h"
#include "Classes/UI/GameControls/copy_layer.h"
#include "Classes/map/Forward.h"
#include "Classes/unit/Forward.h"
#include "framework/delegate.h"

#include <vector>

namespace Hollowmere {

/** A dungeon: its map, on which the player chooses fights, and the ways to its neighbours and to
 *  its elite twin. */
class DungeonLayer : public CommonLayer, public HeroPanel {
public:
    static const LayoutNeeds kNeeds;

    DungeonLayer() { m_nNewbieGuideId = 44; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void enter() override;
    void update(float seconds) override;
    void keyBack() override { leaveCallback(nullptr); }
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

    /** The map's file; set it before the dialog is shown. */
    pyx_singlebyte::XString SceneFile;
    /** Null until the map is loaded. */
    SceneWithRole* get_Map() const { return copy_ ? copy_->get_Scene() : nullptr; }
    /** Who awaits the hero in the next fight, or null. */
    std::shared_ptr<QVPopulaceUnit> nextFoe() const;
    /** Highlights the way to the elite twin. */
    void EliteOpen();

private:
    /** Switches between the dungeon and its elite twin. */
    void SwitchChannelCallback(pane::Object*);
    void leaveCallback(pane::Object*);
    void previousCallback(pane::Object*) { moveTo(neighbour(-1)); }
    void nextCallback(pane::Object*) { moveTo(neighbour(1)); }
    void buyStaminaCallback(pane::Object*);
    void handInCallback(pane::Object*);
    void remedyCallback(pane::Object*);

    void foldTracker(bool fold);
    void listenToHero();
    void showValues();
    void OnLoadingFinished();
    void onSelected(const std::shared_ptr<QVUnit>& unit);
    void playMusic();
    void leaveRoomForBar();
    void showMapName();
    void followProgress(float seconds);
    void placeHero(const std::shared_ptr<QVHeroUnit>& hero, const ActionShape& foe);
    void walkTo(pane::Vec2 point);
    bool hasWindow() const;
    void warn();
    void offer(const Remedy& remedy);
    bool warnOfTrick(const QVPopulaceUnit& foe, QVHeroUnit& hero, bool isMatch);
    void showWays();
    bool canSwitch() const;
    /** The map of the previous or next dungeon; empty while that one is closed. */
    pyx_singlebyte::XString neighbour(int step) const;
    static void moveTo(const pyx_singlebyte::XString& scene);

    CopyLayer* copy_ = nullptr;  // a child
    bool trackerFolded_ = false; // the list of quests was folded by this dialog
    uint32_t nextFight_ = 0;     // the unit that the view has moved to, 0 at first
    bool viewMoves_ = false;     // the view is on its way there
    bool isStrolling_ = false;   // the player has sent the hero somewhere; the view goes with him
    Remedy remedy_;              // against the warning
    /** After a page, a window or a fight, the hero may have become stronger, or have gone back to
     *  somebody he has beaten. */
    bool looksAgain_ = true;
    bool hadWindow_ = false;   // in the last frame
    bool hintWaits_ = false;   // until a banner in its place has left
    bool isExplained_ = false; // a guide lies over it, which ends with the next tap
    std::vector<PYX::Subscription> subscriptions_;
    PYX::Subscription selection_;
    pane::Weak<CTTFLabel> name_, warning_, power_;
    pane::Vec2 firstLine_; // the place of the power without another warning
    pane::Weak<CMenuTTFLabel> switch_, previous_, next_, remedyButton_;
    pane::Weak<pane::Node> eliteOpen_, handIn_;
};

} // namespace Hollowmere
