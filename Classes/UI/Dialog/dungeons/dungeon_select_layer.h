#pragma once

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/GameControls/picture_request.h"
#include "Classes/att/Forward.h"
#include "Classes/unit/Forward.h"
#include "engine/sprite.h"
#include "framework/guid.h"
#include "framework/xstring.h"

#include <vector>

namespace Hollowmere {

class CommonPageScroll;
class DungeonSelectUnitLayer;

/** The list of the dungeons that are open to the hero. */
class DungeonSelectLayer : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void setVisible(bool visible) override;

    /** The next time the list opens, the dungeon with this monster is marked; the hero may still be
     *  walking to it. Zero marks none. */
    static void Seek(const _GUID& populace) { sought_ = populace; }
    /** Shows and marks the dungeon that contains the character of this record. */
    void SetChoose(const PopulaceAttribute* record);
    /** Shows and marks this dungeon. Returns false when it is not in the list. */
    bool choose(const pyx_singlebyte::XString& sceneFile);
    /** Empty for an invalid index. */
    pyx_singlebyte::XString getSceneFile(unsigned index) const;

private:
    void closeCallback(pane::Object*);
    void fill();
    std::vector<const ZoneAttribute*> openZones(const QVHeroUnit& hero) const;
    DungeonSelectUnitLayer* addCell();

    static inline _GUID sought_;
    pane::Weak<CommonPageScroll> zones_;
};

/** An entry of the list: a gate, which is dark while its dungeon is closed. */
class DungeonSelectUnitLayer : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void show(const ZoneAttribute& zone);
    /** Shows only that a dungeon will open, and at which level. */
    void announce(const ZoneAttribute& zone);
    void mark();
    const pyx_singlebyte::XString& get_SceneFile() const { return scene_; }

private:
    void enterCallback(pane::Object*);
    void showPicture(const ZoneAttribute& zone);
    void showPower(const ZoneAttribute& zone);

    pyx_singlebyte::XString scene_, pack_;
    PictureRequest arriving_;
    pane::Weak<pane::Sprite> picture_;
    pane::Weak<CTTFLabel> name_;
    pane::Weak<CTTFLabel> level_, power_;
    pane::Weak<pane::Node> mark_, open_, closed_;
};

} // namespace Hollowmere
