#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/GameControls/picture_request.h"
#include "Classes/UI/GameControls/standing_figure.h"
#include "Classes/att/Forward.h"
#include "Classes/rules/hell_road_rules.h"
#include "framework/delegate.h"

#include <array>

namespace Hollowmere {

class CMenuTTFLabel;
class CommonGrid;
class CTTFLabel;
class QVHellroadSubject;

/** The hell road: roads of eight hells each, which are won one after the other. */
class DungeonHellRoad : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    DungeonHellRoad() { m_nNewbieGuideId = 21; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void enter() override;

private:
    static constexpr uint32_t kHells = HellroadState::kHells;

    void HitCallback(pane::Object*);
    void ExchangeCallback(pane::Object*);
    void GuiqiCallback(pane::Object*);

    void Refresh(QVHellroadSubject* road, int event);
    void showHell(uint32_t hell);
    Expansion aroundButton() const;
    void showGuards(const ActivityBattleAttribute& fight);
    void AddLabel(const char* text);
    void SetBtnEnable();
    void celebrateRoad();

    PYX::Subscription ofRoad_;
    uint32_t shownHell_ = kHells; // kHells: no hell is shown yet
    bool isOpen_ = false;         // the next hell can be entered
    uint32_t roadsBefore_ = ~0u;  // roads completed before the present fight; ~0: there is none
    pane::Weak<CTTFLabel> road_, hell_, needed_, message_;
    pane::Weak<CMenuTTFLabel> hit_, exchange_;
    pane::Weak<CommonGrid> prizeThings_;
    pane::Weak<pane::Node> prize_, magic_, invitation_, ground_;
    pane::Weak<pane::Sprite> leader_;
    PictureRequest portrait_;
    std::array<StandingFigure, 2> guards_;
    std::array<pane::Weak<pane::Node>, kHells> crossed_; // lamps of the hells that are completed
};

} // namespace Hollowmere
