#pragma once

#include "Classes/map/Forward.h"
#include "engine/sheet.h"
#include "framework/reference.h"
#include "framework/xstring.h"

namespace Hollowmere {

/** A map of its own inside a dialog, as large as the screen. A click selects the unit under the
 *  finger. The dialog steps the map. */
class CopyLayer : public pane::Sheet {
public:
    static CopyLayer* create();
    bool init();
    ~CopyLayer() override;

    /** Also drops the map before. */
    bool LoadScene(const pyx_singlebyte::XString& path);
    void ClearScene();
    SceneWithRole* get_Scene() const { return scene_.get(); }
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

private:
    void dropScene();

    REF<SceneWithRole> scene_;
};

} // namespace Hollowmere
