#pragma once

#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/GameControls/gift_rows.h"
#include "framework/guid.h"

namespace Hollowmere {

class CTTFLabel;
class CMenuTTFLabel;
class CommonSprite;

/** The state of a gift for the player. */
enum class GiftState { None = -1, Closed = 0, Ready = 1, Taken = 2, BuddyGone = 3 };

/** The button and the stamp in the row of a gift. */
class GiftMark {
public:
    GiftState state() const { return state_; }
    /** With `animate`, a stamp that appears now plays its animation. */
    void setBtnState(GiftState state, bool animate);

    pane::Weak<CMenuTTFLabel> button;
    pane::Weak<CommonSprite> stamp;

private:
    GiftState state_ = GiftState::None;
    bool moved_ = false;
};

class LevelGiftUnit : public AwardItemsUnit, public LayoutOwner {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void initData(unsigned row, pane::Node* page);

    GiftMark mark;

private:
    void btnAwardCallBack(pane::Object*);

    unsigned row_ = 0;
    pane::Weak<CTTFLabel> level_;
};

/** A gift for days of play; a companion that belongs to it can be called back here. */
class TotalLoginAwardUnit : public LoginAwardItemsUnit, public LayoutOwner {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void initData(unsigned row, pane::Node* page);

    GiftMark mark;

private:
    void btnAwardCallBack(pane::Object*);

    unsigned row_ = 0;
    _GUID buddy_;
    pane::Weak<CTTFLabel> days_;
};

} // namespace Hollowmere
