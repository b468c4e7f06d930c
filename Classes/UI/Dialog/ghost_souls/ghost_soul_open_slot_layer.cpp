/*
 * Shows what the next tier of a soul group costs, and asks the unit to raise it. The caller passes
 * unit and group to refreshData first; setVisible then fills in the icons and amounts for them. A
 * press on the button sends the request and leaves the dialog open, and OnGhostSoulChanged closes
 * it on success.
 */
#include "Classes/UI/Dialog/ghost_souls/ghost_soul_open_slot_layer.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/GameControls/item_icon_ctl.h"
#include "Classes/application/lead_hero.h"
#include "Classes/subject/ghost_souls_subject.h"
#include "framework/translation.h"

namespace Hollowmere {

const LayoutNeeds GhostSoulOpenSlotLayer::kNeeds =
    NeedsOf<GhostSoulOpenSlotLayer>("ui/config/equip/ui_config_equip_ghostsoul_openslot.xml")
        .part(102, &GhostSoulOpenSlotLayer::neededItem_)
        .part(103, &GhostSoulOpenSlotLayer::needed_)
        .part(107, &GhostSoulOpenSlotLayer::ownedItem_)
        .part(108, &GhostSoulOpenSlotLayer::owned_)
        .part(141, &GhostSoulOpenSlotLayer::spirits_)
        .callback("btnClose", &GhostSoulOpenSlotLayer::btnCloseCallback)
        .callback("btnOpenSlot", &GhostSoulOpenSlotLayer::btnOpenSlot);

bool GhostSoulOpenSlotLayer::initAfterCreate() {
    if (const auto subject = heroSubject<QVGhostSoulSubject>())
        ofSubject_ = subject->GhostSoulChanged.subscribe(
            {this, &GhostSoulOpenSlotLayer::OnGhostSoulChanged});
    return true;
}

void GhostSoulOpenSlotLayer::refreshData(int unit, int group) {
    unit_ = unit;
    group_ = group;
    ShowSpirit(spirits_, group);
}

void GhostSoulOpenSlotLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    const auto subject = heroSubject<QVGhostSoulSubject>();
    if (!visible || !subject) return;
    // Both icons show the same material, once beside the price and once beside the stock.
    for (const auto& icon : {neededItem_, ownedItem_})
        if (icon) icon->setItem(QVGoods::make(subject->get_NeedItemGUID()));
    // Filled in by the test below, whose answer is not used here. Without the unit the price reads
    // X 0.
    int needed = 0;
    if (const auto unit = leadHero()->get_EquipableUnit(unsigned(unit_)))
        unit->GhostSoulSlot_TestLevelUp(unsigned(group_), needed, false);
    SetText(needed_, PYX::FormatTranslated("X %d", needed));
    showOwned();
}

// Separate from setVisible because the stock can change while the dialog is open.
void GhostSoulOpenSlotLayer::showOwned() {
    const auto subject = heroSubject<QVGhostSoulSubject>();
    if (subject && owned_)
        owned_->setText(PYX::FormatTranslated(
            "X %d", subject->Owner->Wallet_NumOfItem(subject->get_NeedItemGUID())));
}

void GhostSoulOpenSlotLayer::btnOpenSlot(pane::Object*) {
    const auto unit = leadHero() ? leadHero()->get_EquipableUnit(unsigned(unit_)) : nullptr;
    if (unit) unit->GhostSoulSlotLevelUp(unsigned(group_));
}

// Other events of the subject are ignored. After a failure the dialog stays open and the stock is
// counted again.
void GhostSoulOpenSlotLayer::OnGhostSoulChanged(QVGhostSoulSubject* souls, int event) {
    if (event != QVGhostSoulSubject::kSlotForged) return;
    if (souls->SlotForged && visible())
        btnCloseCallback(nullptr);
    else
        showOwned();
}

} // namespace Hollowmere
