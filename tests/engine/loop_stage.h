/*
 * Gives tests a fresh loop with an empty running screen and a node that runs their functions from
 * timers. Passes are made by hand with chosen seconds, so no real time is involved. The destructor
 * resets the shared loop for the next test.
 */
#pragma once

#include "engine/loop.h"
#include "engine/sheet.h"

#include <gtest/gtest.h>

#include <functional>

/** A new loop with a running screen. */
class LoopStage : public testing::Test {
protected:
    LoopStage() {
        loop().run(screen);
        loop().pass(0);
    }
    ~LoopStage() override { pane::Loop::reset(); }

    static pane::Loop& loop() { return pane::Loop::shared(); }
    static void pass(float seconds = 0.1f) { loop().pass(seconds); }

    /* The comma resets the old loop before the screen is created, and both happen before the
       constructor's body runs. */
    pane::Screen* const screen = (pane::Loop::reset(), pane::Screen::create());
};

/** Runs functions of a test in its callbacks. */
class Doer : public pane::Node {
public:
    static Doer* create(std::function<void()> deed = {}) {
        Doer* doer = pane::pooled<Doer>();
        doer->deed = std::move(deed);
        return doer;
    }
    ~Doer() override {
        if (alive) --*alive;
    }

    void act() {
        ++calls;
        if (deed) deed();
    }
    void tick(float seconds) {
        lastSeconds = seconds;
        act();
    }
    void exit() override {
        if (onExit) onExit();
        Node::exit();
    }

    std::function<void()> deed, onExit;
    int calls = 0;
    float lastSeconds = -1;
    int* alive = nullptr;
};
