#pragma once

#include "tools/pictures/canvas.h"

/** One file of the package. */
struct Picture {
    /** Below ui/image/, or below the package's assets with a leading slash; without ".png". */
    std::string file;
    int width, height;
    std::string purpose;
    std::function<void(Canvas&)> paint;
    /** The part of a nine-slice picture that stretches both ways; empty for other pictures. */
    struct Centre {
        int x = 0, y = 0, width = 0, height = 0;
    } centre = {};
};

using Pictures = std::vector<Picture>;

/** Every picture of the package: those of the rooms below. */
Pictures gallery();

Pictures panels();
Pictures buttons();
Pictures controls();
Pictures icons();
Pictures gameMarks();
Pictures formations();
Pictures portraits();
Pictures scenes();
Pictures titleParts();
/** Where dialogs take place, and what stands there. */
Pictures places();
/** Where people and their things are made better. */
Pictures workshops();
/** Where ghost souls are called. */
Pictures ghostSouls();
/** What the banquet and the samsara tower show. */
Pictures specialDungeons();
/** Sky, earth and life souls. */
Pictures soulHouse();
/** The mine, the cemetery and the hall of a home. */
Pictures yard();
/** Its fields, river and hills. */
Pictures farm();
Pictures arenaPictures();
/** Where people meet and talk. */
Pictures meetingPlaces();
/** A lantern that fills with experience. */
Pictures experienceLantern();
/** What guilds do together. */
Pictures guildThings();
/** Where the events of certain hours take place. */
Pictures eventPlaces();
/** Buttons and grounds of the main screen. */
Pictures mainScreen();
/** Pictures whose names the game's code knows. */
Pictures namedByCode();
