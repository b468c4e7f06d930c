/*
 * Fills the pages that open above the bracket of the single tournament: backing an entrant,
 * looking through old fights and reading the rules. Data comes in through SetData, which puts the
 * names, faces and fights of the match subject into the parts of the layout. Button callbacks lead
 * back out, as a call on the subject or a request to the server. The base layers hold the
 * behaviour and a list of needs; the Match1v1 layers merge that list into their own and add what
 * depends on the entrants being players. Closing a page just hides it.
 */
#include "Classes/UI/Dialog/match_1v1/match_pages.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Controller/list_cell.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Dialog/match_1v1/match_1v1_layer.h"
#include "Classes/UI/GameControls/crest.h"
#include "Classes/UI/GameControls/icon_picture.h"
#include "Classes/UI/GameControls/known_head.h"
#include "Classes/UI/GameControls/layout_format.h"
#include "Classes/application/hold_player.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/netpkt/requests.h"
#include "Classes/subject/match_1v1_subject.h"
#include "Classes/unit/hero_unit.h"
#include "engine/sprite.h"
#include "framework/translation.h"

namespace Hollowmere {

// Backing

const LayoutNeeds MatchSupportLayer::kSupport =
    NeedsOf<MatchSupportLayer>("")
        .callback("btnSelect", &MatchSupportLayer::btnSelect)
        .callback("btnSupport", &MatchSupportLayer::btnSupport)
        .callback("btnClose", &MatchSupportLayer::btnClose);

// Both marks are cleared whenever the page is shown, so a choice made for one match cannot carry
// over to the next one.
void MatchSupportLayer::setVisible(bool shown) {
    CommonLayer::setVisible(shown);
    if (!shown) return;
    SetShown(mark1_.get(), false);
    SetShown(mark2_.get(), false);
}

// The tag of the pressed control tells the side. With the limit 11 of Match1v1_SupportLayer, tag 5
// picks the first side and tag 12 the second. A sender that is no node counts as the first side.
void MatchSupportLayer::btnSelect(pane::Object* sender) {
    const auto* side = dynamic_cast<pane::Node*>(sender);
    choose(side && side->tag() > lastTagOfFirst_);
}

// The marks are the sole record of the choice: btnSupport reads it back from their visibility, so
// one of them must be shown and the other hidden.
void MatchSupportLayer::choose(bool second) {
    SetShown(mark1_.get(), !second);
    SetShown(mark2_.get(), second);
}

void MatchSupportLayer::btnSupport(pane::Object*) {
    const auto match = subject();
    if (!match) return;
    const bool second = mark2_ && mark2_->visible();
    if (!second && !(mark1_ && mark1_->visible())) {
        refuse(TR("先点你看好的那一边"));
        return;
    }
    // A negative round means that there is no match to back yet. After a failed AnteUpWatched the
    // page stays open if TestAnteUp(0) still succeeds, so that the player can choose again;
    // otherwise it closes, as it does after success.
    if (match->Watched.round < 0)
        refuse(TR("操作请求中，请稍后..."));
    else if (!match->Watched.sides[second])
        refuse(TR("这里没有人"));
    else if (match->AnteUpWatched(second) || !match->TestAnteUp(0))
        setVisible(false);
}

// The tags of the second side are those of the first plus 10, and they must stay above the limit
// 11 that the constructor passes on, or btnSelect would take them for the first side.
const LayoutNeeds Match1v1_SupportLayer::kNeeds =
    NeedsOf<Match1v1_SupportLayer>("ui/config/ui_config_match1v1_support.xml")
        .part(2, &Match1v1_SupportLayer::name1_)
        .part(3, &Match1v1_SupportLayer::points1_)
        .part(4, &Match1v1_SupportLayer::figure1_)
        .part(5, &Match1v1_SupportLayer::mark1_)
        .part(12, &Match1v1_SupportLayer::name2_)
        .part(13, &Match1v1_SupportLayer::points2_)
        .part(14, &Match1v1_SupportLayer::figure2_)
        .part(15, &Match1v1_SupportLayer::mark2_)
        .with(kSupport);

std::shared_ptr<QVMatchSubject> Match1v1_SupportLayer::subject() const {
    return heroSubject<QVMatch1V1Subject>();
}

// Side is a temporary, but it refers to the PictureRequest members, so a request for a figure
// outlives this call.
void Match1v1_SupportLayer::SetData(const QVMatchSubject& match) {
    show({figure1_, picture1_, name1_, points1_}, match.Watched.sides[0]);
    show({figure2_, picture2_, name2_, points2_}, match.Watched.sides[1]);
}

// The cast gives null both for an empty place and for an entrant of another kind; in either case
// the name, points and figure of that side are hidden.
void Match1v1_SupportLayer::show(const Side& side, const QVMatchSubject::Unit& unit) {
    const auto* player = dynamic_cast<const QVMatchUnit1V1*>(unit.get());
    SetShown(side.name.get(), player);
    SetShown(side.points.get(), player);
    if (!player) return hideFigure(side.figure.get(), side.picture);
    showFigure(side.figure.get(), side.picture, faceOf(*player));
    if (side.name) side.name->setText(player->Name);
    if (side.points) side.points->setText(std::to_string(player->Number).c_str());
}

// Fights

namespace {

/** Between a guild and its fighter: "千伞社·韩夜渡". */
constexpr std::string_view kDot = "·";

/** An old fight, of which the server sends only a sentence: "积分赛第1场 甲 对 乙，甲胜". */
struct OldFight {
    std::string round;
    std::array<std::string, 2> sides; // empty if the sentence has another form
    bool secondWon = false;

    // Cuts the sentence at its first space, at " 对 " and at the last comma. In "积分赛第1场 甲 对 乙，甲胜"
    // the space is at byte 16 and " 对 " at byte 20, so the round is "积分赛第1场" and the sides are "甲"
    // and "乙".
    explicit OldFight(const std::string& sentence) : round(sentence) {
        const std::string_view against = " 对 ", comma = "，", won = "胜";
        const size_t first = sentence.find(' '), middle = sentence.find(against, first + 1);
        const size_t end = sentence.rfind(comma);
        // If a separator is missing or out of order, the sides stay empty and `round` keeps the
        // whole sentence, which the row then shows as it is. The last test is needed because npos
        // would pass the second one.
        if (first >= middle || middle >= end || end == std::string::npos) return;
        sides[0] = sentence.substr(first + 1, middle - first - 1);
        const size_t second = middle + against.size();
        sides[1] = sentence.substr(second, end - second);
        const std::string winner = sentence.substr(end + comma.size());
        // Cutting at the last "胜" keeps a name that contains this character itself.
        secondWon = isOf(sides[1], winner.substr(0, winner.rfind(won)));
        round.resize(first);
    }

    // A side belongs to a name if it is that name or a fighter of that guild: "千伞社·韩夜渡" is of
    // "千伞社" but not of "千伞", because the dot must follow. An empty name matches nothing.
    static bool isOf(const std::string& side, const std::string& name) {
        return !name.empty() && (side == name || side.starts_with(name + std::string(kDot)));
    }
};

/** Returns whether the player's face is known. */
bool showHead(pane::Sprite* face, const XString& name, bool won) {
    const XString head = knownHead(name);
    if (!face || head.IsEmpty()) return false;
    replacePicture(*face, head);
    setDimmed(face, !won);
    return true;
}

class FightRow : public ListCell {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    /** `own` stands at the left, if it is one of the sides. */
    void show(const FightRecordEntry& entry, const std::string& own) {
        guid_ = entry.guid;
        const OldFight fight(entry.text.c_str());
        // `left` is the index of the side shown at the left, and XOR with it turns sides of the
        // sentence into places in the row. In "甲 对 乙，甲胜" with own name "乙", left is 1 and
        // secondWon is 0, so the winner stands in place 1, at the right.
        const size_t left = OldFight::isOf(fight.sides[1], own);
        const size_t winner = size_t(fight.secondWon) ^ left;
        const bool known = !fight.sides[0].empty();
        SetText(round_, fight.round.c_str());
        for (size_t side = 0; side < names_.size(); ++side) {
            std::string name = fight.sides[side ^ left];
            const size_t dot = name.find(kDot);
            const bool isGuild = dot != name.npos;
            const std::string player = isGuild ? name.substr(dot + kDot.size()) : name;
            const bool hasFace = showHead(faces_[side].get(), player.c_str(), side == winner);
            // Both the crest and the badge are prepared here; which of them is seen depends on the
            // face, below. Without a dot, substr(0, npos) yields the whole name.
            for (const auto& crest : {crests_[side], badges_[side]})
                showCrest(crest.get(), name.substr(0, dot).c_str(), side == winner);
            // The guild goes on a line above its fighter. This must follow the crests, which still
            // need the dot to find the end of the guild's name.
            if (isGuild) name.replace(dot, kDot.size(), "\n");
            SetText(names_[side], name.c_str());
            // A known face takes the place of the crest, and a guild then appears as a badge
            // beside it. The marks for won and lost stay hidden when the sentence could not be
            // split.
            SetShown(faces_[side].get(), hasFace);
            SetShown(badges_[side].get(), hasFace && isGuild);
            SetShown(crests_[side].get(), known && !hasFace);
            SetShown(won_[side].get(), known && side == winner);
            SetShown(lost_[side].get(), known && side != winner);
        }
    }
    const _GUID& guid() const { return guid_; }

private:
    pane::Weak<CTTFLabel> round_;
    std::array<pane::Weak<CTTFLabel>, 2> names_;
    std::array<pane::Weak<pane::Sprite>, 2> crests_, faces_, badges_;
    std::array<pane::Weak<pane::Node>, 2> won_, lost_;
    // Kept for btnRecord, which finds the row from the pressed button and asks for the fight by
    // this id.
    _GUID guid_{};
};

const LayoutNeeds FightRow::kNeeds = NeedsOf<FightRow>("match1v1_lookunit")
                                         .part(1, &FightRow::round_)
                                         .part(11, &FightRow::names_)
                                         .part(21, &FightRow::crests_)
                                         .part(31, &FightRow::won_)
                                         .part(41, &FightRow::lost_)
                                         .part(51, &FightRow::faces_)
                                         .part(61, &FightRow::badges_);

} // namespace

const LayoutNeeds MatchFightsLayer::kFights =
    NeedsOf<MatchFightsLayer>("")
        .part(1001, &MatchFightsLayer::list_)
        .part(1002, &MatchFightsLayer::view_)
        .callback("btnRecord", &MatchFightsLayer::btnRecord)
        .callback("btnClose", &MatchFightsLayer::btnClose);

// Lists in one file are initialised from top to bottom, so kFights must stand above kLook, and
// kLook above the list that includes it.
const LayoutNeeds MatchLookLayer::kLook = NeedsOf<MatchLookLayer>("")
                                              .part(1011, &MatchLookLayer::pictures_)
                                              .part(1021, &MatchLookLayer::names_)
                                              .with(kFights);
const LayoutNeeds Match1v1_LookLayer::kNeeds =
    NeedsOf<Match1v1_LookLayer>("ui/config/ui_config_match1v1_look.xml").with(kLook);
const LayoutNeeds Match1v1_SelfFightLayer::kNeeds =
    NeedsOf<Match1v1_SelfFightLayer>("ui/config/ui_config_match1v1_selffight.xml").with(kFights);

/** Between the rows, the scraps of a bright view would look like a fault. */
void MatchFightsLayer::showFights(const std::vector<FightRecordEntry>& fights, const char* own) {
    constexpr pane::Rgb kBright{255, 255, 255}, kDark{44, 50, 66};
    if (view_) view_->setColor(fights.empty() ? kBright : kDark);
    // `own` is turned into a std::string for the rows, so it must not be null.
    fillList<FightRow>(list_.get(), fights, [own](FightRow& row, const FightRecordEntry& fight) {
        row.show(fight, own);
    });
}

// Without a hero the name is empty, and the sides keep the order of the sentence.
void Match1v1_SelfFightLayer::SetData(const QVMatchSubject& match) {
    const auto hero = leadHero();
    showFights(match.OwnFights, hero ? hero->get_Name().c_str() : "");
}

// No own name is passed, so the sides of the rows keep the order of the sentences. showSide takes
// a reference and is therefore called just for a place that is taken.
void MatchLookLayer::SetData(const QVMatchSubject& match) {
    showFights(match.Watched.fights);
    for (size_t i = 0; i < pictures_.size(); ++i) {
        const QVMatchUnit* unit = match.Watched.sides[i].get();
        SetShown(pictures_[i].get(), unit);
        SetShown(names_[i].get(), unit);
        if (unit) showSide(pictures_[i].get(), names_[i].get(), *unit);
    }
}

// The cast is unchecked: this page may be given subjects whose entrants are QVMatchUnit1V1 and no
// others.
void Match1v1_LookLayer::showSide(pane::Sprite* picture, CTTFLabel* name, const QVMatchUnit& unit) {
    const auto& player = static_cast<const QVMatchUnit1V1&>(unit);
    showFace(picture, faceOf(player));
    SetText(name, player.Name);
}

/** The server answers with the record of the fight. */
void MatchFightsLayer::btnRecord(pane::Object* button) {
    // A row without an id has no record to ask for, so the press does nothing and the page stays
    // open.
    const auto* row = dynamic_cast<FightRow*>(ListCell::around(button));
    if (!row || !row->guid()) return;
    holdPlayer(Request::OldBattle(row->guid()));
    setVisible(false);
}

// Texts

const LayoutNeeds MatchRuleLayer::kRules =
    NeedsOf<MatchRuleLayer>("").part(1003, &MatchRuleLayer::championPrize_).with(kLongText);
const LayoutNeeds Match1v1_RuleLayer::kNeeds =
    NeedsOf<Match1v1_RuleLayer>("ui/config/ui_config_match1v1_rule.xml").with(kRules);

// The base class must succeed first, since its text is then used as the format. It has to take
// three integers: the costs at indices 1 to 3, in this order. The last entry of kPrizes goes to
// the champion's label.
bool MatchRuleLayer::initAfterCreate() {
    if (!LongTextLayer::initAfterCreate()) return false;
    const auto& needed = MatchRules::sm_AnteNeedCostGold;
    showText(PYX::FormatGiven(text(), "%d%d%d", needed[1], needed[2], needed[3]));
    LayoutFormat().fill(championPrize_.get(), MatchRules::kPrizes.back());
    return true;
}

} // namespace Hollowmere
