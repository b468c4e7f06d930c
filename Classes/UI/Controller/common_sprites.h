#pragma once

#include "Classes/UI/Controller/ui_tag.h"
#include "engine/motion.h"
#include "engine/nine_patch.h"
#include "engine/sprite.h"

namespace Hollowmere {

/** The picture of the layouts. Hands its opacity on to its children. */
class CommonSprite : public pane::Sprite, public UITagProtocol {
public:
    /** Also takes a tpxml file, of which it shows the first frame. */
    static CommonSprite* createWithFile(const char* path);
    static CommonSprite* createWithFile(const char* path, const pane::Rect& rect);
    static CommonSprite* createWithTpxml(const char* path);

    /** An animation that `actionEnd` starts. */
    void setPendingAnimation(pane::Span* animation) { pending_ = animation; }
    pane::Span* pendingAnimation() const { return pending_; }
    /** Repeats the pending animation from now on. */
    void actionEnd();
    void runForever(pane::Span* animation);
    void setOpacity(uint8_t opacity) override;

private:
    pane::Own<pane::Span> pending_;
};

/** A picture that keeps its corners when it is stretched. */
class CommonSprite9 : public pane::NinePatch, public UITagProtocol {};

} // namespace Hollowmere
