/*
 * Keeps one layer of a map: its shapes, background and walk mask, and the node that moves with the
 * view. SerializeXml builds the shapes from their class ids and lists the characters among them
 * until TakePopulace fetches them. Changes of scale go through updateScale, which hands them on to
 * background, mask and shapes. Attach has to come before a file is read, because without a node
 * set_Background stores the name but makes no sprite.
 */
#include "Classes/map/layer.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/att/xml_fields.h"
#include "Classes/map/navigate_meth.h"
#include "Classes/map/populace_shape.h"
#include "Classes/map/walk_tile.h"
#include "Classes/unit/unit.h"
#include "engine/verify.h"
#include "framework/log.h"

#include <algorithm>
#include <cmath>

namespace Hollowmere {

namespace {

constexpr float kTileSide = 32; // at scale 1
constexpr int kMaskZ = 0x7ffffff;

/** Reads the function that the map's file adds to this figure, besides those of its record. */
REF<PopulaceFunctionEffector> readEffector(const XmlNode& shape) {
    // Null is a normal result: for a shape without this node, or when CreateEffector makes nothing
    // of the class id.
    XmlNode* node = shape.FindFirstNode("Effector");
    if (!node) return {};
    uint64_t classId = 0;
    SerializeXmlAttUInt64(1, *node, "ID", classId);
    REF<PopulaceFunctionEffector> effector = PopulaceFunctionEffector::CreateEffector(classId);
    if (!effector) return {};
    effector->ClassID = classId;
    effector->Index = 0;
    effector->SerializeXml(*node, 1);
    return effector;
}

} // namespace

Layer::~Layer() {
    if (!node_) return;
    // The shapes are detached while the node still exists.
    Detach();
    node_->removeFromParent();
}

void Layer::Attach(pane::Node* host) {
    if (!node_) {
        node_ = pane::Sheet::create();
        node_->setVisible(get_Visible());
        host->addChild(node_, zBase_);
    }
    // May run again after Detach, which leaves the node but takes the mask off it. The test of the
    // parent prevents adding the mask twice.
    if (walkTile_ && !walkTile_->parent()) node_->addChild(walkTile_, kMaskZ);
}

void Layer::Detach() {
    if (node_) node_->removeAllChildren();
    backgroundSprite_ = {};
    // The list is emptied before the loop, so a shape that calls back into the layer while it
    // detaches can't disturb the iteration.
    for (const REF<Shape>& shape : std::exchange(shapes_, {})) shape->Detach();
    populace_.clear();
    navigate_.reset();
}

void Layer::onEnter() {
    // Goes by index and holds each shape, because onEnter may add or remove shapes: an iterator
    // could become invalid, and the shape could be freed during its own call.
    for (size_t i = 0; i < shapes_.size(); ++i) REF<Shape>(shapes_[i])->onEnter();
}

void Layer::onExit() {
    // Backwards, and with a second check of the index, as one onExit may remove several shapes.
    for (size_t i = shapes_.size(); i-- > 0;)
        if (i < shapes_.size()) REF<Shape>(shapes_[i])->onExit();
}

bool Layer::SerializeXml(XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields("Flags", flags_);
    fields("Scale", scale_);
    // A file without a Scale means 1, whatever the layer had before.
    if (!node.FindAttrib("Scale")) scale_ = load ? 1 : scale_;
    fields("Distance", distance_);
    fields("Background", background_);
    if (!load) {
        if (walkTile_) walkTile_->SerializeXml(*node.AddNode("walktile"), load);
        for (const REF<Shape>& shape : shapes_) {
            XmlNode* child = node.AddNode("Shape");
            uint64_t classId = shape->get_ClassID();
            SerializeXmlAttUInt64(load, *child, "ClassID", classId);
            // A shape that declines to be written leaves no empty node behind.
            if (!shape->SerializeXml(*child, load)) node.DelNode(child);
        }
        return true;
    }
    if (walkTile_) {
        // Stands in for a missing walktile node, so the mask is read and the path finder built in
        // either case.
        XmlNode none;
        XmlNode* mask = node.FindFirstNode("walktile");
        walkTile_->SerializeXml(mask ? *mask : none, load);
        navigate_ = std::make_shared<NavigateMeth>();
        navigate_->Build(*walkTile_);
    }
    // Passes a copy, since set_Background takes a reference and assigns it to this very member.
    set_Background(XString(background_));
    // The flags were read straight into the field; this brings the node into line with them.
    set_Visible(get_Visible());
    updateScale();
    populace_.clear();
    for (int cursor = 0; XmlNode* child = node.FindNextNode(cursor, "Shape");) readShape(*child);
    return true;
}

void Layer::readShape(XmlNode& node) {
    uint64_t classId = 0;
    SerializeXmlAttUInt64(1, node, "ClassID", classId);
    const REF<Shape> shape = Shape::makeShapeFromClassID(this, classId);
    if (!shape) {
        PYX::Log("Layer %s can't take a shape of class %llu", name_.c_str(),
                 static_cast<unsigned long long>(classId));
        return;
    }
    if (!shape->SerializeXml(node, 1)) {
        // The shape was made for this layer but isn't in its list yet, so Detach must be called
        // here.
        shape->Detach();
        return;
    }
    shapes_.push_back(shape);
    // A character without a known record stays as a shape but isn't listed in populace_.
    if (auto* populace = dynamic_cast<PopulaceShape*>(shape.get()))
        if (auto* record = theAtt.Find<PopulaceAttribute>(populace->get_idPopulace()))
            populace_.push_back({populace, record, readEffector(node)});
}

void Layer::AddShape(const REF<Shape>& shape) {
    shape->owner_ = this;
    shapes_.push_back(shape);
}

bool Layer::takeOut(const Shape* shape) {
    // populace_ holds bare pointers to the shapes, so an entry must go together with its shape.
    std::erase_if(populace_, [&](const Populace& entry) { return entry.shape == shape; });
    return std::erase_if(shapes_, [&](const auto& each) { return each.get() == shape; }) > 0;
}

void Layer::RemoveShape(Shape* shape) {
    // Without this reference takeOut could drop the last one, and Detach would run on a freed
    // shape.
    const REF<Shape> held = REF<Shape>::share(shape);
    if (takeOut(shape)) shape->Detach();
}

/** Other players who pass by don't catch the taps on those whom they hide. */
static bool comesFirst(const ActionShape& one, const ActionShape& other) {
    // Both figures need a unit, which HitTest makes sure of. A monster at z 5 comes before another
    // player at z 9; between two monsters the higher z decides.
    const auto passesBy = [](const ActionShape& figure) {
        return figure.get_Unit()->get_Classify() == Unit_Player;
    };
    return passesBy(one) != passesBy(other) ? passesBy(other)
                                            : one.get_ZOrder() > other.get_ZOrder();
}

ActionShape* Layer::HitTest(pane::Vec2 layerPoint) const {
    ActionShape* foremost = nullptr;
    // The figure's own hit test comes last, so it is only made for one that would replace the
    // foremost so far.
    for (const REF<Shape>& shape : shapes_) {
        auto* figure = dynamic_cast<ActionShape*>(shape.get());
        if (figure && figure->get_Visible() && figure->get_Unit() &&
            (!foremost || comesFirst(*figure, *foremost)) &&
            figure->HitTest(layerPoint) == Shape::kOpaque)
            foremost = figure;
    }
    return foremost;
}

void Layer::set_Visible(bool visible) {
    flags_ = visible ? flags_ | kVisible : flags_ & ~kVisible;
    if (node_) node_->setVisible(visible);
}

void Layer::set_Scale(float scale) {
    scale_ = scale;
    updateScale();
}

void Layer::updateScale() {
    if (backgroundSprite_) {
        backgroundSprite_->setScale(scale_);
        // The anchor is the lower left corner, so this x is the picture's left edge.
        backgroundSprite_->setPosition(
            {backgroundX(backgroundSprite_->contentSize().width * scale_), 0});
    }
    if (walkTile_) walkTile_->setTileSize({kTileSide * scale_, kTileSide * scale_});
    for (const REF<Shape>& shape : shapes_) shape->UpdateScale(scale_);
}

void Layer::set_Background(const XString& file) {
    background_ = file;
    if (!node_) return;
    if (backgroundSprite_) backgroundSprite_->removeFromParent();
    backgroundSprite_ = file.IsEmpty() ? nullptr : pane::Sprite::create(file.c_str());
    if (!backgroundSprite_) return;
    backgroundSprite_->setAnchor({0, 0});
    node_->addChild(backgroundSprite_, 0);
    updateScale();
}

/** Where a picture of this width begins. */
float Layer::backgroundX(float width) const {
    // Written as a negation so that NaN ends up here as well.
    if (!(mapWidth_ > 0 && viewWidth_ > 0 && distance_ > 0)) return 0; // of a broken file
    // What the view shows of the layer while it crosses the map.
    const float seen = viewWidth_ + (mapWidth_ - viewWidth_) * 100 / distance_;
    // With a view of 800, a map of 2000 and a distance of 200, 1400 are seen. A picture 1600 wide
    // begins at -100; one of 1000 would begin at 200 and leave a gap, so it is held at 0.
    return std::min(std::round((seen - width) / 2), 0.f);
}

void Layer::CentreBackground(float mapWidth, float viewWidth) {
    // Both are kept, because a background set later is placed by them too.
    mapWidth_ = mapWidth;
    viewWidth_ = viewWidth;
    updateScale();
}

void Layer::set_Offset(pane::Vec2 view) {
    // At distance 200 the layer moves half as far as the view, at 50 twice as far. A distance of 0
    // or less pins it to the origin.
    if (node_) node_->setPosition(distance_ > 0 ? view * (-100 / distance_) : pane::Vec2{});
}

void Layer::set_WalkTile(WalkTile* mask) {
    // A mask that already hangs on a node is refused, and the present one stays. Null removes the
    // mask.
    if (mask && !VERIFY(!mask->parent())) return;
    if (walkTile_) walkTile_->removeFromParent();
    walkTile_ = mask;
    if (!mask) return;
    mask->setVisible(false);
    updateScale();
    if (node_) node_->addChild(mask, kMaskZ);
}

void Layer::ResetTiles(uint32_t columns, uint32_t rows) {
    if (walkTile_) walkTile_->setTiles(columns, rows, true);
}

// Shifts by the node's position alone; WorldToLayer is the exact inverse.
pane::Vec2 Layer::LayerToWorld(pane::Vec2 point) const {
    return node_ ? point + node_->position() : point;
}

pane::Vec2 Layer::WorldToLayer(pane::Vec2 point) const {
    return node_ ? point - node_->position() : point;
}

pane::Vec2 Layer::LayerToTile(pane::Vec2 point) const {
    const auto [width, height] = walkTile_ ? walkTile_->tileSize() : pane::Size{};
    // Not rounded: with tiles of 32, x = 80 gives 2.5. The test prevents a division by 0.
    return width > 0 && height > 0 ? pane::Vec2{point.x / width, point.y / height} : pane::Vec2{};
}

} // namespace Hollowmere
