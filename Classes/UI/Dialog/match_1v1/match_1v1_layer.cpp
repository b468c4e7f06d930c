/*
 * Fits the common tournament screen to single players. MatchLayer drives the events, the bracket
 * and the buttons, and asks this class for the subject, the pages, names, pictures and wording.
 * The units are cast to QVMatchUnit1V1 without a check, so subject() must go on returning a
 * subject that holds this kind of unit.
 */
#include "Classes/UI/Dialog/match_1v1/match_1v1_layer.h"

#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Dialog/match_1v1/match_backings.h"
#include "Classes/UI/Dialog/match_1v1/match_pages.h"
#include "Classes/application/lead_hero.h"
#include "Classes/subject/match_1v1_subject.h"
#include "engine/sprite.h"
#include "framework/translation.h"

namespace Hollowmere {

const LayoutNeeds Match1v1Layer::kNeeds =
    NeedsOf<Match1v1Layer>("ui/config/ui_config_match1v1.xml")
        .part(81101, &Match1v1Layer::befriend_)
        .part(81102, &Match1v1Layer::look_)
        .part(81103, &Match1v1Layer::talk_)
        .part(81117, &Match1v1Layer::championFigure_)
        .callback("btnInfo", &Match1v1Layer::btnInfo)
        .callback("btnChat", &Match1v1Layer::btnChat)
        .callback("btnAddFriend", &Match1v1Layer::btnAddFriend)
        .with(kMatch);

Face faceOf(const QVMatchUnit1V1& player) {
    // The low four bits hold the sex and the rest the profession: 0x21 gives profession 2 and sex
    // 1.
    return {ProfessionClassify(player.ProfessionAndSex >> 4),
            SexualityClassify(player.ProfessionAndSex & 15), player.Name};
}

std::shared_ptr<QVMatchSubject> Match1v1Layer::subject() const {
    return heroSubject<QVMatch1V1Subject>();
}

CommonLayer* Match1v1Layer::makePage(Page page) {
    switch (page) {
    case kSupport:
        return make<Match1v1_SupportLayer>();
    case kLook:
        return make<Match1v1_LookLayer>();
    case kOwnFights:
        return make<Match1v1_SelfFightLayer>();
    case kOwnBackings:
        return make<Match1v1_SelfSupportLayer>();
    // kRules ends here, as would a page added to the enum without a case.
    default:
        return make<Match1v1_RuleLayer>();
    }
}

XString Match1v1Layer::nameOf(const QVMatchUnit& unit) const {
    return static_cast<const QVMatchUnit1V1&>(unit).Name;
}

bool Match1v1Layer::isOwn(const QVMatchUnit& unit) const {
    const auto hero = leadHero();
    // Entrants are compared by name. Without a hero no unit is his own.
    return hero && nameOf(unit) == hero->get_Name();
}

void Match1v1Layer::showChampion(const QVMatchUnit* champion) {
    if (champion)
        showFigure(championFigure_.get(), championPicture_,
                   faceOf(static_cast<const QVMatchUnit1V1&>(*champion)));
    else
        hideFigure(championFigure_.get(), championPicture_);
}

void Match1v1Layer::showEntrant(pane::Sprite* picture, const QVMatchUnit& unit, bool present) {
    showFace(picture, faceOf(static_cast<const QVMatchUnit1V1&>(unit)), present);
}

void Match1v1Layer::btnMember(pane::Object* sender) {
    auto* cell = dynamic_cast<pane::Node*>(sender);
    const auto match = subject();
    const int place = cell ? unitOf(*cell) : -1;
    // The cells exist before the entrants are known, so a tap on an empty place has to end here.
    if (!match || place < 0 || !match->Units[size_t(place)]) return;
    const XString name = nameOf(*match->Units[size_t(place)]);
    if (name.IsEmpty()) return;
    // The old selection is dropped first, so that it cannot clear the new one.
    CancelSelect();
    choosePlayer(name, *cell);
}

std::array<pane::Node*, 4> Match1v1Layer::menuButtons() const {
    // The array has four places, and this tournament fills three; the last stays null.
    return {look_.get(), talk_.get(), befriend_.get(), nullptr};
}

const char* Match1v1Layer::ownTitle() const {
    return TR("你");
}

const char* Match1v1Layer::levelRefusal() const {
    return TR("鬼道会50级开启");
}

} // namespace Hollowmere
