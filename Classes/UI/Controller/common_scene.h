#pragma once

#include "Classes/UI/Controller/ui_tag.h"
#include "Classes/map/back_scene.h"
#include "engine/sheet.h"
#include "framework/xml_document.h"

namespace Hollowmere {

enum GameLogicSceneLayerClassify { SceneLayer_Map = 0, SceneLayer_Popup = 1, SceneLayer_Top = 2 };

/** What a scene is told of the application's connections. */
enum NetEventKind { NetEvent_GameServer = 0, NetEvent_ServerList = 1 };
enum NetEventCode { Net_Connected = 0, Net_Failed = -1, Net_Closed = 1 };

/** Base of every scene. */
class CommonScene : public pane::Screen, public UITagProtocol {
public:
    static CommonScene* createWithXml(const char* path);
    /** Builds itself from the layout that the scene directory has for its tag. */
    bool initWithXml();

    /** A NetEventKind and a NetEventCode. */
    virtual void onNetEvent(int kind, int code) {}
    virtual bool initFromXml(pyx_singlebyte::XmlNode* node);
    virtual int getSceneTag() { return 0; }
    virtual bool initBackScene(const char* path, bool flag);
    /** Takes a map that is still to be loaded. */
    void setBackScene(const REF<BackScene>& map);
    BackScene* getBackScene() const { return backScene_.get(); }

    /** Item pop-ups hang themselves on the pop-up layer; a scene without one shows none. */
    pane::Sheet* getLayer(GameLogicSceneLayerClassify classify) const { return layers_[classify]; }

    void enter() override;
    void exit() override;
    void cleanup() override;

protected:
    void setLayer(GameLogicSceneLayerClassify classify, pane::Sheet* layer) {
        layers_[classify] = layer;
    }

private:
    void dropBackScene();

    REF<BackScene> backScene_;
    pane::Sheet* layers_[3] = {}; // children
};

/** In 5 seconds drops the cached data, if the device is then short of memory. */
void DelayRemoveUnusedTextures();

} // namespace Hollowmere
