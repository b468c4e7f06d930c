#pragma once

#include "Classes/UI/Controller/common_scene.h"
#include "Classes/battle/Forward.h"
#include "Classes/netpkt/Forward.h"
#include "engine/node.h"
#include "framework/reference.h"

#include <memory>

namespace Hollowmere {

/** The scene in which a battle is watched: the battle on its map, and the display over it.
 *
 * The kinds of battles differ in what they show at the end. Whoever has seen it leaves the fight,
 * which then gives the stage back to the world. */
class FightScene : public CommonScene {
public:
    /** With its kind's own members set by the caller. */
    template <class Kind>
    static Kind* create() {
        return pane::pooled<Kind>();
    }
    FightScene();
    ~FightScene() override;

    /** Builds the battle from a record; false when it makes no sense. */
    bool Init(const NetReadStream& record);
    void update(float seconds) override;
    void enter() override;

    /** The first call shows how the battle has ended; the others do nothing. */
    void ShowResult();
    /** Ends the replay where it is and shows the result. */
    void Skip();
    /** Once. */
    void Leave();
    /** That a node stands on, or null. */
    static FightScene* around(pane::Node* node);

    QVBattleScene* get_BattleScene() const { return battle_.get(); }
    FightLayer* get_FightLayer() const { return display_; }
    /** Explains something of fights once to each hero: a row of the newbie-guide table. */
    void ShowGuide(int guide);
    /** Has the pictures of the usual effects loaded. */
    static void PrepareLoadEffect();

    bool m_bShowAccelerate = true;

protected:
    virtual void CreateResultLayer() {}

private:
    void bindUnits();
    bool BindUnitShape(const std::shared_ptr<QVFormationState>& state);
    void addHeadIcon(QVFormationState& state, bool onRight);

    REF<QVBattleScene> battle_;
    FightLayer* display_ = nullptr; // a child
    bool resultShown_ = false;
    bool left_ = false;
};

} // namespace Hollowmere
