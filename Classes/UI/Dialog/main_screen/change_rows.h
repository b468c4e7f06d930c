#pragma once

#include "Classes/UI/Dialog/main_screen/gains_line.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/unit/Forward.h"
#include "framework/delegate.h"
#include "framework/xstring.h"

#include <array>
#include <utility>

namespace Hollowmere {

/** Tells changes of the hero's values on a line.
 *
 *  Gains and losses have their own rows. When all rows are in use, the first one is reused. Changes
 *  of the same thing are added up as long as the line is shown, so that the price stands for all
 *  the goods beside it. */
class ChangeRows {
public:
    /** Where the line stands when that row is put on it; null: as it is. */
    using PlaceWith = PYX::Delegate<GainsLine::Place(const IconValueCtl* next)>;

    void makeIn(pane::Node& layer, pane::NinePatch* band, const PlaceWith& place);
    void update(float seconds);

    /** Of two texts about the same thing, the later one is shown. */
    void tell(ValueIconShow kind, const XString& text, bool rising, const XString& thing = "");
    void tell(ItemAttribute& item, int count);
    /** `write` makes the text for the sum of this change and earlier ones of the same thing. */
    void tellSum(ValueIconShow kind, const XString& thing, int change, XString (*write)(int));
    void tellStatistic(int kind, int amount);
    /** A change of the fight power takes back what was told of it shortly before. */
    void tellPower(int change);
    /** The next change of that value is not told. */
    void hideNext(ValueIconShow kind) { silent_ = kind; }
    /** Nobody has seen the deed that has brought these gains, so they take more time to be read: a
     *  notice about it waits for them. */
    void prolongReading() { toldFor_ = -1; }
    /** With true, losses leave, and later ones are not told. */
    void hideLosses(bool hide);

    GainsLine& line() { return line_; }
    const GainsLine& line() const { return line_; }
    /** Seconds since the last change was put on the line. */
    float toldFor() const { return toldFor_; }

private:
    static constexpr size_t kRows = 12; // rows for gains, and the same number for losses
    /** What a row shows; the name is empty if amounts can't be added. */
    struct Change {
        XString thing;
        int amount = 0;
        float age = 0; // seconds
    };

    IconValueCtl* freeRow(bool rising);
    std::pair<IconValueCtl*, int> addUp(const XString& thing, int change, bool rising);
    int takeBack(const XString& thing, bool rising);
    bool isSilent(ValueIconShow kind);
    void put(IconValueCtl& row, bool rising);

    std::array<pane::Weak<IconValueCtl>, 2 * kRows> rows_; // first the rows for gains
    std::array<Change, 2 * kRows> changes_;
    GainsLine line_;
    PlaceWith place_;
    float toldFor_ = 0;
    bool hidesLosses_ = false;
    ValueIconShow silent_ = ValueIcon_TextOnly; // TextOnly: none
};

} // namespace Hollowmere
