#pragma once

#include "Classes/UI/Controller/common_layer.h"

#include <array>

namespace pane {
class Sprite;
}

namespace Hollowmere {

class BDValueCtl;
class CMenuTTFLabel;
class CTTFLabel;
class IconValueCtl;
class QVHomeSubject;
class SkySoulPointUnit;

/** A constellation of eight sky-soul points. The player opens the next one with the button or a tap
 *  on it. */
class CHomeSkySoulUnitLayer : public CommonLayer {
public:
    static constexpr int kPoints = 8;
    static const LayoutNeeds kNeeds; // all pages have the same parts

    CHomeSkySoulUnitLayer();
    const LayoutNeeds* needs() const override { return &kNeeds; }
    virtual int getPageIndex() const { return index_; }
    virtual void setPageIndex(int index);
    /** Updates which points are open. */
    void updatePointsShow();
    /** Plays the animation of a point that has opened. */
    void ShowPoint(int slot);
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

private:
    void btnOpenSkySoul(pane::Object*);
    void showFormation(const QVHomeSubject& home);
    void showNext(const QVHomeSubject& home);
    /** The next point; -1 when it is on another page. */
    int nextSlot() const;

    int index_ = 0;
    pane::Weak<pane::Sprite> picture_;
    pane::Weak<CTTFLabel> formation_;
    pane::Weak<IconValueCtl> price_;
    pane::Weak<BDValueCtl> gain_;
    pane::Weak<CMenuTTFLabel> open_;
    std::array<pane::Weak<SkySoulPointUnit>, kPoints> points_;
};

} // namespace Hollowmere
