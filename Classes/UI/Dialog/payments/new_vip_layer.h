/*
 * The page for one VIP level at a time, with buttons to change the level, a gift to take and the
 * header that shows the hero's progress.
 */
#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/Dialog/payments/vip_header.h"
#include "Classes/UI/GameControls/picture_request.h"
#include "Classes/unit/hero_values.h"
#include "framework/xstring.h"

#include <vector>

namespace pane {
class MenuItem;
}

namespace Hollowmere {

class CommonGrid;
class CommonScrollLayer;
struct VipCapability;

/** The allowances and the gift of each VIP level. */
class CNewVipLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    CNewVipLayer() { m_nNewbieGuideId = 38; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;

private:
    void btnCharge(pane::Object*);
    void btnGetGift(pane::Object*);
    void onVipUnitClicked(pane::Object* title);
    void onSingleValueChanged(SingleValueClassify kind, int, int, ValueChangedEvent);
    void initBtns();
    void reset() { header_.show(true); }
    void scrollToLevel();
    void setInfo(unsigned level);
    void showTaking();
    /** A picture in front of a line of the text. */
    struct Mark {
        size_t above; // bytes of the text above the line
        XString picture;
        bool isNew = false; // at this level
    };
    // Fills marks alongside the text it returns. The offsets hold for that text and for a longer
    // one that begins with it.
    XString describe(unsigned level, const VipCapability& grants, std::vector<Mark>& marks) const;
    void showMarks(const std::vector<Mark>& marks);

    pane::Weak<CommonScrollLayer> levels_, textScroll_;
    pane::Weak<CommonGrid> levelButtons_, gifts_;
    pane::Weak<CTTFLabel> text_, shownLevel_;
    pane::Weak<pane::Node> taken_, take_, softEdge_;
    pane::Weak<pane::MenuItem> takeButton_;
    pane::Weak<pane::Sprite> lamps_;
    PictureRequest lampsPicture_;
    VipHeader header_;
    // The level on display. setInfo keeps it between 1 and the last index of the capability table,
    // and btnGetGift asks for this level's gift.
    unsigned shown_ = 1;
    // Filled while the page is visible and a hero exists; setVisible puts an empty one here
    // otherwise.
    PYX::Subscription ofValues_;
};

} // namespace Hollowmere
