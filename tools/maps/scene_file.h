#pragma once

#include "Classes/att/record_names.h"
#include "framework/xml_document.h"
#include "tools/scenery/stage.h"

/** What the records of the game are called, and what waits to be put on a map. */
struct Records {
    explicit Records(const std::string& package);

    Hollowmere::RecordNames names;
    pyx_singlebyte::XmlParse placements;
};

/** Writes the map as the game reads it. */
void writeScene(const Stage& stage, const Records& records, const std::string& file);
