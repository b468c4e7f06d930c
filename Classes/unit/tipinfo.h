#pragma once

#include "Classes/unit/Forward.h"
#include "framework/delegate.h"
#include "framework/xstring.h"

#include <map>
#include <memory>

namespace Hollowmere {

/** Something that the player can do now; it has a button on the main screen. */
struct QVTipinfoEntry {
    /** What pressing the button does. Who calls it holds the entry, which leaves the hero's tips
     *  first. */
    using Executor = PYX::Delegate<void(QVHeroUnit& hero, const QVTipinfoEntry& entry)>;

    int64_t id = 0;
    bool flag = false; // its button stands in the second row
    XString kind;
    XString title;
    XString text;
    XString param;
    Executor executor; // unbound: the button only shows the text
    XString icon;
};

/** What the tips of that kind lead to. Most open a dialog, so the main screen has the list. */
QVTipinfoEntry::Executor ExecutorOf(const XString& kind);

enum TipInfoEvent : int32_t { TipInfo_Added = 0, TipInfo_Removed = 1 };

/** The hero's tips, by the number that the server gave them. */
class QVTipinfo {
public:
    PYX::MultDelegate<void(TipInfoEvent, int64_t id)> TipinfoChanged;

    /** Takes the place of one with the same id; of the same kind too, when the tip is `unique`.
     *  Finds the icon and what the tip leads to. */
    void AddTipinfo(const std::shared_ptr<QVTipinfoEntry>& entry, bool unique);
    /** The first tip of that kind, or 0. */
    int64_t FindTipinfo(const char* kind) const;
    const std::map<int64_t, std::shared_ptr<QVTipinfoEntry>>& get_Tips() const { return tips_; }
    /** Answers what was there. Asks the server for more after the last one. */
    std::shared_ptr<QVTipinfoEntry> DelTipinfo(int64_t id);
    /** The player followed the tip, or did the thing by another way: the server hears of it. */
    bool ExecuteTipinfo(int64_t id);
    void Clear();

private:
    std::map<int64_t, std::shared_ptr<QVTipinfoEntry>> tips_;
};

} // namespace Hollowmere
