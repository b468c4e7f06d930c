/*
 * A dialog that holds a list and one chosen entry of it. Its close button takes the same way as
 * the back key, so keyBack() is the one place that decides how it closes.
 */
#pragma once

#include "Classes/UI/Controller/common_layer.h"

namespace Hollowmere {

class CommonPageScroll;
class ServerListUnitCtl;

class ServerConnectionLayer : public CommonLayer {
public:
    static ServerConnectionLayer* create(pane::Node* scene);

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void enter() override;
    void keyBack() override;
    void updateServerList();

private:
    static const LayoutNeeds kNeeds;

    void btnClose(pane::Object*) { keyBack(); }
    void showChosen();

    ServerListUnitCtl* chosen_ = nullptr;
    CommonPageScroll* list_ = nullptr;
};

} // namespace Hollowmere
