/*
 * Holds the state that shapes have in common and carries it over to the node that shows them.
 * Flags, location and z bias live in the shape, so they can be set while there is no node;
 * showNode applies them to a new one. Shapes are made by class id, belong to a layer through
 * owner_, and are kept alive by a reference while a texture is loading.
 */
#include "Classes/map/shape.h"

#include "Classes/att/xml_fields.h"
#include "Classes/map/image_shape.h"
#include "Classes/map/layer.h"
#include "Classes/map/particle_shape.h"
#include "Classes/map/populace_shape.h"

#include <algorithm>

namespace Hollowmere {

namespace {

/** A request for a texture. The texture store retains it until it has answered. */
class TextureRequest : public pane::Object {
public:
    explicit TextureRequest(std::function<void(pane::Texture*)> answer)
        : answer_(std::move(answer)) {}
    // The answer is moved out before it is called, so it runs once, and the reference to the shape
    // that it captured ends with the call, even if the request lives longer.
    void arrive(pane::Texture* texture) { std::exchange(answer_, nullptr)(texture); }

private:
    std::function<void(pane::Texture*)> answer_;
};

// A new class of shape needs a case here, or scene files that name it get null.
Shape* makeShape(uint64_t classId) {
    switch (classId) {
    case ImageShape::kClassID:
        return new ImageShape;
    case ActionShape::kClassID:
        return new ActionShape;
    case ParticleShape::kClassID:
        return new ParticleShape;
    case PopulaceShape::kClassID:
        return new PopulaceShape;
    default:
        return nullptr;
    }
}

} // namespace

REF<Shape> Shape::makeShapeFromClassID(Layer* layer, uint64_t classId) {
    if (!layer || !layer->get_Node()) return {};
    REF<Shape> shape(makeShape(classId));
    // Lets the shape use the layer's scale before it is added. The layer doesn't own it until
    // AddShape.
    if (shape) shape->owner_ = layer;
    return shape;
}

Shape::~Shape() {
    // The parent would otherwise keep the node and go on showing it.
    dropNode();
}

bool Shape::SerializeXml(XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields("Flags", flags_);
    fields("Name", name_);
    fields.Pair("Location", location_.x, location_.y);
    fields("ZBias", zBias_);
    return true;
}

REF<Shape> Shape::Clone() const {
    const REF<Shape> copy = makeShapeFromClassID(owner_, get_ClassID());
    // Also covers a missing owner, so owner_ can be used below.
    if (!copy) return {};
    copy->CopyFrom(*this);
    copy->UpdateScale(owner_->get_Scale());
    owner_->AddShape(copy);
    return copy;
}

// Leaves out the node and the owner, which belong to one shape alone.
void Shape::CopyFrom(const Shape& other) {
    flags_ = other.flags_;
    name_ = other.name_;
    zBias_ = other.zBias_;
    location_ = other.location_;
    box_ = other.box_;
}

void Shape::set_Visible(bool visible) {
    flags_ = visible ? flags_ | kVisible : flags_ & ~kVisible;
    if (node_) node_->setVisible(visible);
}

void Shape::set_Location(pane::Vec2 location) {
    location_ = location;
    if (!node_) return;
    node_->setPosition(location);
    node_->setZ(get_ZOrder());
}

void Shape::set_ZBias(int bias) {
    zBias_ = bias;
    if (node_) node_->setZ(get_ZOrder());
}

int Shape::get_ZOrder() const {
    constexpr float kFarthest = 0xfffff; // beyond this, shapes would get z values of the shadows
    const int bias = std::clamp(zBias_, -0x10000000, 0x10000000); // a file may contain any number
    // At y 300 without bias the result is 1048276, at y 100 it is 1048476, thus in front. The
    // limits keep it between 1 and 0x1fffff, so kBehindFigure makes it negative, and the sum can't
    // overflow.
    return bias + 0x100000 - int(std::clamp(location_.y, -kFarthest, kFarthest));
}

Shape::Hit Shape::HitTest(pane::Vec2 layerPoint) {
    return get_BoundBox().contains(layerPoint - location_) ? kInBox : kOutside;
}

void Shape::SetOwner(Layer* layer) {
    if (!layer || layer == owner_) return;
    // The old layer may hold the last reference, and takeOut would then destroy the shape in the
    // middle of the move.
    const REF<Shape> held = REF<Shape>::share(this);
    if (owner_) owner_->takeOut(this);
    layer->AddShape(held);
    Reload();
}

float Shape::get_LayerScale() const {
    return owner_ ? owner_->get_Scale() : 1;
}

void Shape::Detach() {
    dropNode();
    owner_ = nullptr;
}

void Shape::AsynchLoadTexture(const char* path, const TextureAnswer& answer) {
    const auto request = pane::Own<TextureRequest>::adopt(new TextureRequest(
        [held = REF<Shape>::share(this), answer](pane::Texture* texture) { answer(texture); }));
    pane::TextureStore::shared().loadAsync(path, {request.get(), &TextureRequest::arrive});
}

void Shape::showNode(pane::Node* node) {
    dropNode();
    node_ = node;
    if (!node) return;
    node->setPosition(location_);
    node->setVisible(get_Visible());
    // Without a layer the node gets no parent here; the owner of the shape adds it.
    if (owner_ && owner_->get_Node()) owner_->get_Node()->addChild(node, get_ZOrder());
}

void Shape::dropNode() {
    if (node_) node_->removeFromParent();
    node_ = {};
}

} // namespace Hollowmere
