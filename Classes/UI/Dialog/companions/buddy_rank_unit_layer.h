#pragma once

#include "Classes/UI/Controller/common_layer.h"

#include <array>

namespace pane {
class Sprite;
}

namespace Hollowmere {

struct BuddyRankAttribute;
struct BuddyRankGiftAtt;
class CMenuTTFLabel;
class CommonGrid;
class CTTFLabel;

/** One rank: its requirements and gifts, and the button to reach it or to hire its buddy. */
class BuddyRankUnitLayer : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    /** The gifts may be null. Pop-ups of items are added to `owner`. */
    void refreshData(const BuddyRankAttribute& row, const BuddyRankGiftAtt* gift, int rank,
                     pane::Node* owner);

private:
    void initGiftData(const BuddyRankGiftAtt* gift, pane::Node* owner);
    void btnAdvancementCallback(pane::Object*);
    void setReached(bool reached);

    int rank_ = 0;
    bool hires_ = false;
    pane::Weak<CTTFLabel> name_, caption_;
    std::array<pane::Weak<CTTFLabel>, 3> values_;
    pane::Weak<CMenuTTFLabel> button_;
    pane::Weak<pane::Node> reached_;
    pane::Weak<pane::Sprite> lantern_; // the higher the rank, the more light
    pane::Weak<CommonGrid> gifts_;
};

} // namespace Hollowmere
