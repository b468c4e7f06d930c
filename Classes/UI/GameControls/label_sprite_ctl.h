#pragma once

#include "Classes/UI/Controller/common_node.h"
#include "Classes/UI/GameControls/picture_request.h"

namespace Hollowmere {

/** A picture (tag 2) with a text (tag 1); both react to clicks as one control. */
class CLabelSpriteCtl : public CommonClickedNode {
public:
    CLabelSpriteCtl();
    void setString(const char* text);
    void setTexture(pane::Texture* picture);
    void setImg(const char* path);
    bool getEnable() const { return enabled_; }
    /** A disabled control is grey and ignores clicks. */
    void setEnable(bool enabled);
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

private:
    PictureRequest picture_;
    bool enabled_ = true;
};

} // namespace Hollowmere
