#pragma once

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "framework/translation.h"
#include "framework/xstring.h"

namespace Hollowmere {

/** A label whose text in the layout is a format for numbers: "可得 %d". The format is stored, so
 *  that the label can be filled again. */
class LayoutFormat {
public:
    /** If the format has a different number of conversions, it is shown unchanged. */
    void fill(CTTFLabel* label, int number) {
        if (takeFrom(label)) label->setText(PYX::FormatGiven(format_, "%d", number));
    }
    void fill(CTTFLabel* label, int first, int second) {
        if (takeFrom(label)) label->setText(PYX::FormatGiven(format_, "%d%d", first, second));
    }

    /** The same for the text of a button: "刷新 %s". */
    void fill(CMenuTTFLabel* button, const pyx_singlebyte::XString& amount) {
        const auto* label = button ? dynamic_cast<pane::Label*>(button->label()) : nullptr;
        if (!label) return;
        if (format_.IsEmpty()) format_ = label->text().c_str();
        button->setString(PYX::FormatGiven(format_, "%s", amount.c_str()));
    }

private:
    bool takeFrom(const CTTFLabel* label) {
        if (label && format_.IsEmpty()) format_ = label->text().c_str();
        return label != nullptr;
    }

    pyx_singlebyte::XString format_;
};

} // namespace Hollowmere
