#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/equipment/kitbag_layer.h"
#include "Classes/UI/Dialog/ghost_souls/ghost_soul_bag.h"
#include "Classes/UI/GameControls/item_icon_ctl.h"
#include "Classes/att/attribute_content.h"
#include "Classes/unit/hero_unit.h"
#include "benchmarks/row.h"
#include "benchmarks/running_game.h"
#include "engine/loop.h"
#include "engine/nine_patch.h"
#include "engine/sprite.h"

#include <algorithm>

using namespace Hollowmere;

namespace {

constexpr unsigned kSlots = 200, kSouls = 98;
constexpr uint32_t kFirstSoul = 4001; // of five qualities

/** With goods for each slot. */
class GameWithGoods : public RunningGame {
public:
    GameWithGoods() {
        const auto& items = theAtt.List<ItemAttribute>().Records();
        for (unsigned slot = 0; slot < kSlots; ++slot)
            goods.push_back(QVGoods::make(items[slot % items.size()]));
    }

    std::vector<std::shared_ptr<QVGoods>> goods;
};

CommonPageScroll* makeBag(const GameWithGoods& game, unsigned slots = kSlots) {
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

/** Creates the dialog anew each time, as the game does. */
void OpenBag(benchmark::State& state) {
    GameWithGoods game;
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

/** Creates the same pictures and texts without a layout. */
void BuildBagByHand(benchmark::State& state) {
    GameWithGoods game;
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
    GameWithGoods game;
    CommonPageScroll* bag = makeBag(game, slots);
    pane::Loop::shared().runningScreen()->addChild(bag);
    game.scroll(state, *bag);
}
void ScrollBag(benchmark::State& state) {
    scroll(state, kSlots);
}
void ScrollWhatIsSeen(benchmark::State& state) {
    scroll(state, 48);
}

/** A full bag of ghost souls, as its dialog shows it. */
void OpenSouls(benchmark::State& state) {
    GameWithGoods game;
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
    GameWithGoods game;
    game.measure(state, [&]() -> pane::Node* { return makeBag(game, kSouls); });
}

const Row kSoulBag("Open a full bag of ghost souls", OpenSouls, "a bare grid with as many goods",
                   FillGrid);
const Row kBag("Open a backpack with 200 goods", OpenBag, "put together by code", BuildBagByHand);
const Row kScrolling("Frame of a bag of 200 items that is scrolled", ScrollBag,
                     "a bag of the 48 that are seen", ScrollWhatIsSeen);

} // namespace
