#pragma once

#include "Classes/UI/Controller/list_cell.h"
#include "Classes/UI/GameControls/Forward.h"
#include "Classes/UI/GameControls/picture_request.h"

namespace Hollowmere {

class CMenuTTFLabel;
class CTTFLabel;
struct SkillUpLevAttribute;

/** A skill with the sign of its slot, and its price in skill points. */
class SkillCell : public ListCell {
public:
    virtual void setData(uint8_t skill, const SkillUpLevAttribute& row);
    uint8_t skill() const { return skill_; }

protected:
    static const LayoutNeeds kParts;

    pane::Weak<CTTFLabel> name_;
    pane::Weak<IconValueCtl> price_;
    pane::Weak<pane::Sprite> sign_;

private:
    PictureRequest picture_;
    uint8_t skill_ = 0;
};

/** The skill of one kind that the hero has learned. */
class LearnedSkillCtl : public SkillCell {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool getEnable() const { return enabled_; }
    /** With false, only shows that nothing was learned. */
    void setEnable(bool enabled);

private:
    pane::Weak<pane::Node> forget_;
    bool enabled_ = false;
};

/** A skill that can be learned. The list is a stair: the flames grow from step to step. */
class SkillListCtl : public SkillCell {
public:
    enum State { Learned, Open, Locked };
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void setData(uint8_t skill, const SkillUpLevAttribute& row) override;
    /** `replaces`: learning it costs the hero another skill of the same kind. */
    void setState(State state, bool replaces);
    void setAffordable(bool affordable);
    bool getEnable() const { return state_ == Open; }

private:
    pane::Weak<CTTFLabel> description_;
    pane::Weak<CMenuTTFLabel> other_, learn_;
    pane::Weak<pane::Node> learned_, open_; // slabs of these states
    pane::Weak<pane::Sprite> flame_;
    State state_ = Locked;
};

} // namespace Hollowmere
