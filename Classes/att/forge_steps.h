#pragma once

#include <cstdint>
#include <optional>
#include <unordered_map>
#include <vector>

namespace Hollowmere {

/** The steps in which equipment of each slot is improved. */
template <class Step>
using ForgeSteps = std::unordered_map<uint32_t, std::vector<Step>>;

/** Fills the table from rows. The rows of a slot must be consecutive: if a slot appears again
 *  later, its steps start over. */
template <class Step>
class ForgeStepsReader {
public:
    explicit ForgeStepsReader(ForgeSteps<Step>& steps) : steps_(steps) { steps_.clear(); }

    void Add(uint32_t slot, const Step& step) {
        std::vector<Step>& run = steps_[slot];
        if (slot != slot_) run.clear();
        slot_ = slot;
        run.push_back(step);
    }

private:
    ForgeSteps<Step>& steps_;
    std::optional<uint32_t> slot_;
};

} // namespace Hollowmere
