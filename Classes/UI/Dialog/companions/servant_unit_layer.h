#pragma once

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/popup_layer.h"
#include "Classes/UI/GameControls/picture_request.h"
#include "Classes/att/role_attributes.h"
#include "Classes/unit/Forward.h"

#include <string_view>

namespace Hollowmere {

/** The card of a buddy, with the button to hire or dismiss it. */
class ServantUnitLayer : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void checkOutData(const REF<BuddyAttribute>& buddy, const QVHeroUnit& hero, bool fires);
    /** Tells in a few words what has to happen before the buddy comes. */
    static pyx_singlebyte::XString invitation(const QVHeroUnit& hero, const BuddyAttribute& buddy);
    /** A tap tells why the buddy can't be hired yet. */
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

private:
    void btnHireOrFireCallback(pane::Object*);
    void btnShowSkillInfoCallback(pane::Object* button);
    void handleHire(const QVHeroUnit& hero);
    void showStatistics(const BattleData& statistics);
    void waitFor(const MissionAttribute& quest);
    void showPrice(const QVHeroUnit& hero);

    bool fires_ = false;
    pyx_singlebyte::XString obstacle_; // why the buddy can't be hired
    REF<BuddyAttribute> buddy_;
    PictureRequest arriving_;
    pane::Weak<pane::Sprite> picture_;
    pane::Weak<CTTFLabel> name_, profession_, level_, rank_, price_;
    std::array<pane::Weak<CTTFLabel>, 4> statistics_;
    std::array<pane::Weak<pane::Node>, 2> captions_; // titles of the rank and the price
    pane::Weak<CMenuTTFLabel> action_, skill_;
    pane::Weak<pane::Node> dismissal_; // covers the gold of the action
};

/** The pop-up that explains a buddy's skill. */
class UniqueSkillInfoLayer : public PopupLayer {
public:
    static constexpr int kTag = 9320;
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void setSkillInfo(const char* name, std::string_view text);

private:
    void btnCallback(pane::Object*) { close(); }

    pane::Weak<CTTFLabel> name_, text_, effect_;
};

} // namespace Hollowmere
