#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Dialog/loading/tips.h"
#include "engine/sprite.h"
#include "framework/delegate.h"

namespace Hollowmere {

class CLoadingTips;

/** Covers the running scene while files are loaded, then removes itself and calls its listeners.
 *
 *  There is only one: a new one replaces the current one, whose listeners are then never called.
 *  Steps that must not be lost belong to the application, which is told when any of them ends. */
class LoadingLayer : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    /** Returns true when loading has finished. `done` and `total` are the progress. */
    using Signature = bool(int& done, int& total);

    static LoadingLayer* create(const char* text, int seconds = 0);
    /** Stays until it is replaced or removed. */
    static LoadingLayer* createAlways(const char* text, int seconds = 0);
    /** Continues a loading screen that has just ended above another screen, with its picture and
     * its advice. Null when there was none. */
    static LoadingLayer* goOnAbove(pane::Node& screen, const LoadingLayer* before);
    /** Makes it the current one; null only removes the current one. */
    static void s_SetLoading(LoadingLayer* loading);
    static LoadingLayer* current() { return s_pLoading; }
    static bool isShown() { return s_pLoading && s_pLoading->running(); }

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setTips();
    /** Shows where the player is going. Maps without a picture are left out. */
    void showPlace(const pyx_singlebyte::XString& sceneFile);
    void update(float) override;
    void enter() override;
    void exit() override;
    /** Keeps all touches and keys from the nodes below. */
    void keyBack() override {}

    PYX::Delegate<Signature> m_waitCondition;
    PYX::DelegateEvent<PYX::Delegate<Signature>> m_finishedEvent;

private:
    static LoadingLayer* createIn(pane::Node* screen);
    void showPicture(pane::Texture& view);

    static pane::Own<LoadingLayer> s_pLoading;

    Tips tips_;
    pyx_singlebyte::XString text_;
    pane::Weak<pane::Node> spinner_;
    pane::Weak<CLoadingTips> tipLabel_;
    pane::Weak<pane::Sprite> place_;
};

} // namespace Hollowmere
