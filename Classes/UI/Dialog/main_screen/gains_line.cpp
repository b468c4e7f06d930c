/*
 * Shows changes of values as a centred line of rows, which wraps when it gets too wide and lies on
 * a common band. put, remove and prolong first drop rows that have disappeared, then arrange lays
 * out the rest and restarts the time of each row and the band, so that they leave together. A row
 * leaves entries_ after its motion has hidden it, at the next of these calls. moveTo shifts what
 * is shown without restarting the time.
 */
#include "Classes/UI/Dialog/main_screen/gains_line.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "engine/motion_ease.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "engine/sprite.h"
#include "engine/text_layout.h"

#include <algorithm>
#include <cmath>

namespace Hollowmere {

using pane::Vec2;

namespace {

constexpr int kTelling = 1;                    // tag of a motion
constexpr float kStays = 1.7f, kLeaves = 0.4f; // seconds
constexpr float kGap = 32;                     // between two changes, unscaled

enum Part { kAmount = 1, kPicture = 2, kThing = 3, kPower = 15 };

bool shows(const IconValueCtl& row, Part tag) {
    const pane::Node* part = row.childByTag(tag);
    return part && part->visible();
}

/** The part of a row that is filled: the layout leaves room for all kinds of pictures. */
std::pair<float, float> filledPart(const IconValueCtl& row) {
    // Returns the left and right ends in the row's own coordinates. With the text at 60 and 50
    // wide, a row with a picture is filled from 0 to 110, a bare number from 60 to 110, and a
    // power from -108 to 110.
    const auto* amount = NodeUtil::getChildByTag<CTTFLabel>(row, kAmount);
    if (!amount) return {0, row.contentSize().width};
    constexpr float kLongest = 400, kPowerWidth = 108;
    const float text = amount->boundingBox().left();
    const float left = shows(row, kPower)                           ? -kPowerWidth
                       : shows(row, kPicture) || shows(row, kThing) ? 0
                                                                    : text;
    return {
        left,
        text +
            pane::measureText(amount->text(), amount->font(), amount->fontSize(), kLongest).width};
}

float widthOf(const IconValueCtl& row) {
    const auto [left, right] = filledPart(row);
    return right - left + kGap;
}

/** The red ground behind a new power is longer than most numbers: it ends with the plate. */
void cutPower(const IconValueCtl& row, float width) {
    auto* ground = NodeUtil::getChildByTag<pane::Sprite>(row, kPower);
    pane::Texture* texture = ground ? ground->texture() : nullptr;
    if (!texture) return;
    // The box is read before the anchor changes, since it depends on it. The cut starts from the
    // whole texture each time, so a longer number later can widen the ground again.
    const pane::Rect box = ground->boundingBox();
    ground->setAnchor({0, 0.5f}); // its left end stays in place
    ground->setPosition({box.left(), box.bottom() + box.size.height / 2});
    const pane::Size whole = texture->size();
    ground->setCutout(
        pane::Cutout::create(texture, {0, 0, std::min(width, whole.width), whole.height}));
}

/** Shows the node until the end of the line, whatever it did before. */
void tell(pane::Node& node, pane::Finite* leaving) {
    // The old motion would hide the node in the middle of the new showing. The new one ends after
    // 1.7 + 0.4 seconds.
    node.stopMotionByTag(kTelling);
    node.setVisible(true);
    pane::Motion* motion = pane::Sequence::create({pane::delay(kStays), leaving, pane::hide()});
    motion->setTag(kTelling);
    node.run(motion);
}

} // namespace

void GainsLine::dropHidden() {
    std::erase_if(entries_, [](const Entry& entry) { return !entry.row || !entry.row->visible(); });
}

void GainsLine::put(IconValueCtl& row, bool gained, const Place& place) {
    // A row that is already listed moves to the end with its new kind of change. It is added after
    // dropHidden because it may still be hidden; arrange makes it visible.
    std::erase_if(entries_, [&row](const Entry& old) { return old.row.get() == &row; });
    dropHidden();
    entries_.push_back({&row, gained});
    place_ = place;
    arrange();
}

void GainsLine::remove(IconValueCtl& row) {
    row.stopMotionByTag(kTelling);
    row.setVisible(false);
    dropHidden();
    if (!entries_.empty()) return arrange();
    if (band_) band_->setVisible(false);
}

// The width, before scaling, that the line would have with the next row. That row is counted once
// even if it is already shown: 64 + 142 + 82 for a next row of 142 beside one of 82.
float GainsLine::widthWith(const IconValueCtl* next) const {
    constexpr float kRims = 64;
    float width = kRims + (next ? widthOf(*next) : 0);
    for (const Entry& entry : entries_)
        if (entry.row && entry.row->visible() && entry.row.get() != next)
            width += widthOf(*entry.row);
    return width;
}

void GainsLine::end() {
    const auto hide = [](pane::Node* node) {
        if (!node) return;
        node->stopMotionByTag(kTelling);
        node->setVisible(false);
    };
    for (const Entry& entry : entries_) hide(entry.row.get());
    hide(band_.get());
    entries_.clear();
}

void GainsLine::moveTo(const Place& place) {
    const Vec2 way = place.middle - place_.middle;
    // After a dialog has closed, the line keeps its size until the next change.
    if (place.gainsLeave == place_.gainsLeave) place_ = place;
    place_.middle = place.middle;
    // Positions are shifted rather than arranged anew, so the remaining time of each row goes on.
    for (const Entry& entry : entries_)
        if (entry.row) entry.row->setPosition(entry.row->position() + way);
    if (band_) band_->setPosition(band_->position() + way);
}

void GainsLine::prolong(const Place& place) {
    dropHidden();
    place_ = place;
    if (!entries_.empty()) arrange();
}

// Needs entries whose rows exist, so callers run dropHidden first.
void GainsLine::arrange() {
    std::vector<std::vector<const Entry*>> lines(1);
    // Each row brings one gap, and starting below zero takes the surplus one away: rows of 142 and
    // 82 give -32 + 142 + 82 = 192, which is 110 + 32 + 50.
    std::vector<float> widths{-kGap};
    // Over the map, the power stands alone below the values that it sums up.
    std::stable_partition(entries_.begin(), entries_.end(),
                          [](const Entry& entry) { return !shows(*entry.row, kPower); });
    for (const Entry& entry : entries_) {
        const float width = widthOf(*entry.row);
        const bool alone = place_.gainsLeave && shows(*entry.row, kPower);
        const bool full = (widths.back() + width) * place_.scale > place_.width;
        // A row that is too wide by itself still gets its line; the check for an empty line
        // prevents a blank one before it.
        if ((alone || full) && !lines.back().empty()) {
            lines.emplace_back();
            widths.push_back(-kGap);
        }
        lines.back().push_back(&entry);
        widths.back() += width;
    }
    for (size_t line = 0; line < lines.size(); ++line)
        layOut(lines[line], widths[line] * place_.scale,
               place_.middle.y + float(line) * place_.nextLine);

    if (!band_) return;
    constexpr float kRim = 44, kLeast = 120, kHeight = 48;
    const float further = float(lines.size() - 1) * place_.nextLine;
    const float widest = *std::ranges::max_element(widths) * place_.scale;
    // The next line may lie in either direction, so the height takes the absolute distance while
    // the middle follows its sign. Two lines at a distance of -40 give a height of 88 and a middle
    // moved by -20.
    band_->setContentSize({std::max(widest + kRim, kLeast), kHeight + std::abs(further)});
    band_->setPosition(place_.middle + Vec2{0, further / 2});
    band_->setOpacity(255);
    tell(*band_, pane::fadeOut(kLeaves));
}

void GainsLine::layOut(const std::vector<const Entry*>& line, float width, float y) {
    const float scale = place_.scale;
    float x = place_.middle.x - width / 2;
    for (const Entry* entry : line) {
        IconValueCtl& row = *entry->row;
        // Three quarters of the gap are taken off, so the ground ends 8 beyond the number.
        if (shows(row, kPower)) cutPower(row, widthOf(row) - kGap * 3 / 4);
        const pane::Size whole = row.contentSize();
        // An earlier showing may have been stopped while the row was shrinking and fading.
        row.setScale(scale);
        row.setOpacity(255);
        // Puts the filled part, not the row, at x. For a row 200 wide with its anchor in the
        // middle and filled from 60, the position is x + 100 - 60.
        row.setPosition({x + (row.anchor().x * whole.width - filledPart(row).first) * scale,
                         y + (row.anchor().y - 0.5f) * whole.height * scale});
        x += widthOf(row) * scale;
        pane::Finite* leaving = pane::fadeOut(kLeaves);
        if (entry->gained && place_.gainsLeave) {
            constexpr float kSmall = 0.3f;
            constexpr Vec2 kPanel{240, -27}; // from the upper left corner
            // The panel is given from the top, but positions count from the bottom, so the
            // parent's height is added.
            const float top = row.parent()->contentSize().height;
            leaving = pane::Together::create(
                {leaving, pane::scaleTo(kLeaves, kSmall, kSmall),
                 pane::Ease::create(pane::moveTo(kLeaves, kPanel + Vec2{0, top}),
                                    pane::ease::rateIn, 2)});
        }
        tell(row, leaving);
    }
}

} // namespace Hollowmere
