/*
 * Makes a scene with a pop-up layer the running one, and gives tests of item controls short ways
 * to fill the hero's wallets, create controls by name and tap them. Controls made here become
 * children of stage. The scene counts y upwards while the surface counts it downwards, so tap()
 * takes its point from middleOf(), which converts it.
 */
#pragma once

#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "tests/Classes/unit/hero_stage.h"

/** The hero with a backpack, and a scene that has room for pop-ups. */
class ThingsStage : public HeroStage {
protected:
    using Item = Hollowmere::ItemAttribute;
    using Goods = std::shared_ptr<Hollowmere::QVGoods>;

    // Items of the game's data
    enum : uint32_t { kBlade = 1001, kBell = 2001, kGem = 3001, kSoul = 4001, kCake = 5001 };

    struct PopupScene : ListeningScene {
        PopupScene() {
            popups = pane::Sheet::create();
            popups->setTouchFlags(kTouchReachable | kTouchChildren);
            // The high order keeps pop-ups above the controls, which are added to the scene
            // itself.
            addChild(popups, 1000);
            setLayer(Hollowmere::SceneLayer_Popup, popups);
        }
        pane::Sheet* popups;
    };

    ThingsStage() : HeroStage(1280, 720) {
        stage = pane::pooled<PopupScene>();
        scene = stage;
        loop().replace(stage);
        // One frame lets the loop change to the new scene before a test adds to it.
        surface.frames(1);
    }

    // The id must exist, as the record is dereferenced.
    static Item& item(uint32_t id) { return *Hollowmere::theAtt.Find<Item>(id); }
    /** Puts the goods into the first slots of the wallet. */
    Goods hold(uint32_t id, int stack = 1,
               Hollowmere::WalletClassify wallet = Hollowmere::Wallet_Backpack) {
        const auto goods = Hollowmere::QVGoods::make(id);
        if (goods->Attribute->StackEnable) goods->StackDurable = stack;
        const auto bag = hero->get_Wallet(wallet);
        // Takes the first free slot, so the wallet must have one.
        size_t slot = 0;
        while ((*bag)[slot]) ++slot;
        EXPECT_TRUE(bag->PlaceItem(slot, goods));
        return goods;
    }
    template <class Control>
    Control* make(const char* common, pane::Vec2 place = {}) {
        auto* control =
            Hollowmere::UIXMLMgr::sharedUIXMLMgr()->createNodeFromCommonCtlName<Control>(common,
                                                                                         stage);
        EXPECT_TRUE(control) << common;
        control->setPosition(place);
        return control;
    }
    static std::string textOf(pane::Node* node, int tag) {
        const auto* label =
            Hollowmere::NodeUtil::getDeepChildByTag<Hollowmere::CTTFLabel>(node, tag);
        return label && label->visible() ? label->text() : "";
    }
    pane::Vec2 middleOf(pane::Node* node) {
        const pane::Size size = node->contentSize();
        const pane::Vec2 middle = node->toWorld({size.width / 2, size.height / 2});
        // With a height of 720, y 600 in the scene is 120 on the surface.
        return {middle.x, 720 - middle.y};
    }
    void tap(pane::Node* node) {
        const pane::Vec2 middle = middleOf(node);
        surface.tap(middle.x, middle.y);
        surface.frames(30); // the delay for a double click
    }

    PopupScene* stage;
};
