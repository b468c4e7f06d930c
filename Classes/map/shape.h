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

/** Something on a layer of a map. It is a model object; what shows it is a node on the layer's own
 *  node, made when its pictures have come and given up whenever the map leaves the stage.
 *
 * The layer owns its shapes. Dialogs own theirs, which have no layer: they add the node to one of
 * their own. */
class Shape : public AuxIUnknown<> {
public:
    enum Flag : int32_t {
        kVisible = 0x1,
        kNoLabel = 0x4, // above the unit's head
        kUntouchable = 0x8,
        kBlocksDependents = 0x80, // who depends on it is not shown before it is won
        kLeftOut = 0x100,         // of the map
        kNoShadow = 0x200,
    };
    enum Hit { kOutside = 0, kInBox = 1, kOpaque = 2 };

    /** In the class that a scene file names, but not yet in the layer's list. None for an unknown
     *  class or a layer that is not attached. */
    static REF<Shape> makeShapeFromClassID(Layer* layer, uint64_t classId);

    ~Shape() override;

    virtual uint64_t get_ClassID() const = 0;
    /** The base moves what all have. False leaves the shape out, of the map or of the file. */
    virtual bool SerializeXml(XmlNode& node, int load);
    /** Another one like it on the same layer; none without a layer. */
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
    /** Of its node: those further down are in front. */
    int get_ZOrder() const;

    /** Relative to the location. */
    virtual pane::Rect get_BoundBox() { return box_; }
    virtual Hit HitTest(pane::Vec2 layerPoint);

    Layer* GetOwnerLayer() const { return owner_; }
    /** Moves from its layer to another one. */
    void SetOwner(Layer* layer);
    float get_LayerScale() const;
    /** The layer's scale has changed, or what it scales. */
    virtual void UpdateScale(float layerScale) {}

    /** Null as long as it shows nothing. */
    pane::Node* get_Node() const { return node_; }
    /** Gives up the node and the layer. */
    virtual void Detach();
    /** The map takes the stage or leaves it. */
    virtual void onEnter() {}
    virtual void onExit() { dropNode(); }

protected:
    using TextureAnswer = std::function<void(pane::Texture*)>;

    /** Takes over the looks of a shape of the same class. */
    virtual void CopyFrom(const Shape& other);
    /** The answer may come at once; it is null when the texture can't be had. The shape lives until
     *  then. */
    void AsynchLoadTexture(const char* path, const TextureAnswer& answer);
    virtual void Reload() {}

    /** Shows that node, on the layer if there is one, instead of the old. */
    void showNode(pane::Node* node);
    void dropNode();

    int32_t flags_ = kVisible;
    XString name_;
    int32_t zBias_ = 0;
    pane::Vec2 location_;
    pane::Rect box_{0, 0, 100, 100};

private:
    friend class Layer; // becomes the owner of what is added to it

    Layer* owner_ = nullptr;
    pane::Own<pane::Node> node_;
};

} // namespace Hollowmere
