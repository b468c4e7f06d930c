#pragma once

#include "Classes/UI/Controller/common_label.h"
#include "framework/translation.h"
#include "framework/xstring.h"

namespace Hollowmere {

/** A label whose text in the layout is the format for numbers: "可得 %d". The format is kept, so
 *  that the label can be filled anew. */
class LayoutFormat {
public:
    /** As many numbers as the format takes; else it is shown as it is. */
    void fill(CTTFLabel* label, int number) {
        if (takeFrom(label)) label->setText(PYX::FormatGiven(format_, "%d", number));
    }
    void fill(CTTFLabel* label, int first, int second) {
        if (takeFrom(label)) label->setText(PYX::FormatGiven(format_, "%d%d", first, second));
    }

private:
    bool takeFrom(const CTTFLabel* label) {
        if (label && format_.IsEmpty()) format_ = label->text().c_str();
        return label != nullptr;
    }

    pyx_singlebyte::XString format_;
};

} // namespace Hollowmere
