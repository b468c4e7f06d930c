#pragma once

#include "framework/xml_document.h"
#include "tools/notation/source.h"

/** Reads a record with the class of its list and writes it back. What gets lost on the way is a
 *  SourceError: nobody would ever see it. `node` is made from the entry, part by part. */
void ExpectReadable(const Entry& entry, pyx_singlebyte::XmlNode& node);
