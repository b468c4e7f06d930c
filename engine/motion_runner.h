#pragma once

#include "engine/motion.h"

#include <memory>

namespace pane {

/** Runs the actions of all nodes. Actions of a node off stage wait, and end with the node. */
class MotionRunner {
public:
    MotionRunner();
    ~MotionRunner();

    void add(Motion* motion, Node* target, bool paused);
    void remove(Motion* motion);
    void removeByTag(Node* target, int tag);
    void removeAll(Node* target);
    void removeAll();
    Motion* byTag(const Node* target, int tag) const;
    int count(const Node* target) const;
    void pause(Node* target);
    void resume(Node* target);
    void step(float seconds);

    /** Runs an action on a node that belongs to no screen, so that it survives screen changes. */
    void runFree(Motion* motion);

private:
    struct Table;
    std::unique_ptr<Table> table_;
};

} // namespace pane
