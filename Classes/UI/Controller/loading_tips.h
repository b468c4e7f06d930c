#pragma once

#include "Classes/UI/Controller/ui_tag.h"
#include "engine/label.h"
#include "engine/sprite.h"

namespace Hollowmere {

/** A line of advice. Its icon is on the left, at a fixed fraction of the screen's width. */
class CLoadingTips : public pane::Label, public UITagProtocol {
public:
    bool init(const char* font, float fontSize, const char* iconPath, float offsetRatio);
    void setText(const char* text) override;
    pane::Vec2 getOffsetPosition() const;

private:
    pane::Own<pane::Sprite> icon_; // a child
    float offsetRatio_ = 0;
};

} // namespace Hollowmere
