#pragma once

#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/GameControls/gift_rows.h"
#include "framework/guid.h"

namespace Hollowmere {

class CTTFLabel;
class CMenuTTFLabel;
class CommonSprite;

/** Where the player stands with a gift. */
enum class GiftState { None = -1, Closed = 0, Ready = 1, Taken = 2, BuddyGone = 3 };

/** The button and the stamp of a gift's row. */
class GiftMark {
public:
    GiftState state() const { return state_; }
    /** A stamp that comes down now is played. */
    void setBtnState(GiftState state, bool animate);

    pane::Weak<CMenuTTFLabel> button;
    pane::Weak<CommonSprite> stamp;

private:
    GiftState state_ = GiftState::None;
    bool moved_ = false;
};

/** A gift for a level. */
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

/** A gift for days of play, perhaps with a companion who can be called back from here. */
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
