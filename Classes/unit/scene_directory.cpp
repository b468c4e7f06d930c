/*
 * Loads map files into scenes that exist without being shown, and keeps them by path.
 * LoadSceneFromDirectory empties the directory and goes through the zones; LoadSceneFromXmlFile
 * parses a file, fills a QVScene through SerializeXml and stores it; CreatePopulace makes a
 * character for a shape that names a known record. FindScene compares the name as it is, so
 * callers must pass the relative form that serves as the key.
 */
#include "Classes/unit/scene_directory.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/feature_attributes.h"
#include "Classes/map/text_values.h"
#include "framework/data_file.h"
#include "framework/path.h"
#include "framework/xml_values.h"

#include <cstdlib>

namespace Hollowmere {

using pyx_singlebyte::XmlParse;

// One map

bool QVScene::SerializeXml(XmlNode& root) {
    constexpr int kFirstLayer = 4, kLastLayer = 6; // layers with characters
    constexpr int kManyPlayers = 99999;
    int cursor = 0;
    while (const XmlNode* layer = root.FindNextNode(cursor, "Layer")) {
        const int index = atoi(layer->FindAttribValue("Index"));
        if (index < kFirstLayer || index > kLastLayer) continue;
        int next = 0;
        while (const XmlNode* shape = layer->FindNextNode(next, "Shape")) {
            const XString record = shape->FindAttribValue("Populace");
            if (!record.IsEmpty()) CreatePopulace(_String2Guid(record), *shape);
        }
    }
    Classify = atoi(root.FindAttribValue("Classify"));
    DependAssemble = root.FindAttribValue("DependAssemble");
    DesignNumPlayer = atoi(root.FindAttribValue("DesignNumPlayer"));
    if (DesignNumPlayer == 0) DesignNumPlayer = kManyPlayers;
    SerializeXmlAttInt(1, root, "MinLevel", MinLevel);
    SerializeXmlAttInt(1, root, "MaxLevel", MaxLevel);
    const pane::Vec2 born = readPoint(root.FindAttribValue("BornLocation"));
    BornLocation = {int32_t(born.x), int32_t(born.y)};
    return true;
}

bool QVScene::CreatePopulace(const _GUID& record, const XmlNode& shape) {
    const auto unit = std::make_shared<QVPopulaceUnit>();
    if (!unit->Initialize(0, theAtt.Find<PopulaceAttribute>(record), shape)) return false;
    unit->SceneName = Name;
    // PlacedId may change the BID, so the key must come from its result. The first unit with BID 5
    // gets the key 0x80000005; a second one, with one entry in the map, gets 0xFFFFFFFE as both
    // BID and key.
    const uint32_t key = QVPopulaceUnit::PlacedId(unit->BID, Populace);
    Populace[key] = unit;
    return true;
}

void QVScene::update(float seconds) {
    constexpr float kInterval = 0.2f;
    sinceUpdate_ += seconds;
    // Time adds up until it exceeds 0.2 s and is then passed on whole: with frames of 0.15 s, the
    // second call updates with 0.3. An ending scene skips the wait.
    if (get_LifeState() == kAlive && sinceUpdate_ <= kInterval) return;
    QVNode::update(std::exchange(sinceUpdate_, 0));
}

void QVScene::OnDestroy() {
    // The characters are not added as child nodes, so the base class would not release them.
    Populace.clear();
    QVNode::OnDestroy();
}

// The directory of all maps

void SceneDirectory::LoadSceneFromDirectory() {
    // Must come first, because LoadSceneFromXmlFile keeps a scene whose key exists and would not
    // read its file again.
    ClearSceneDirectory();
    for (const auto& zone : theAtt.List<ZoneAttribute>().Records())
        LoadSceneFromXmlFile(zone->Scene, true);
}

bool SceneDirectory::LoadSceneFromXmlFile(const XString& path, bool force) {
    const XString name = _pyxFileFixupPathA(path);
    const XString key = _pyxFileGetRelativePathA("scene/", name);
    if (scenes_.contains(key)) return true;
    XmlParse document;
    if (!LoadXmlFromFile(document, name, true, true)) return false;
    // Checked before the scene is built, so a refused file leaves no entry.
    if (!force && atoi(document.FindAttribValue("Classify")) == 0) return false;
    const auto scene = std::make_shared<QVScene>();
    scene->Name = name;
    scene->SerializeXml(document);
    scenes_[key] = scene;
    return true;
}

std::shared_ptr<QVScene> SceneDirectory::FindScene(const XString& name) const {
    const auto found = scenes_.find(name);
    return found == scenes_.end() ? nullptr : found->second;
}

} // namespace Hollowmere
