#pragma once

#include "Classes/subject/subject.h"

namespace Hollowmere {

/** Creates subjects by name, and knows the level at which each feature opens. Filled at launch from
 *  the table in subject_factory.cpp, which contains all features. */
class QVSubjectFactory {
public:
    using Make = std::shared_ptr<QVSubject> (*)();

    static void RegisterAllFactory();
    /** The feature opens above `level`. Features of one level are created in their order, which is
     *  1 to 255. If a name is registered twice, the first one is used. */
    static void RegisterSubjectFactory(Make make, int level, int order);
    static void ClearAllFactory();

    /** Empty for an unknown name. */
    static std::shared_ptr<QVSubject> CreateSubject(const char* name);
    /** The names of all features that are open at that level, in the order of their creation. */
    static std::vector<XString> QuerySubjects(int level);
};

} // namespace Hollowmere
