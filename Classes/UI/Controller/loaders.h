#pragma once

#include "Classes/UI/Controller/ui_xml_mgr.h"

namespace pane {
class ImageItem;
class Label;
class MenuItem;
} // namespace pane

namespace Hollowmere {

// These register loaders in the manager, under the type names of the layouts.

/** Layers, pictures, menus, bars. */
void registerBasicLoaders(UIXMLMgr& manager);
/** Labels and text fields. */
void registerTextLoaders(UIXMLMgr& manager);
/** Buttons and switches. */
void registerButtonLoaders(UIXMLMgr& manager);
/** Tab bars, grids, pages, wheels. */
void registerControlLoaders(UIXMLMgr& manager);
/** Controls that show objects of the game. */
void registerGameLoaders(UIXMLMgr& manager);

/** Sets the callback that the element names for a menu item. */
void bindCallback(pane::MenuItem& item, const LayoutElement& element);
/** Sets the text, font and alignment of a label. */
bool initLabel(pane::Label& label, const LayoutElement& element);
/** Creates the pictures of a button; false when there are none. */
bool initImages(pane::ImageItem& item, const LayoutElement& element);

template <class Loader>
void addLoader(UIXMLMgr& manager, const char* type) {
    manager.registXmlLoader(type, pane::Own<Loader>::adopt(new Loader));
}

} // namespace Hollowmere
