#pragma once

#include "Classes/subject/subject.h"

namespace Hollowmere {

/** Makes subjects by name, and tells which of them a hero of some level has. Filled at launch from
 *  the table in subject_factory.cpp, which has all features. */
class QVSubjectFactory {
public:
    using Make = std::shared_ptr<QVSubject> (*)();

    static void RegisterAllFactory();
    /** The feature opens at the level after `level`. Those of one level are made in their order,
     *  which is 1 to 255. The first one of a name stays. */
    static void RegisterSubjectFactory(Make make, int level, int order);
    static void ClearAllFactory();

    /** Empty for a name that no feature has. */
    static std::shared_ptr<QVSubject> CreateSubject(const char* name);
    /** The names of all features that are open, in the order in which they are made. */
    static std::vector<XString> QuerySubjects(int level);
};

} // namespace Hollowmere
