#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/GameControls/Forward.h"
#include "Classes/UI/GameControls/standing_figure.h"
#include "Classes/att/Forward.h"
#include "framework/xstring.h"

#include <array>
#include <memory>
#include <vector>

namespace pane {
class Sprite;
}

namespace Hollowmere {

class CTTFLabel;
class CommonGrid;
class ItemIconCtl;
class QVEquipableUnit;
class QVGoods;

/** A large step of growth: what has grown, and its values before and after. It may also be a gift
 *  that was opened. */
struct GrownThing {
    struct Value {
        pyx_singlebyte::XString name;
        int before, now;
    };
    /** An item, or an amount of a value. */
    struct Content {
        ItemAttribute* item; // null: a value
        ValueIconShow value;
        int count;
    };
    pyx_singlebyte::XString title; // on the ribbon
    std::vector<Value> values;     // up to three are shown
    pyx_singlebyte::XString note;  // for a thing without values
    std::vector<Content> contents; // of a gift

    // What stands in the light: one of these.
    std::shared_ptr<QVGoods> goods;
    std::shared_ptr<QVEquipableUnit> unit;
    pyx_singlebyte::XString picture; // path
};

/** Celebrates a large step on a card in the middle of the screen, while everything else is dimmed.
 *  It leaves with the next press. That of a step lets taps beside it through, so that growth can be
 *  repeated as fast as without it. */
class GrowthCard : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void show(const GrownThing& thing);
    /** Whether a line of gains would only repeat what it shows. */
    bool tellsGains() const { return tellsGains_; }
    /** The card that stands now, or null. */
    static GrowthCard* shown();
    bool hearEvent(pane::Vec2 point, unsigned event) override;
    void update(float seconds) override;
    void exit() override;

private:
    static constexpr size_t kValues = 3;
    using Column = std::array<pane::Weak<CTTFLabel>, kValues>;

    void showValues(std::vector<GrownThing::Value> values);
    void showContents(const GrownThing& gift);
    void showThing(const GrownThing& thing);
    void endShade();
    void leave();

    StandingFigure figure_;
    pane::Weak<pane::Node> card_, halo_, foot_, ribbon_;
    pane::Weak<pane::Sprite> picture_;
    pane::Weak<CommonLayer> shade_;
    pane::Weak<ItemIconCtl> item_;
    pane::Weak<CommonGrid> contents_;
    pane::Weak<CTTFLabel> title_, note_;
    Column names_, before_, now_;
    std::array<pane::Weak<pane::Node>, kValues> rows_;
    float age_ = 0; // seconds
    bool isPressed_ = false, leaves_ = false, tellsGains_ = false;
};

/** An earlier card makes room. While a new level is celebrated, nothing else is. */
void celebrate(const GrownThing& thing);

} // namespace Hollowmere
