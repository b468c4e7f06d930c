/*
 * Fills a sprite with a picture or an animation and keeps its scale in step with size, mirroring
 * and layer. load puts an empty sprite in place at once and requests the texture; show completes
 * it when the texture arrives. The setters for size, scale and mirroring store their value and
 * call UpdateScale, which does nothing while picture_ is empty, so they also work before the
 * texture is there.
 */
#include "Classes/map/image_shape.h"

#include "Classes/att/xml_fields.h"
#include "Classes/map/shape_function.h"
#include "Classes/map/tpxml_animate.h"
#include "framework/data_file.h"
#include "framework/path.h"

#include <cmath>
#include <cstdlib>
#include <strings.h>

namespace Hollowmere {

bool ImageShape::SerializeXml(XmlNode& node, int load) {
    Shape::SerializeXml(node, load);
    XmlFields fields(node, load);
    fields.Pair("AnchorPoint", anchor_.x, anchor_.y);
    fields("m_strFile", file_);
    fields("ConstantScale", constantScale_);
    // A scale of 0 would make the picture vanish, so it is taken as 1.
    if (std::abs(constantScale_) < 0.000001f) constantScale_ = 1;
    fields("MirrorX", mirrorX_);
    fields("MirrorY", mirrorY_);
    fields("IgnoreShow", ignoreShow_);
    fields.Pair("Size", showSize_.width, showSize_.height);
    sway_.SerializeXml(node, load);
    // A Size in the file is kept; without one the picture decides. `this->` is needed because the
    // parameter hides the method.
    if (load) this->load(!node.FindAttrib("Size"));
    return true;
}

void ImageShape::CopyFrom(const Shape& other) {
    Shape::CopyFrom(other);
    // The cast isn't checked: `other` must be an ImageShape.
    const auto& image = static_cast<const ImageShape&>(other);
    anchor_ = image.anchor_;
    showSize_ = image.showSize_;
    constantScale_ = image.constantScale_;
    mirrorX_ = image.mirrorX_;
    mirrorY_ = image.mirrorY_;
    ignoreShow_ = image.ignoreShow_;
    file_ = image.file_;
    sway_ = image.sway_;
    load(false);
}

void ImageShape::set_SpriteFile(const XString& file) {
    if (file_ == file) return;
    file_ = file;
    load(true);
}

void ImageShape::Reload() {
    load(true);
}

void ImageShape::load(bool automaticSize) {
    pane::Sprite* sprite = pane::Sprite::create();
    showNode(sprite);
    // With picture_ empty, UpdateScale leaves the new sprite alone until show has run.
    milliseconds_ = 0;
    frameScale_ = 1;
    picture_ = {};
    if (automaticSize) showSize_ = {};
    if (file_.IsEmpty()) return;

    const XString extension = _pyxFileGetExtA(file_);
    XString texture = file_;
    // In fractions of the texture; this default is the whole of it.
    pane::Rect part{0, 0, 1, 1};
    REF<XmlParse> document;
    if (!strcasecmp(extension, "pic")) {
        XmlParse pic;
        if (!LoadXmlFromFile(pic, file_, true, true)) return;
        const auto elements = pic.Elements();
        if (elements.empty()) return;
        const auto number = [&](const char* name) {
            return float(atof(elements[0]->FindAttribValue(name)));
        };
        part = {number("StartX"), number("StartY"), number("Width"), number("Height")};
        texture = elements[0]->FindAttribValue("File");
    } else if (!strcasecmp(extension, "tpxml")) {
        document.CreateInstance();
        if (!LoadXmlFromFile(*document, file_, true, true)) return;
        texture = tpxmlTexturePath(file_, *document);
        // Read before the texture is requested, so get_Duration is right while the picture is
        // still on its way.
        milliseconds_ = tpxmlMilliseconds(*document);
    }
    // If the sprite was replaced meanwhile, this picture belongs to an older request.
    AsynchLoadTexture(texture, [=, this, wanted = pane::Own<pane::Sprite>(sprite)](auto* loaded) {
        // `wanted` holds the old sprite, so no new one can get the same address and pass this
        // comparison by chance.
        if (loaded && get_Sprite() == wanted) show(loaded, part, document.get());
    });
}

void ImageShape::show(pane::Texture* texture, const pane::Rect& part, const XmlParse* animation) {
    pane::Sprite* sprite = get_Sprite();
    if (animation) {
        TpxmlAnimate* frames = TpxmlAnimate::create(*animation, texture);
        if (!frames) return;
        frameScale_ = frames->scale();
        onceFrom_ ? frames->runOnceOn(sprite, *onceFrom_) : frames->runForeverOn(sprite);
    } else {
        const auto [width, height] = texture->size();
        sprite->setTexture(texture);
        // Turns fractions into pixels: on a texture 512 wide, a StartX of 0.25 and a Width of 0.5
        // give 256 pixels from 128 on.
        sprite->setTextureRect({part.origin.x * width, part.origin.y * height,
                                part.size.width * width, part.size.height * height});
        sprite->setAnchor(anchor_);
    }
    picture_ = sprite->contentSize();
    // One side of 0 is enough to replace both: a picture of 100 x 50 with frameScale_ 2 gets 200 x
    // 100.
    if (showSize_.width == 0 || showSize_.height == 0) showSize_ = picture_ * frameScale_;
    UpdateScale(get_LayerScale());
    sway_.runOn(*sprite);
}

void ImageShape::set_AnchorPoint(pane::Vec2 anchor) {
    anchor_ = anchor;
    // Only for a still picture, just as show sets the anchor only there.
    if (get_Sprite() && milliseconds_ == 0) get_Sprite()->setAnchor(anchor);
}

void ImageShape::set_ShowSize(pane::Size size) {
    showSize_ = size;
    UpdateScale(get_LayerScale());
}

void ImageShape::set_ConstantScale(float scale) {
    constantScale_ = scale;
    UpdateScale(get_LayerScale());
}

void ImageShape::set_MirrorX(bool mirrored) {
    mirrorX_ = mirrored;
    UpdateScale(get_LayerScale());
}

void ImageShape::set_MirrorY(bool mirrored) {
    mirrorY_ = mirrored;
    UpdateScale(get_LayerScale());
}

void ImageShape::set_IgnoreShow(bool ignore) {
    ignoreShow_ = ignore;
    UpdateScale(get_LayerScale());
}

// Judged by the width alone, and 1 before the picture is loaded. A picture 100 wide with
// frameScale_ 2 that is shown 300 wide has scale 1.5.
float ImageShape::get_Scale() const {
    const float width = picture_.width * frameScale_;
    return width > 0 ? showSize_.width / width : 1;
}

// Needs a loaded picture: before that the size becomes 0, and show then takes the picture's own.
void ImageShape::set_Scale(float scale) {
    set_ShowSize(picture_ * (frameScale_ * scale));
}

void ImageShape::UpdateScale(float layerScale) {
    pane::Sprite* sprite = get_Sprite();
    // An empty picture would mean a division by 0 below.
    if (!sprite || picture_.width == 0 || picture_.height == 0) return;
    const auto scale = [&](float shown, float own, bool mirrored) {
        // Shown 300 wide, a picture of 100 on a layer of scale 0.5 gets 1.5, or -1.5 when
        // mirrored, if constantScale_ is 1.
        return (mirrored ? -1 : 1) * (ignoreShow_ ? frameScale_ : shown / own) * layerScale *
               constantScale_;
    };
    sprite->setScaleX(scale(showSize_.width, picture_.width, mirrorX_));
    sprite->setScaleY(scale(showSize_.height, picture_.height, mirrorY_));
}

pane::Rect ImageShape::get_BoundBox() {
    return get_Sprite() ? ShapeFunction::BoundBox(*get_Sprite()) : box_;
}

Shape::Hit ImageShape::HitTest(pane::Vec2 layerPoint) {
    return ShapeFunction::HitTestByTexture(layerPoint, get_Location(), get_Sprite(),
                                           get_BoundBox());
}

void ImageShape::onEnter() {
    // The size is kept, as it may have come from a file or a setter.
    if (!get_Sprite()) load(false);
}

} // namespace Hollowmere
