/*
 * Starts the game on an offscreen surface, so that rows can time the building of controls and the
 * frames of scrolling lists. The constructor installs the device and the package folder, runs the
 * application and replaces its screen with an empty one. The destructor ends the loop before it
 * removes the device. A row that needs the lead player must call takeHero() first, as hero is
 * empty until then.
 */
#pragma once

#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/application/game_application.h"
#include "Classes/att/attribute_content.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/unit/hero_unit.h"
#include "benchmarks/package.h"
#include "benchmarks/row.h"
#include "engine/loop.h"
#include "host/desktop_device.h"
#include "host/offscreen.h"
#include "tests/support/temporary_folder.h"

#include <algorithm>

/** The running game with an empty screen, to which rows add what they measure. */
class RunningGame {
public:
    RunningGame() {
        pane::Device::install(&device_);
        usePackage();
        application_.run();
        pane::Loop::shared().replace(pane::Screen::create()); // nothing else is drawn
        screen.drawnFrame();
        Hollowmere::ConfigLoaderThread();
    }
    ~RunningGame() {
        pane::Loop::shared().end();
        screen.drawnFrame();
        // device_ is a member and goes after this body, so the installed pointer has to be cleared
        // here.
        pane::Device::install(nullptr);
    }
    void takeHero() {
        Hollowmere::NetPacket_LoadHero packet;
        packet.name = "无名";
        packet.profession = Hollowmere::Profession_EarthFiend;
        packet.sex = Hollowmere::Sexuality_Male;
        packet.level = 10;
        application_.CreateLeadRole(packet);
        hero = application_.get_LeadPlayer();
        hero->FinishLoad();
    }
    /** Measures how long a control takes to build. */
    void measure(benchmark::State& state, const std::function<pane::Node*()>& build) {
        // The first control is shown until loading has ended, which keeps that work out of the
        // timed loop.
        const pane::Own<pane::Node> shown = build();
        pane::Loop::shared().runningScreen()->addChild(shown);
        screen.untilLoaded();
        for (auto _ : state) {
            if (!build()) return state.SkipWithError("not built");
            // No frame runs in this loop, so the pool is emptied by hand; the time for it counts
            // too.
            pane::drainReleasePool();
        }
    }
    /** Measures a frame of a list that scrolls from one end to the other. */
    void scroll(benchmark::State& state, Hollowmere::CommonPageScroll& list) {
        screen.untilLoaded();
        const bool vertical = list.direction() == pane::ScrollDirection::Vertical;
        // A list shorter than its view has no negative offset to reach; the end is then 0.
        const float end = std::min(0.f, vertical ? list.minOffset().y : list.minOffset().x);
        const auto show = [&](float place) {
            list.setContentOffset(vertical ? pane::Vec2{0, place} : pane::Vec2{place, 0});
            screen.drawnFrame();
        };
        // Pictures are decoded, and shaders are compiled, when they are first drawn.
        constexpr float kPage = 300;
        // For an end of -700 this shows 0, -300, -600 and finally -700, to which -900 is limited.
        for (float place = 0; place > end - kPage; place -= kPage) show(std::max(place, end));
        float place = 0;
        for (auto _ : state) {
            // The last step may pass the end by up to 7; the next one starts again at 0.
            place = place < end ? 0 : place - 7;
            show(place);
        }
    }

private:
    const pane::XString package_ = packageFolder();
    const TemporaryFolder folder_;
    // Built from folder_ and package_, so both must be declared before it.
    host::DesktopDevice device_{folder_.path(), package_.c_str()};

public:
    host::Offscreen screen{1280, 720};
    std::shared_ptr<Hollowmere::QVHeroUnit> hero;

private:
    Hollowmere::GameApplication application_;
};
