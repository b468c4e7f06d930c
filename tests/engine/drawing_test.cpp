#include "engine/label.h"
#include "engine/nine_patch.h"
#include "engine/progress.h"
#include "engine/sprite.h"
#include "tests/engine/stage.h"

using namespace pane;

namespace {

class Drawing : public Stage {};

TEST_F(Drawing, ShowsAScreen) {
    const char* text = "江湖路远，有缘再会。The quick brown fox 2048 次。\n第二行：少侠请留步！";
    float y = 690;
    for (const float size : {16.f, 18.f, 20.f, 24.f, 28.f, 32.f, 40.f}) {
        Label* label = Label::create(text, "default.ttf", size);
        label->setAnchor({0, 1});
        label->setPosition({20, y});
        y -= label->contentSize().height + 8;
        screen->addChild(label);
    }
    save("text");
}

} // namespace
