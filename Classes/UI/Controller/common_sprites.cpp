/*
 * Creates the pictures of layouts from image files or from the first frame of a tpxml file, and
 * repeats animations on them. An animation can be set early and wait: actionEnd passes it to
 * runForever once and then forgets it.
 */
#include "Classes/UI/Controller/common_sprites.h"

#include "Classes/UI/Controller/node_util.h"
#include "Classes/map/text_values.h"
#include "Classes/map/tpxml_animate.h"
#include "engine/motion_flow.h"
#include "framework/data_file.h"
#include "framework/path.h"

#include <strings.h>

namespace Hollowmere {

using pane::Rect;
using pane::Vec2;
using pyx_singlebyte::XmlNode;
using pyx_singlebyte::XmlParse;

static bool isTpxml(const char* path) {
    return !strcasecmp(_pyxFileGetExtA(path), "tpxml");
}

CommonSprite* CommonSprite::createWithFile(const char* path) {
    return isTpxml(path) ? createWithTpxml(path) : pane::pooled<CommonSprite>(path);
}

CommonSprite* CommonSprite::createWithFile(const char* path, const Rect& rect) {
    return pane::pooled<CommonSprite>(path, rect);
}

CommonSprite* CommonSprite::createWithTpxml(const char* path) {
    XmlParse document;
    if (!LoadXmlFromFile(document, path, true, true)) return nullptr;
    const XmlNode* frame = document.FindFirstNodeEx("RelativeParams/Texture");
    // A document without a Texture node loads no texture, and the result is null.
    pane::Texture* texture = frame ? loadTpxmlTexture(path, document) : nullptr;
    if (!texture) return nullptr;
    const Vec2 corner = readPoint(frame->FindAttribValue("Locate")),
               size = readPoint(frame->FindAttribValue("Size"));
    // Both values are fractions of the texture. With Locate 0.5,0 and Size 0.25,0.5, a texture of
    // 512 x 256 gives a rectangle of 128 x 128 at 256,0.
    const pane::Size whole = texture->size();
    return pane::pooled<CommonSprite>(texture, Rect(corner.x * whole.width, corner.y * whole.height,
                                                    size.x * whole.width, size.y * whole.height));
}

void CommonSprite::actionEnd() {
    // A second call does nothing, because the first one cleared the pending animation.
    if (!pending_) return;
    runForever(pending_);
    pending_ = {};
}

void CommonSprite::runForever(pane::Span* animation) {
    stopMotion(animation); // an action can't run twice at the same time
    run(pane::Forever::create(animation));
    animation->update(0); // sets the first frame before the next drawing
}

void CommonSprite::setOpacity(uint8_t opacity) {
    Sprite::setOpacity(opacity);
    NodeUtil::setChildrenOpacity(*this, opacity);
}

} // namespace Hollowmere
