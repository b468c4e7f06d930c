#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/GameControls/Forward.h"
#include "Classes/subject/Forward.h"
#include "Classes/unit/hero_values.h"
#include "framework/delegate.h"

namespace Hollowmere {

class CommonPageScroll;

/** The secrets of the cemetery, which improve the hero's skill. There are eight kinds with a tab
 *  each; the hero can learn one of each kind. */
class CHomeSkillLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    CHomeSkillLayer() { m_nNewbieGuideId = 31; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    void setVisible(bool visible) override;

private:
    void btnTabClassifyCallback(pane::Object* tab);
    void btnLearnCallback(pane::Object* button);
    void onLearnedSkillClicked(pane::Node* cell);
    void btnForgetCallback(pane::Object* button);
    void showMarks(const QVSkillSubject& skills);
    void updateSkillList();
    /** Shows what the hero's skill has gained. */
    void celebrate(uint8_t learned);
    /** Tells which skill has left its slot to a new one. */
    void tellReplaced(uint8_t learned);
    void updateLearned();
    void showPoints(int points);

    int kind_ = 0;
    pane::Weak<IconValueCtl> points_;
    pane::Weak<CommonPageScroll> learned_, skills_;
    PYX::Subscription ofValues_, ofSkills_;
};

} // namespace Hollowmere
