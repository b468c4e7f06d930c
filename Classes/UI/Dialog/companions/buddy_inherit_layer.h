#pragma once

#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/Controller/common_node.h"
#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/GameControls/standing_figure.h"
#include "Classes/att/battle_data.h"
#include "Classes/unit/Forward.h"
#include "framework/delegate.h"

#include <memory>
#include <optional>
#include <vector>

namespace pane {
class Sprite;
}

namespace Hollowmere {

class CTTFLabel;
class IconValueCtl;
class UnitColumn;

/** A row of the comparison: the present values of both buddies, and those after the inheritance. */
class InheritDataCtl : public CommonNode, public LayoutOwner {
public:
    static const LayoutNeeds kNeeds;
    enum Column { kGiver, kGiverAfter, kHeir, kHeirAfter, kColumns };

    const LayoutNeeds* needs() const override { return &kNeeds; }
    /** Replaces the layout's title. `ofFoods`: the row shows only the gain by foods. */
    void initTitle(BattleDataClassify kind, bool ofFoods);
    /** An empty value is not known yet. */
    void setValue(Column column, std::optional<int> value);
    /** Colours the values that will increase or decrease, and shows the row only if there are
     *  any. */
    bool markChanges();

private:
    pane::Weak<CTTFLabel> title_;
    pane::Weak<pane::Sprite> picture_;
    std::array<pane::Weak<CTTFLabel>, kColumns> values_;
};

/** A buddy passes its progress on to another. */
class CBuddyInheritLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    CBuddyInheritLayer() { m_nNewbieGuideId = 43; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;

private:
    using Unit = std::shared_ptr<QVEquipableUnit>;

    void OnHigherBuddyClicked(const Unit& unit);
    void OnLowerBuddyClicked(const Unit& unit);
    void showFigure(StandingFigure& figure, pane::Node* place, CTTFLabel* name, const Unit& unit);
    void updateInheritData();
    void updateValues();
    /** Refuses an inheritance by which the heir gains nothing. */
    bool mayGain() const;
    void placeChanges(const std::vector<pane::Node*>& changes);
    void btnNormalInheritCallback(pane::Object*);
    void btnPerfectInheritCallback(pane::Object*);
    void inherit(const Unit& heir, const Unit& giver, bool perfect);
    Unit higher() const;
    Unit lower() const;

    pane::Weak<UnitColumn> higherList_, lowerList_;
    pane::Weak<pane::Node> higherPlace_, lowerPlace_;
    pane::Weak<CTTFLabel> higherName_, lowerName_;
    pane::Weak<CommonGrid> values_;
    pane::Weak<CTTFLabel> hint_, caption_;
    pane::Weak<IconValueCtl> price_, ingots_;
    StandingFigure higherFigure_, lowerFigure_;
    bool heirGains_ = false;
    PYX::Subscription ofHigher_, ofLower_;
};

} // namespace Hollowmere
