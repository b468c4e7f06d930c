#pragma once

#include "Classes/subject/material_stores.h"
#include "Classes/subject/subject.h"

namespace Hollowmere {

/** What the buildings of the home offer. */
enum HomeFuncClassify : int32_t {
    HomeFunc_Fields = 10,
    HomeFunc_Hunting = 12,
    HomeFunc_None = 35,
};

class QVHomeSubject : public QVSubject, public ForgeStoneStore {
public:
    /** 0 while the function is not open. */
    virtual int GetHomeFuncData(HomeFuncClassify function) const = 0;
    /** The buddy in the training ceremony; zero for none. */
    virtual const _GUID& get_TrainedBuddy() const = 0;
};

} // namespace Hollowmere
