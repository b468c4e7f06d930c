/*
 * Times building a dialog of 50 rows from a layout file through UIXMLMgr, against creating similar
 * pictures and texts directly in code. dialogOfRows writes the layout, and Dialog is the layer
 * that the manager creates from it. Both benchmarks drain the release pool in each pass, so that
 * the time covers releasing the controls as well as making them. No frame is drawn.
 */
#include "Classes/UI/Controller/anchor_frames.h"
#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "benchmarks/package.h"
#include "benchmarks/row.h"
#include "engine/label.h"
#include "engine/loop.h"
#include "engine/nine_patch.h"
#include "engine/sprite.h"
#include "engine/texture.h"
#include "tests/support/temporary_folder.h"

#include <string>

using namespace Hollowmere;

namespace {

constexpr int kRows = 50; // each: background, picture, text, button

void prepare() {
    usePackage();
    buildAnchorFrames();
}

/** Provides the callback of the close button. */
class Dialog : public CommonLayer {
public:
    static Dialog* create() { return pane::pooled<Dialog>(); }
    MenuCallback getMenuSelectorFunc(const char*) override {
        // The name is ignored: whichever callback the layout asks for, it gets onClose. The cast
        // to the base's member type holds only while the callback is called on a Dialog.
        return static_cast<MenuCallback>(&Dialog::onClose);
    }

private:
    void onClose(pane::Object*) { removeFromParent(); }
};

std::string dialogOfRows() {
    std::string layout = "<layer common_type=\"window\">";
    for (int i = 0; i < kRows; ++i) {
        // The rows are 60 high but only 9 apart, from 0 to 441, so they overlap, which does not
        // matter as nothing is drawn.
        const std::string y = std::to_string(i * 9);
        layout += "<child common_type=\"row\" t=\"" + std::to_string(100 + i) +
                  "\" csize=\"600,60,0,0\" position=\"1,1,20," + y +
                  ",0,0\">"
                  "<child ctype=\"sprite\" tfile=\"ui/image/icon/item/chest1.png\" "
                  "position=\"4,4,8,0,0,0\"/>"
                  "<child common_type=\"label\" str=\"青锋剑\" position=\"4,4,90,0,0,0\"/>"
                  "<child common_type=\"btn_jade\" str=\"使用\" "
                  "position=\"6,6,-8,0,0,0\"/></child>";
    }
    return layout + "</layer>";
}

void BuildFromFile(benchmark::State& state) {
    prepare();
    const TemporaryFolder folder;
    const std::string path = folder.write("dialog.xml", dialogOfRows());
    const auto build = [&path] {
        // The pointer becomes a bool before the pool is drained, because without a parent the
        // dialog may not outlive the drain.
        const bool built =
            UIXMLMgr::sharedUIXMLMgr()->createLayerWithXmlByPath<Dialog>(path.c_str(), nullptr);
        pane::drainReleasePool();
        return built;
    };
    // The first build asks for the pictures, and the loop below delivers them until all are held,
    // so that the timed passes do not include loading.
    build();
    pane::TextureStore& store = pane::TextureStore::shared();
    while (store.report().held < store.report().total) store.deliver();
    for (auto _ : state)
        if (!build()) return state.SkipWithError("not built");
}

/** Creates the same pictures and texts without a layout. */
void BuildByHand(benchmark::State& state) {
    prepare();
    constexpr const char* kRow = "ui/image/common/panel/row.png";
    constexpr const char* kButton = "ui/image/common/button/jade_small.png";
    for (auto _ : state) {
        CommonLayer* dialog = CommonLayer::create();
        for (int i = 0; i < kRows; ++i) {
            pane::Node* row = pane::NinePatch::create(kRow, {}, {18, 18, 28, 28});
            row->setContentSize({600, 60});
            row->addChild(pane::Sprite::create("ui/image/icon/item/chest1.png"));
            row->addChild(pane::Label::create("青锋剑", "default.ttf", 24, {200, 32}));
            pane::Node* button = pane::NinePatch::create(kButton, {}, {30, 24, 88, 10});
            button->addChild(pane::Label::create("使用", "default.ttf", 24, {148, 58}));
            row->addChild(button);
            dialog->addChild(row);
        }
        pane::drainReleasePool();
    }
}

const Row kDialogRow("Dialog of 200 controls from its layout file", BuildFromFile,
                     "put together by code", BuildByHand);

} // namespace
