/*
 * Keeps the hero's tips by id and tells listeners when one is added or removed. AddTipinfo
 * completes an entry with its action and icon before storing it; ExecuteTipinfo removes a tip
 * through DelTipinfo and then reports it to the server.
 */
#include "Classes/unit/tipinfo.h"

#include "Classes/att/attribute_content.h"
#include "Classes/netpkt/requests.h"

namespace Hollowmere {

namespace {

XString findIcon(const char* kind) {
    auto found = theAtt.TipInfos.find(kind);
    // A kind without an entry takes the icon of Default; if that is absent too, the icon is empty.
    if (found == theAtt.TipInfos.end()) found = theAtt.TipInfos.find("Default");
    return found == theAtt.TipInfos.end() ? XString() : found->second.Icon;
}

} // namespace

void QVTipinfo::AddTipinfo(const std::shared_ptr<QVTipinfoEntry>& entry, bool unique) {
    if (!entry) return;
    // Searched before the insertion, or the new entry itself could be found.
    const int64_t same = unique ? FindTipinfo(entry->kind) : 0;
    entry->executor = ExecutorOf(entry->kind);
    entry->icon = findIcon(entry->kind);
    tips_[entry->id] = entry;
    TipinfoChanged(TipInfo_Added, entry->id);
    // Replaces the tip of the same kind afterwards, because an empty column would close.
    if (!same || same == entry->id) return;
    tips_.erase(same);
    TipinfoChanged(TipInfo_Removed, same);
}

int64_t QVTipinfo::FindTipinfo(const char* kind) const {
    for (const auto& [id, entry] : tips_)
        if (entry->kind == kind) return id;
    return 0;
}

std::shared_ptr<QVTipinfoEntry> QVTipinfo::DelTipinfo(int64_t id) {
    std::shared_ptr<QVTipinfoEntry> removed;
    if (const auto found = tips_.find(id); found != tips_.end()) {
        removed = found->second;
        tips_.erase(found);
    }
    // Happens for an unknown id as well, if no tips are left.
    if (tips_.empty()) Request::MoreTips();
    TipinfoChanged(TipInfo_Removed, id);
    return removed;
}

bool QVTipinfo::ExecuteTipinfo(int64_t id) {
    if (!DelTipinfo(id)) return false;
    return Request::FollowTip(id);
}

void QVTipinfo::Clear() {
    // No event is raised for the tips that are dropped here.
    TipinfoChanged.clear();
    tips_.clear();
}

} // namespace Hollowmere
