#pragma once

#include "framework/xml_document.h"
#include "tools/notation/source.h"

/** Reads a record with the class of its list and writes it back. Throws a SourceError for data that
 *  gets lost, because the game would ignore it. `node` has the same parts as the entry. */
void ExpectReadable(const Entry& entry, pyx_singlebyte::XmlNode& node);
