#pragma once

#include "Classes/att/populace_function_effector.h"
#include "Classes/map/shape.h"
#include "Classes/map/walk_tile.h"
#include "engine/sheet.h"
#include "engine/sprite.h"

#include <memory>
#include <vector>

namespace Hollowmere {

/** The layers of every map, from the back to the front. */
enum LayerClassify : int32_t {
    MapLayer_Sky,
    MapLayer_FarHills,
    MapLayer_Mist,
    MapLayer_NearHills,
    MapLayer_Ground, // can be walked on; shadows lie here
    MapLayer_Characters,
    MapLayer_Plants, // also takes effects
    MapLayer_Foreground,
    MapLayer_Count,
};

/** A part of a map that moves with the view, faster or slower the nearer or farther it is. */
class Layer {
public:
    enum Flag : int32_t { kVisible = 1 };
    /** Somebody whom the scene file has placed here. */
    struct Populace {
        PopulaceShape* shape; // of this layer
        PopulaceAttribute* record;
        REF<PopulaceFunctionEffector> effector; // for this one alone; may be null
    };

    Layer(const char* name, float distance, int zBase)
        : name_(name), zBase_(zBase), distance_(distance) {}
    Layer(const Layer&) = delete;
    Layer& operator=(const Layer&) = delete;
    ~Layer();

    void Attach(pane::Node* host);
    /** Drops all that the layer holds. Its empty node stays on the host. */
    void Detach();
    /** A file may name a layer twice: the shapes of both are kept. */
    bool SerializeXml(XmlNode& node, int load);
    void onEnter();
    void onExit();

    /** The layer becomes its owner. */
    void AddShape(const REF<Shape>& shape);
    void RemoveShape(Shape* shape);
    const std::vector<REF<Shape>>& get_Shapes() const { return shapes_; }
    /** Hands over who was placed here. */
    std::vector<Populace> TakePopulace() { return std::move(populace_); }
    /** The foremost figure that is opaque there and belongs to a unit, or null. */
    ActionShape* HitTest(pane::Vec2 layerPoint) const;

    /** Null before the layer was attached. */
    pane::Sheet* get_Node() const { return node_; }
    const XString& get_Name() const { return name_; }
    bool get_Visible() const { return flags_ & kVisible; }
    void set_Visible(bool visible);
    float get_Scale() const { return scale_; }
    void set_Scale(float scale);
    void set_Distance(float distance);
    void set_Background(const XString& file);
    /** Shows the part of the layer that belongs to a view at that place. */
    void set_Offset(pane::Vec2 view);

    WalkTile* get_WalkTile() const { return walkTile_; }
    void set_WalkTile(WalkTile* mask);
    /** Keeps what old and new size share. Nothing without a mask. */
    void ResetTiles(uint32_t columns, uint32_t rows);
    /** Only where there is a mask, and after a file was read. */
    const std::shared_ptr<NavigateMeth>& get_Navigate() const { return navigate_; }

    pane::Vec2 LayerToWorld(pane::Vec2 point) const;
    pane::Vec2 WorldToLayer(pane::Vec2 point) const;
    /** (0, 0) without a mask. */
    pane::Vec2 LayerToTile(pane::Vec2 point) const;
    pane::Vec2 WorldToTile(pane::Vec2 point) const { return LayerToTile(WorldToLayer(point)); }

private:
    friend class Shape; // may move to another layer

    bool takeOut(const Shape* shape);
    void readShape(XmlNode& node);
    void updateScale();

    const XString name_;
    const int zBase_; // on the host
    int32_t flags_ = kVisible;
    float scale_ = 1;
    float distance_; // 100 moves exactly with the view
    XString background_;
    std::vector<REF<Shape>> shapes_;
    std::vector<Populace> populace_;
    pane::Own<pane::Sheet> node_;
    pane::Own<pane::Sprite> backgroundSprite_;
    pane::Own<WalkTile> walkTile_;
    std::shared_ptr<NavigateMeth> navigate_;
};

} // namespace Hollowmere
