#pragma once

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_scene.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/Dialog/messages/message_layer.h"
#include "Classes/UI/Dialog/messages/tip_info_layer.h"
#include "Classes/application/activity.h"
#include "Classes/application/game_application.h"
#include "engine/audio.h"
#include "engine/device.h"
#include "engine/file_utils.h"
#include "engine/loop.h"
#include "framework/log.h"
#include "host/offscreen.h"
#include "tests/support/temporary_folder.h"

#include <gmock/gmock.h>

/** Records the events of the connections as (kind, code). */
class ListeningScene : public Hollowmere::CommonScene {
public:
    void onNetEvent(int kind, int code) override {
        events += "(" + std::to_string(kind) + " " + std::to_string(code) + ")";
    }
    std::string events;
};

/** The application with a fake device and temporary folders. */
class ApplicationStage : public testing::Test {
protected:
    struct Phone : pane::Device {
        std::string folder;
        int battery = 0;
        int net = 1;

        int batteryState() override { return battery; }
        int netState() override { return net; }
        pane::XString deviceDescription() override { return "phone"; }
        pane::XString downloadPath() override { return (folder + "download/").c_str(); }
        pane::XString writablePath() override { return folder.c_str(); }
        pane::XString externalStorage() override { return (folder + "packages/").c_str(); }
    };

    explicit ApplicationStage(int width = 640, int height = 360) : surface(width, height) {
        phone.folder = folder.path();
        pane::Device::install(&phone);
        std::filesystem::create_directory(folder / "download");
        FileUtils::sharedFileUtils()->setResourceDirectory("package/");
        log().clear();
        PYX::SetLogSink([](const char* line) { log() += std::string(line) + "\n"; });
    }
    ~ApplicationStage() override {
        // Both would outlive the application, and the next test would find them.
        application.closeGameConnection();
        pane::Audio::close();
        loop().end();
        surface.frames(1);
        PYX::SetLogSink(nullptr);
        pane::Device::install(nullptr);
    }

    /** Launches the application and replaces its first scene by one that only records events. */
    void launch() {
        ASSERT_TRUE(application.run());
        scene = pane::pooled<ListeningScene>();
        loop().replace(scene);
        surface.frames(1);
    }

    /** Writes the profile of a player who has already played on that server. */
    void writeProfile(uint16_t port) {
        folder.write("qk_profile.xml",
                     "<profile><lastloginserver name='valley' host='127.0.0.1' port='" +
                         std::to_string(port) +
                         "'/><Guide><无名><newbie_0 Value='1'/></无名></Guide></profile>");
    }

    static pane::Loop& loop() { return pane::Loop::shared(); }
    static std::string& log() {
        static std::string lines;
        return lines;
    }
    /** The message box on the running scene, or null. */
    static Hollowmere::MessageLayer* question() {
        for (pane::Node* child : loop().runningScreen()->children())
            if (auto* box = dynamic_cast<Hollowmere::MessageLayer*>(child)) return box;
        return nullptr;
    }
    /** Presses a button of the message box and returns the box's text; empty without a box. */
    std::string answer(int button = 1) {
        Hollowmere::MessageLayer* box = question();
        if (!box) return {};
        const std::string text = textIn(box, 9002);
        box->defaultCallback(Hollowmere::NodeUtil::getDeepChildByTag(box, 9002 + button));
        surface.frames(1);
        return text;
    }
    /** The text of a label. */
    static std::string textIn(pane::Node* node, int tag) {
        const auto* label =
            Hollowmere::NodeUtil::getDeepChildByTag<Hollowmere::CTTFLabel>(node, tag);
        return label ? label->text() : "";
    }
    /** The text of the tip on the running scene. */
    static std::string tip() {
        for (pane::Node* child : loop().runningScreen()->children())
            if (dynamic_cast<Hollowmere::TipInfoLayer*>(child)) return textIn(child, 9110);
        return {};
    }

    const TemporaryFolder folder;
    Phone phone;
    host::Offscreen surface;
    Hollowmere::GameApplication application;
    ListeningScene* scene = nullptr;
};
