/*
 * Shows a long text in a scroll area that is made as tall as the text needs. create builds the
 * layer from its layout, which supplies the scroll area and the text as parts; initAfterCreate
 * then measures the text and resizes both.
 */
#include "Classes/UI/Dialog/SceneLogin/terms_of_services_layer.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/container_layers.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "engine/text_layout.h"

namespace Hollowmere {

namespace {
constexpr const char* kLayout = "ui/config/ui_config_vantry_terms_of_service.xml";
}

const LayoutNeeds TermsOfServicesLayer::kNeeds =
    NeedsOf<TermsOfServicesLayer>(kLayout)
        .part(1002, &TermsOfServicesLayer::scroll_)
        .part(1001, &TermsOfServicesLayer::text_)
        .callback("btnClose", &TermsOfServicesLayer::btnClose);

TermsOfServicesLayer* TermsOfServicesLayer::create(pane::Node* parent) {
    return UIXMLMgr::sharedUIXMLMgr()->createLayerWithXmlByPath<TermsOfServicesLayer>(kLayout,
                                                                                      parent);
}

bool TermsOfServicesLayer::initAfterCreate() {
    if (!scroll_ || !text_) return false;
    const pane::Size before = text_->contentSize();
    const float height =
        pane::measureText(text_->text(), text_->font(), text_->fontSize(), before.width).height;
    // The width stays, so the lines break where they were measured. A text laid out as 400 by 300
    // that measures 900 high becomes 400 by 900, with its position at 200, 450.
    const pane::Size whole{before.width, height};
    if (whole == before) return true;
    text_->setDimensions(whole);
    text_->setPosition({whole.width / 2, whole.height / 2});
    // This needs the size from before setDimensions, which is why a copy was taken at the start.
    NodeUtil::updateBgImageSize(text_, before);
    scroll_->setContentSize(whole);
    return true;
}

} // namespace Hollowmere
