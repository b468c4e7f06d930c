#pragma once

#include "Classes/netpkt/wire.h"
#include "framework/xstring.h"

#include <cstdint>

namespace Hollowmere {

/** Goods that the platform's payment service sells. */
struct IAPSaleAttribute {
    pyx_singlebyte::XString icon;
    pyx_singlebyte::XString title;
    pyx_singlebyte::XString description;
    pyx_singlebyte::XString price; // formatted for the player
    pyx_singlebyte::XString productId;
    int32_t amount = 0;
    int32_t extra = 0; // not on the wire

    WIRE_ORDER(icon, title, description, price, productId, varint(amount))
};

} // namespace Hollowmere
