/*
 * Shows a particle effect once its texture has been loaded in the background. Reading a map,
 * copying a shape and setting another effect lead to Reload, whose callback lets show create the
 * node; anchor and scale are then applied to the node and to the box for hits.
 */
#include "Classes/map/particle_shape.h"

#include "Classes/att/xml_fields.h"
#include "engine/particles.h"

#include <algorithm>

namespace Hollowmere {

namespace {

constexpr int kLargestTexture = 2048;
constexpr float kSmallestBox = 32;

} // namespace

bool ParticleShape::SerializeXml(XmlNode& node, int load) {
    Shape::SerializeXml(node, load);
    XmlFields fields(node, load);
    fields.Pair("AnchorPoint", anchor_.x, anchor_.y);
    fields("Scale", scale_);
    fields("m_strFile", file_);
    if (load) Reload();
    return true;
}

void ParticleShape::CopyFrom(const Shape& other) {
    Shape::CopyFrom(other);
    const auto& particles = static_cast<const ParticleShape&>(other);
    anchor_ = particles.anchor_;
    scale_ = particles.scale_;
    file_ = particles.file_;
    Reload();
}

void ParticleShape::set_ParticleSysFile(const XString& file) {
    if (file_ == file) return;
    file_ = file;
    Reload();
}

void ParticleShape::Reload() {
    const XString path = pane::Particles::texturePath(file_);
    AsynchLoadTexture(path, [=, this, file = file_](pane::Texture* texture) {
        // The effect may have been changed during loading; a late result for the old name is
        // dropped.
        if (texture && file == file_) show(texture, path);
    });
}

void ParticleShape::show(pane::Texture* texture, const XString& path) {
    if (!GetOwnerLayer()) return;
    // An effect with a larger texture is not shown, and the texture leaves the store again.
    if (std::max(texture->width(), texture->height()) > kLargestTexture) {
        pane::TextureStore::shared().remove(path);
        return;
    }
    showNode(pane::Particles::create(file_));
    set_AnchorPoint(anchor_);
}

void ParticleShape::set_AnchorPoint(pane::Vec2 anchor) {
    anchor_ = anchor;
    if (get_Node()) get_Node()->setAnchor(anchor);
    UpdateScale(get_LayerScale());
}

void ParticleShape::set_Scale(float scale) {
    scale_ = scale;
    UpdateScale(get_LayerScale());
}

void ParticleShape::UpdateScale(float layerScale) {
    const auto* particles = static_cast<pane::Particles*>(get_Node());
    if (!particles) return;
    // With scale 2, layer scale 0.5 and start size 20, the side is 2 * 0.5 * 32 = 32.
    const float side = scale_ * layerScale * std::max(kSmallestBox, particles->startSize());
    box_ = {-side * anchor_.x, -side * anchor_.y, side, side};
    get_Node()->setScale(scale_ * layerScale);
}

Shape::Hit ParticleShape::HitTest(pane::Vec2 layerPoint) {
    return Shape::HitTest(layerPoint) == kOutside ? kOutside : kOpaque;
}

void ParticleShape::onEnter() {
    // Tries again when no node exists, for instance because the texture arrived while there was no
    // owner layer.
    if (!get_Node() && !file_.IsEmpty()) Reload();
}

} // namespace Hollowmere
