#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Dialog/main_screen/belongings.h"
#include "Classes/UI/Dialog/main_screen/change_rows.h"
#include "Classes/UI/Dialog/main_screen/effect_queue.h"
#include "Classes/UI/Dialog/main_screen/hero_changes.h"
#include "Classes/UI/Dialog/main_screen/new_level.h"
#include "Classes/UI/Dialog/main_screen/opened_box.h"

#include <optional>

namespace Hollowmere {

/** A layer above the heads-up display, which tells what has happened to the hero: changes of his
 *  values stand side by side on one line, and large effects follow each other above it. This class
 *  decides when and where; HeroChanges decides what. */
class CMainGameFuncLayer : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;
    /** Null when its layout can't be built. */
    static CMainGameFuncLayer* create(pane::Node* parent);
    /** The layer of the main scene; null when there is none. */
    static CMainGameFuncLayer* shared();

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void update(float seconds) override;

    ChangeRows& changes() { return rows_; }
    /** Plays an effect once in the middle of the screen, after those that are playing. */
    void showEffect(const char* file, float scale);
    /** Tells what the hero got while the connection was lost. */
    void tellGains(const Belongings::Gains& gains);
    /** The gift that the hero opens. */
    OpenedBox& box() { return box_; }
    /** The hero has reached that level, which is celebrated in a moment. */
    void rise(int level);
    /** Plays the sound of a new level as soon as the player sees who has risen. */
    void cheerSoon() { cheers_ = true; }
    /** The hero's power has changed. A new level is compared with what the main screen has shown
     *  before it. */
    void noteStrength();

    // What is seen now
    bool showsSign() const { return visible() && effects_.isPlaying(); }
    bool tellsGains() const { return visible() && rows_.line().isShown(); }
    /** Ends the line of gains if its last change has been told for that many seconds. */
    bool endGains(float toldFor);
    /** Whether a new level is celebrated, or will be in a moment. */
    bool isCelebrating() const { return effects_.isCelebrating(); }

private:
    /** `next` is a row that will be put on the line. */
    GainsLine::Place placeOfGains(const IconValueCtl* next = nullptr);
    void celebrateLevel(float seconds);
    void giveWay();
    void showChanges(float seconds);

    ChangeRows rows_;
    HeroChanges hero_{*this};
    EffectQueue effects_;
    OpenedBox box_;
    pane::Weak<pane::NinePatch> band_;
    pane::Weak<pane::Node> stage_; // of the effects
    bool isBesideSign_ = false;    // the line of gains
    float searchedFor_ = 0;        // seconds since the place of the line was searched

    int level_ = 0;
    NewLevel::Strength shown_;                 // on the main screen
    std::optional<NewLevel::Strength> before_; // of a new level that was not celebrated yet
    float risenFor_ = 0;                       // seconds since then
    bool cheers_ = false;
    pane::Weak<NewLevel> newLevel_;
};

} // namespace Hollowmere
