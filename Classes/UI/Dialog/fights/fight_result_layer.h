#pragma once

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Dialog/fights/fight_failed_prompt.h"
#include "Classes/UI/GameControls/Forward.h"
#include "Classes/UI/GameControls/picture_request.h"
#include "Classes/UI/GameControls/standing_figure.h"
#include "Classes/netpkt/Forward.h"
#include "Classes/unit/Forward.h"

#include <array>
#include <memory>
#include <vector>

namespace Hollowmere {

class CMenuTTFLabel;
class CommonGrid;

/** How a dungeon's battle has ended: what was won, and by whom, or a piece of advice. It stands
 * over the fight, or among the dialogs of the world when there was none to see. */
class FightResultLayer : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void keyBack() override { btnCallback(nullptr); }

    /** `chest`: the award comes out of one. */
    void setResult(const NetPacket_BattleAward& award, bool chest);
    /** Leaves the fight that the node stands on, if there is one. */
    static void ExitFightScene(pane::Node* node);

private:
    static constexpr size_t kRows = 4, kMostItems = 6;

    /** What is shown of one unit: the row itself and its parts. */
    enum Place { kRow, kName, kLevel, kLevelUp, kExperience, kHead, kPlaces };
    using Row = std::array<pane::Weak<pane::Node>, kPlaces>;
    using Units = std::vector<std::shared_ptr<QVEquipableUnit>>;

    static Units fighters();
    /** Their figures do the action. */
    void showUnits(int experience, const char* action);
    void lose();
    void win(const NetPacket_BattleAward& award, bool chest);
    void setRewards(const NetPacket_BattleAward& award);
    void ShowAnimate(bool win, bool chest);
    void landStars();
    void onStarLanded(pane::Node* star);
    void throwItems(float delay);
    void btnCallback(pane::Object* sender);
    static void playStory();
    void leave();

    Row first_, second_, third_, fourth_;
    std::array<PictureRequest, kRows> portraits_;
    std::array<StandingFigure, kRows> figures_; // each stands on its row
    std::array<pane::Vec2, kRows> places_;      // of the rows when all are used
    bool starsFell_ = false;
    FightFailedPrompt advice_;
    pane::Weak<CTTFLabel> title_;
    pane::Weak<CMenuTTFLabel> adviceButton_;
    pane::Weak<IconValueCtl> money_, value_;
    pane::Weak<CommonGrid> items_;
    pane::Weak<pane::Node> victory_, defeat_, halo_;
};

} // namespace Hollowmere
