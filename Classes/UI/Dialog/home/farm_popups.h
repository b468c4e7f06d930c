#pragma once

#include "Classes/UI/Controller/long_text_layer.h"
#include "Classes/UI/GameControls/yard_layer.h"

namespace pane {
class MenuItem;
}

namespace Hollowmere {

class CTTFLabel;
class CommonPageScroll;

/** The river: some nets a day are free, further ones cost ingots. */
class CHomeFishPopup : public YardPopup {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void setVisible(bool visible) override;
    void update();
    /** The water sparkles where the net comes up. */
    void showCatch();
    /** The new fish rise from the river. */
    void countFish();

private:
    void btnFishCallback(pane::Object*);
    void btnFishUseGoldCallback(pane::Object*);
    void fishForIngots();

    pane::Weak<CTTFLabel> free_;
    pane::Weak<pane::MenuItem> fish_, fishForGold_;
    pane::Weak<pane::Node> river_;
    int stored_ = 0; // fish in the kitchen
};

/** The hills, with four kinds of traps. */
class CHomeHuntPopup : public YardPopup {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;

private:
    void btnHuntCallback(pane::Object* button);

    pane::Weak<CommonPageScroll> traps_;
};

/** The players who have fed the golden chicken. */
class CFeedChickenInfoPopup : public LongTextLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void setVisible(bool visible) override;

private:
    pane::Weak<pane::Node> none_;
};

} // namespace Hollowmere
