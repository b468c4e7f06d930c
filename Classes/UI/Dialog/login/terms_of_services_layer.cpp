/*
 * Creates the terms window from its XML layout and marks the headings once the base class has
 * finished its own setup; if that setup fails, so does this one.
 */
#include "Classes/UI/Dialog/login/terms_of_services_layer.h"

#include "Classes/UI/Controller/ui_xml_mgr.h"

namespace Hollowmere {

const LayoutNeeds TermsOfServicesLayer::kNeeds =
    NeedsOf<TermsOfServicesLayer>("ui/config/ui_config_vantry_terms_of_service.xml")
        .with(kLongText);

TermsOfServicesLayer* TermsOfServicesLayer::create(pane::Node* parent) {
    return makeFromLayout<TermsOfServicesLayer>(parent);
}

bool TermsOfServicesLayer::initAfterCreate() {
    if (!LongTextLayer::initAfterCreate()) return false;
    markHeadings();
    return true;
}

} // namespace Hollowmere
