/*
 * Builds labels and text fields from layout elements. Each loader creates its object in `init` and
 * applies the remaining attributes in `setData`, which needs the object that `init` prepared. The
 * label loaders share both steps through a template and add their own attributes in
 * `setLabelData`. `registerTextLoaders` makes the loaders known to the manager.
 */
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/loaders.h"
#include "Classes/UI/Controller/text_field.h"
#include "Classes/UI/Controller/xml_loader.h"
#include "engine/text_layout.h"
#include "framework/data_file.h"
#include "framework/path.h"

namespace Hollowmere {

using pane::HAlign;
using pane::VAlign;
using pyx_singlebyte::XString;

namespace {

/** The text of a file is shown unchanged; a text in the layout may be a translation key. */
XString labelText(const LayoutElement& element) {
    // A missing path, an unreadable file and an empty file all end in the `str` attribute.
    const XString path = element.text("str_file");
    const FileBytes bytes(path.IsEmpty() ? nullptr : getFileData(path, "rb", true));
    XString text;
    if (bytes)
        _pyxParseString(text, reinterpret_cast<const char*>(bytes->data()), int(bytes->length()));
    return text.IsEmpty() ? element.shown("str") : text;
}

// The layout holds the enumerator's number; a missing attribute means 0.
HAlign hAlign(const LayoutElement& element) {
    return HAlign(element.integer("alignH", 0));
}
VAlign vAlign(const LayoutElement& element) {
    return VAlign(element.integer("alignV", 0));
}

template <class Label>
class LabelXmlLoader : public CTypeXmlLoader<Label> {
    bool init(Label& label, const LayoutElement& element) override {
        return initLabel(label, element);
    }
    // Final, so that the dimensions and the outline are set before a subclass reads the label in
    // `setLabelData`.
    void setData(Label& label, const LayoutElement& element) final {
        label.setDimensions(label.contentSize());
        label.setOutlined(element.integer("outline", 0) != 0);
        setLabelData(label, element);
    }
    virtual void setLabelData(Label& label, const LayoutElement& element) = 0;
};

class CLabelXmlLoader : public LabelXmlLoader<CTTFLabel> {
    void setLabelData(CTTFLabel& label, const LayoutElement& element) override {
        if (element.integer("variable_length", 0)) {
            // Read before the label becomes variable, because the default extra height is what the
            // text leaves of the laid-out height: 40 with 24 of text gives 16. The text is
            // measured at the label's width.
            const pane::Size size = label.contentSize();
            const float needed =
                pane::measureText(label.text(), label.font(), label.fontSize(), size.width).height;
            label.setVariableLength(true);
            label.setExtraHeight(element.number("dimension_height", size.height - needed));
        }
        // Applied second, so it overrides `variable_length` when both are present. An explicit 0
        // switches the variable length off, while a missing attribute changes nothing.
        if (const auto fits = element.integer("variable_height")) {
            label.setVariableLength(*fits != 0);
            label.setExtraHeight(0);
            // Sets the same text again under the new settings. The copy keeps the argument
            // independent of the label's own string while that is replaced.
            if (*fits) label.setText(std::string(label.text()).c_str());
        }
    }
};

class CTalkLabelXmlLoader : public LabelXmlLoader<CTalkLabel> {
    void setLabelData(CTalkLabel& label, const LayoutElement& element) override {
        label.setTimes(element.number("update_time", 0), element.number("sleep_time", 0));
    }
};

/** Reads all attributes from the element itself, not from its template. */
class CRollLabelXmlLoader : public ParentedXmlLoader<CRollLabel> {
    // Deliberately empty: a background in the layout has no effect on this label.
    void setBackground(CRollLabel&, const LayoutElement&) override {}
    bool init(CRollLabel& label, const LayoutElement& both) override {
        const LayoutElement element = both.alone();
        // Two fallback colours: one for an element without `color3`, the other for a `color3` that
        // cannot be read as a colour.
        const pane::Rgb missing{255, 200, 20}, malformed{255, 127, 0};
        return label.init(element.shown("str"), element.text("font", "font/default.ttf"),
                          element.number("fontSize", 20),
                          element.color("color3").value_or(
                              element.text("color3").IsEmpty() ? missing : malformed),
                          element.number("speed", 10));
    }
    void setData(CRollLabel& label, const LayoutElement&) override {
        // Takes the position the label has at this point as its origin.
        label.setOrigin(label.position());
    }
};

class CTextFieldXmlLoader : public CTypeXmlLoader<CTextField> {
    bool init(CTextField& field, const LayoutElement& element) override {
        field.setAnchor({0, 0});
        const bool made = field.initWithTextFieldData(
            element.shown("str"), element.size("dimSize").value_or(pane::Size()), hAlign(element),
            vAlign(element), element.text("font", "font/default.ttf"),
            element.number("fontSize", 20));
        // Gives the inner entry the common attributes of the element itself, without the
        // template's. Only after success, since `inner()` is null otherwise.
        if (made) UIXMLMgr::initCommonDataFromXml(*field.inner(), element.alone());
        return made;
    }
    void setData(CTextField& field, const LayoutElement& element) override {
        if (const auto color = element.color("space_color3"))
            field.inner()->setPlaceholderColor(*color);
        // Counted as in `weightedLength`: 12 allows six Chinese characters or twelve letters.
        // Without the attribute the field has no limit.
        if (const auto longest = element.integer("max_count")) field.setMaxLength(*longest);
        if (const auto button = element.integer("enter")) field.setEnterButton(int(*button));
    }
};

} // namespace

// Shared by the label loaders. Without `dimSize` the label gets a default-constructed size, and
// without `fontSize` it gets 20.
bool initLabel(pane::Label& label, const LayoutElement& element) {
    return label.init(
        labelText(element), element.text("font", "default.ttf"), element.number("fontSize", 20),
        element.size("dimSize").value_or(pane::Size()), hAlign(element), vAlign(element));
}

void registerTextLoaders(UIXMLMgr& manager) {
    addLoader<CLabelXmlLoader>(manager, "label");
    addLoader<CTalkLabelXmlLoader>(manager, "talk_label");
    addLoader<CRollLabelXmlLoader>(manager, "roll_label");
    addLoader<CTextFieldXmlLoader>(manager, "textfield");
}

} // namespace Hollowmere
