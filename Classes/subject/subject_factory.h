#pragma once

#include "Classes/subject/subject.h"

namespace Hollowmere {

/** Creates subjects by name, and knows which of them each hero has. Filled at launch from the table
 *  in subject_factory.cpp, which contains all features. When a feature opens to the player is
 *  written in the table main_btn_open_rule. */
class QVSubjectFactory {
public:
    using Make = std::shared_ptr<QVSubject> (*)();

    static void RegisterAllFactory();
    /** Above `level`, the client creates the subject even if the server has sent no document for
     *  it; new features take 0. Subjects of one level are created in their order, which is 1 to
     * 255. If a name is registered twice, the first one is used. */
    static void RegisterSubjectFactory(Make make, int level, int order);
    static void ClearAllFactory();

    /** Empty for an unknown name. */
    static std::shared_ptr<QVSubject> CreateSubject(const char* name);
    /** The names of all subjects that a hero of that level has, in the order of their creation. */
    static std::vector<XString> QuerySubjects(int level);
};

} // namespace Hollowmere
