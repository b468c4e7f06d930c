#pragma once

#include "Classes/subject/subject.h"

namespace Hollowmere {

/** Awards for spending ingots. The server handles them; the client only needs the name. */
class QVConsumptionSubject : public QVSubject {
public:
    const char* get_SubjectName() const override { return "Consumption"; }
    int SerializeXml(XmlNode&, int) override { return 1; }
};

} // namespace Hollowmere
