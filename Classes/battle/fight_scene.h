#pragma once

#include "Classes/UI/Controller/common_scene.h"
#include "Classes/battle/Forward.h"
#include "Classes/netpkt/Forward.h"
#include "Classes/unit/Forward.h"
#include "engine/node.h"
#include "framework/reference.h"

#include <memory>

namespace Hollowmere {

class FightStage;
class RedEdges;

/** The scene in which a battle is shown: its map, and a display above it.
 *
 *  The kinds of battles differ in the result that they show at the end. When the player leaves the
 *  fight, the scene of the world returns to the stage. */
class FightScene : public CommonScene {
public:
    /** Creates a fight; the caller sets the members of its kind. */
    template <class Kind>
    static Kind* create() {
        return pane::pooled<Kind>();
    }
    FightScene();
    ~FightScene() override;

    /** Creates the battle from a record; false when the record is invalid. */
    bool Init(const NetReadStream& record);
    void update(float seconds) override;
    void enter() override;

    /** The first call shows the result of the battle; further calls do nothing. */
    void ShowResult();
    /** Leaves only the ground, before a result that covers the fighters. */
    void ClearStage();
    /** Ends the replay at once and shows the result. */
    void Skip();
    /** Leaves the fight; further calls do nothing. */
    void Leave();
    /** The fight scene that contains a node, or null. */
    static FightScene* around(pane::Node* node);

    QVBattleScene* get_BattleScene() const { return battle_.get(); }
    FightStage* get_Stage() const { return stage_; }
    FightLayer* get_FightLayer() const { return display_; }
    /** Shows a guide about fights once to each hero; `guide` is a row of the newbie-guide table.
     *  The fight goes on when the guide has ended. */
    void ShowGuide(int guide, float afterSeconds = 0);
    /** Starts to load the pictures of the usual effects. */
    static void PrepareLoadEffect();

    bool m_bShowAccelerate = true;

protected:
    virtual void CreateResultLayer() {}

private:
    void bindUnits();
    void frameAround(pane::Node& stage);
    void coverScreen(pane::Node& cover, int z);
    void openCurtain();
    void letFightersEnter();
    void letLeaderEnter(const std::shared_ptr<QVBattleUnit>& leader);
    bool BindUnitShape(const std::shared_ptr<QVFormationState>& state);

    REF<QVBattleScene> battle_;
    FightStage* stage_ = nullptr;   // a child
    RedEdges* edges_ = nullptr;     // a child
    FightLayer* display_ = nullptr; // a child
    pane::Weak<pane::Node> curtain_;
    bool resultShown_ = false;
    bool left_ = false;
};

} // namespace Hollowmere
