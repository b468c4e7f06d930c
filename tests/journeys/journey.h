#pragma once

#include "engine/node.h"
#include "host/desktop_activity.h"
#include "host/desktop_device.h"
#include "host/offscreen.h"
#include "server/peers.h"

#include <functional>
#include <istream>
#include <memory>
#include <string>

namespace Hollowmere {
class GameApplication;
}

/** Plays the whole program off-screen as a text tells, against servers of its own.
 *
 * One step a line; what follows the first word is its text. Steps wait until they can be done. Time
 * passes in long frames, several times as fast as on a watch:
 *
 *      start                  the program, with what an earlier start left in its folders
 *      see 进入游戏            a text on the screen, or #1004 for a control with that tag
 *      gone 进入游戏           the same, no longer there
 *      tap 进入游戏            in its middle
 *      type 青灯               into the field that was tapped
 *      key tab                or enter, as on a desk
 *      back                   the back key
 *      run 2.5                seconds
 *      picture login          saved under that name
 *      server 34 refuse 密码错 what a server does wrong, once
 *      servers stop           and cut all connections, until "servers start"
 *      end                    of the program, as by the player
 *
 * Empty lines and those that begin with # and a blank are comments. */
class Journey {
public:
    struct Options {
        std::string package;  // folder of the application package
        std::string data;     // where the program writes
        std::string pictures; // empty: none are saved
        std::string served;   // folder of the HTTP server
        int width = 1280, height = 720;
    };
    explicit Journey(Options options);
    ~Journey();

    /** What went wrong, with its line; empty when all went well. */
    std::string play(std::istream& text);

private:
    bool step(const std::string& what, const std::string& text);
    void pass(double seconds);
    bool waitUntil(const std::function<bool()>& done);
    void start();
    void end();
    bool tap(const std::string& text);
    bool savePicture(const std::string& name);
    pane::Node* find(const std::string& text) const;

    const Options options_;
    peers::Peers peers_;
    host::DesktopActivity activity_;
    std::unique_ptr<host::DesktopDevice> device_;
    std::unique_ptr<host::Offscreen> screen_;
    std::unique_ptr<Hollowmere::GameApplication> application_;
};
