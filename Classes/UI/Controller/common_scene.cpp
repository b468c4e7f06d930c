/*
 * Builds scenes from XML layouts and keeps the map behind a scene in step with it. The loader
 * registered as "scene" sets up the scene itself first, and then the manager creates the children
 * from the same document. While a map is set, enter and exit are passed on to it, and it is
 * detached before the scene lets it go.
 */
#include "Classes/UI/Controller/common_scene.h"

#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Controller/xml_loader.h"
#include "engine/device.h"
#include "engine/loop.h"

namespace Hollowmere {

using pyx_singlebyte::XmlNode;
using pyx_singlebyte::XmlParse;

CommonScene* CommonScene::createWithXml(const char* path) {
    UIXMLMgr* manager = UIXMLMgr::sharedUIXMLMgr();
    XmlParse document;
    if (!manager->getXMLData(document, path)) return nullptr;
    auto* scene = new CommonScene;
    scene->autorelease();
    if (!scene->initFromXml(&document)) return nullptr;
    manager->createChildFromXml(scene, &document);
    return scene;
}

bool CommonScene::initFromXml(XmlNode* node) {
    CXmlLoader* loader = UIXMLMgr::sharedUIXMLMgr()->getXmlLoader("scene");
    return Screen::init() && loader && loader->initFromXml(this, node);
}

bool CommonScene::initWithXml() {
    UIXMLMgr* manager = UIXMLMgr::sharedUIXMLMgr();
    XmlParse document;
    CXmlLoader* loader = manager->getXmlLoader("scene");
    return manager->getSceneXMLByTag(document, getSceneTag()) && loader &&
           loader->initFromXml(this, &document) && manager->createChildFromXml(this, &document);
}

bool CommonScene::initBackScene(const char* path, bool flag) {
    // A null path leaves the old map in place. After any other failure the scene has no map.
    if (!path) return false;
    dropBackScene();
    if (!BackScene::make) return false;
    setBackScene(BackScene::make(flag));
    // setBackScene has attached the map by now, so it knows its scene while it loads.
    if (backScene_->LoadScene(path)) return true;
    dropBackScene();
    return false;
}

void CommonScene::setBackScene(const REF<BackScene>& map) {
    // The new map must not be null, because it is attached at once.
    dropBackScene();
    backScene_ = map;
    backScene_->AttachScene(this);
}

void CommonScene::dropBackScene() {
    if (backScene_) backScene_->DetachScene();
    backScene_ = {};
}

void CommonScene::enter() {
    Screen::enter();
    if (backScene_) backScene_->onEnter();
}

void CommonScene::exit() {
    // The map leaves before the screen does, the reverse of the order in enter().
    if (backScene_) backScene_->onExit();
    Screen::exit();
    DelayRemoveUnusedTextures();
}

void CommonScene::cleanup() {
    if (backScene_) backScene_->onExit();
    dropBackScene();
    Screen::cleanup();
}

namespace {
class __DelayRemoveUnusedTextures : public pane::Object {
public:
    void update(float) override {
        // Memory is tested when the timer fires, not when it was scheduled, and only the first
        // call can purge.
        if (!done_ && DeviceUtil::isLowMemory()) pane::Loop::shared().purgeCachedData();
        done_ = true;
    }

private:
    bool done_ = false;
};
} // namespace

void DelayRemoveUnusedTextures() {
    auto* check = new __DelayRemoveUnusedTextures;
    check->autorelease();
    pane::Loop::shared().timers().schedule(check, &__DelayRemoveUnusedTextures::update, 0, 0, 5,
                                           false);
}

} // namespace Hollowmere
