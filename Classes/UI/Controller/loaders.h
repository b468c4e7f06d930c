#pragma once

#include "Classes/UI/Controller/ui_xml_mgr.h"

namespace pane {
class ImageItem;
class Label;
class MenuItem;
} // namespace pane

namespace Hollowmere {

// Each puts its loaders into the manager, under the type names of the layouts.

/** Layers, pictures, menus, bars. */
void registerBasicLoaders(UIXMLMgr& manager);
/** Labels and text fields. */
void registerTextLoaders(UIXMLMgr& manager);
/** Buttons and switches. */
void registerButtonLoaders(UIXMLMgr& manager);
/** Tab bars, grids, pages, wheels. */
void registerControlLoaders(UIXMLMgr& manager);
/** What shows the game's own objects. */
void registerGameLoaders(UIXMLMgr& manager);

/** Gives a menu item the callback that its element names. */
void bindCallback(pane::MenuItem& item, const LayoutElement& element);
/** Gives a label its text, font and alignment. */
bool initLabel(pane::Label& label, const LayoutElement& element);
/** Makes the pictures of a button; false without them. */
bool initImages(pane::ImageItem& item, const LayoutElement& element);

template <class Loader>
void addLoader(UIXMLMgr& manager, const char* type) {
    manager.registXmlLoader(type, pane::Own<Loader>::adopt(new Loader));
}

} // namespace Hollowmere
