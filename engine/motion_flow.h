#pragma once

#include "engine/motion.h"

#include <vector>

namespace pane {

// These classes retain the given actions instead of copying them, because the game's own actions
// can't be copied.

/** Runs actions one after the other. Steps without duration end in the same frame. */
class Sequence : public Span {
public:
    static Sequence* create(const std::vector<Finite*>& steps);
    bool init(const std::vector<Finite*>& steps);
    void start(Node* target) override;
    void update(float progress) override;
    void stop() override;
    Finite* reversed() override;
    Motion* copy() override;

private:
    std::vector<Own<Finite>> steps_;
    size_t current_ = 0;
    bool started_ = false; // the current step
    float base_ = 0;       // the time at which it began
};

/** Runs actions at the same time. */
class Together : public Span {
public:
    static Together* create(const std::vector<Finite*>& parts);
    bool init(const std::vector<Finite*>& parts);
    void start(Node* target) override;
    void update(float progress) override;
    void stop() override;
    Finite* reversed() override;
    Motion* copy() override;

private:
    std::vector<Own<Finite>> parts_;
    std::vector<bool> ended_;
};

class Repeat : public Span {
public:
    static Repeat* create(Finite* inner, unsigned times);
    bool init(Finite* inner, unsigned times);
    void start(Node* target) override;
    void update(float progress) override;
    void stop() override;
    Finite* reversed() override;
    Motion* copy() override;

private:
    Own<Finite> inner_;
    unsigned times_ = 0;
    unsigned round_ = 0;
};

/** Repeats an action for ever. An inner action without duration runs once for each frame. */
class Forever : public Finite {
public:
    static Forever* create(Finite* inner);
    bool init(Finite* inner);
    void start(Node* target) override;
    void step(float seconds) override;
    bool done() const override { return false; }
    void stop() override;
    Finite* reversed() override;
    Motion* copy() override;

private:
    Own<Finite> inner_;
};

} // namespace pane
