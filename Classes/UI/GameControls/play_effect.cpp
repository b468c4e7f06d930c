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
    if (!stamp) return;
    stamp->setVisible(true);
    stamp->stopAllMotions();
    stamp->setScale(kFrom);
    stamp->run(pane::Ease::create(pane::scaleTo(kSeconds, 1, 1), pane::ease::rateIn, kRate));
    playEffect(stamp->parent(), kStampEffect, stamp->position());
}

} // namespace Hollowmere
