#pragma once

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/GameControls/picture_request.h"
#include "Classes/att/role_attributes.h"
#include "framework/delegate.h"

#include <array>

namespace Hollowmere {

/** Buddies on cards, four on a page: buddies for hire, or the hero's own, which can be
 *  dismissed. */
class BuddyExchangeLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;

    /** Takes the records of buddies for hire; null shows the hero's own. Returns false when there
     *  is none to show: the dialog then need not be opened. */
    bool setBuddies(const std::vector<_GUID>* offered);
    /** Updates the cards; closes the dialog when there are none. */
    void refresh();

private:
    void refreshHeroAtt();
    void refreshBuddies();
    void showNextGuests();
    std::vector<REF<BuddyAttribute>> shownBuddies() const;
    void onBuddyRankCallback(pane::Object*);

    bool fires_ = true;
    std::vector<_GUID> offered_;
    std::vector<PYX::Subscription> subscriptions_;
    PYX::Subscription ofPages_;
    pane::Weak<CTTFLabel> money_;
    pane::Weak<CMenuTTFLabel> rank_;
    pane::Weak<CommonPageScroll> cards_;
    std::array<pane::Weak<pane::Node>, 4> seats_; // behind the cards of a page
    std::array<PictureRequest, 4> guests_;
};

} // namespace Hollowmere
