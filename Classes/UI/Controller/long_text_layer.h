#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Controller/layout_needs.h"

namespace Hollowmere {

class CommonScrollLayer;
class CTTFLabel;

/** Base of the windows that show one text of any length: rules, terms, records.
 *
 * The text is label 1001 in the node that scroll layer 1002 scrolls. A derived window only needs
 * its own table:
 *
 *     const LayoutNeeds RuleLayer::kNeeds =
 *         NeedsOf<RuleLayer>("ui/config/ui_config_rule.xml").with(kLongText); */
class LongTextLayer : public CommonLayer {
public:
    /** Also contains the close button's callback, which hides the window. */
    static const LayoutNeeds kLongText;

    bool initAfterCreate() override;
    /** Replaces the layout's text, and scrolls to its beginning. */
    void showText(const char* text);
    void keyBack() override { setVisible(false); }

protected:
    const char* text() const;
    /** Writes each line that follows an empty one in red ink. */
    void markHeadings();

private:
    void btnClose(pane::Object*) { setVisible(false); }

    pane::Weak<CommonScrollLayer> scroll_;
    pane::Weak<CTTFLabel> text_;
};

} // namespace Hollowmere
