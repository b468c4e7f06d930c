#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "framework/delegate.h"

namespace Hollowmere {

class IconValueCtl;
class ItemIconCtl;
class QVGhostSoulSubject;

/** Draws new souls, for paper money or ingots, one or ten at a time.
 *
 *  When the server has answered, the vessel shakes until the souls fly out. They stay visible until
 *  the player takes them; they are in the bag already. */
class GhostSoulDraw : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    /** True while the souls are still flying. */
    bool isBusy() const;
    /** A draw was sent, and no souls have come yet. */
    bool awaitsSouls() const;
    void btnMakeSureGet(pane::Object*);

private:
    template <int kind>
    void btnRand(pane::Object*);
    void showPrices();
    void refresh10TipsShow();
    void hideSouls();
    void showChoices(bool shown);
    void showResult(const QVGhostSoulSubject& souls);
    float shake(bool forIngots);
    void onShaken(pane::Node* vessel);
    void flyOut(size_t index, float delay, bool forIngots);
    void appear(pane::Node* icon);
    void OnGhostSoulChanged(QVGhostSoulSubject* souls, int event);

    PYX::Subscription ofSubject_;
    std::array<pane::Weak<pane::Node>, 2> vessels_, flashes_; // for paper money and for ingots
    std::array<pane::Vec2, 2> starts_;
    pane::Weak<pane::Node> stage_, paperChoices_, ingotChoices_, confirm_;
    pane::Weak<ItemIconCtl> single_;
    std::array<pane::Weak<ItemIconCtl>, 10> souls_;
    pane::Weak<IconValueCtl> onePaper_, tenPaper_, oneIngots_, tenIngots_;
    pane::Weak<pane::Node> firstTenPaper_, tenPaperUsed_, firstTenIngots_, tenIngotsUsed_;
    pane::Weak<pane::Node> firstPaper_, firstIngots_;
};

} // namespace Hollowmere
