#pragma once

#include "Classes/att/populace_function_effector.h"
#include "Classes/map/shape.h"
#include "Classes/map/walk_tile.h"
#include "engine/sheet.h"
#include "engine/sprite.h"

#include <memory>
#include <vector>

namespace Hollowmere {

/** The layers of a map, from back to front. */
enum LayerClassify : int32_t {
    MapLayer_Sky,
    MapLayer_FarHills,
    MapLayer_Mist,
    MapLayer_NearHills,
    MapLayer_Ground, // units walk on it; shadows lie here
    MapLayer_Characters,
    MapLayer_Plants, // effects are shown here, too
    MapLayer_Foreground,
    MapLayer_Count,
};

/** A layer of a map. It moves with the view; near layers move faster, distant ones slower. */
class Layer {
public:
    enum Flag : int32_t { kVisible = 1 };
    /** A character that the scene file has placed on this layer. */
    struct Populace {
        PopulaceShape* shape; // a shape of this layer
        PopulaceAttribute* record;
        REF<PopulaceFunctionEffector> effector; // of this character only; may be null
    };

    Layer(const char* name, float distance, int zBase)
        : name_(name), zBase_(zBase), distance_(distance) {}
    Layer(const Layer&) = delete;
    Layer& operator=(const Layer&) = delete;
    ~Layer();

    void Attach(pane::Node* host);
    /** Removes all shapes of the layer. Its empty node stays on the host. */
    void Detach();
    /** If a file contains a layer twice, the shapes of both are kept. */
    bool SerializeXml(XmlNode& node, int load);
    void onEnter();
    void onExit();

    /** The layer becomes its owner. */
    void AddShape(const REF<Shape>& shape);
    void RemoveShape(Shape* shape);
    const std::vector<REF<Shape>>& get_Shapes() const { return shapes_; }
    /** Returns the placed characters and forgets them. */
    std::vector<Populace> TakePopulace() { return std::move(populace_); }
    /** The front-most figure of a unit that is opaque at this point, or null. */
    ActionShape* HitTest(pane::Vec2 layerPoint) const;

    /** Null before the layer is attached. */
    pane::Sheet* get_Node() const { return node_; }
    const XString& get_Name() const { return name_; }
    bool get_Visible() const { return flags_ & kVisible; }
    void set_Visible(bool visible);
    float get_Scale() const { return scale_; }
    void set_Scale(float scale);
    void set_Distance(float distance);
    void set_Background(const XString& file);
    /** Lets the background continue equally at both sides of what the usual screen shows of it:
     *  long phones show more. */
    void CentreBackground(float mapWidth, float viewWidth);
    /** Moves the layer for a view at that offset. */
    void set_Offset(pane::Vec2 view);

    WalkTile* get_WalkTile() const { return walkTile_; }
    void set_WalkTile(WalkTile* mask);
    /** Resizes the mask and keeps the tiles that both sizes share. Does nothing without a mask. */
    void ResetTiles(uint32_t columns, uint32_t rows);
    /** Only set for a layer with a mask, after a file was read. */
    const std::shared_ptr<NavigateMeth>& get_Navigate() const { return navigate_; }

    pane::Vec2 LayerToWorld(pane::Vec2 point) const;
    pane::Vec2 WorldToLayer(pane::Vec2 point) const;
    /** Returns (0, 0) without a mask. */
    pane::Vec2 LayerToTile(pane::Vec2 point) const;
    pane::Vec2 WorldToTile(pane::Vec2 point) const { return LayerToTile(WorldToLayer(point)); }

private:
    friend class Shape; // it may move itself to another layer

    bool takeOut(const Shape* shape);
    void readShape(XmlNode& node);
    void updateScale();
    float backgroundX(float width) const;

    const XString name_;
    const int zBase_; // z value of the layer's node on the host
    int32_t flags_ = kVisible;
    float scale_ = 1;
    float distance_; // in per cent; at 100 the layer moves exactly with the view
    XString background_;
    float mapWidth_ = 0, viewWidth_ = 0;
    std::vector<REF<Shape>> shapes_;
    std::vector<Populace> populace_;
    pane::Own<pane::Sheet> node_;
    pane::Own<pane::Sprite> backgroundSprite_;
    pane::Own<WalkTile> walkTile_;
    std::shared_ptr<NavigateMeth> navigate_;
};

} // namespace Hollowmere
