#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/GameControls/picture_request.h"
#include "Classes/subject/arena_subject.h"
#include "engine/sprite.h"

namespace Hollowmere {

class CTTFLabel;
class IconValueCtl;

/** The banner of an opponent. */
class AthleticsUnit : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void show(const QVAthleticsSubject::Opponent& opponent);
    const pyx_singlebyte::XString& player() const { return player_; }
    /** A click selects the opponent in the dialog. */
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

    unsigned row = 0;

private:
    pyx_singlebyte::XString player_;
    pane::Weak<CTTFLabel> rank_, name_, level_;
    pane::Weak<pane::Sprite> figure_;
    PictureRequest picture_;
    pane::Weak<IconValueCtl> power_;
    pane::Weak<pane::Node> own_; // shown on the player's own banner
};

} // namespace Hollowmere
