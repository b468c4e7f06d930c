/*
 * Declares the layer that shows accumulated experience, with weak references to the parts of its
 * layout and with subscriptions that setVisible renews.
 */
#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/subject/experience_subject.h"
#include "Classes/unit/hero_values.h"

namespace Hollowmere {

class CMenuTTFLabel;
class CTTFLabel;

/** Collects the experience that the hero has accumulated. */
class ExpAccumulatorLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    ExpAccumulatorLayer() { m_nNewbieGuideId = 11; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    void setVisible(bool visible) override;
    void update(float seconds) override;

private:
    void onGather(pane::Object*);
    void onOddTime(pane::Object*);
    void onCloseGuide(pane::Object*);
    // The arguments are not needed, because refeshUI reads the whole state from the subject again.
    void onExperienceChanged(QVAccumulateExperience*, int) { refeshUI(); }
    void onSingleValueChanged(SingleValueClassify kind, int value, int change,
                              ValueChangedEvent event);
    void refeshUI();
    void showTime(int64_t seconds);
    void flyToExperience();

    // update gives up without this label, so the amount and the level depend on it as well.
    pane::Weak<CTTFLabel> time_;
    pane::Weak<pane::Node> level_; // increases with time
    pane::Weak<CTTFLabel> amount_;
    pane::Weak<CMenuTTFLabel> gather_, hurry_;
    pane::Weak<pane::Node> guide_;
    pane::Weak<pane::Node> bouncing_;
    // Both are empty while the layer is hidden, so no event reaches it then.
    PYX::Subscription ofExperience_, ofHero_;
};

} // namespace Hollowmere
