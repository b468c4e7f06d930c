#pragma once

#include "Classes/subject/subject.h"

namespace Hollowmere {

/** Awards for spending ingots: the server keeps them, and only the name is needed here. */
class QVConsumptionSubject : public QVSubject {
public:
    const char* get_SubjectName() const override { return "Consumption"; }
    int SerializeXml(XmlNode&, int) override { return 1; }
};

} // namespace Hollowmere
