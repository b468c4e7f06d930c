#include "Classes/UI/GameControls/play_effect.h"

#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/map/shape_function.h"
#include "engine/motion_ease.h"
#include "engine/motion_ready.h"

namespace Hollowmere {

void playEffect(pane::Node* node, DialogEffect effect, pane::Vec2 point, float scale) {
    constexpr int kAboveAll = 1000;
    const auto& files = UIXMLMgr::sharedUIXMLMgr()->ImgPath;
    if (effect < files.size())
        ShapeFunction::AddDelayRemoveShape(node, files[effect], point, kAboveAll, scale, false);
}

void playStamp(pane::Node* stamp) {
    constexpr float kFrom = 2, kSeconds = 0.5f, kRate = 5;
    constexpr int kStamping = 1;
    if (!stamp || stamp->motionByTag(kStamping)) return;
    const float x = stamp->scaleX(), y = stamp->scaleY(); // the scale in the layout
    stamp->setVisible(true);
    stamp->setScaleX(kFrom * x);
    stamp->setScaleY(kFrom * y);
    pane::Motion* falls =
        pane::Ease::create(pane::scaleTo(kSeconds, x, y), pane::ease::rateIn, kRate);
    falls->setTag(kStamping);
    stamp->run(falls);
    playEffect(stamp->parent(), kStampEffect, stamp->position());
}

} // namespace Hollowmere
