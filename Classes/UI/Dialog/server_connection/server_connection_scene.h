#pragma once

#include "Classes/UI/Controller/common_scene.h"

namespace Hollowmere {

class ServerConnectionLayer;

/** The list of game servers to choose from. */
class ServerConnectionScene : public CommonScene {
public:
    static ServerConnectionScene* create() { return pane::pooled<ServerConnectionScene>(); }
    bool init() override;
    void onNetEvent(int kind, int code) override;
    void updateServerList();

private:
    ServerConnectionLayer* layer_ = nullptr; // a child
};

} // namespace Hollowmere
