#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/unit/hero_values.h"

namespace Hollowmere {

class CTTFLabel;
class CommonGrid;
class CommonScrollLayer;

/** A scrolling column of gifts: the grid is part 102 below the scrolled part 100. */
class GiftPage : public CommonLayer {
protected:
    static const LayoutNeeds kColumn;

    /** Shows a row for each gift; `state` returns the gift's state. Returns the number of new
     *  rows. */
    template <class Row, class State>
    unsigned fillRows(size_t count, const State& state, bool animate);
    /** Only used when rows were added: afterwards the player scrolls. */
    void scrollTo(unsigned row);

    pane::Weak<CommonScrollLayer> scroll_;
    pane::Weak<CommonGrid> rows_;
};

class CActivityLevelGiftLayer : public GiftPage {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;

private:
    void onSingleValueChanged(SingleValueClassify kind, int, int, ValueChangedEvent);
    void updateShow(bool animate);

    PYX::Subscription ofValues_;
};

class CTotalLoginAwardLayer : public GiftPage {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;

private:
    void btnClose(pane::Object*);
    void onSingleValueInt64Changed(SingleValueUint64Classify kind, int64_t, int64_t);
    void updateShow(bool animate);

    pane::Weak<CTTFLabel> days_;
    PYX::Subscription ofValues_, ofDays_, ofBuddies_;
};

// Whether a gift can be taken: for days of play, for a level, for today's login, for the monthly
// card.
bool HasTotalLoginGift();
bool HasLevelGift();
bool HasLoginAward();
bool HasCardGold();
/** The kind of the activity to show first, so that a gift is in view; 0 for the first in the list,
 *  which has the gift of the day. */
int ActivityWithGift();

} // namespace Hollowmere
