/*
 * Builds four kinds of buttons from layout elements. The picture and label buttons create their
 * content in init, which fails without it; all four bind their callback later, in setData, through
 * bindCallback. bindCallback and initImages are not local, so other loaders can share them.
 */
#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/loaders.h"
#include "Classes/UI/Controller/xml_loader.h"

namespace Hollowmere {

using pyx_singlebyte::XString;

void bindCallback(pane::MenuItem& item, const LayoutElement& element) {
    item.setClickSound(element.text("ClickSound"));
    const SelectorObject callback = CXmlLoader::getCallBackFunc("callback", element, &item);
    // Without a callback, the item keeps the enabled state it had; with one, it is switched on.
    if (!callback) return;
    item.setCallback(callback);
    item.setEnabled(true);
}

bool initImages(pane::ImageItem& item, const LayoutElement& element) {
    const LayoutElement from = element.supplier("img_normal");
    const XString normal = from.text("img_normal");
    // Missing pictures for the selected and disabled states fall back to the normal one, the only
    // one required. The callback stays empty here, because bindCallback sets it.
    return !normal.IsEmpty() &&
           item.init(normal, from.text("img_sel", normal), from.text("img_dis", normal), {});
}

namespace {

class CButtonXmlLoader : public ParentedXmlLoader<ImageButton> {
    void setBackground(ImageButton&, const LayoutElement&) override {}
    bool init(ImageButton& button, const LayoutElement& element) override {
        constexpr pane::Rgb kGrey{120, 120, 120};
        if (!initImages(button, element)) return false;
        auto* disabled = dynamic_cast<pane::Tinted*>(button.disabledImage());
        // Without a picture of its own, the disabled state uses the normal one, so the grey is
        // what tells them apart.
        if (disabled && element.supplier("img_normal").text("img_dis").IsEmpty())
            disabled->setColor(kGrey);
        return true;
    }
    void setData(ImageButton& button, const LayoutElement& element) override {
        bindCallback(button, element);
        if (const auto effect = element.integer("click_action")) button.setPressEffect(*effect);
    }
};

class CCmdBtnXmlLoader : public ParentedXmlLoader<CommandButton> {
    bool init(CommandButton& button, const LayoutElement& element) override {
        return initImages(button, element);
    }
    void setData(CommandButton& button, const LayoutElement& element) override {
        bindCallback(button, element);
    }
};

class CLabelBtnXmlLoader : public ParentedXmlLoader<CMenuTTFLabel> {
    bool init(CMenuTTFLabel& button, const LayoutElement& element) override {
        CXmlLoader* labels = UIXMLMgr::sharedUIXMLMgr()->getXmlLoader("label");
        // The label's attributes stand on the button's element, so the loader registered as
        // "label" reads that same element. Without that loader, the button fails.
        pane::Node* label = labels ? initNode(new CTTFLabel, *labels, element) : nullptr;
        return label && button.init(label, {});
    }
    void setData(CMenuTTFLabel& button, const LayoutElement& element) override {
        if (auto* label = dynamic_cast<CTTFLabel*>(button.label()))
            label->setDimensions(button.contentSize());
        // Has to follow setDimensions, so that the text is fitted to the button's size.
        button.fitText();
        bindCallback(button, element);
    }
};

class CCheckBoxButtonLoader : public CTypeXmlLoader<CheckBoxButton> {
    void setData(CheckBoxButton& button, const LayoutElement& element) override {
        bindCallback(button, element);
    }
    bool afterChildren(CheckBoxButton& button, const LayoutElement&) override {
        // Waits until the children from the layout exist.
        button.prepare();
        return true;
    }
};

} // namespace

void registerButtonLoaders(UIXMLMgr& manager) {
    addLoader<CButtonXmlLoader>(manager, "btn");
    addLoader<CLabelBtnXmlLoader>(manager, "lbbtn");
    addLoader<CCmdBtnXmlLoader>(manager, "cmdbtn");
    addLoader<CCheckBoxButtonLoader>(manager, "checkbtn");
}

} // namespace Hollowmere
