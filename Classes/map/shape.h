#pragma once

#include "Classes/map/Forward.h"
#include "engine/node.h"
#include "engine/texture.h"
#include "framework/reference.h"
#include "framework/xml_document.h"

#include <functional>

namespace Hollowmere {

using pyx_singlebyte::XmlNode;
using pyx_singlebyte::XmlParse;
using pyx_singlebyte::XString;

/** An object on a layer of a map. A node on the layer's node shows it; this node is created when
 *  the pictures are loaded, and removed whenever the map leaves the stage.
 *
 *  The layer owns its shapes. Dialogs own shapes without a layer, and add the node to a node of
 *  their own. */
class Shape : public AuxIUnknown<> {
public:
    enum Flag : int32_t {
        kVisible = 0x1,
        kNoLabel = 0x4, // above the unit's head
        kUntouchable = 0x8,
        kBlocksDependents = 0x80, // characters that depend on it stay hidden until it is beaten
        kLeftOut = 0x100,         // not part of the map
        kNoShadow = 0x200,
    };
    enum Hit { kOutside = 0, kInBox = 1, kOpaque = 2 };
    /** The z bias of an effect behind its own figure: makes the z value negative at any height. */
    static constexpr int kBehindFigure = -0x200000;

    /** Creates a shape of the class that a scene file names; the caller adds it to the layer. Null
     *  for an unknown class or a layer that is not attached. */
    static REF<Shape> makeShapeFromClassID(Layer* layer, uint64_t classId);

    ~Shape() override;

    virtual uint64_t get_ClassID() const = 0;
    /** The base class handles the common fields. False leaves the shape out of the map or file. */
    virtual bool SerializeXml(XmlNode& node, int load);
    /** Returns a copy on the same layer; null without a layer. */
    REF<Shape> Clone() const;

    int32_t get_Flags() const { return flags_; }
    void set_Flags(int32_t flags) { flags_ = flags; }
    const XString& get_Name() const { return name_; }
    bool get_Visible() const { return flags_ & kVisible; }
    virtual void set_Visible(bool visible);
    /** In the layer's coordinates. */
    pane::Vec2 get_Location() const { return location_; }
    virtual void set_Location(pane::Vec2 location);
    void set_ZBias(int bias);
    /** The z value of its node: shapes further down are in front. */
    int get_ZOrder() const;

    /** Relative to the location. */
    virtual pane::Rect get_BoundBox() { return box_; }
    virtual Hit HitTest(pane::Vec2 layerPoint);

    Layer* GetOwnerLayer() const { return owner_; }
    /** Moves the shape to another layer. */
    void SetOwner(Layer* layer);
    float get_LayerScale() const;
    /** Called when the layer's scale has changed, or the size of the shape. */
    virtual void UpdateScale(float layerScale) {}

    /** Null while the shape shows nothing. */
    pane::Node* get_Node() const { return node_; }
    /** Removes the node and leaves the layer. */
    virtual void Detach();
    /** Called when the map enters or leaves the stage. */
    virtual void onEnter() {}
    virtual void onExit() { dropNode(); }

protected:
    using TextureAnswer = std::function<void(pane::Texture*)>;

    /** Copies the appearance of a shape of the same class. */
    virtual void CopyFrom(const Shape& other);
    /** The callback may run at once; its texture is null after a failure. The shape is retained
     *  until then. */
    void AsynchLoadTexture(const char* path, const TextureAnswer& answer);
    virtual void Reload() {}

    /** Replaces the node that is shown, on the layer if there is one. */
    void showNode(pane::Node* node);
    void dropNode();

    int32_t flags_ = kVisible;
    XString name_;
    int32_t zBias_ = 0;
    pane::Vec2 location_;
    pane::Rect box_{0, 0, 100, 100};

private:
    friend class Layer; // owns the shapes that are added to it

    Layer* owner_ = nullptr;
    pane::Own<pane::Node> node_;
};

} // namespace Hollowmere
