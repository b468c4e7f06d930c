#pragma once

#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/GameControls/picture_request.h"
#include "engine/geometry.h"

namespace pane {
class Sprite;
}

namespace Hollowmere {

class CProgressTimer;
class CTTFLabel;
class IconValueCtl;

/** How far the hero is on the way to the next VIP level; the VIP page and the recharge share it. */
class VipHeader {
public:
    /** Finds its parts below the dialog. */
    void find(pane::Node& dialog);
    /** At the top level the recharge has an empty bar, the VIP page a full one. */
    void show(bool fullAtTop);
    void hide();

private:
    void showLevel(pane::Sprite* sprite, PictureRequest& request, int level);
    void showWay(int64_t missing);

    pane::Weak<CTTFLabel> level_, amounts_;
    pane::Weak<CProgressTimer> bar_;
    pane::Weak<IconValueCtl> missing_;
    pane::Weak<pane::Sprite> current_, next_;
    pane::Weak<pane::Node> top_, ground_, before_, after_;
    float afterX_ = 0, nextX_ = 0; // of the layout
    PictureRequest currentPicture_, nextPicture_;
};

} // namespace Hollowmere
