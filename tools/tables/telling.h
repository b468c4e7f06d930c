#pragma once

#include "tools/notation/source.h"

// Texts that end with the numbers of their record, so that both agree.

/** The value of a field, or null. */
const std::string* FieldOf(const Entry& entry, std::string_view name);

/** Ends the offer of a mission with what it pays, and a line with its items. */
void TellWages(Entry& mission);
/** Ends the description of a skill with whom it reaches, how hard, and what else it does. */
void TellEffects(Entry& skill);
