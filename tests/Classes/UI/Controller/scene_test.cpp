/*
 * Checks how a scene is built from a layout and how a map goes on and off the stage with it. The
 * fixture swaps the factory BackScene::make for one that makes a TellingMap, whose hooks append
 * words to one shared string. Comparing that string as a whole checks the order of the hooks as
 * well as their number.
 */
#include "Classes/UI/Controller/common_scene.h"
#include "tests/Classes/UI/Dialog/dialog_stage.h"

using namespace Hollowmere;

namespace {

std::string diary;

/** A map that records its events. */
class TellingMap : public BackScene {
public:
    void AttachScene(pane::Node*) override { diary += "attach "; }
    void DetachScene() override { diary += "detach "; }
    bool LoadScene(const pyx_singlebyte::XString& path) override { return path == "town.scene"; }
    void onEnter() override { diary += "enter "; }
    void onExit() override { diary += "exit "; }
};

class SceneTest : public DialogStage {
protected:
    SceneTest() {
        diary.clear();
        BackScene::make = [](bool) { return REF<BackScene>(new TellingMap); };
    }
    ~SceneTest() override { BackScene::make = before_; }

private:
    // Initialised before the constructor's body runs, so it holds the factory that was in place
    // before the fixture replaced it.
    decltype(BackScene::make) before_ = BackScene::make;
};

TEST_F(SceneTest, IsBuiltFromALayout) {
    EXPECT_FALSE(CommonScene::createWithXml(nullptr));
    EXPECT_FALSE(CommonScene::createWithXml("missing.xml"));
    CommonScene* scene = CommonScene::createWithXml(
        folder.write("scene.xml", "<scene><child ctype='node' t='3' csize='0,0,1,1'/></scene>")
            .c_str());
    ASSERT_TRUE(scene);
    EXPECT_EQ(scene->childByTag(3)->contentSize(), (pane::Size{1280, 720}));
}

TEST_F(SceneTest, ItsMapEntersAndLeavesTheStageWithIt) {
    const pane::Own<CommonScene> scene = pane::pooled<CommonScene>();
    EXPECT_TRUE(scene->initBackScene("town.scene", false));
    EXPECT_FALSE(scene->initBackScene(nullptr, false));
    EXPECT_TRUE(scene->getBackScene());
    pane::Loop::shared().replace(scene);
    surface.frames(1);
    pane::Loop::shared().replace(pane::Screen::create());
    surface.frames(1);
    EXPECT_EQ(diary, "attach enter exit exit detach ");

    // A path that cannot be loaded also drops the map set before, while the null path above left
    // it in place.
    EXPECT_FALSE(scene->initBackScene("missing.scene", false));
    EXPECT_FALSE(scene->getBackScene());
}

} // namespace
