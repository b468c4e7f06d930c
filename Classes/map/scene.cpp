/*
 * Reads and writes a map, moves its view and finds the figure under a point. The layers exist from
 * the constructor on; after AttachScene, LoadScene parses the file and SerializeXml fills the
 * fields and layers. The view's position is offset_, which set_Offset passes on to the layers;
 * dragging and a new camera go through UpdateCamera, which limits the camera's point to the map
 * first. Exact touches use HitTest, and FindTouched widens the search for fingers.
 * PrepareLoadScene needs no scene and just starts to load the listed resources.
 */
#include "Classes/map/scene.h"

#include "Classes/application/content.h"
#include "Classes/att/xml_fields.h"
#include "Classes/files/cache_file_utils.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/walk_tile.h"
#include "Classes/unit/populace_unit.h"
#include "engine/loop.h"
#include "framework/data_file.h"
#include "framework/log.h"
#include "framework/path.h"

#include <algorithm>

namespace Hollowmere {

namespace {

constexpr struct {
    const char* name;
    float distance;
} kLayers[MapLayer_Count] = {{"天空层", 10000}, {"远山", 800},     {"云雾", 400},     {"近山", 200},
                             {"主层地表", 100}, {"主层角色", 100}, {"主层植物", 100}, {"近景", 25}};

// The comparison is exact, so an extension in capitals doesn't match.
bool isPicture(std::string_view extension) {
    constexpr std::string_view kPictures[] = {"png", "jpg", "jpeg", "tga", "wdp"};
    return std::ranges::find(kPictures, extension) != std::end(kPictures);
}

/** The name of a map may come from the server, so it is checked. */
bool readMap(XmlParse& document, const XString& path, bool log) {
    return PYX::StaysUnderFolder(path.view()) && LoadXmlFromFile(document, path, log, true);
}

/** Where a view begins that shows the point in its middle and ends within the map. `beyond`: how
 *  much is visible on both sides of the view. */
float begin(float point, float view, float whole, float beyond) {
    // The lower limit is applied last and so wins when the map is too small. For a view of 1280 on
    // a map of 2560 with nothing beyond, point 2500 gives 1280 and point 100 gives 0.
    return std::max(beyond, std::min(point - view / 2, whole - view - beyond));
}

/** A screen shows more than its own size on displays of other shapes. */
pane::Size shownBeyond(const pane::Node* host) {
    // A null host fails the cast too and gives zero. A visible origin of -40 gives 40 as the extra
    // width.
    if (!dynamic_cast<const pane::Screen*>(host)) return {};
    const auto [left, bottom] = pane::Loop::shared().visibleOrigin();
    return {std::max(0.f, -left), std::max(0.f, -bottom)};
}

} // namespace

Scene::Scene() {
    for (int i = 0; i < MapLayer_Count; ++i)
        layers_[size_t(i)] = std::make_unique<Layer>(kLayers[i].name, kLayers[i].distance, i << 24);
    get_Layer(MapLayer_Ground)->set_WalkTile(WalkTile::create());
}

Scene::~Scene() = default;

void Scene::AttachScene(pane::Node* host) {
    // A plain pointer that isn't owned; the host must stay alive until DetachScene.
    host_ = host;
    for (const auto& layer : layers_) layer->Attach(host);
}

void Scene::DetachScene() {
    for (const auto& layer : layers_) layer->Detach();
    host_ = nullptr;
}

bool Scene::LoadScene(const XString& path) {
    path_ = path;
    XmlParse document;
    if (readMap(document, path, true) && SerializeXml(document, 1)) {
        // Runs after reading, since the width of the map comes from the file.
        for (const auto& layer : layers_)
            layer->CentreBackground(size_.width, get_ViewSize().width);
        return true;
    }
    PYX::Log("Scene::LoadScene(%s) failed to serialize xml file", path.c_str());
    DetachScene();
    return false;
}

bool Scene::SerializeXml(XmlNode& node, int load) {
    XmlFields fields(node, load);
    uint32_t version = 1;
    fields("Version", version);
    // Must be read before the layers, whose tile grids are sized from it below.
    fields.Pair("Size", size_.width, size_.height);
    fields.Pair("BattleOrigin", BattleOrigin.x, BattleOrigin.y);
    fields.Pair("BornLocation", BornLocation.x, BornLocation.y);
    fields("Classify", Classify);
    fields.Translated("SceneName", SceneName);
    fields("DependAssemble", DependAssemble);
    fields("DependMission", DependMission);
    fields("MinLevel", MinLevel);
    fields("MaxLevel", MaxLevel);
    fields("Music", Music);
    if (!load) {
        for (int32_t i = 0; i < MapLayer_Count; ++i) {
            XmlNode* layer = node.AddNode("Layer");
            SerializeXmlAttInt(load, *layer, "Index", i);
            if (!get_Layer(i)->SerializeXml(*layer, load)) return false;
        }
        return true;
    }
    for (int cursor = 0; XmlNode* element = node.FindNextNode(cursor, "Layer");) {
        int32_t index = 0;
        SerializeXmlAttInt(load, *element, "Index", index);
        Layer* layer = get_Layer(index);
        // An index outside the eight layers is skipped and doesn't count as a failure.
        if (!layer) continue;
        layer->ResetTiles(WalkTile::tilesAlong(size_.width), WalkTile::tilesAlong(size_.height));
        if (!layer->SerializeXml(*element, load)) return false;
    }
    return true;
}

void Scene::onEnter() {
    for (const auto& layer : layers_) layer->onEnter();
}

void Scene::onExit() {
    // The last layer leaves first, the reverse of onEnter.
    for (auto layer = layers_.rbegin(); layer != layers_.rend(); ++layer) (*layer)->onExit();
}

bool Scene::PrepareLoadScene(const XString& path) {
    XmlParse document;
    if (!readMap(document, path, false)) return false;
    const XmlNode* list = document.FindFirstNode("Refs");
    if (!list) return false;
    std::vector<XString> files;
    _pyxSplitStringA(list->get_Text(), "\r\n", files, true);
    const GameContent* content = GameContent::shared();
    // Without content there is no cache, and files other than pictures are passed over.
    QVCacheFileUtils* cache = content ? content->get_FileCache() : nullptr;
    for (const XString& file : files) {
        if (isPicture(_pyxFileGetExtA(file).view()))
            pane::TextureStore::shared().loadAsync(file);
        else if (cache)
            cache->cacheFile(file);
    }
    return true;
}

Layer* Scene::get_Layer(int index) const {
    return index >= 0 && index < MapLayer_Count ? layers_[size_t(index)].get() : nullptr;
}

Shape* Scene::FindShapeByName(int layer, const XString& name) const {
    if (name.IsEmpty() || !get_Layer(layer)) return nullptr;
    // If a name occurs twice, the first shape in the layer's order wins.
    for (const REF<Shape>& shape : get_Layer(layer)->get_Shapes())
        if (shape->get_Name() == name) return shape.get();
    return nullptr;
}

ActionShape* Scene::HitTest(pane::Vec2 world) const {
    // Starts with the last layer, so figures in front win. The point is converted for each visible
    // layer, as layers have their own coordinates.
    for (auto layer = layers_.rbegin(); layer != layers_.rend(); ++layer)
        if ((*layer)->get_Visible())
            if (ActionShape* hit = (*layer)->HitTest((*layer)->WorldToLayer(world))) return hit;
    return nullptr;
}

/** Whether the point belongs to a mark above that character, such as that of the next fight. Only
 *  the names of foes and chests count, too: in a town, they would catch taps on the ground. */
static bool isMarkedAt(const QVUnit& unit, pane::Vec2 onScreen) {
    const auto* person = dynamic_cast<const QVPopulaceUnit*>(&unit);
    const bool isInValley = person && person->PlacedFunction;
    return std::ranges::any_of(unit.get_HeadNode()->children(), [&](const pane::Node* part) {
        const bool isMark = part->tag() < QVUnit::kNameLabel; // the first of the texts' tags
        return (isMark || isInValley) && part->visible() &&
               pane::Rect({}, part->contentSize()).contains(part->toLocal(onScreen));
    });
}

static ActionShape* findMarked(const Layer& layer, pane::Vec2 onScreen) {
    // Where marks overlap, the earlier shape in the layer's order wins.
    for (const REF<Shape>& shape : layer.get_Shapes()) {
        auto* figure = dynamic_cast<ActionShape*>(shape.get());
        const auto unit = figure && figure->get_Visible() ? figure->get_Unit() : nullptr;
        if (unit && unit->get_Classify() == Unit_Populace &&
            !(figure->get_Flags() & Shape::kUntouchable) && unit->get_HeadNode()->visible() &&
            isMarkedAt(*unit, onScreen))
            return figure;
    }
    return nullptr;
}

ActionShape* Scene::FindTouched(pane::Vec2 world) const {
    constexpr float kRoom = 24, kStep = 12;
    constexpr pane::Vec2 kAround[] = {{0, 1},     {0, -1},     {1, 0},      {-1, 0},
                                      {.7f, .7f}, {.7f, -.7f}, {-.7f, .7f}, {-.7f, -.7f}};
    // An exact hit beats a mark, and a mark beats the margin around the finger.
    if (ActionShape* hit = HitTest(world)) return hit;
    // The map of a dialog doesn't begin in the corner of the screen.
    const pane::Vec2 onScreen = host_ ? host_->toWorld(world) : world;
    if (ActionShape* marked = findMarked(*get_Layer(MapLayer_Characters), onScreen)) return marked;
    // Tests a ring at 12 units and then one at 24, so the nearer figure wins. The diagonals use
    // 0.7 because (0.7, 0.7) has a length of about 1, like the straight directions.
    for (float away = kStep; away <= kRoom; away += kStep)
        for (const pane::Vec2 direction : kAround) {
            ActionShape* near = HitTest(world + direction * away);
            // The margin helps with characters alone; other units need an exact hit.
            if (near && near->get_Unit()->get_Classify() == Unit_Populace) return near;
        }
    return nullptr;
}

void Scene::set_AllLayerScale(float scale) {
    for (const auto& layer : layers_) layer->set_Scale(scale);
}

float Scene::get_AllLayerScale() const {
    return get_Layer(MapLayer_Characters)->get_Scale();
}

pane::Size Scene::get_ViewSize() const {
    return host_ ? host_->contentSize() : pane::Size{};
}

void Scene::set_SceneSize(pane::Size size) {
    size_ = size;
    for (const auto& layer : layers_)
        layer->ResetTiles(WalkTile::tilesAlong(size.width), WalkTile::tilesAlong(size.height));
    // The limits of the view depend on the map's size, so the view is placed again.
    UpdateCamera();
}

void Scene::set_Offset(pane::Vec2 offset) {
    offset_ = offset;
    for (const auto& layer : layers_) layer->set_Offset(offset);
}

void Scene::SetOffsetNotCross(pane::Vec2 offset, float zoom) {
    const auto clamp = [zoom](float value, float view) {
        // A view of 1280 at zoom 1.5 allows offsets from -320 to 320; at zoom 1 or less, 0 is
        // left.
        const float beyond = std::max(0.f, view * zoom - view) / 2;
        return std::clamp(value, -beyond, beyond);
    };
    const auto [width, height] = get_ViewSize();
    set_Offset({clamp(offset.x, width), clamp(offset.y, height)});
}

pane::Vec2 Scene::GetCameraOffset(pane::Vec2 point) const {
    const auto [width, height] = get_ViewSize();
    const auto [aside, below] = shownBeyond(host_);
    const pane::Vec2 offset{begin(point.x, width, size_.width, aside),
                            begin(point.y, height, size_.height, below)};
    // A map that is narrower than the display stands in its middle, and its pictures continue.
    const float room = width + 2 * aside - size_.width;
    // A map of 1000 under a view of 1280 gives -140, which leaves 140 free on both sides. The
    // height keeps its usual limits.
    return room > 0 ? pane::Vec2{(size_.width - width) / 2, offset.y} : offset;
}

void Scene::SetCameraOffset(pane::Vec2 point) {
    const pane::Vec2 offset = GetCameraOffset(point);
    // UpdateCamera comes here in every frame, so an unchanged offset is not passed to the layers
    // again.
    if (offset != offset_) set_Offset(offset);
}

void Scene::SetCameraMiddle() {
    SetCameraOffset({size_.width / 2, size_.height / 2});
}

void Scene::Drag(pane::Vec2 by) {
    if (!camera_) return;
    const auto [width, height] = get_ViewSize();
    // The camera's point is the middle of the view, hence the half size. At offset 100 and width
    // 1280, a drag of 30 gives 100 + 640 - 30 = 710, and so offset 70 where the map's edges allow
    // it. As offset_ is already limited, drags beyond an edge don't add up.
    camera_->set_Point(offset_ + pane::Vec2{width / 2, height / 2} - by);
    UpdateCamera();
}

void Scene::UpdateCamera() {
    if (camera_) SetCameraOffset(camera_->get_Point());
}

void Scene::set_Camera(const REF<Camera>& camera) {
    if (camera == camera_) return;
    // Null is accepted and leaves the view where it is.
    camera_ = camera;
    UpdateCamera();
}

} // namespace Hollowmere
