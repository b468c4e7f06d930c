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

void writeScene(const Stage& stage, const Records& records, const std::string& file);
