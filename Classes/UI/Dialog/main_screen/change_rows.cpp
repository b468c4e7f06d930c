/*
 * Shows changes of values as rows on a line, with one half of the rows for gains and the other for
 * losses. The tell functions get a row from addUp, which also sums up earlier changes of the same
 * thing, then write into it and hand it to put, which places it on the line. makeIn must have run
 * before, since it creates the rows and sets the place; update must be called regularly, because
 * the ages of the changes decide what still belongs together.
 */
#include "Classes/UI/Dialog/main_screen/change_rows.h"

#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/GameControls/growing_number.h"
#include "Classes/UI/GameControls/value_names.h"
#include "Classes/att/item_attribute.h"
#include "framework/log.h"

#include <algorithm>

namespace Hollowmere {

namespace {

// A row's tag is this number plus its index; addUp subtracts it again to find the matching entry
// in changes_.
constexpr int kFirstRow = 100; // tag

void write(IconValueCtl& row, ValueIconShow kind, const XString& text) {
    row.initData(kind, 0);
    row.setString(text);
    row.checkChangeFontSize();
}

// Adds in 64 bits and limits the result to plus or minus 2147483647, so 2000000000 + 500000000
// gives 2147483647 instead of overflowing.
int addUpTo32Bits(int one, int other) {
    constexpr int64_t kMost = INT32_MAX;
    return int(std::clamp(int64_t(one) + other, -kMost, kMost));
}

} // namespace

void ChangeRows::makeIn(pane::Node& layer, pane::NinePatch* band, const PlaceWith& place) {
    for (size_t i = 0; i < rows_.size(); ++i) {
        auto* row = UIXMLMgr::sharedUIXMLMgr()->createNodeFromCommonCtlName<IconValueCtl>(
            "value_icon_info", &layer);
        if (!row) {
            PYX::Log("ChangeRows::makeIn cannot create IconValueCtl");
            // The remaining rows stay null, which is why the other methods test a row before they
            // use it.
            break;
        }
        row->setTag(kFirstRow + int(i));
        layer.reorderChild(row, kFirstRow + int(i));
        if (i < kRows) row->setAnchor({0.5f, 0.5f});
        row->setVisible(false);
        rows_[i] = row;
    }
    line_.setBand(band);
    place_ = place;
}

void ChangeRows::update(float seconds) {
    for (Change& change : changes_) change.age += seconds;
    toldFor_ += seconds;
}

// Rows

IconValueCtl* ChangeRows::freeRow(bool rising) {
    const auto first = rows_.begin() + (rising ? 0 : kRows);
    for (auto row = first; row != first + kRows; ++row)
        if (*row && !(*row)->visible()) return *row;
    // This is null if no row of this half could be created; callers then tell nothing.
    return *first;
}

/** Returns the row that already shows the thing, or a free one, and the amount to show. */
std::pair<IconValueCtl*, int> ChangeRows::addUp(const XString& thing, int change, bool rising) {
    constexpr float kNewDeed = 1.2f; // seconds after which a change begins a new line
    const bool isSeen = rows_[0] && rows_[0]->parent()->visible();
    // The time counts only while the layer with the rows is visible, so changes told while it is
    // hidden go on being added up. After prolongReading the count starts at -1, which makes the
    // limit 2.2 seconds instead of 1.2; since put sets it to 0, prolongReading has to come after
    // the last change is told.
    if (isSeen && toldFor_ > kNewDeed) line_.end();
    const size_t first = rising ? 0 : kRows;
    IconValueCtl* row = nullptr;
    // The search stays within one half, so a gain and a loss of the same thing are not offset
    // here. Changes without a name never match and take a row of their own.
    for (size_t i = first; i < first + kRows && !row; ++i) {
        if (!rows_[i] || !rows_[i]->visible() || thing.IsEmpty() || changes_[i].thing != thing)
            continue;
        row = rows_[i];
        change = addUpTo32Bits(change, changes_[i].amount);
    }
    if (!row) row = freeRow(rising);
    // This also sets the age back to 0, so takeBack measures from the latest change in the row,
    // not from the first.
    if (row) changes_[size_t(row->tag() - kFirstRow)] = {thing, change};
    return {row, change};
}

/** Hides the row that tells of this thing; returns its amount if that belongs to the same deed. */
int ChangeRows::takeBack(const XString& thing, bool rising) {
    constexpr float kOneDeed = 0.6f; // seconds
    for (size_t i = rising ? 0 : kRows, end = i + kRows; i < end; ++i) {
        if (!rows_[i] || !rows_[i]->visible() || changes_[i].thing != thing) continue;
        line_.remove(*rows_[i]);
        return changes_[i].age < kOneDeed ? changes_[i].amount : 0;
    }
    return 0;
}

void ChangeRows::put(IconValueCtl& row, bool rising) {
    // This returns before toldFor_ is reset, so a loss that is not shown does not keep the line
    // open.
    if (!rising && hidesLosses_) return line_.remove(row);
    toldFor_ = 0;
    line_.put(row, rising, place_(&row));
}

void ChangeRows::hideLosses(bool hide) {
    hidesLosses_ = hide;
    // With false the loop does not run: losses that have been removed do not come back, and just
    // later ones are told again.
    for (size_t i = kRows; hide && i < rows_.size(); ++i)
        if (rows_[i] && rows_[i]->visible()) line_.remove(*rows_[i]);
}

// What is told

/** Whether the next change of that value shall not be told, which this call ends. */
bool ChangeRows::isSilent(ValueIconShow kind) {
    // The silence holds for one change of one kind, and TextOnly stands for none, so plain texts
    // can't be silenced.
    if (kind != silent_ || kind == ValueIcon_TextOnly) return false;
    silent_ = ValueIcon_TextOnly;
    return true;
}

void ChangeRows::tell(ValueIconShow kind, const XString& text, bool rising, const XString& thing) {
    // isSilent is asked first, so even an empty text uses up the silence.
    if (isSilent(kind) || text.IsEmpty()) return;
    IconValueCtl* row = addUp(thing, 0, rising).first;
    if (!row) return;
    write(*row, kind, text);
    put(*row, rising);
}

void ChangeRows::tellSum(ValueIconShow kind, const XString& thing, int change,
                         XString (*text)(int)) {
    // A silent change is dropped entirely; it is missing from later sums, too.
    if (isSilent(kind)) return;
    const auto [row, sum] = addUp(thing, change, change > 0);
    if (!row) return;
    write(*row, kind, text(sum));
    put(*row, change > 0);
}

void ChangeRows::tell(ItemAttribute& item, int count) {
    const auto [row, sum] = addUp(item.Name, count, true);
    if (!row) return;
    row->initData(ValueIcon_TextOnly, 0);
    row->checkChangeFontSize(); // the row may have shown the fight power, in larger letters
    row->initData(&item, sum, nullptr);
    put(*row, true);
}

void ChangeRows::tellStatistic(int kind, int amount) {
    const auto [row, sum] = addUp(StatisticName(kind), amount, amount >= 0);
    if (!row) return;
    XString text;
    // A sum of 0 reads "+0%"; others get their sign from the format, so 5 told twice reads "+10".
    text.Format(sum ? "%s %+d" : "%s +0%%", StatisticName(kind), sum);
    write(*row, ValueIcon_TextOnly, text);
    put(*row, amount >= 0);
}

void ChangeRows::tellPower(int change) {
    // Looks among the rows of the opposite direction. If +50 was told 0.3 seconds ago and -20
    // follows, the old row goes and +30 is told; after 0.6 seconds or more the old row goes as
    // well, but -20 is told. If both cancel out, nothing is told. Changes in the same direction
    // are added up by tellSum.
    change = addUpTo32Bits(change, takeBack("power", change < 0));
    if (change)
        tellSum(change > 0 ? ValueIcon_PowerRise : ValueIcon_PowerFall, "power", change,
                [](int sum) { return (sum > 0 ? "+" : "") + PlainNumber(sum); });
}

} // namespace Hollowmere
