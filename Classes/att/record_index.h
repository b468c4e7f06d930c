#pragma once

#include "framework/guid.h"

#include <bit>
#include <cstring>
#include <vector>

namespace Hollowmere {

/** A hash index of records by one of their keys. The array stays at least half empty, so that a
 *  search usually reads a single place. */
template <class Key, class Record>
class RecordIndex {
public:
    /** Clears the index and reserves space. */
    void Reset(size_t count) {
        places_.assign(std::bit_ceil(2 * count + 2), {});
        shift_ = 64 - std::countr_zero(places_.size());
    }
    /** Returns false, and changes nothing, when the key exists already. */
    bool Add(const Key& key, Record* record) {
        Place& place = places_[Search(key)];
        if (place.record) return false;
        place = {key, record};
        return true;
    }
    Record* Find(const Key& key) const {
        return places_.empty() ? nullptr : places_[Search(key)].record;
    }

private:
    struct Place {
        Key key;
        Record* record = nullptr;
    };

    /** Returns the place of the key, or the free place where it belongs. */
    size_t Search(const Key& key) const {
        size_t at = size_t(Bits(key) * 0x9E3779B97F4A7C15 >> shift_);
        while (places_[at].record && !(places_[at].key == key))
            at = (at + 1) & (places_.size() - 1);
        return at;
    }
    static uint64_t Bits(uint32_t id) { return id; }
    static uint64_t Bits(const _GUID& guid) {
        uint64_t halves[2];
        memcpy(halves, &guid, sizeof halves);
        return halves[0] ^ std::rotl(halves[1], 32);
    }

    std::vector<Place> places_;
    int shift_ = 0;
};

} // namespace Hollowmere
