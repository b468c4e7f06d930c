#pragma once

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/att/role_attributes.h"
#include "framework/delegate.h"

namespace Hollowmere {

/** Buddies on cards, four on a page: those that somebody offers for hire, or the hero's own, which
 *  it can send away. */
class BuddyExchangeLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    BuddyExchangeLayer() { m_nNewbieGuideId = 34; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;

    /** The records of those who can be hired; null shows the hero's own buddies. False when nobody
     *  is left to be shown: the dialog then need not be opened. */
    bool setBuddies(const std::vector<_GUID>* offered);
    /** Closes the dialog when nobody is left. */
    void refresh();

private:
    void refreshHeroAtt();
    void refreshBuddies();
    std::vector<REF<BuddyAttribute>> shownBuddies() const;
    void onBuddyRankCallback(pane::Object*);

    bool fires_ = true;
    std::vector<_GUID> offered_;
    std::vector<PYX::Subscription> subscriptions_;
    pane::Weak<CTTFLabel> money_;
    pane::Weak<CMenuTTFLabel> rank_;
    pane::Weak<CommonPageScroll> cards_;
};

} // namespace Hollowmere
