/*
 * Supplies the loaders that build nodes, layers, sprites, menus, progress bars and loading tips
 * from layout elements, and registers each under a type name. The loaders fill in the steps of a
 * shared scheme: init creates the content and can refuse the element, setData applies further
 * attributes, and afterChildren does what depends on the children, such as aligning them. Scroll
 * layers differ in building their container themselves. Values that belong together, such as a
 * picture and its rectangle, are read from the same supplier.
 */
#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Controller/common_node.h"
#include "Classes/UI/Controller/common_sprites.h"
#include "Classes/UI/Controller/container_layers.h"
#include "Classes/UI/Controller/loaders.h"
#include "Classes/UI/Controller/loading_tips.h"
#include "Classes/UI/Controller/menu_frame.h"
#include "Classes/UI/Controller/more_mark.h"
#include "Classes/UI/Controller/progress_timer.h"
#include "Classes/UI/Controller/xml_loader.h"
#include "Classes/map/tpxml_animate.h"
#include "engine/loop.h"
#include "framework/data_file.h"
#include "framework/log.h"
#include "framework/path.h"

#include <strings.h>

namespace Hollowmere {

using pane::Node;
using pyx_singlebyte::XmlParse;
using pyx_singlebyte::XString;

namespace {

class CNodeXmlLoader : public CTypeXmlLoader<CommonNode> {};

/** Scenes create themselves; this loader only initialises them. */
class CSceneXmlLoader : public CXmlLoader {};

class CLayerXmlLoader : public CTypeXmlLoader<CommonLayer> {
    bool init(CommonLayer& layer, const LayoutElement& element) override {
        constexpr int kMainLayer = 0x8000000; // z above all normal layers
        // Any text turns this on, even "0". The bit is added by OR, so the lower bits still order
        // main layers among each other: 5 becomes 0x8000005.
        if (!element.text("is_main_layer").IsEmpty())
            layer.setUIZOrder(layer.getUIZOrder() | kMainLayer);
        return layer.init();
    }
    bool afterChildren(CommonLayer& layer, const LayoutElement&) override {
        return layer.initAfterCreate();
    }
};

class CClipLayerXmlLoader : public CTypeXmlLoader<CommonClipLayer> {};

class CScrollLayerXmlLoader : public CTypeXmlLoader<CommonScrollLayer> {
public:
    // addContainer builds the child from the layout, so it must not be created a second time by
    // the general code.
    bool isCreateChildBySelf() override { return true; }

private:
    bool init(CommonScrollLayer& view, const LayoutElement&) override {
        if (!view.init(pane::Loop::shared().windowSize())) return false;
        view.setAnchor({0, 0});
        return true;
    }
    void setData(CommonScrollLayer& view, const LayoutElement& element) override {
        if (const auto direction = element.integer("scrolldir"))
            view.setDirection(pane::ScrollDirection(*direction));
        // A failure is only logged: the view remains, without a container from the layout.
        addContainer(view, element);
        if (view.direction() == pane::ScrollDirection::Vertical) MoreMark::addTo(view);
    }
    /** The first child is the scrolled container. The view keeps the size of the layout. */
    bool addContainer(CommonScrollLayer& view, const LayoutElement& element) {
        const auto* child = element.own()->FindFirstNode("child");
        if (!child) {
            PYX::Log("read xml faild: scroll layer cannot find the data of Container");
            return false;
        }
        const XString type = child->FindAttribValue("ctype");
        UIXMLMgr* manager = UIXMLMgr::sharedUIXMLMgr();
        CXmlLoader* loader = manager->getXmlLoader(type);
        if (type.IsEmpty())
            PYX::Log("read xml faild: no data of [ctype]");
        else if (!loader)
            PYX::Log("read xml faild: cannot find xmlloader for this type [%s]", type.c_str());
        if (!loader) return false;
        Node* container = loader->createNodeFromXml(child);
        if (!container) {
            PYX::Log("read xml faild: cannot create pContainerNode for CommonScrollLayer");
            return false;
        }
        // The UI tag becomes the tag of the node, so the container's type has to implement
        // UITagProtocol.
        container->setTag(dynamic_cast<UITagProtocol*>(container)->getUITag());
        // Saved, because the calls below overwrite the content size. With a layout of 300 by 200
        // and a container of 300 by 900, the view ends with a view size of 300 by 200 and a
        // content size of 300 by 900.
        const pane::Size window = view.contentSize();
        view.setContainer(container);
        view.setContentSize(window); // the container's size may be relative to it
        loader->setDataFromXml(container, child);
        const pane::Size content = container->contentSize();
        view.setContentSize(content);
        manager->finish(container, *loader, child);
        view.setViewSize(window);
        // Set once more, so that the content size ends as the container's, whatever finish and
        // setViewSize did to it.
        view.setContentSize(content);
        return true;
    }
};

class CLinearLayoutLayerXmlLoader : public CTypeXmlLoader<LinearLayoutLayer> {
    void setData(LinearLayoutLayer& layer, const LayoutElement& element) override {
        if (const auto direction = element.integer("dir"))
            layer.setDirection(pane::ScrollDirection(*direction));
        if (const auto spacing = element.size("space")) layer.setSpacing(*spacing);
    }
    bool afterChildren(LinearLayoutLayer& layer, const LayoutElement& element) override {
        layer.Relayout();
        UIXMLMgr::setPosFromXml(layer, element); // again, because the size is known only now
        return true;
    }
};

class CMenuXmlLoader : public CTypeXmlLoader<CMenuFrame> {
    void setBackground(CMenuFrame&, const LayoutElement&) override {}
    bool afterChildren(CMenuFrame& menu, const LayoutElement& element) override {
        // alignChildH wins if both attributes are present.
        const bool inRow = !element.text("alignChildH").IsEmpty();
        const char* name = inRow ? "alignChildH" : "alignChildV";
        if (element.text(name).IsEmpty()) return true;
        const std::vector<float> n = element.numbers(name);
        // A wrong format or reference costs only the alignment: true is returned here and below,
        // so the menu itself stays.
        if (n.size() != 3) {
            PYX::Log("read alignChildV failed : error format");
            return true;
        }
        const int tag = int(n[2]);
        const Node* reference = tag == 0                 ? menu.parent()
                                : tag == menu.getUITag() ? &menu
                                                         : menu.childByTag(tag);
        if (!reference) {
            PYX::Log("read alignChildV failed : cannot find ref node which tag=[%d]", tag);
            return true;
        }
        // The three numbers are a fixed gap, a share of the reference's width and the tag of the
        // reference: "5,0.1,0" under a parent 200 wide gives 5 + 0.1 * 200 = 25.
        const float gap = n[0] + n[1] * reference->contentSize().width;
        if (inRow)
            menu.alignHorizontally(gap);
        else
            menu.alignVertically(gap);
        return true;
    }
};

class CSpriteXmlLoader : public CTypeXmlLoader<CommonSprite> {
    void setBackground(CommonSprite&, const LayoutElement&) override {}
    bool init(CommonSprite& sprite, const LayoutElement& element) override {
        const XString file = element.text("tfile");
        if (file.IsEmpty()) return false;
        // Taken from the supplier of tfile, so that a rectangle is not applied to a file from
        // elsewhere.
        const XString part = element.supplier("tfile").text("trect");
        if (!part.IsEmpty()) {
            pane::Rect rect;
            // An unreadable rectangle fails the sprite; there is no fallback to the whole picture.
            return UIXMLMgr::parseRectData(part, rect) && sprite.init(file, rect);
        }
        // If the animation's document or texture can't be loaded, the file is tried as a plain
        // picture below.
        if (!strcasecmp(_pyxFileGetExtA(file), "tpxml") && initAnimated(sprite, file, element))
            return true;
        return sprite.init(file);
    }
    static bool initAnimated(CommonSprite& sprite, const XString& file,
                             const LayoutElement& element) {
        XmlParse document;
        if (!LoadXmlFromFile(document, file, false, true)) return false;
        pane::Texture* texture = loadTpxmlTexture(file, document);
        if (!texture || !sprite.init(texture)) return false;
        TpxmlAnimate* animation = TpxmlAnimate::create(document, texture);
        // The texture is already set, so without an animation the sprite remains as a still
        // picture.
        if (!animation) return true;
        if (element.text("manual").IsEmpty()) {
            sprite.runForever(animation);
        } else {
            sprite.run(animation);
            // Kept for the action "tpxml" in a script, which takes a copy of it.
            sprite.setPendingAnimation(animation);
        }
        return true;
    }
};

class CSprite9XmlLoader : public CTypeXmlLoader<CommonSprite9> {
    void setBackground(CommonSprite9&, const LayoutElement&) override {}
    bool init(CommonSprite9& picture, const LayoutElement& element) override {
        const LayoutElement from = element.supplier("bg9Img");
        const XString path = from.text("bg9Img");
        // An element without a picture is valid and stays empty.
        if (path.IsEmpty()) return true;
        picture.setShowCenter(from.integer("HideCenter", 0) == 0);
        return picture.init(path, from.rect("bg9Rect"), from.rect("bg9Inset"));
    }
};

/** Reads all attributes from the element itself, not from its template. */
class CProgressTimerXmlLoader : public ParentedXmlLoader<CProgressTimer> {
    bool init(CProgressTimer& bar, const LayoutElement& both) override {
        const LayoutElement element = both.alone();
        const XString file = element.text("filename");
        if (file.IsEmpty()) {
            PYX::Log("CProgressTimerXmlLoader::initFromXml failed: cannot find filename");
            return false;
        }
        bar.init(file, element.integer("ptype", 2), element.number("percent", 100));
        // The sprite tells whether the picture was loaded; setCommonData relies on it not being
        // null.
        if (bar.sprite()) return true;
        PYX::Log("CProgressTimerXmlLoader::initFromXml failed: sprite isnot exit, may be cause of "
                 "the wrong filename");
        return false;
    }
    void setCommonData(CProgressTimer& bar, const LayoutElement& element) override {
        // The common data can change the bar's size, and the sprite is scaled to match: going from
        // 100 by 20 to 200 by 20 gives 2 and 1. Without a change, or with a zero side before, the
        // scale stays, which also avoids a division by zero.
        const pane::Size before = bar.contentSize();
        UIXMLMgr::setCommonDataFromXml(bar, element.alone());
        const pane::Size after = bar.contentSize();
        if (after == before || !before.width || !before.height) return;
        bar.sprite()->setScaleX(after.width / before.width);
        bar.sprite()->setScaleY(after.height / before.height);
        bar.setSprite(bar.sprite());
    }
    void setBackground(CProgressTimer& bar, const LayoutElement& element) override {
        UIXMLMgr::createBgImage(bar, element.alone());
    }
};

class CLoadingTipsXmlLoader : public ParentedXmlLoader<CLoadingTips> {
    void setBackground(CLoadingTips&, const LayoutElement&) override {}
    bool init(CLoadingTips& tips, const LayoutElement& both) override {
        // As for the progress bar, the template is left out; missing attributes get defaults, such
        // as size 20 and offset 1.
        const LayoutElement element = both.alone();
        return tips.init(element.text("font", "font/default.ttf"), element.number("fontSize", 20),
                         element.text("tips", " "), element.number("offset", 1));
    }
};

} // namespace

// addContainer looks loaders up by these names, so renaming one breaks the layouts that give it as
// ctype.
void registerBasicLoaders(UIXMLMgr& manager) {
    addLoader<CNodeXmlLoader>(manager, "node");
    addLoader<CSpriteXmlLoader>(manager, "sprite");
    addLoader<CSprite9XmlLoader>(manager, "sprite9");
    addLoader<CMenuXmlLoader>(manager, "menu");
    addLoader<CSceneXmlLoader>(manager, "scene");
    addLoader<CLayerXmlLoader>(manager, "layer");
    addLoader<CClipLayerXmlLoader>(manager, "clip_layer");
    addLoader<CScrollLayerXmlLoader>(manager, "scrolllayer");
    addLoader<CLinearLayoutLayerXmlLoader>(manager, "linear_layout");
    addLoader<CProgressTimerXmlLoader>(manager, "progress");
    addLoader<CLoadingTipsXmlLoader>(manager, "loading_tips");
}

} // namespace Hollowmere
