/*
 * Times the update and the frame of a town in which 100 figures keep walking, while clipping keeps
 * the drawing out of the figure. The scene and its walkers are set up first, and loading ends
 * before the timed loop. Each iteration gives a new goal to those who stand still, advances the
 * town and runs a frame.
 */
#include "Classes/application/game_application.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/unit/populace_unit.h"
#include "benchmarks/package.h"
#include "benchmarks/row.h"
#include "engine/canvas.h"
#include "engine/loop.h"
#include "engine/sheet.h"
#include "host/offscreen.h"

#include <string>

using namespace Hollowmere;

namespace {

constexpr int kWalkers = 100;

/** Visits all nodes, but clips everything, so no GL call draws anything. */
class BlindScreen : public pane::Screen {
public:
    void visit() override {
        // The clip must be popped again after the visit, or it would stay on the stack for
        // whatever is drawn next.
        pane::Canvas::shared().pushClip({});
        Screen::visit();
        pane::Canvas::shared().popClip();
    }
};

/** The first town with many players who walk all the time. */
void walkThroughTown(benchmark::State& state) {
    usePackage();
    host::Offscreen surface(256, 144);
    const GameApplication application;
    pane::Screen* screen = pane::pooled<BlindScreen>();
    pane::Loop::shared().run(screen);
    const REF<SceneWithRole> town(new SceneWithRole(true));
    town->AttachScene(screen);
    if (!town->LoadScene("scene/dengshi.scene")) return state.SkipWithError("no town");
    town->onEnter();

    const auto& people = theAtt.List<PopulaceAttribute>().Records();
    std::vector<std::shared_ptr<QVPopulaceUnit>> walkers;
    // Spreads places without random numbers, so runs are alike. Walker 2 in round 1 gets x = 100 +
    // 775 % 1100 = 875 and y = 330 + 357 % 150 = 387.
    const auto placeOf = [](size_t walker, int round) {
        return pane::Vec2{100 + float((walker * 37 + size_t(round) * 701) % 1100),
                          330 + float((walker * 23 + size_t(round) * 311) % 150)};
    };
    for (size_t i = 0; i < kWalkers; ++i) {
        // Uses the first 20 records at most, in turn: walker 23 takes record 3. The table must not
        // be empty.
        PopulaceAttribute* record = people[i % std::min<size_t>(people.size(), 20)].get();
        const auto walker = std::make_shared<QVPopulaceUnit>();
        walker->Initialize(uint32_t(i + 1), record, pyx_singlebyte::XmlNode());
        town->PlaceUnit(walker, record->Action, placeOf(i, 0));
        walkers.push_back(walker);
    }
    surface.untilLoaded();
    int round = 0;
    for (auto _ : state) {
        for (size_t i = 0; i < kWalkers; ++i)
            if (!walkers[i]->get_Move().get_Moving())
                walkers[i]->get_Move().Init(placeOf(i, ++round), nullptr, walkers[i].get(), false);
        // A fixed step, so that the distance walked doesn't depend on how long a frame takes.
        town->update(1 / 30.f);
        surface.drawnFrame();
    }
    town->onExit();
    town->DetachScene();
}

const Row town("Town with 100 walkers, outside GL", walkThroughTown);

} // namespace
