#pragma once

#include "Classes/UI/Controller/ui_tag.h"
#include "Classes/map/back_scene.h"
#include "engine/sheet.h"
#include "framework/xml_document.h"

namespace Hollowmere {

enum GameLogicSceneLayerClassify { SceneLayer_Map = 0, SceneLayer_Popup = 1, SceneLayer_Top = 2 };

/** Events of the application's connections that a scene receives. */
enum NetEventKind { NetEvent_GameServer = 0, NetEvent_ServerList = 1 };
enum NetEventCode { Net_Connected = 0, Net_Failed = -1, Net_Closed = 1 };

/** Base of every scene. */
class CommonScene : public pane::Screen, public UITagProtocol {
public:
    static CommonScene* createWithXml(const char* path);
    /** Builds the scene from the layout that the scene directory has for its tag. */
    bool initWithXml();

    /** A NetEventKind and a NetEventCode. */
    virtual void onNetEvent(int kind, int code) {}
    virtual bool initFromXml(pyx_singlebyte::XmlNode* node);
    virtual int getSceneTag() { return 0; }
    virtual bool initBackScene(const char* path, bool flag);
    /** Sets the map, which is not loaded yet. */
    void setBackScene(const REF<BackScene>& map);
    BackScene* getBackScene() const { return backScene_.get(); }

    /** Pop-ups of items are added to the pop-up layer; a scene without one shows none. */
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

/** Drops cached data after 5 seconds if the device is short of memory then. */
void DelayRemoveUnusedTextures();

} // namespace Hollowmere
