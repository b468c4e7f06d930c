/*
 * Checks how action scripts become motions: the splitting of lists, the scripts that are accepted
 * or refused, and the colours of a tint. The scripts run against the screen of a LoopStage, and
 * durations serve as evidence of what was built.
 */
#include "Classes/UI/Controller/action_script.h"

#include "engine/motion_flow.h"
#include "tests/engine/loop_stage.h"

#include <gmock/gmock.h>

using namespace Hollowmere;
using pyx_singlebyte::XString;
using testing::ElementsAre;

namespace {

std::vector<std::string> split(const char* text) {
    std::vector<XString> items;
    SplitMethodAndParamToVector(text, items);
    return {items.begin(), items.end()};
}

TEST(ActionScript, SplitsListsOutsideOfParentheses) {
    EXPECT_THAT(split("a(1,2),b(c(3),d(4,5)),6"), ElementsAre("a(1,2)", "b(c(3),d(4,5))", "6"));
    // The space after the comma stays in the item; the sequence with " show()" below is accepted
    // all the same.
    EXPECT_THAT(split("delay(1), show()"), ElementsAre("delay(1)", " show()"));
    EXPECT_THAT(split("ab,abc,z"), ElementsAre("abc", "z"));
}

using ActionScriptStage = LoopStage;

TEST_F(ActionScriptStage, IgnoresInvalidActions) {
    // Stands for a script that gives no finite motion, since no expected duration is negative.
    constexpr float kNone = -1;
    const std::pair<const char*, float> cases[] = {
        {"", kNone},
        {"moveby", kNone},
        {"(1)", kNone},
        {"dance(1)", kNone},
        {"moveby(1,2)", kNone},
        {"moveby(1,2,3,4)", 1},
        {"delay(,,)", kNone},
        {"scaleto(0.5,2)", 0.5f},
        {"scaleto(0.3,1.2,1.2,1)", kNone},
        {"sequence(delay(1), show())", 1},
        {"sequence(moveby(1,2,3),fadein(2))", 3},
        {"spawn(delay(1),delay(2))", 2},
        {"repeat(moveby(1,10,0),3)", 3},
        {"repeat(moveby(1,10,0))", kNone},
        {"easeout(delay(1))", 1},
        {"easeout(show())", kNone},
        {"reverse(moveby(2,1,1))", 2},
        {"tpxml()", kNone},
        {"callfunc(1,2)", kNone},
    };
    // The durations show the structure: a sequence adds 1 and 2 to 3, a spawn lasts as long as its
    // longest part, and a repeat multiplies 1 by 3.
    for (const auto& [script, seconds] : cases) {
        const auto* motion = dynamic_cast<pane::Finite*>(createActionFromString(script, screen));
        EXPECT_FLOAT_EQ(motion ? motion->duration() : kNone, seconds) << script;
    }
    EXPECT_TRUE(dynamic_cast<pane::Forever*>(
        createActionFromString("repeatforever(sequence(fadeout(0.5),fadein(0.5)))", screen)));
}

TEST_F(ActionScriptStage, LimitsColoursToOneByte) {
    auto* sheet = pane::ColorSheet::create();
    screen->addChild(sheet);
    sheet->run(createActionFromString("tintto(0.1,300,0,-5)", sheet));
    pass(0);
    pass(1);
    // The two ends differ: 300 keeps its low byte, 300 - 256 = 44, while -5 becomes 0 and not 251.
    EXPECT_EQ(sheet->color(), (pane::Rgb{44, 0, 0}));
}

} // namespace
