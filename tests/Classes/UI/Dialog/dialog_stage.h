/*
 * Sets up what dialogs need around a test, namely the touch dispatcher, the anchor frames and a
 * log that collects messages, and takes it down again afterwards.
 */
#pragma once

#include "Classes/UI/Controller/anchor_frames.h"
#include "Classes/UI/Controller/touch_dispatcher.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "framework/log.h"
#include "tests/engine/stage.h"
#include "tests/support/temporary_folder.h"

#include <cstring>
#include <vector>

/** A stage for dialogs, which are built from layouts and receive touches. */
class DialogStage : public Stage {
protected:
    DialogStage() {
        /* The list is static and outlives a stage, so the lines of an earlier test must go first. */
        log().clear();
        PYX::SetLogSink([](const char* line) {
            const bool tellsASlowRead = strstr(line, "Cost [");
            if (!tellsASlowRead) log().push_back(line);
        });
        pane::Loop::shared().setNativeTouchDispatcher(HollowmereTouchDispatcher::create());
        Hollowmere::buildAnchorFrames();
    }
    ~DialogStage() override {
        Hollowmere::releaseAnchorFrames();
        Hollowmere::UIXMLMgr::purgeData();
        /* The sink stays until the frames and layouts are released, so messages from that still
           reach the log. */
        PYX::SetLogSink(nullptr);
    }

    static Hollowmere::UIXMLMgr& layouts() { return *Hollowmere::UIXMLMgr::sharedUIXMLMgr(); }
    static std::vector<std::string>& log() {
        static std::vector<std::string> lines;
        return lines;
    }
    /** Builds a dialog from the text of a layout. */
    template <class Dialog>
    Dialog* build(const std::string& layout) {
        return layouts().createLayerWithXmlByPath<Dialog>(
            folder.write("layout.xml", layout).c_str(), screen);
    }

    TemporaryFolder folder;
};
