#pragma once

#include "Classes/UI/Controller/common_layer.h"

namespace Hollowmere {

class CommonPageScroll;
class ServerListUnitCtl;

/** The list of game servers, and the selected one above it. */
class ServerConnectionLayer : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;
    static ServerConnectionLayer* create(pane::Node* scene);

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void enter() override;
    void keyBack() override;
    void updateServerList();
    bool hasServers() const;

private:
    void btnClose(pane::Object*) { keyBack(); }
    void btnRefresh(pane::Object* sender);
    void showChosen();

    ServerListUnitCtl* chosen_ = nullptr;
    pane::Node* chosenRow_ = nullptr; // the row of the selected server, with its title
    pane::Node* harbour_ = nullptr;   // below that row; contains the list and the note
    CommonPageScroll* list_ = nullptr;
    pane::Node* emptyNote_ = nullptr; // has its own button to ask again
    pane::Node* refresh_ = nullptr;
};

} // namespace Hollowmere
