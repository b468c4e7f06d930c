/*
 * Shows what became of the entrants the hero backed, one row for each knockout. SetData replays
 * the bracket with backingsOf, splits the server's text with paragraphsOf and pairs the two by
 * position. If their numbers differ, the pairing would be meaningless, so the list stays empty and
 * the sheet with the whole text is shown instead.
 */
#include "Classes/UI/Dialog/match_1v1/match_backings.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Controller/list_cell.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Dialog/match_1v1/match_1v1_layer.h"
#include "Classes/subject/match_1v1_subject.h"
#include "engine/sprite.h"

#include <algorithm>

namespace Hollowmere {

namespace {

/** What has become of a backing. */
struct Backing {
    QVMatchSubject::Unit entrant; // null: nobody backed
    bool decided = false, won = false;
};

std::vector<Backing> backingsOf(const QVMatchSubject& match) {
    std::vector<QVMatchSubject::Unit> entrants(match.Units.begin(), match.Units.end());
    std::vector<Backing> backings;
    for (size_t round = 0; round < QVMatchSubject::kKnockouts; ++round) {
        // Backings count from 1, and 0 means none. For 0 the subtraction wraps to the largest
        // size_t, which fails the range check below.
        const auto place = size_t(match.Backings[round]) - 1;
        const uint32_t winners = match.Results[round];
        // A round without a backing gets an entry too, or later rounds would be paired with the
        // wrong paragraphs.
        backings.emplace_back();
        if (place < entrants.size())
            backings.back() = {entrants[place], winners != 0, (winners >> place & 1) != 0};
        // The next backing is a place among the winners of this round, not among the first
        // entrants, so the list has to advance even if nobody was backed.
        entrants = QVMatchSubject::Advance(entrants, winners);
    }
    return backings;
}

std::vector<std::string> paragraphsOf(const std::string& text) {
    constexpr std::string_view kGap = "\n\n";
    std::vector<std::string> paragraphs;
    // "a\n\nb" gives "a" and "b". The last paragraph ends at the end of the text, which moves
    // start past it and stops the loop. A gap at the very end adds no empty paragraph, and an
    // empty text gives none.
    for (size_t start = 0, end; start < text.size(); start = end + kGap.size()) {
        end = std::min(text.find(kGap, start), text.size());
        paragraphs.push_back(text.substr(start, end - start));
    }
    return paragraphs;
}

class BackingRow : public ListCell {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void show(const std::string& paragraph, const Backing& backing) {
        SetText(text_, paragraph.c_str());
        // Both pictures start hidden; showBacked then shows the one that suits the tournament.
        SetShown(face_.get(), false);
        SetShown(crest_.get(), false);
        SetShown(prize_.get(), !backing.entrant);
        SetShown(won_.get(), backing.won);
        // Before the round has results neither mark is shown.
        SetShown(lost_.get(), backing.decided && !backing.won);
    }
    pane::Sprite* face() const { return face_.get(); }
    pane::Sprite* crest() const { return crest_.get(); }

private:
    pane::Weak<CTTFLabel> text_;
    pane::Weak<pane::Sprite> face_, crest_;
    pane::Weak<pane::Node> prize_, won_, lost_;
};

const LayoutNeeds BackingRow::kNeeds = NeedsOf<BackingRow>("match_backing")
                                           .part(1, &BackingRow::text_)
                                           .part(2, &BackingRow::face_)
                                           .part(3, &BackingRow::crest_)
                                           .part(4, &BackingRow::prize_)
                                           .part(5, &BackingRow::won_)
                                           .part(6, &BackingRow::lost_);

} // namespace

const LayoutNeeds MatchBackingsLayer::kBackings = NeedsOf<MatchBackingsLayer>("")
                                                      .part(1003, &MatchBackingsLayer::sheet_)
                                                      .part(1004, &MatchBackingsLayer::rows_)
                                                      .with(kLongText);

void MatchBackingsLayer::SetData(const QVMatchSubject& match) {
    showText(match.BackingText);
    const std::vector<Backing> backings = backingsOf(match);
    std::vector<std::string> paragraphs = paragraphsOf(match.BackingText.c_str());
    const bool known = paragraphs.size() == backings.size();
    SetShown(sheet_.get(), !known);
    // Without paragraphs the list gets no rows, and the callback never reads a backing.
    if (!known) paragraphs.clear();
    auto backing = backings.begin();
    // The iterator moves along with the rows, so this relies on one call for each paragraph, in
    // order.
    fillList<BackingRow>(rows_.get(), paragraphs, [&](BackingRow& row, const std::string& text) {
        row.show(text, *backing);
        if (backing->entrant) showBacked(row.face(), row.crest(), *backing->entrant);
        ++backing;
    });
}

const LayoutNeeds Match1v1_SelfSupportLayer::kNeeds =
    NeedsOf<Match1v1_SelfSupportLayer>("ui/config/ui_config_match1v1_selfsupport.xml")
        .with(kBackings);

void Match1v1_SelfSupportLayer::showBacked(pane::Sprite* face, pane::Sprite*,
                                           const QVMatchUnit& unit) {
    // The crest is not used for players and stays hidden, as the row left it.
    showFace(face, faceOf(static_cast<const QVMatchUnit1V1&>(unit)));
    SetShown(face, true);
}

} // namespace Hollowmere
