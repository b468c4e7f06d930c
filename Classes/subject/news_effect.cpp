/*
 * Plays a picture effect on the main screen's function layer, using the effect's value as the
 * index into the list of image paths.
 */
#include "Classes/subject/news_effect.h"

#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/main_screen/main_game_func_layer.h"
#include "Classes/UI/Dialog/main_screen/main_game_scene.h"
#include "Classes/application/scenes.h"

namespace Hollowmere {

void ShowNewsEffect(NewsEffect effect) {
    const MainGameScene* scene = GameScenes::shared()->get_MainGameScene();
    CMainGameFuncLayer* layer = scene ? scene->get_MainGameFuncLayer() : nullptr;
    const auto& files = UIXMLMgr::sharedUIXMLMgr()->ImgPath;
    // An index beyond the end of the list plays nothing.
    if (layer && effect < files.size()) layer->showEffect(files[effect], 1);
}

} // namespace Hollowmere
