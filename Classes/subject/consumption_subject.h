#pragma once

#include "Classes/subject/subject.h"

namespace Hollowmere {

/** A placeholder: the server may name this subject among those of the hero, but it has no data. */
class QVConsumptionSubject : public QVSubject {
public:
    const char* get_SubjectName() const override { return "Consumption"; }
    int SerializeXml(XmlNode&, int) override { return 1; }
};

} // namespace Hollowmere
