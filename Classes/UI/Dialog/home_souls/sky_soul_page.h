#pragma once

#include "Classes/UI/Controller/common_layer.h"

#include <array>

namespace Hollowmere {

class BDValueCtl;
class CMenuTTFLabel;
class CTTFLabel;
class IconValueCtl;
class QVHomeSubject;
class SkySoulPointUnit;

/** A constellation of eight sky-soul points. The player opens the next one with the button or by a
 *  tap on it. */
class CHomeSkySoulUnitLayer : public CommonLayer {
public:
    static constexpr int kPoints = 8;
    static const LayoutNeeds kNeeds; // all pages have the parts of the first one

    CHomeSkySoulUnitLayer();
    const LayoutNeeds* needs() const override { return &kNeeds; }
    virtual int getPageIndex() const { return index_; }
    virtual void setPageIndex(int index);
    /** Shows what is open by now. */
    void updatePointsShow();
    /** The player sees that one of its points has opened. */
    void ShowPoint(int slot);
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

private:
    void btnOpenSkySoul(pane::Object*);
    void showFormation(const QVHomeSubject& home);
    void showNext(const QVHomeSubject& home);
    /** Where the next point is; -1 when it is elsewhere. */
    int nextSlot() const;

    int index_ = 0;
    pane::Weak<CTTFLabel> formation_;
    pane::Weak<IconValueCtl> price_;
    pane::Weak<BDValueCtl> gain_;
    pane::Weak<CMenuTTFLabel> open_;
    std::array<pane::Weak<SkySoulPointUnit>, kPoints> points_;
};

} // namespace Hollowmere
