#pragma once

#include "engine/node.h"
#include "host/desktop_activity.h"
#include "host/desktop_device.h"
#include "host/offscreen.h"
#include "server/peers.h"
#include "tests/journeys/visible_nodes.h"
#include "tests/journeys/visitor.h"

#include <atomic>
#include <chrono>
#include <functional>
#include <istream>
#include <map>
#include <memory>
#include <string>

namespace Hollowmere {
class GameApplication;
}

/** Plays the whole program off-screen by the steps of a text, with its own servers. README.md
 *  describes the steps. */
class Journey {
public:
    struct Options {
        std::string package;  // folder of the application package
        std::string data;     // the program's data folder
        std::string pictures; // empty: none are saved
        std::string served;   // folder of the HTTP server
        int width = 1280, height = 720;
        uint32_t seed = 1;  // of all random numbers
        bool typed = false; // answers each step, and continues after a failed one
    };
    explicit Journey(Options options);
    ~Journey();

    /** Returns the failure with its line; empty after success. */
    std::string play(std::istream& text);

private:
    /** Plays the rest of a line; returns false if that fails. */
    using Step = std::function<bool(Journey&, const std::string&)>;
    static const std::map<std::string, Step> kSteps; // by the first word of the line
    bool step(const std::string& what, const std::string& text);
    void draw();
    /** One frame. */
    void pass();
    /** Waits until all requests are answered and all work is done. */
    void settle() const;
    /** Sets the game's clock to that of the servers. */
    void setClock();
    void keepClocksTogether();
    /** Skips stories and guides, unless the player is a newcomer. */
    void skipWhatIsKnown();
    bool waitUntil(const std::function<bool()>& done);
    void start(bool first);
    void end();
    /** Whether client and server have the same data about the hero, after all requests were
     *  answered. True without a hero. */
    bool sidesAgree();
    /** A request that no feature of the server answers, or a message that the client doesn't know:
     *  both are faults. */
    std::string unanswered();
    void run(double seconds);
    void look(const std::string& step);
    void tapAt(pane::Vec2 point);
    bool tap(const std::string& text);
    /** Taps a control, and after some seconds whatever lies at that place by then. */
    bool tapTwice(const std::string& secondsAndText);
    /** Taps the character with that name. */
    bool meet(const std::string& name);
    /** A point of the screen or of the control with that text, in hundredths from the left and from
     *  the top. */
    bool touch(const std::string& placeAndText);
    bool visit(const std::string& nameAndPlace);
    /** The visitor sends a request, written as for `say`. */
    bool letAsk(std::string nameAndPacket);
    bool letHear(const std::string& nameAndText);
    bool holdsNoMoreThan(const std::string& megabytes);
    bool drag(const std::string& distanceAndText);
    bool hold(const std::string& secondsAndText);
    bool type(const std::string& text);
    bool key(const std::string& name);
    bool back(const std::string&);
    bool say(const std::string& packet);
    /** The usual way of a new player into the first town. */
    bool enter(const std::string&);
    bool changeWorld(const std::string& order);
    /** Leaves the program for some seconds, as with a phone's home key, and returns to it. */
    bool hide(const std::string& seconds);
    bool changeServers(const std::string& what);
    /** Saves a picture as soon as everything on the screen is loaded. */
    bool takePicture(const std::string& name);
    bool savePicture(const std::string& name);
    using Finder = std::function<pane::Node*()>;
    /** Waits until the control exists and all pictures are loaded. Null after the time limit. */
    pane::Node* await(const Finder& finder);
    /** Finds a control that the player can see, or with which he gets so far. */
    pane::Node* find(const std::string& text, Reach least = Reach::Shaded) const;
    /** Why a step has failed, to be added to the message. Empty if this isn't known. */
    std::string obstacle(const std::string& what, const std::string& rest) const;

    const Options options_;
    std::chrono::seconds patience_{40}; // with a step
    // The servers use the game's time. Each journey begins on the same morning.
    std::atomic<int64_t> time_;
    int64_t gameTime_ = 0; // the game's time at the last comparison
    int64_t answered_ = 0; // the game's time, in ms, that delayed answers have reached
    peers::Peers peers_;
    std::unique_ptr<host::DesktopActivity> activity_;
    std::unique_ptr<host::DesktopDevice> device_;
    std::unique_ptr<host::Offscreen> screen_;
    std::unique_ptr<Hollowmere::GameApplication> application_;
    std::map<std::string, Visitor> visitors_;
    size_t heldBefore_ = 0; // bytes
    bool newcomer_ = false;
    std::string lastStep_; // empty if it was not a tap
    int64_t lastTap_ = 0;  // in milliseconds
    pane::Vec2 lastPlace_;
    std::string obstacle_; // of the last step
    bool hurries_ = false; // the same tap follows at once
};
