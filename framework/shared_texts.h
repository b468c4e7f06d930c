#pragma once

#include "framework/xstring.h"

#include <algorithm>

namespace pyx_singlebyte {

/** The distinct texts of one parse: equal raw bytes give one shared string. */
class SharedTexts {
public:
    /** `make` creates the string for new raw bytes. */
    explicit SharedTexts(XString (*make)(std::string_view raw)) : make_(make) {}

    const XString& Get(std::string_view raw) {
        if (raw.empty()) return __pyxGetEmptyString();
        if (texts_.size() * 2 >= places_.size()) Grow();
        const uint32_t hash = Hash(raw);
        Place& place = places_[Find(raw, hash)];
        if (!place.number) {
            texts_.push_back({raw, make_(raw)});
            place = {hash, uint32_t(texts_.size())};
        }
        return texts_[place.number - 1].text;
    }

private:
    struct Text {
        std::string_view raw;
        XString text;
    };
    /** A small entry, so that the search for a new text stays within the processor's cache. */
    struct Place {
        uint32_t hash;
        uint32_t number; // number of the text, from 1; 0 for a free place
    };

    template <class Word>
    static uint64_t Load(const char* bytes) {
        Word word;
        memcpy(&word, bytes, sizeof word);
        return word;
    }
    /** The text must not be empty. It is read in whole words, which may overlap. */
    static uint32_t Hash(std::string_view raw) {
        const char* const begin = raw.data();
        const char* const end = begin + raw.size();
        uint64_t hash = raw.size();
        const auto mix = [&hash](uint64_t word) {
            hash = (hash ^ word) * 0x9E3779B97F4A7C15;
            hash ^= hash >> 32;
        };
        if (raw.size() >= 8) {
            for (const char* at = begin; at < end - 8; at += 8) mix(Load<uint64_t>(at));
            mix(Load<uint64_t>(end - 8));
        } else if (raw.size() >= 4) {
            mix(Load<uint32_t>(begin) << 32 | Load<uint32_t>(end - 4));
        } else {
            mix(Load<uint8_t>(begin) << 16 | Load<uint8_t>(begin + raw.size() / 2) << 8 |
                Load<uint8_t>(end - 1));
        }
        return uint32_t(hash);
    }
    /** Returns the place of the text, or the free place where it belongs. */
    size_t Find(std::string_view raw, uint32_t hash) const {
        const size_t mask = places_.size() - 1;
        size_t at = hash & mask;
        while (places_[at].number &&
               (places_[at].hash != hash || texts_[places_[at].number - 1].raw != raw))
            at = (at + 1) & mask;
        return at;
    }
    void Grow() {
        std::vector<Place> old(std::max<size_t>(places_.size() * 4, 64));
        old.swap(places_);
        const size_t mask = places_.size() - 1;
        for (const Place& place : old) {
            if (!place.number) continue;
            size_t at = place.hash & mask;
            while (places_[at].number) at = (at + 1) & mask;
            places_[at] = place;
        }
    }

    XString (*const make_)(std::string_view);
    std::vector<Text> texts_;
    std::vector<Place> places_;
};

} // namespace pyx_singlebyte
