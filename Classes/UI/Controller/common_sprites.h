#pragma once

#include "Classes/UI/Controller/ui_tag.h"
#include "engine/motion.h"
#include "engine/nine_patch.h"
#include "engine/sprite.h"

namespace Hollowmere {

/** The picture of the layouts. Its opacity also applies to its children. */
class CommonSprite : public pane::Sprite, public UITagProtocol {
public:
    /** Also accepts a tpxml file and shows its first frame. */
    static CommonSprite* createWithFile(const char* path);
    static CommonSprite* createWithFile(const char* path, const pane::Rect& rect);
    static CommonSprite* createWithTpxml(const char* path);

    /** Sets an animation that `actionEnd` starts. */
    void setPendingAnimation(pane::Span* animation) { pending_ = animation; }
    pane::Span* pendingAnimation() const { return pending_; }
    /** Starts to repeat the pending animation. */
    void actionEnd();
    void runForever(pane::Span* animation);
    void setOpacity(uint8_t opacity) override;

private:
    pane::Own<pane::Span> pending_;
};

/** A picture that keeps its corners when it is stretched. */
class CommonSprite9 : public pane::NinePatch, public UITagProtocol {};

} // namespace Hollowmere
