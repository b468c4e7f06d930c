#include "Classes/subject/event_mark.h"

#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/Dialog/SceneMainGame/main_game_layer.h"
#include "Classes/application/dialogs.h"

namespace Hollowmere {

bool ShowEventMark(EventMark mark, bool shown) {
    CMainGameLayer* screen = GameDialogs::shared()->get_MainGameLayer();
    pane::Node* node = screen ? NodeUtil::getDeepChildByTag(screen, mark) : nullptr;
    if (node) node->setVisible(shown);
    return node != nullptr;
}

} // namespace Hollowmere
