#pragma once

#include "Classes/att/attribute_content.h"
#include "framework/log.h"

#include <string>
#include <string_view>

namespace peers {

using Hollowmere::theAtt;

/** A record of the game's tables by its name: record<ItemAttribute>("灯花糕"). Null, and logged,
 *  when there is none. */
template <class Record>
Record* record(std::string_view name) {
    for (const auto& each : theAtt.List<Record>().Records())
        if (each->Name.view() == name) return each.get();
    PYX::Log("There is no record %s", std::string(name).c_str());
    return nullptr;
}

/** The record from which heroes of that profession and sex are created; null when there is none. */
const Hollowmere::HeroAttribute* findTemplate(int profession, int sex);

} // namespace peers
