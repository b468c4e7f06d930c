#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/UI/GameControls/Forward.h"
#include "Classes/UI/GameControls/picture_request.h"
#include "Classes/att/mission_attributes.h"
#include "framework/delegate.h"
#include "framework/guid.h"
#include "framework/reference.h"

#include <array>

namespace Hollowmere {

class CTalkLabel;

/** Plays the scripted scenes of the story: actors on a map, one line of text at a time, and battles
 *  between the lines. The player continues with a tap, or skips the scene. */
class MissionAnimateLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    static MissionAnimateLayer* create(pane::Node* parent);
    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void update(float seconds) override;
    void exit() override;
    void keyBack() override { btnSkip(nullptr); }
    unsigned qkOnNativeTouchEvent(pane::Vec2 point, unsigned event, pane::Touch* touch) override;

    /** Starts the script of that record. Of one that the player has just seen, only the last line
     *  is left. */
    void SetId(const _GUID& script, bool isKnown = false);
    /** After the last step the scene ends. */
    void PlayStep(int step);

    // Each is called once. If the second one is unbound, skipping calls the first.
    PYX::Delegate<void()> m_finishedCallback;
    PYX::Delegate<void()> m_skipCallback;

private:
    using Step = MissionAnimateAttribute_SingleTalk;

    /** Portrait, frame and name. */
    using Speaker = std::array<pane::Weak<pane::Node>, 3>;

    void btnSkip(pane::Object*);
    void AfterAnimate();
    void setStage(const pyx_singlebyte::XString& scene);
    void moveStage(float side);
    void place(const MissionAnimate_Role& role);
    void placeCompanions(const MissionAnimate_Role& role, const char* action);
    void put(const MissionAnimate_Role& role, const pyx_singlebyte::XString& file,
             const char* action);
    void type(CTalkLabel* label, const Step& step);
    static void hide(const Speaker& speaker);
    void show(const Speaker& speaker, const char* name, const pyx_singlebyte::XString& portrait);
    void showBlack(const Step& step);
    void dropBlack();
    void fight(const pyx_singlebyte::XString& record);

    CopyLayer* stage_ = nullptr; // a child
    REF<MissionAnimateAttribute> script_;
    int step_ = 0;
    pane::Weak<CTalkLabel> talk_; // the label in use
    pane::Weak<CTalkLabel> spoken_, told_;
    pane::Weak<pane::Node> speech_, tale_; // panels for spoken lines and for the narrator's
    Speaker left_, right_;                 // on the side of the speaking actor
    pane::Weak<pane::Node> tapToGoOn_;     // shown when the line is complete
    pane::Weak<CommonLayer> black_;
    PictureRequest portrait_;
};

} // namespace Hollowmere
