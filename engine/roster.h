#pragma once

#include "engine/object.h"

#include <unordered_map>
#include <vector>

namespace pane {

/** Entries that belong to targets, in order of insertion. Entries may be added and ended during an
 *  iteration: an ended entry stays in place without a target until the iteration is over.
 *
 *  An Entry has a `target` pointer. Insertions move entries in memory, so callers keep indices. */
template <class Entry>
class Roster {
public:
    Entry& operator[](size_t index) { return entries_[index]; }

    void add(Entry entry) {
        ++counts_[entry.target];
        entries_.push_back(std::move(entry));
    }

    /** Removes the entry and returns it, so that its members are destroyed by the caller. */
    Entry take(size_t index) {
        Entry& place = entries_[index];
        const auto count = counts_.find(place.target);
        if (--count->second == 0) counts_.erase(count);
        Entry taken = std::move(place);
        place = {};
        hasGaps_ = true;
        return taken;
    }

    /** Calls visit(index) for every living entry that existed when the iteration began. */
    template <class Visit>
    void walk(Visit visit) {
        ++walks_;
        for (size_t i = 0, count = entries_.size(); i < count; ++i)
            if (entries_[i].target) visit(i);
        if (--walks_ == 0 && std::exchange(hasGaps_, false))
            std::erase_if(entries_, [](const Entry& entry) { return !entry.target; });
    }

    template <class Visit>
    void walk(const Object* target, Visit visit) {
        if (!has(target)) return;
        walk([&](size_t i) {
            if (entries_[i].target == target) visit(i);
        });
    }

    bool has(const Object* target) const { return counts_.count(target) != 0; }
    int count(const Object* target) const {
        const auto found = counts_.find(target);
        return found == counts_.end() ? 0 : found->second;
    }
    const std::vector<Entry>& entries() const { return entries_; }

private:
    std::vector<Entry> entries_;
    std::unordered_map<const Object*, int> counts_;
    int walks_ = 0;
    bool hasGaps_ = false;
};

} // namespace pane
