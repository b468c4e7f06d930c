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

/** The hero's progress to the next VIP level; used by the VIP page and the recharge. */
class VipHeader {
public:
    /** Finds its parts below the dialog. */
    void find(pane::Node& dialog);
    /** At the top level, the bar of the VIP page is full and that of the recharge empty. */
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
    float afterX_ = 0, nextX_ = 0; // positions in the layout
    PictureRequest currentPicture_, nextPicture_;
};

} // namespace Hollowmere
