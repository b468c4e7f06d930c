/*
 * Checks the tree of nodes: the order of children, changes of parent, conversion between
 * coordinate spaces and the search for the node that takes a touch. Several tests change the tree
 * from an onExit handler, while a removal is still under way, because the node must then keep a
 * consistent parent and leave just once. The touch tests build a small tree on the screen and
 * start their search there, so flags, sizes and positions together decide the result.
 */
#include "loop_stage.h"

using namespace pane;

namespace {

class NodeTest : public LoopStage {};

std::vector<int> tags(const Node& parent) {
    std::vector<int> result;
    for (const Node* child : parent.children()) result.push_back(child->tag());
    return result;
}

TEST_F(NodeTest, SortsByZAndThenByInsertion) {
    // Each tag is the index of insertion. The two nodes with z 0 come first, in the order 1, 3,
    // followed by z 2 and the largest z.
    Node* parent = Node::create();
    Node* nodes[4];
    const int zs[] = {2, 0, 0x7ffffff, 0};
    for (int i = 0; i < 4; ++i) parent->addChild(nodes[i] = Node::create(), zs[i], i);
    parent->sortChildren();
    EXPECT_EQ(tags(*parent), (std::vector{1, 3, 0, 2}));

    // Setting z again counts as a new insertion even if the value stays the same, so node 1 moves
    // behind node 3.
    nodes[1]->setZ(0); // called for an equal value, too
    parent->sortChildren();
    EXPECT_EQ(tags(*parent), (std::vector{3, 1, 0, 2}));
}

TEST_F(NodeTest, RefusesNullItselfAndItsAncestorsAsChildren) {
    Node* parent = Node::create();
    Node* child = Node::create();
    parent->addChild(child);
    // Each of these three calls must leave the tree as it is. Accepting the parent or the child
    // itself would close a loop that a walk through the tree could not leave.
    child->addChild(parent);
    child->addChild(child);
    child->addChild(nullptr);
    EXPECT_TRUE(child->children().empty());
    EXPECT_EQ(parent->parent(), nullptr);
}

TEST_F(NodeTest, AChildCanOutliveItsParent) {
    const Own<Node> child = Node::create();
    {
        // Adopted directly instead of made by create(), so the test holds the one reference and
        // the parent dies at the closing brace. The child must then forget it, and
        // removeFromParent() has nothing left to do.
        const Own<Node> parent = Own<Node>::adopt(new Node);
        parent->addChild(child);
    }
    EXPECT_EQ(child->parent(), nullptr);
    child->removeFromParent();
}

TEST_F(NodeTest, CanGetANewParentWhileItLeavesTheStage) {
    Node* from = Node::create();
    Node* to = Node::create();
    screen->addChild(from);
    screen->addChild(to);
    Doer* mover = Doer::create();
    from->addChild(mover);
    mover->onExit = [&] {
        mover->onExit = nullptr;
        to->addChild(mover);
    };
    // The handler gives the mover a new parent in the middle of this call. The removal must not
    // undo that: the mover ends under the other node, and on stage.
    from->removeAllChildren();
    EXPECT_EQ(mover->parent(), to);
    EXPECT_TRUE(from->children().empty());
    EXPECT_TRUE(mover->running());
}

TEST_F(NodeTest, KeepsTheParentThatItsExitHasChosen) {
    Node *first = Node::create(), *second = Node::create(), *third = Node::create();
    for (Node* node : {first, second, third}) screen->addChild(node);
    Doer* mover = Doer::create();
    first->addChild(mover);
    bool moved = false;
    mover->onExit = [&] {
        // Moves the node at its first exit only, so a further exit cannot send it back here.
        if (!std::exchange(moved, true)) third->addChild(mover);
    };
    // Leaving the first parent triggers the handler, which picks the third while this call is
    // still adding to the second. The choice of the handler wins.
    second->addChild(mover);
    // The handler refers to local variables, and the mover stays on the screen beyond the end of
    // this test, so it must not be called any more.
    mover->onExit = nullptr;
    EXPECT_EQ(mover->parent(), third);
    EXPECT_TRUE(second->children().empty());
}

TEST_F(NodeTest, EachNodeLeavesOnceWhenOneRemovesAnother) {
    int exits = 0;
    Doer* nodes[3];
    for (Doer*& node : nodes) {
        screen->addChild(node = Doer::create());
        node->onExit = [&] { ++exits; };
    }
    // Removes a sibling while removeAllChildren() is at work on the same list. A count above 3
    // would mean that a node left twice, a lower one that a node was skipped.
    nodes[0]->onExit = [&] {
        ++exits;
        nodes[1]->removeFromParent();
    };
    screen->removeAllChildren();
    EXPECT_EQ(exits, 3);
}

TEST_F(NodeTest, KeepsActionsAndTimersWithoutCleanUp) {
    Doer* node = Doer::create();
    screen->addChild(node);
    node->schedule(&Doer::tick);
    pass();
    EXPECT_EQ(node->calls, 1);

    // The screen lets go of the node on removal, so this reference keeps it alive until it is
    // added again.
    const Own<Node> held = node;
    node->removeFromParent(false);
    pass();
    EXPECT_EQ(node->calls, 1) << "waits off stage";
    screen->addChild(node);
    pass();
    EXPECT_EQ(node->calls, 2);
    node->removeFromParent(true);
    screen->addChild(node);
    pass();
    EXPECT_EQ(node->calls, 2) << "ended by the clean-up";
}

TEST_F(NodeTest, ConvertsBetweenSpaces) {
    Node* node = Node::create();
    node->setContentSize({100, 50});
    node->setAnchor({0.5f, 0.5f});
    node->setPosition({200, 100});
    // The position places the anchor, here the middle, so the box starts at 200 - 50 and 100 - 25.
    EXPECT_EQ(node->boundingBox(), Rect(150, 75, 100, 50));

    node->setRotation(90); // clockwise: what pointed right points down
    // The middle of the right edge is 50 to the right of the anchor. After the turn it is 50 below
    // it, at (200, 50).
    const Vec2 right = node->toWorld({100, 25});
    EXPECT_NEAR(right.x, 200, 1e-3);
    EXPECT_NEAR(right.y, 50, 1e-3);
    EXPECT_NEAR(node->toLocal(right).x, 100, 1e-3);

    // At scale 0 there is no way back from world to local space, so a zero vector is returned
    // instead of a division by zero.
    node->setScale(0);
    EXPECT_EQ(node->toLocal({7, 7}), Vec2());

    Sheet* sheet = Sheet::create(); // placed by its corner, scaled about its middle
    sheet->setPosition({10, 20});
    EXPECT_EQ(sheet->toWorld({0, 0}), (Vec2{10, 20}));
    sheet->setScale(2);
    // The middle stays where it was, at 640 + 10 and 360 + 20. Scaling about the corner would give
    // (1290, 740).
    EXPECT_EQ(sheet->toWorld({640, 360}), (Vec2{650, 380}));
}

struct HitCase {
    const char* what;
    unsigned menuFlags, itemFlags;
    bool itemVisible;
    Vec2 point;
    const char* taker; // of a click
};

TEST_F(NodeTest, FindsTheNodeThatAcceptsAClick) {
    // A container lets the search through to its children but does not take a click itself; a
    // button does the opposite.
    const unsigned container = kTouchReachable | kTouchChildren;
    const unsigned button = kTouchReachable | kTouchClick;
    const HitCase cases[] = {
        {"the top-most inside", container, button, true, {15, 15}, "item"},
        {"outside the item", container | kTouchClick, button, true, {90, 90}, "menu"},
        {"the container does not take it", container, button, true, {90, 90}, "none"},
        {"invisible", container | kTouchClick, button, false, {15, 15}, "menu"},
        {"not reachable", container | kTouchClick, kTouchClick, true, {15, 15}, "menu"},
        {"children not searched", button, button, true, {15, 15}, "menu"},
        {"outside both", container, button, true, {500, 15}, "none"},
    };
    // The menu covers 0 to 100 and the item 10 to 30 on both axes, so (15, 15) lies in both and
    // (90, 90) in the menu alone.
    for (const HitCase& each : cases) {
        Node* menu = Node::create();
        menu->setContentSize({100, 100});
        menu->setTouchFlags(each.menuFlags);
        Node* item = Node::create();
        item->setPosition({10, 10});
        item->setContentSize({20, 20});
        item->setTouchFlags(each.itemFlags);
        item->setVisible(each.itemVisible);
        menu->addChild(item);
        screen->addChild(menu);

        const auto name = [&](const Node* node) {
            return node == item ? "item" : node == menu ? "menu" : node ? "other" : "none";
        };
        EXPECT_STREQ(
            name(screen->qkDisptchTouchEvent(each.point, kTouchClick, nullptr, kChildrenFirst)),
            each.taker)
            << each.what;
        // The second search function has to choose the same node in each case.
        EXPECT_STREQ(
            name(screen->qkGetChildNodeFromPoint(each.point, kTouchChildren | kTouchClick)),
            each.taker)
            << each.what;
        // A menu left on the screen could take the click of a later case: that of the second case
        // would answer at (90, 90), where the third expects none.
        menu->removeFromParent();
    }
}

TEST_F(NodeTest, TheSearchStartsAtTheOutermostOrTheInnermostNode) {
    const unsigned flags = kTouchReachable | kTouchChildren | kTouchSlide | kKeyBack;
    Node* outer = Node::create();
    outer->setContentSize({100, 100});
    outer->setTouchFlags(flags);
    Node* inner = Node::create();
    inner->setTouchFlags(flags);
    inner->setContentSize({50, 50});
    outer->addChild(inner);
    screen->addChild(outer);
    EXPECT_EQ(screen->qkDisptchTouchEvent({5, 5}, kTouchSlide, nullptr, kSelfFirst), outer);
    EXPECT_EQ(screen->qkDisptchTouchEvent({5, 5}, kTouchSlide, nullptr, kChildrenFirst), inner);
    // The back key has no place on the screen, so the point outside both nodes does not matter.
    EXPECT_EQ(screen->qkDisptchTouchEvent({900, 900}, kKeyBack, nullptr, kChildrenFirst), inner);
}

TEST_F(NodeTest, AMarginPassesOnTapsOnAButtonThatHangsOverTheRim) {
    Node *window = Node::create(), *button = Node::create();
    screen->addChild(window);
    window->addChild(button);
    window->setContentSize({100, 100});
    button->setContentSize({40, 40});
    button->setPosition({80, 80});
    window->setTouchFlags(kTouchReachable | kTouchChildren);
    button->setTouchFlags(kTouchReachable | kTouchClick);
    const auto taker = [&](pane::Vec2 point) {
        return screen->qkDisptchTouchEvent(point, kTouchClick, nullptr, kChildrenFirst);
    };
    EXPECT_EQ(taker({90, 90}), button);
    EXPECT_EQ(taker({110, 110}), nullptr);
    // The window now passes on touches up to 124. The button ends at 120, so (110, 110) reaches
    // it, while (122, 122) is within the margin but hits no button, and the window takes no clicks
    // itself.
    window->setTouchMargin(24);
    EXPECT_EQ(taker({110, 110}), button);
    EXPECT_EQ(taker({122, 122}), nullptr);
}

} // namespace
