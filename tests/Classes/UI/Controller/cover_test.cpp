/*
 * Checks coversScreen() with dialogs that differ only in their background: a plain view_desk
 * covers the screen, while a translucent, hidden, moved, veil or missing background does not.
 */
#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Controller/cover.h"
#include "tests/Classes/UI/Dialog/dialog_stage.h"

using namespace Hollowmere;

namespace {

using Cover = DialogStage;

TEST_F(Cover, OnlyAnOpaquePictureOverTheWholeScreenCovers) {
    const struct {
        const char* background;
        bool covers;
    } cases[] = {
        {"<child common_type='view_desk'/>", true},
        {"<child common_type='view_desk' opa='200'/>", false},
        {"<child common_type='view_desk' visible='0'/>", false},
        {"<child common_type='view_desk' position='5,5,400,0,0,0'/>", false},
        {"<child common_type='veil' csize='0,0,1,1' position='1,1,0,0,0,0'/>", false},
        {"", false},
    };
    for (const auto& each : cases) {
        const auto* dialog =
            build<CommonLayer>("<d common_type='place'>" + std::string(each.background) + "</d>");
        // The answer is asked for only after loading, so that a picture still on its way can't
        // decide the result.
        surface.untilLoaded();
        EXPECT_EQ(coversScreen(*dialog), each.covers) << each.background;
    }
}

} // namespace
