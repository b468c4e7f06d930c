#include "tools/pictures/gallery.h"

Pictures gallery() {
    Pictures all;
    for (const auto& room : {panels,
                             buttons,
                             controls,
                             icons,
                             gameMarks,
                             formations,
                             mainScreen,
                             namedByCode,
                             portraits,
                             places,
                             specialDungeons,
                             arenaPictures,
                             meetingPlaces,
                             yard,
                             guildThings,
                             experienceLantern,
                             eventPlaces,
                             scenes,
                             soulHouse,
                             titleParts,
                             workshops,
                             ghostSouls,
                             farm})
        for (Picture& picture : room()) all.push_back(std::move(picture));
    return all;
}
