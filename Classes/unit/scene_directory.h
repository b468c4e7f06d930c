#pragma once

#include "Classes/unit/node.h"
#include "Classes/unit/populace_unit.h"

#include <array>
#include <map>
#include <memory>

namespace Hollowmere {

/** The data of a map that is not shown: its bounds for visitors and its characters, without
 *  figures. */
class QVScene : public QVNode {
public:
    /** Reads a map's file. */
    bool SerializeXml(XmlNode& root);
    /** Returns false when there is no such record. */
    bool CreatePopulace(const _GUID& record, const XmlNode& shape);
    void update(float seconds) override;

    XString Name; // path of the map's file
    XString DependAssemble;
    std::array<int32_t, 2> BornLocation{};
    int32_t Classify = 0;
    int32_t MinLevel = 0, MaxLevel = 0;
    int32_t DesignNumPlayer = 0;
    std::map<uint32_t, std::shared_ptr<QVPopulaceUnit>> Populace; // by BID with its highest bit set

protected:
    void OnDestroy() override;

private:
    float sinceUpdate_ = 0;
};

/** The maps of all zones, by their path below "scene/". They are read at the start of the game and
 *  again after an update. */
class SceneDirectory {
public:
    static SceneDirectory* shared();

    /** Reads all maps again. Files that can't be read are left out. */
    void LoadSceneFromDirectory();
    /** A map that exists already is kept. Without `force`, maps without a kind are left out. */
    bool LoadSceneFromXmlFile(const XString& path, bool force);
    /** Empty for an unknown name. */
    std::shared_ptr<QVScene> FindScene(const XString& name) const;

protected:
    void ClearSceneDirectory() { scenes_.clear(); }

private:
    std::map<XString, std::shared_ptr<QVScene>> scenes_;
};

} // namespace Hollowmere
