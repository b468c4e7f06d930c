/*
 * Opens a button centred on a worn soul, and on a press sends the request that takes the soul off.
 */
#include "Classes/UI/Dialog/ghost_souls/ghost_soul_take_off.h"

#include "Classes/application/lead_hero.h"
#include "Classes/netpkt/hero_records.h"

namespace Hollowmere {

const LayoutNeeds GhostSoulTakeOff::kNeeds =
    NeedsOf<GhostSoulTakeOff>("ui/config/equip/ui_config_ghostsoul_takeoff.xml")
        .callback("btnUnequip", &GhostSoulTakeOff::btnUnequip);

void GhostSoulTakeOff::openOn(pane::Node& entry, int code) {
    code_ = code;
    if (!showBeside(&entry)) return;
    const pane::Size size = entry.contentSize(), own = boundingBox().size;
    const pane::Vec2 middle = parent()->toLocal(entry.toWorld({size.width / 2, size.height / 2}));
    // Moves the centre of the pop-up's box onto that of the entry. For a middle at x 200 and a box
    // 80 wide starting at 0, x grows by 160.
    setPosition(position() + middle - pane::Vec2{own.width / 2, own.height / 2} -
                boundingBox().origin);
}

void GhostSoulTakeOff::btnUnequip(pane::Object*) {
    close();
    // Code 205 means unit 2, hole 5: the quotient and the remainder by 100.
    const auto wearer =
        leadHero() ? leadHero()->get_EquipableUnit(unsigned(code_ / kCodesOfUnit)) : nullptr;
    if (wearer)
        wearer->sendUse(EquipSlot_GhostSoul + unsigned(code_ % kCodesOfUnit), Wallet_Worn,
                        NetPacket_WalletUseGoods::kWear);
}

} // namespace Hollowmere
