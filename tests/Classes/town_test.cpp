/*
 * Loads a town, runs it frame by frame and saves two pictures, one before and one after its units
 * are sent walking. Apart from the loading nothing is asserted; names, actions and log lines are
 * printed for reading.
 */
#include "Classes/application/game_application.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/unit/populace_unit.h"
#include "tests/Classes/dialog_stage.h"

using namespace Hollowmere;

namespace {

class Town : public DialogStage {
protected:
    void step(int frames) {
        for (int i = 0; i < frames; ++i) {
            town->update(1 / 30.f);
            surface.frames(1);
        }
    }
    // Declared before town and therefore destroyed after it.
    GameApplication application;
    REF<SceneWithRole> town{new SceneWithRole(true)};
};

TEST_F(Town, IsFullOfLife) {
    town->AttachScene(screen);
    ASSERT_TRUE(town->LoadScene("scene/dengshi.scene"));
    town->onEnter();
    const REF<Camera> camera(new Camera(town.get()));
    camera->set_Point(town->BornLocation);
    town->set_Camera(camera);
    surface.untilLoaded();
    for (const auto& [id, unit] : town->get_Populace())
        printf("%s %s\n", unit->get_Name().c_str(),
               unit->GetActionShape()->get_ActName().c_str());
    step(3);
    save("town-1");
    int n = 0;
    for (const auto& [id, unit] : town->get_Units())
        unit->get_Move().Init(unit->GetActionShape()->get_Location() +
                                  pane::Vec2{n++ % 2 ? 300.f : -300.f, -100},
                              nullptr, unit.get(), false);
    step(20);
    save("town-2");
    for (const auto& line : log()) puts(line.c_str());
}

} // namespace
