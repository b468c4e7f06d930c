#include "Classes/UI/Dialog/login/terms_of_services_layer.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/container_layers.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"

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
    scroll_->fitText(*text_);
    return true;
}

} // namespace Hollowmere
