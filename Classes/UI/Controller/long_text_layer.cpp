/*
 * Fills a scrolling window with one text and can colour its headings. Whenever the text is set,
 * the scroll layer has to be fitted to the label again, since its length may differ. markHeadings
 * splits the text between two labels that lie on top of each other.
 */
#include "Classes/UI/Controller/long_text_layer.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/container_layers.h"
#include "engine/text_layout.h"

#include <string>

namespace Hollowmere {

const LayoutNeeds LongTextLayer::kLongText = NeedsOf<LongTextLayer>("")
                                                 .part(1001, &LongTextLayer::text_)
                                                 .part(1002, &LongTextLayer::scroll_)
                                                 .callback("btnClose", &LongTextLayer::btnClose);

bool LongTextLayer::initAfterCreate() {
    // Fails when the layout lacks either part.
    if (!scroll_ || !text_) return false;
    scroll_->fitText(*text_);
    return true;
}

const char* LongTextLayer::text() const {
    return text_ ? text_->text().c_str() : "";
}

void LongTextLayer::showText(const char* text) {
    if (!scroll_ || !text_) return;
    text_->setText(text);
    scroll_->fitText(*text_);
    scroll_->updateDefaultOffset();
}

// Needs a successful initAfterCreate, because it uses text_ unchecked. Each call adds another red
// label.
void LongTextLayer::markHeadings() {
    constexpr pane::Rgb kRedInk{164, 44, 28};
    const std::string all = text_->text();
    const pane::Size size = text_->contentSize();
    std::string plain, headings;
    // The first line is therefore never a heading.
    bool afterEmpty = false;
    for (const pane::TextLine& line :
         pane::breakLines(all, text_->font(), text_->fontSize(), size.width)) {
        (afterEmpty ? headings : plain)
            .append(all, size_t(line.begin), size_t(line.end - line.begin));
        // Both texts get every line break, so their lines stay level. Of the lines "Rules", "",
        // "One", "two", only "One" goes to headings, and plain has an empty line there.
        plain += '\n';
        headings += '\n';
        afterEmpty = line.begin == line.end;
    }
    text_->setText(plain.c_str());
    // A label has one colour. Both have the same lines, so the red ones stand in the gaps.
    CTTFLabel* red = CTTFLabel::create(headings.c_str(), text_->font().c_str(), text_->fontSize(),
                                       size, text_->hAlign());
    red->setColor(kRedInk);
    red->setPosition({size.width / 2, size.height / 2});
    text_->addChild(red);
}

} // namespace Hollowmere
