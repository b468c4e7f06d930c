/*
 * Draws one player's row and runs the buttons that open beside its head. The row stores the
 * player's name, while the attributes are handed in with each update. The purpose of the visit
 * selects the helper that sets the marks and returns an Offer, from which the visit button gets
 * its text and state. The opened buttons take over the row's name and act on it.
 */
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Dialog/friends/society_layer.h"
#include "Classes/UI/GameControls/face.h"
#include "Classes/UI/GameControls/value_names.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/netpkt/requests.h"
#include "Classes/rules/names.h"
#include "Classes/subject/friends_subject.h"
#include "Classes/subject/home_subject.h"
#include "engine/menu.h"
#include "engine/sprite.h"
#include "framework/translation.h"

namespace Hollowmere {

// The row

const LayoutNeeds SocietyUnitLayer::kNeeds = NeedsOf<SocietyUnitLayer>("society_unit")
                                                 .part(1, &SocietyUnitLayer::head_)
                                                 .part(2, &SocietyUnitLayer::name_)
                                                 .part(3, &SocietyUnitLayer::profession_)
                                                 .part(4, &SocietyUnitLayer::level_)
                                                 .part(5, &SocietyUnitLayer::portrait_)
                                                 .part(6, &SocietyUnitLayer::visit_)
                                                 .part(7, &SocietyUnitLayer::activity_)
                                                 .part(8, &SocietyUnitLayer::away_)
                                                 .part(10, &SocietyUnitLayer::chicken_)
                                                 .part(11, &SocietyUnitLayer::cemetery_)
                                                 .part(12, &SocietyUnitLayer::livesHere_);

// May run repeatedly on one row, so whatever an earlier call has shown must be set again or
// hidden.
void SocietyUnitLayer::updateSocietyAttribute(const XString& name, const SocietyAttribute& entry,
                                              SocietyInteractiveClassify visit) {
    // Has to come before the offers are built, since showChicken and showCemetery look the player
    // up by player_.
    player_ = name;
    const Face face = Face::of(entry.look, name);
    SetText(name_, name);
    SetText(level_, PYX::FormatTranslated("%d级", int(entry.level)));
    SetText(profession_, ProfessionName(face.profession));
    const bool here = entry.flags & SocietyAttribute::kOnline;
    showFigure(portrait_.get(), picture_, face, here);
    SetShown(away_.get(), !here);

    // The helpers can return early without touching the marks, so a mark from an earlier visit or
    // state would otherwise remain.
    for (pane::Node* mark : {chicken_.get(), cemetery_.get(), livesHere_.get()})
        if (mark) mark->setVisible(false);
    const Offer offer = visit == Society_FeedChicken      ? showChicken(entry)
                        : visit == Society_LiveInCemetery ? showCemetery(entry)
                                                          : Offer();
    // The text decides whether the button is seen, and possible whether it can be tapped. A
    // chicken that was already fed has a text but possible is false: the button is visible and
    // disabled.
    SetText(activity_, offer.text);
    SetShown(profession_, offer.text.IsEmpty()); // the button stands in its place
    if (!visit_) return;
    visit_->setVisible(!offer.text.IsEmpty());
    visit_->setEnabled(offer.possible);
}

// Hunger comes from the entry, feeding from the hero's own farm. Not hungry gives no offer; hungry
// and unfed shows the chicken and an enabled button; hungry but fed hides the chicken and disables
// the button.
SocietyUnitLayer::Offer SocietyUnitLayer::showChicken(const SocietyAttribute& entry) {
    const auto home = heroSubject<QVHomeSubject>();
    if (!home || !(entry.flags & SocietyAttribute::kChickenHungry)) return {};
    const bool fed = home->Farm.HadFed(player_);
    SetShown(chicken_.get(), !fed);
    return {fed ? TR("喂过了") : TR("点击喂食"), !fed};
}

SocietyUnitLayer::Offer SocietyUnitLayer::showCemetery(const SocietyAttribute& entry) {
    const auto home = heroSubject<QVHomeSubject>();
    const bool here = home && IsSameName(home->Cemetery.Host, player_);
    // The flag alone is not enough: a home of level 0 is not offered.
    const bool free = entry.flags & SocietyAttribute::kCemeteryFree && entry.homeLevel > 0;
    // The present host's row is shown even when his cemetery is not free. At level 3 it then
    // carries the living-here mark and a disabled button with the level 3.
    if (!here && !free) return {};
    if (cemetery_) cemetery_->setVisible(true);
    if (livesHere_) livesHere_->setVisible(here);
    return {PYX::FormatTranslated("%u级", unsigned(entry.homeLevel)), free};
}

// The buttons beside its figure

const LayoutNeeds SocietyUnitBtnsLayer::kNeeds =
    NeedsOf<SocietyUnitBtnsLayer>("ui/config/society/ui_config_society_grid_unit_btns.xml")
        .part(3, &SocietyUnitBtnsLayer::fold_)
        .callback("btnDetail", &SocietyUnitBtnsLayer::btnLook)
        .callback("btnTalk", &SocietyUnitBtnsLayer::btnTalk)
        .callback("btnRemove", &SocietyUnitBtnsLayer::btnRemove)
        .callback("btnSort", &SocietyUnitBtnsLayer::btnSort);

// A row without a head gives nothing to stand beside, so the buttons stay closed. For a blocked
// player the fold is hidden.
void SocietyUnitBtnsLayer::setRelativeUnit(const SocietyUnitLayer& unit, bool friends) {
    if (!unit.head()) return;
    SetShown(fold_.get(), friends);
    openBeside(*unit.head(), unit.name());
}

void SocietyUnitBtnsLayer::btnRemove(pane::Object*) {
    // Copied before the buttons close, because the rest of the method still needs the name.
    const XString name = player();
    takeOff();
    // Both lists use the same request, but a friend is removed after a confirmation and a blocked
    // player at once.
    if (!isFriend(name)) { // one of the black list
        Request::RemoveSociety(name);
        return;
    }
    // The callback holds its own copy of the name, as the answer can come after this method has
    // returned.
    ask(this, PYX::FormatTranslated("要和%s断了好友关系吗？", name.c_str()),
        [name] { Request::RemoveSociety(name); },
        {.title = TR("删除好友"), .discards = true, .isBadNews = true});
}

} // namespace Hollowmere
