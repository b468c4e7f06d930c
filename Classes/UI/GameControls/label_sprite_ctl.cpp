/*
 * Shows a picture and a text as one control, finding both children by their tags at each call, so
 * they must exist before anything is set. A path given to setImg is loaded by the picture request,
 * whose callback goes through setTexture like a texture given directly.
 */
#include "Classes/UI/GameControls/label_sprite_ctl.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_sprites.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/Controller/touch_flags.h"
#include "Classes/UI/GameControls/icon_picture.h"
#include "framework/log.h"

namespace Hollowmere {

namespace {
enum Tag { kText = 1, kPicture = 2 };
}

CLabelSpriteCtl::CLabelSpriteCtl() {
    addTouchFlags(kTakesClicks);
}

void CLabelSpriteCtl::setString(const char* text) {
    if (auto* label = NodeUtil::getChildByTag<CTTFLabel>(*this, kText))
        label->setText(text);
    else
        PYX::Log("CLabelSpriteCtl::setString cannot find label, tag=[%d]", getUITag());
}

void CLabelSpriteCtl::setTexture(pane::Texture* picture) {
    auto* sprite = NodeUtil::getChildByTag<CommonSprite>(*this, kPicture);
    // A null picture is only logged, so the sprite keeps what it showed before.
    if (!picture)
        PYX::Log("CLabelSpriteCtl::setFuncImg cannot create pFuncImg");
    else if (!sprite)
        PYX::Log("CLabelSpriteCtl::setImg cannot find sprite, tag=[%d]", getUITag());
    else
        sprite->setTexture(picture);
}

void CLabelSpriteCtl::setImg(const char* path) {
    picture_.load(path, [this](pane::Texture* picture) { setTexture(picture); });
}

void CLabelSpriteCtl::setEnable(bool enabled) {
    enabled_ = enabled;
    // Only the picture is dimmed; the text keeps its look.
    setDimmed(NodeUtil::getChildByTag<pane::Tinted>(*this, kPicture), !enabled);
}

unsigned CLabelSpriteCtl::qkOnNativeTouchEvent(pane::Vec2 point, unsigned event,
                                               pane::Touch* touch) {
    // While disabled, the base class doesn't get the touch at all. The result is then just those
    // bits of the event that are also among the control's touch flags.
    return enabled_ ? CommonClickedNode::qkOnNativeTouchEvent(point, event, touch)
                    : event & touchFlags();
}

} // namespace Hollowmere
