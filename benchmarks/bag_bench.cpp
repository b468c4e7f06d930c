#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/equipment/kitbag_layer.h"
#include "Classes/UI/Dialog/ghost_souls/ghost_soul_bag.h"
#include "Classes/UI/GameControls/item_icon_ctl.h"
#include "Classes/application/game_application.h"
#include "Classes/att/attribute_content.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/unit/hero_unit.h"
#include "benchmarks/row.h"
#include "engine/file_utils.h"
#include "engine/loop.h"
#include "engine/nine_patch.h"
#include "engine/sprite.h"
#include "framework/log.h"
#include "framework/path.h"
#include "host/desktop_device.h"
#include "host/offscreen.h"
#include "tests/support/temporary_folder.h"

#include <algorithm>

using namespace Hollowmere;

namespace {

constexpr unsigned kSlots = 200, kSouls = 98;
constexpr uint32_t kFirstSoul = 4001; // of five qualities

/** The running game, with goods for each slot. */
class Game {
public:
    Game() {
        pane::Device::install(&device_);
        FileUtils::sharedFileUtils()->setResourceDirectory(package_);
        PYX::SetLogSink([](const char*) {});
        application_.run();
        pane::Loop::shared().replace(pane::Screen::create()); // with nothing else to draw
        screen.frames(1);
        ConfigLoaderThread();
        const auto& items = theAtt.List<ItemAttribute>().Records();
        for (unsigned slot = 0; slot < kSlots; ++slot)
            goods.push_back(QVGoods::make(items[slot % items.size()]));
    }
    ~Game() {
        pane::Loop::shared().end();
        screen.frames(1);
        PYX::SetLogSink(nullptr);
        pane::Device::install(nullptr);
    }
    void takeHero() {
        NetPacket_LoadHero packet;
        packet.name = "无名";
        packet.profession = Profession_EarthFiend;
        packet.sex = Sexuality_Male;
        packet.level = 10;
        application_.CreateLeadRole(packet);
        hero = application_.get_LeadPlayer();
        hero->FinishLoad();
    }
    void measure(benchmark::State& state, const std::function<pane::Node*()>& build) {
        const pane::Own<pane::Node> shown = build();
        pane::Loop::shared().runningScreen()->addChild(shown);
        screen.untilLoaded();
        for (auto _ : state) {
            if (!build()) return state.SkipWithError("not built");
            pane::drainReleasePool();
        }
    }

private:
    const pane::XString package_ = _pyxFileGetModulePathA() + "/../package/";
    const TemporaryFolder folder_;
    host::DesktopDevice device_{folder_.path(), package_.c_str()};

public:
    host::Offscreen screen{1280, 720};
    std::vector<std::shared_ptr<QVGoods>> goods;
    std::shared_ptr<QVHeroUnit> hero;

private:
    GameApplication application_;
};

CommonPageScroll* makeBag(const Game& game, unsigned slots = kSlots) {
    UIXMLMgr& layouts = *UIXMLMgr::sharedUIXMLMgr();
    auto* bag = layouts.createNodeFromCommonCtlName<CommonPageScroll>("list", nullptr);
    bag->setViewSize({800, 500});
    bag->gridAttributes = {.rows = 5, .columns = 8, .unitSize = {96, 96}, .rowGap = 4};
    for (unsigned slot = 0; slot < slots; ++slot) {
        auto* icon = layouts.createNodeFromCommonCtlName<ItemIconCtl>("common_item_icon", nullptr);
        icon->setItem(game.goods[slot]);
        bag->addUnit(icon, slot, false, false);
    }
    bag->placePages(true, true, 0);
    return bag;
}

/** As the player does: the dialog is made anew each time. */
void OpenBag(benchmark::State& state) {
    Game game;
    game.takeHero();
    const auto backpack = game.hero->get_Wallet(Wallet_Backpack);
    backpack->ResizeSlot(kSlots);
    for (unsigned slot = 0; slot < kSlots; ++slot) backpack->PlaceItem(slot, game.goods[slot]);
    game.measure(state, [&]() -> pane::Node* {
        auto* bag = UIXMLMgr::sharedUIXMLMgr()->createLayerWithXmlByPath<CKitbagLayer>(
            CKitbagLayer::kNeeds.source().c_str(), nullptr);
        if (bag) bag->BindWallet(backpack);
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

void scroll(benchmark::State& state, unsigned slots) {
    Game game;
    CommonPageScroll* bag = makeBag(game, slots);
    pane::Loop::shared().runningScreen()->addChild(bag);
    game.screen.untilLoaded();
    const float end = std::min(0.0f, bag->contentOffset().y);
    float y = 0;
    for (auto _ : state) {
        y = y < end ? 0 : y - 7;
        bag->setContentOffset({0, y});
        game.screen.frames(1);
    }
}
void ScrollBag(benchmark::State& state) {
    scroll(state, kSlots);
}
void ScrollWhatIsSeen(benchmark::State& state) {
    scroll(state, 48);
}

/** A full bag of ghost souls, as its dialog shows it. */
void OpenSouls(benchmark::State& state) {
    Game game;
    game.takeHero();
    const auto souls = game.hero->get_Wallet(Wallet_GhostSouls);
    souls->ResizeSlot(kSouls);
    for (unsigned slot = 0; slot < kSouls; ++slot)
        souls->PlaceItem(slot, QVGoods::make(kFirstSoul + slot % 5));
    game.measure(state, [&]() -> pane::Node* {
        auto* bag = UIXMLMgr::sharedUIXMLMgr()->createLayerWithXmlByPath<GhostSoulBag>(
            GhostSoulBag::kNeeds.source().c_str(), nullptr);
        if (bag) bag->initBag(nullptr);
        return bag;
    });
}
void FillGrid(benchmark::State& state) {
    Game game;
    game.measure(state, [&]() -> pane::Node* { return makeBag(game, kSouls); });
}

const Row kSoulBag("Open a full bag of ghost souls", OpenSouls, "a bare grid with as many goods",
                   FillGrid);
const Row kBag("Open a backpack with 200 goods", OpenBag, "put together by code", BuildBagByHand);
const Row kScrolling("Frame of a bag of 200 items that is scrolled", ScrollBag,
                     "a bag of the 48 that are seen", ScrollWhatIsSeen);

} // namespace
