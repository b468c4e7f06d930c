#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/GameControls/item_icon_ctl.h"
#include "Classes/application/game_application.h"
#include "Classes/att/attribute_content.h"
#include "Classes/unit/goods.h"
#include "benchmarks/row.h"
#include "engine/file_utils.h"
#include "engine/loop.h"
#include "engine/nine_patch.h"
#include "engine/sprite.h"
#include "framework/path.h"
#include "host/desktop_device.h"
#include "host/offscreen.h"
#include "tests/support/temporary_folder.h"

using namespace Hollowmere;

namespace {

constexpr unsigned kSlots = 200;

/** The running game, with goods for each slot. */
class Game {
public:
    Game() {
        pane::Device::install(&device_);
        FileUtils::sharedFileUtils()->setResourceDirectory(package_);
        PYX::SetLogSink([](const char*) {});
        application_.run();
        ConfigLoaderThread();
        const auto& items = theAtt.List<ItemAttribute>().Records();
        for (unsigned slot = 0; slot < kSlots; ++slot)
            goods.push_back(QVGoods::make(items[slot % items.size()]));
    }
    ~Game() {
        pane::Loop::shared().end();
        screen_.frames(1);
        PYX::SetLogSink(nullptr);
        pane::Device::install(nullptr);
    }
    void measure(benchmark::State& state, const std::function<pane::Node*()>& build) {
        const pane::Own<pane::Node> shown = build();
        pane::Loop::shared().runningScreen()->addChild(shown);
        screen_.untilLoaded();
        for (auto _ : state) {
            if (!build()) return state.SkipWithError("not built");
            pane::drainReleasePool();
        }
    }

    std::vector<std::shared_ptr<QVGoods>> goods;

private:
    const pane::XString package_ = _pyxFileGetModulePathA() + "/../package/";
    const TemporaryFolder folder_;
    host::DesktopDevice device_{folder_.path(), package_.c_str()};
    host::Offscreen screen_{1280, 720};
    GameApplication application_;
};

void BuildBag(benchmark::State& state) {
    Game game;
    game.measure(state, [&] {
        UIXMLMgr& layouts = *UIXMLMgr::sharedUIXMLMgr();
        auto* bag = layouts.createNodeFromCommonCtlName<CommonPageScroll>("list", nullptr);
        for (unsigned slot = 0; slot < kSlots; ++slot) {
            auto* icon =
                layouts.createNodeFromCommonCtlName<ItemIconCtl>("common_item_icon", nullptr);
            icon->setItem(game.goods[slot]);
            bag->addUnit(icon, slot, false, false);
        }
        bag->placePages(true, true, 0);
        return bag;
    });
}

/** The same pictures and texts, put together by code. */
void BuildBagByHand(benchmark::State& state) {
    Game game;
    game.measure(state, [&] {
        pane::Node* bag = pane::Node::create();
        for (const auto& goods : game.goods) {
            pane::Node* icon = pane::Node::create();
            icon->addChild(pane::NinePatch::create("ui/image/common/panel/inner.png"));
            icon->addChild(pane::Sprite::create(goods->Attribute->IconPath));
            icon->addChild(pane::Sprite::create("ui/image/common/quality/q1.png"));
            for (const char* text : {"5", "1级"})
                icon->addChild(pane::Label::create(text, "default.ttf", 20, {78, 24}));
            bag->addChild(icon);
        }
        return bag;
    });
}

const Row kBag("Bag of 200 items", BuildBag, "put together by code", BuildBagByHand);

} // namespace
