/*
 * Loads a town without a server, taps each of its characters and then lets them walk. The layer
 * turns a tap into a selection, which the test follows through SelectedUnitChanged, and the town
 * moves its units only when update() is called.
 */
#include "Classes/UI/GameControls/copy_layer.h"
#include "Classes/application/game_application.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/unit/populace_unit.h"
#include "tests/Classes/UI/Dialog/dialog_stage.h"

using namespace Hollowmere;

namespace {

class Town : public DialogStage {
protected:
    GameApplication application;
};

TEST_F(Town, HasCharactersThatCanBeSelected) {
    CopyLayer* copy = CopyLayer::create();
    screen->addChild(copy);
    EXPECT_FALSE(copy->LoadScene("missing.scene"));
    ASSERT_TRUE(copy->LoadScene("scene/dengshi.scene"));
    SceneWithRole& town = *copy->get_Scene();
    // The camera is placed before the first update, at the spot where heroes arrive, so that the
    // tap positions below have a settled offset.
    town.set_Camera(REF<Camera>(new Camera(&town)));
    town.get_Camera()->set_Point(town.BornLocation);
    town.update(0);
    surface.untilLoaded();
    save("town");

    std::shared_ptr<QVUnit> selected;
    const auto listening =
        town.SelectedUnitChanged.subscribe([&](const auto& unit) { selected = unit; });
    ASSERT_GE(town.get_Populace().size(), 5u);
    for (const auto& [id, unit] : town.get_Populace()) {
        SCOPED_TRACE(unit->get_Name());
        ActionShape* figure = unit->GetActionShape();
        ASSERT_TRUE(figure->get_Sprite()->texture());
        const pane::Vec2 start = figure->get_Location();
        // The location is a point on the map. Adding the hit height aims at the figure's body, and
        // taking off the scene's offset gives the point on the screen.
        copy->qkOnNativeTouchEvent(start + pane::Vec2{0, figure->GetHitY()} - town.get_Offset(),
                                   kTouchClick, nullptr);
        EXPECT_EQ(selected, unit);
        // Only sets the goal; nobody moves before the updates below, so the characters still to be
        // tapped stay in place.
        unit->get_Move().Init(start + pane::Vec2{-200, -64}, nullptr, unit.get(), false);
    }
    // A tap beside everything clears the selection.
    copy->qkOnNativeTouchEvent({-500, -500}, kTouchClick, nullptr);
    EXPECT_FALSE(selected);

    const auto walker = town.get_Populace().begin()->second;
    const pane::Vec2 start = walker->GetActionShape()->get_Location();
    // Fifteen steps make half a second. The way is about 210 long, the root of 200² + 64², so the
    // walker should have covered more than 100 and still be running.
    for (int i = 0; i < 15; ++i) {
        town.update(1 / 30.f);
        surface.frames(1);
    }
    EXPECT_STREQ(walker->GetActionShape()->get_ActName(), "跑");
    EXPECT_GT((walker->GetActionShape()->get_Location() - start).length(), 100);
    save("town_walking");
    copy->ClearScene();
    EXPECT_TRUE(copy->children().empty());
}

} // namespace
