#pragma once

#include "Classes/unit/Forward.h"
#include "framework/delegate.h"
#include "framework/xstring.h"

#include <map>
#include <memory>

namespace Hollowmere {

/** A tip about something that the player can do now; it has a button on the main screen. */
struct QVTipinfoEntry {
    /** The action of the button. The caller removes the entry from the hero's tips first and
     *  retains it. */
    using Executor = PYX::Delegate<void(QVHeroUnit& hero, const QVTipinfoEntry& entry)>;

    int64_t id = 0;
    bool flag = false; // the button is in the second row
    XString kind;
    XString title;
    XString text;
    XString param;
    Executor executor; // unbound: the button only shows the text
    XString icon;
};

/** The action for tips of that kind. Most open a dialog, so the main screen defines them. */
QVTipinfoEntry::Executor ExecutorOf(const XString& kind);

enum TipInfoEvent : int32_t { TipInfo_Added = 0, TipInfo_Removed = 1 };

/** The hero's tips, by the id that the server has given them. */
class QVTipinfo {
public:
    PYX::MultDelegate<void(TipInfoEvent, int64_t id)> TipinfoChanged;

    /** Replaces a tip with the same id; with `unique`, also a tip of the same kind. Sets the icon
     *  and the action. */
    void AddTipinfo(const std::shared_ptr<QVTipinfoEntry>& entry, bool unique);
    /** The first tip of that kind, or 0. */
    int64_t FindTipinfo(const char* kind) const;
    const std::map<int64_t, std::shared_ptr<QVTipinfoEntry>>& get_Tips() const { return tips_; }
    /** Returns the removed tip. After the last one, more are requested from the server. */
    std::shared_ptr<QVTipinfoEntry> DelTipinfo(int64_t id);
    /** Tells the server that the player has used the tip, or has done the same in another way. */
    bool ExecuteTipinfo(int64_t id);
    void Clear();

private:
    std::map<int64_t, std::shared_ptr<QVTipinfoEntry>> tips_;
};

} // namespace Hollowmere
