#pragma once

#include "Classes/map/Forward.h"
#include "engine/sheet.h"
#include "framework/reference.h"
#include "framework/xstring.h"

#include <functional>

namespace Hollowmere {

/** A separate map inside a dialog, of the size of the screen. A click selects the unit at that
 *  point. The dialog updates the map. */
class CopyLayer : public pane::Sheet {
public:
    static CopyLayer* create();
    bool init();
    ~CopyLayer() override;

    /** Removes the previous map first. */
    bool LoadScene(const pyx_singlebyte::XString& path);
    void ClearScene();
    SceneWithRole* get_Scene() const { return scene_.get(); }
    /** Called with a click that selects nobody. */
    std::function<void(pane::Vec2 point)> GroundClicked;
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

private:
    void dropScene();

    REF<SceneWithRole> scene_;
};

} // namespace Hollowmere
