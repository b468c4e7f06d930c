#pragma once

#include "framework/xml_document.h"

namespace Hollowmere {

/** The advice shown while the player waits. */
class Tips {
public:
    bool load();
    /** One at random; empty when there are none. */
    pyx_singlebyte::XString random() const;

private:
    pyx_singlebyte::XmlParse document_;
};

} // namespace Hollowmere
