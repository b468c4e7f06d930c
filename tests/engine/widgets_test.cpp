#include "loop_stage.h"

#include "engine/app.h"
#include "engine/clock.h"
#include "engine/menu.h"
#include "engine/scroll.h"
#include "engine/text_entry.h"

using namespace pane;

namespace {

class WidgetsTest : public LoopStage {};

struct SoundingApp : App {
    bool launch() override { return true; }
    void enterBackground() override {}
    void enterForeground() override {}
    unsigned PlaySound(const char* name, bool loop) override {
        played += name;
        return 1;
    }
    std::string played;
};

TEST_F(WidgetsTest, AnItemCallsBackOnlyIfEnabledAndWithAParent) {
    struct Listener : Object {
        void pressed(Object* sender) { senders.push_back(sender); }
        std::vector<Object*> senders;
    };
    SoundingApp app;
    const Own<Listener> listener = Own<Listener>::adopt(new Listener);
    MenuItem* item = pooled<MenuItem>(Link<Object*>(listener.get(), &Listener::pressed));
    item->setClickSound("tick");
    item->qkOnNativeTouchEvent({}, kTouchClick, nullptr);
    EXPECT_TRUE(listener->senders.empty()) << "without a parent";

    screen->addChild(item);
    EXPECT_EQ(item->qkOnNativeTouchEvent({}, kTouchClick, nullptr), kTouchClick);
    item->setEnabled(false);
    item->qkOnNativeTouchEvent({}, kTouchClick, nullptr);
    EXPECT_EQ(listener->senders, std::vector<Object*>{item});
    EXPECT_EQ(app.played, "tick");
}

TEST_F(WidgetsTest, AnImageItemShowsThePictureOfItsState) {
    Node* normal = Node::create();
    Node* chosen = Node::create();
    ImageItem* item = ImageItem::create(normal, chosen, nullptr, {});
    EXPECT_TRUE(normal->visible() && !chosen->visible());
    item->selected();
    EXPECT_TRUE(!normal->visible() && chosen->visible());
    item->setEnabled(false);
    EXPECT_TRUE(normal->visible()) << "replaces the missing picture";

    item->removeAllChildren();
    screen->addChild(item);
    pass(); // the pictures would be gone now if the item did not hold them
    item->setEnabled(true);
}

TEST_F(WidgetsTest, AMenuCentresItsItems) {
    Menu* menu = Menu::create();
    menu->setContentSize({100, 50});
    for (int i = 0; i < 2; ++i) {
        MenuItem* item = pooled<MenuItem>(Link<Object*>());
        item->setContentSize({20, 10});
        menu->addChild(item);
    }
    menu->alignHorizontally(10);
    EXPECT_EQ(menu->children()[0]->boundingBox(), Rect(25, 20, 20, 10));
    EXPECT_EQ(menu->children()[1]->boundingBox(), Rect(55, 20, 20, 10));
    menu->alignVertically(6);
    EXPECT_EQ(menu->children()[0]->boundingBox(), Rect(40, 28, 20, 10));
    EXPECT_EQ(menu->children()[1]->boundingBox(), Rect(40, 12, 20, 10));
}

class ScrollTest : public WidgetsTest {
protected:
    ScrollTest() {
        Clock::set(1000000);
        view = ScrollView::create({100, 100});
        view->setDirection(ScrollDirection::Vertical);
        view->setContentSize({100, 300});
        screen->addChild(view);
    }
    ~ScrollTest() override { Clock::useSystem(); }

    void slide(float dx, float dy) {
        const Own<Touch> touch = Own<Touch>::adopt(new Touch);
        touch->current = {dx, -dy}; // y downward
        view->qkOnNativeTouchEvent({}, kTouchSlide, touch);
    }

    ScrollView* view;
};

TEST_F(ScrollTest, KeepsItsContentInTheWindow) {
    EXPECT_EQ(view->viewSize(), (Size{100, 100}));
    EXPECT_EQ(view->contentSize(), (Size{100, 300}));
    EXPECT_EQ(view->boundingBox(), Rect(0, 0, 100, 100));
    slide(50, -30);
    EXPECT_EQ(view->contentOffset(), (Vec2{0, -30})) << "only along its direction";
    slide(0, -500);
    EXPECT_EQ(view->contentOffset(), (Vec2{0, -200}));
    slide(0, 500);
    EXPECT_EQ(view->contentOffset(), (Vec2{0, 0}));
    view->setContentOffset({7, 7});
    EXPECT_EQ(view->contentOffset(), (Vec2{7, 7})) << "an offset set by code is not limited";

    view->setContentSize({100, 40});
    slide(0, -1);
    EXPECT_EQ(view->contentOffset().y, 60) << "short content stays at the top";
}

TEST_F(ScrollTest, SlowsDownAfterASwipe) {
    slide(0, -20);
    view->qkOnNativeTouchEvent({}, kTouchSlideEnd, nullptr);
    pass(1 / 60.f);
    const float after = view->contentOffset().y;
    EXPECT_LT(after, -20);
    for (int i = 0; i < 100; ++i) pass(1 / 60.f);
    const float rest = view->contentOffset().y;
    EXPECT_LT(rest, after);
    pass(1 / 60.f);
    EXPECT_EQ(view->contentOffset().y, rest);

    slide(0, 20);
    Clock::advance(0.5);
    view->qkOnNativeTouchEvent({}, kTouchSlideEnd, nullptr);
    pass(1 / 60.f);
    EXPECT_EQ(view->contentOffset().y, rest + 20) << "a finger that rested does not fling";
}

TEST_F(ScrollTest, HoldsItsChildrenInTheContainer) {
    Node* child = Node::create();
    view->addChild(child);
    EXPECT_EQ(child->parent(), view->container());
    EXPECT_EQ(view->container()->tag(), 0);
    view->removeChild(child);
    EXPECT_TRUE(view->container()->children().empty());
    view->setContainer(Node::create());
    EXPECT_EQ(view->children().size(), 1u);
}

struct Strict : TextEntryDelegate {
    bool onInsert(TextEntry* entry, const char*, int bytes) override {
        return entry->inputText().size() + static_cast<size_t>(bytes) > 9;
    }
    void afterInsert(TextEntry*) override { ++inserted; }
    int inserted = 0;
};

TEST_F(WidgetsTest, ATextEntryTakesWholeInsertionsOrNone) {
    Strict strict;
    TextEntry* entry = TextEntry::create("name", "default.ttf", 20);
    entry->setDelegate(&strict);
    Keyboard::type("lost");
    ASSERT_TRUE(entry->attach());
    Keyboard::type("勇者");
    EXPECT_EQ(entry->characterCount(), 2);
    Keyboard::type("大大");
    EXPECT_EQ(entry->inputText(), "勇者") << "refused as a whole";
    EXPECT_EQ(strict.inserted, 1);
    Keyboard::backspace();
    EXPECT_EQ(entry->inputText(), "勇");
    entry->setSecret(true);
    EXPECT_EQ(entry->text(), "•");
    Keyboard::backspace();
    Keyboard::backspace();
    EXPECT_EQ(entry->text(), "name");
    Keyboard::enter();
    EXPECT_EQ(Keyboard::client(), nullptr);
}

TEST_F(WidgetsTest, ADestroyedClientIsDetachedFromTheKeyboard) {
    TextEntry* entry = TextEntry::create("", "default.ttf", 20);
    entry->attach();
    pass();
    EXPECT_EQ(Keyboard::client(), nullptr);
    Keyboard::type("x");
}

} // namespace
