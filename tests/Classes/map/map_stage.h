/*
 * Prepares a temporary folder with pictures, animations and an action file for tests of maps, and
 * makes it a download path so that they are found by their bare names. The destructor removes the
 * screen's content first and the path last.
 */
#pragma once

#include "Classes/application/game_application.h"
#include "Classes/map/scene.h"
#include "tests/Classes/UI/Dialog/dialog_stage.h"
#include "tests/engine/painted.h"

/** A fixture for maps. Its folder contains a figure of 20 x 40 points whose left half is opaque.
 *  The figure's anchor is the middle of its lower edge. */
class MapStage : public DialogStage {
protected:
    MapStage() {
        using namespace std::string_literals;
        FileUtils::sharedFileUtils()->addDownloadPath(folder.path().c_str());
        writePicture("figure.png", 80);
        writePicture("other.png", 80);
        std::string actions;
        /* The strike alone uses other.png, so the texture tells whether it is shown. missing.png
           is never written, so the death action has no picture. */
        for (const auto& [name, file, picture, milliseconds] :
             {std::tuple("待机", "idle", "figure.png", 400),
              {"跑", "run", "figure.png", 400},
              {"普攻", "strike", "other.png", 1000},
              {"挨打", "hit", "figure.png", 200},
              {"死亡", "death", "missing.png", 200}}) {
            actions += "<a Name='"s + name + "' File='" + file + ".tpxml'/>";
            /* Two frames, each a quarter of the 80 points wide, hence 20. The foot at 0.125;1 is
               the point (10, 40), and Duration covers both frames together. */
            folder.write(file + ".tpxml"s,
                         "<t File='"s + picture +
                             "'><RelativeParams Footstep='0.125;1' Headtop='0.125;0' "
                             "Hitpoint='0.125;0.5' Box='80;40' Step='0.75' Duration='" +
                             std::to_string(milliseconds) +
                             "'><Texture Locate='0;0' Size='0.25;1'/><Texture Locate='0.25;0' "
                             "Size='0.25;1'/></RelativeParams><AbsParams BodyWidth='50'/></t>");
        }
        folder.write("figure.act", "<acts>" + actions + "</acts>");
    }
    ~MapStage() override {
        /* The new screen and one frame let go of the old content while the folder can still be
           found. */
        pane::Loop::shared().replace(pane::Screen::create());
        surface.frames(1);
        FileUtils::sharedFileUtils()->removeDownloadPath(folder.path().c_str());
    }

    /** A picture, 40 points high, in which ten opaque and ten transparent columns alternate. */
    void writePicture(const std::string& name, int width) {
        pane::Image image{width, 40, true, {}, {}};
        /* pixel counts on from row to row, so the columns line up only if the width is a multiple
           of 20. At 80 each row has eight blocks and begins opaque; at 30 every second row would
           begin transparent. */
        for (int pixel = 0; pixel < width * 40; ++pixel)
            image.rgba.insert(image.rgba.end(), {200, 80, 40, uint8_t(pixel / 10 % 2 ? 0 : 255)});
        writePng((folder / name).c_str(), image);
    }

    Hollowmere::GameApplication application;
};
