#pragma once

#include "Classes/subject/material_stores.h"
#include "Classes/subject/subject.h"

namespace Hollowmere {

/** What the buildings of the home offer. */
enum HomeFuncClassify : int32_t {
    HomeFunc_Skills = 5,
    HomeFunc_Fields = 10,
    HomeFunc_Hunting = 12,
    HomeFunc_Fishing = 13,
    HomeFunc_None = 35,
};

class QVHomeSubject : public QVSubject, public ForgeStoneStore {
public:
    /** 0 while the function is not open. */
    virtual int GetHomeFuncData(HomeFuncClassify function) const = 0;
    /** Whether the recipe can be cooked, with its materials or for ingots. */
    virtual bool TestCook(uint32_t recipe, bool forIngots, bool pay, bool tip) const {
        return false;
    }
    virtual bool Cook(uint32_t recipe, bool forIngots) { return false; }
    /** A life soul can be strengthened, or all free draws of one have come together. */
    virtual bool get_LifeSoulWaits() const { return false; }
    /** The buddy in the training ceremony; zero for none. */
    virtual const _GUID& get_TrainedBuddy() const = 0;
};

} // namespace Hollowmere
