#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Dialog/login/title_parts.h"

#include <array>

namespace pane {
class MenuItem;
}

namespace Hollowmere {

class CommonSprite;
class CTTFLabel;
class TermsOfServicesLayer;

class CLoginLayer : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;
    static CLoginLayer* create(pane::Node* scene);

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void enter() override;
    void keyBack() override;
    /** Shows the chosen server. */
    void updateServerBtn();
    void updateData() { updateServerBtn(); }

private:
    void btnCallback(pane::Object* sender);
    void btnServerListCallback(pane::Object* sender);
    void btnRegisterCallback(pane::Object* sender);
    void btnEnterCallback(pane::Object* sender);
    void btnChgAccCallback(pane::Object*) {} // the channel has no list of accounts
    void btnAutoRegisterCallback(pane::Object* sender);
    void btnChangesPwdCallback(pane::Object* sender);
    void btnChangesTOSCallback(pane::Object* sender);
    void btnClickTOSCallback(pane::Object* sender);
    /** If the terms were not accepted, reminds the player and returns false. */
    bool mayLogIn() const;
    void showControls(bool animated);

    TitleParts title_;
    static inline bool termsAgreed_ = true; // also after the choice of a server
    TermsOfServicesLayer* terms_ = nullptr; // descendants of this layer
    CTTFLabel* serverLabel_ = nullptr;
    CTTFLabel* extraLabel_ = nullptr;
    std::array<pane::MenuItem*, 7> items_{};
    pane::Node* controls_ = nullptr;
    CommonSprite* agreementMark_ = nullptr;
};

} // namespace Hollowmere
