#pragma once

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/GameControls/picture_request.h"
#include "Classes/att/Forward.h"
#include "engine/sprite.h"
#include "framework/guid.h"
#include "framework/xstring.h"

namespace Hollowmere {

class CommonPageScroll;

/** The dungeons that are open to the hero. */
class DungeonSelectLayer : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void setVisible(bool visible) override;

    /** Whose dungeon is marked when the list opens next; the player may still be on his way to it.
     *  Zero for nobody's. */
    static void Seek(const _GUID& populace) { sought_ = populace; }
    /** Shows and marks the one where somebody of that record is found. */
    void SetChoose(const PopulaceAttribute* record);
    /** Empty where there is none. */
    pyx_singlebyte::XString getSceneFile(unsigned index) const;

private:
    void closeCallback(pane::Object*);
    void fill();

    static inline _GUID sought_;
    pane::Weak<CommonPageScroll> zones_;
};

/** One of them. */
class DungeonSelectUnitLayer : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void show(const ZoneAttribute& zone);
    void mark();
    const pyx_singlebyte::XString& get_SceneFile() const { return scene_; }

private:
    void enterCallback(pane::Object*);

    pyx_singlebyte::XString scene_, pack_;
    PictureRequest arriving_;
    pane::Weak<pane::Sprite> picture_;
    pane::Weak<CTTFLabel> name_;
    pane::Weak<pane::Node> mark_;
};

} // namespace Hollowmere
