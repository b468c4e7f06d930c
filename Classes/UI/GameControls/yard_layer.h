#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/GameControls/Forward.h"

namespace Hollowmere {

/** A full-screen dialog with a map as its background; the controls are above it. */
class YardLayer : public CommonFullScreenFuncLayer {
public:
    void update(float seconds) override;

protected:
    void showYard(const char* scene);

private:
    static const LayoutNeeds kYard;

    pane::Weak<CopyLayer> yard_;
};

/** A window inside such a screen. It is shown and hidden at its place. */
class YardPopup : public CommonLayer {
public:
    MenuCallback getMenuSelectorFunc(const char* name) override;
    void btnCloseCallback(pane::Object*) { setVisible(false); }

    /** Created hidden, as a child of its screen. Null when it can't be built. */
    template <class Popup>
    static Popup* create(pane::Node* screen) {
        auto* popup = makeFromLayout<Popup>(screen);
        if (popup) popup->setVisible(false);
        return popup;
    }

private:
    static const LayoutNeeds kShared;
};

} // namespace Hollowmere
