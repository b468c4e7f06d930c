#pragma once

#include "Classes/att/record_names.h"
#include "framework/xml_document.h"
#include "tools/scenery/stage.h"

/** The names of the game's records, and the shapes for the maps. */
struct Records {
    explicit Records(const std::string& package);

    Hollowmere::RecordNames names;
    pyx_singlebyte::XmlParse placements;
};

/** The map with some fights and chests moved a little, so that the hero who waits before them
 *  doesn't stand on water or in the air. */
Entry withRoomForHero(const Stage& stage);

void writeScene(const Stage& stage, const Records& records, const std::string& file);
