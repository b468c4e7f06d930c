#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/GameControls/layout_format.h"
#include "Classes/UI/GameControls/picture_request.h"
#include "framework/xstring.h"

namespace pane {
class Sprite;
}

namespace Hollowmere {

class CMenuTTFLabel;
class CProgressTimer;
class CTTFLabel;
class RobSoulLayer;
struct RobSoulFlushListUnitInfo;

/** An opponent whose soul can be robbed. */
class RobSoulUnit : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void SetUnitInfo(const RobSoulFlushListUnitInfo& target);
    /** A round's opponents come in the order of RobSoulRules::kOpponents. */
    void showStrength(size_t place);
    /** The button names the price of another fight; 0 for a free one. */
    void showPrice(int ingots);
    /** Identifies the opponent in requests. */
    int index() const { return tag(); }
    const pyx_singlebyte::XString& player() const { return player_; }
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

private:
    void btnFlush(pane::Object*);
    void btnFlushEx(pane::Object*);
    RobSoulLayer* dialog() const;

    pyx_singlebyte::XString player_;
    pane::Weak<pane::Sprite> figure_;
    PictureRequest picture_;
    pane::Weak<CTTFLabel> name_, level_, streak_, strength_;
    pane::Weak<CMenuTTFLabel> fight_, change_;
    LayoutFormat changeFormat_;
    pane::Weak<CProgressTimer> progress_;
};

} // namespace Hollowmere
