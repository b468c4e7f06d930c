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
    void fill(CTTFLabel* label, int number) { put(label, "%d", number); }
    void fill(CTTFLabel* label, int first, int second) { put(label, "%d%d", first, second); }

private:
    template <class... Numbers>
    void put(CTTFLabel* label, const char* pattern, Numbers... numbers) {
        if (!label) return;
        if (format_.IsEmpty()) format_ = label->text().c_str();
        label->setText(PYX::FormatGiven(format_, pattern, numbers...));
    }

    pyx_singlebyte::XString format_;
};

} // namespace Hollowmere
