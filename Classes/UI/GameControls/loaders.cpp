/*
 * Connects the game's own controls to the XML layouts: each loader turns the attributes of one
 * layout element into calls on a control, and registerGameLoaders enters them under the names used
 * for lookup. Loaders differ only in the steps they override. Attributes that need no children are
 * handled in init and setData, while whatever looks for child nodes waits for afterChildren.
 * Controls without attributes of their own use the plain template. The unit column instead hands
 * most of its work to the loader of the normal list.
 */
#include "Classes/UI/Controller/loaders.h"

#include "Classes/UI/Controller/xml_loader.h"
#include "Classes/UI/GameControls/boss_chart_label.h"
#include "Classes/UI/GameControls/buddy_icon_ctl.h"
#include "Classes/UI/GameControls/changed_money.h"
#include "Classes/UI/GameControls/farm_rows.h"
#include "Classes/UI/GameControls/guide_light.h"
#include "Classes/UI/GameControls/guild_rows.h"
#include "Classes/UI/GameControls/icon_value_ctl.h"
#include "Classes/UI/GameControls/item_icon_ctl.h"
#include "Classes/UI/GameControls/item_icon_ctl_for_sell.h"
#include "Classes/UI/GameControls/kitchen_rob_unit_ctl.h"
#include "Classes/UI/GameControls/label_sprite_ctl.h"
#include "Classes/UI/GameControls/magic_equip_lev_ctl.h"
#include "Classes/UI/GameControls/main_func_btn.h"
#include "Classes/UI/GameControls/mine_rows.h"
#include "Classes/UI/GameControls/mission_rows.h"
#include "Classes/UI/GameControls/server_list_unit.h"
#include "Classes/UI/GameControls/statistic_ctls.h"
#include "Classes/UI/GameControls/text_value_ctl.h"
#include "Classes/UI/GameControls/time_count_ctl.h"
#include "Classes/UI/GameControls/unit_column.h"
#include "framework/log.h"

namespace Hollowmere {

namespace {

// These controls draw their background above that of layers, and find it by its tag.
constexpr int kGroundZ = -1, kGroundTag = 2;

// Overrides the background step alone, so that icons and text values share it and each derived
// loader still supplies its own init.
template <class Icon>
class IconXmlLoader : public CTypeXmlLoader<Icon> {
    void setBackground(Icon& icon, const LayoutElement& element) override {
        UIXMLMgr::createBgImage(icon, element, kGroundZ, kGroundTag);
    }
};

class CItemIconCtlXmlLoader : public IconXmlLoader<ItemIconCtl> {
    bool init(ItemIconCtl& icon, const LayoutElement& element) override {
        // The test asks whether the attribute is present, not for its value, so an icon_type of 0
        // is accepted. Without the attribute init reports failure, as the icon can't be set up
        // without its kind.
        if (const auto kind = element.integer("icon_type"))
            return icon.initWithIconClassify(ItemIconClassify(*kind));
        PYX::Log("CItemIconCtlXmlLoader::initFromXml faild: cannot find attribute of icon_type "
                 "from t=[%d]",
                 icon.getUITag());
        return false;
    }
};

class CBuddyIconCtlXmlLoader : public IconXmlLoader<BuddyIconCtl> {
    bool init(BuddyIconCtl& icon, const LayoutElement& element) override {
        if (const auto kind = element.integer("icon_type"))
            return icon.initWithIconClassify(BuddyIconClassify(*kind));
        PYX::Log("CBuddyIconCtlXmlLoader::initFromXml faild: cannot find attribute of icon_type "
                 "from t=[%d]",
                 icon.getUITag());
        return false;
    }
    void setData(BuddyIconCtl& icon, const LayoutElement& element) override {
        // A missing attribute leaves the icon's own setting alone. A given 0 hides the name or
        // level, and other numbers show it.
        if (const auto shown = element.integer("show_name")) icon.setShowName(*shown != 0);
        if (const auto shown = element.integer("show_lev")) icon.setShowLev(*shown != 0);
    }
};

class CTextValueCtlXmlLoader : public IconXmlLoader<TextValueCtl> {
    bool init(TextValueCtl& label, const LayoutElement& element) override {
        return initLabel(label, element);
    }
    void setData(TextValueCtl& label, const LayoutElement& element) override {
        // Without a width in the layout, the label is as wide as its text.
        if (!element.text("csize").IsEmpty()) label.setDimensions(label.contentSize());
    }
};

class CLabelSpriteXmlLoader : public CTypeXmlLoader<CLabelSpriteCtl> {
    // Picture and text have to wait for the children, because setImg and setString look for the
    // sprite and the label by tag. An empty attribute leaves the child as its own layout element
    // made it.
    bool afterChildren(CLabelSpriteCtl& control, const LayoutElement& element) override {
        const auto picture = element.text("tfile");
        if (!picture.IsEmpty()) control.setImg(picture);
        if (!element.text("str").IsEmpty()) control.setString(element.shown("str"));
        return true;
    }
};

class CTimeCountXmlLoader : public CTypeXmlLoader<TimeCountCtl> {
    bool afterChildren(TimeCountCtl& control, const LayoutElement&) override {
        control.onAfterChildPrepared();
        return true;
    }
};

class CMagicEquipLevXmlLoader : public CTypeXmlLoader<MagicEquipLevCtl> {
    // The control copies its row of stars from two child sprites, so this can't happen before the
    // children are loaded.
    bool afterChildren(MagicEquipLevCtl& control, const LayoutElement&) override {
        control.onAfterChildPrepared();
        return true;
    }
};

class CValueIconXmlLoader : public CTypeXmlLoader<IconValueCtl> {
    bool afterChildren(IconValueCtl& control, const LayoutElement& element) override {
        control.onAfterChildPrepared();
        // The kind comes with a start amount of 0. Owned money is applied after it, so with both
        // attributes the currency has the last word.
        if (const auto kind = element.integer("classify"))
            control.initData(ValueIconShow(*kind), 0);
        if (const auto currency = element.integer("owned"))
            showOwnedMoney(control, MoneyClassify(*currency));
        // Unlike the two attributes above, this one is applied even when it is missing: the name
        // is then switched off, whatever the control's default.
        control.setShowName(element.integer("ShowName", 0) != 0);
        return true;
    }
};

class CBDValueXmlLoader : public CTypeXmlLoader<BDValueCtl> {
    bool afterChildren(BDValueCtl& control, const LayoutElement& element) override {
        control.onAfterChildPrepared();
        // Missing attributes skip their setter here, so the control keeps its defaults. A kind
        // starts with the value 0, to be replaced by whoever fills the control.
        if (const auto unified = element.integer("unify_atk"))
            control.setUnifiedAttack(*unified != 0);
        if (const auto kind = element.integer("classify"))
            control.setData(BattleDataClassify(*kind), 0, false);
        if (const auto mark = element.integer("mark")) control.setSigned(*mark != 0);
        return true;
    }
};

class CSellItemCtlXmlLoader : public CTypeXmlLoader<ItemIconCtlForSell> {
    bool init(ItemIconCtlForSell& row, const LayoutElement&) override { return row.init(); }
};

// A template because the mission list and the mission tracker have different row types but take
// the same three color attributes.
template <class Row>
class MissionRowXmlLoader : public CTypeXmlLoader<Row> {
    void setData(Row& row, const LayoutElement& element) override {
        // Each color falls back by itself: a layout with only color3_complete changes that one and
        // keeps the usual colors for missions underway and too early.
        const MissionColors usual;
        row.setColors({element.color("color3_normal").value_or(usual.underway),
                       element.color("color3_complete").value_or(usual.complete),
                       element.color("color3_invalid").value_or(usual.tooEarly)});
    }
};

class CMissionTrackListUnitXmlLoader : public MissionRowXmlLoader<MissionTrackListUnit> {
    // Adds the hook after the children, while the colors still come from the base loader's
    // setData.
    bool afterChildren(MissionTrackListUnit& row, const LayoutElement&) override {
        row.onAfterChildPrepared();
        return true;
    }
};

class CMainFuncBtnLoader : public ParentedXmlLoader<MainFuncBtn> {
    // Left empty, so no background is made; the button's pictures come from initImages.
    void setBackground(MainFuncBtn&, const LayoutElement&) override {}
    bool init(MainFuncBtn& button, const LayoutElement& element) override {
        return initImages(button, element);
    }
    void setData(MainFuncBtn& button, const LayoutElement& element) override {
        bindCallback(button, element);
        // Without this attribute the button stays at function 0, which still counts as a row of
        // the table of functions.
        if (const auto function = element.integer("classify"))
            button.setFuncClassify(unsigned(*function));
    }
};

class CGuideLightXmlLoader : public CTypeXmlLoader<GuideLight> {
    void setData(GuideLight& light, const LayoutElement& element) override {
        // The attribute is a list of numbers, read as floats and converted to the element type of
        // the subjects one by one.
        const std::vector<float> tags = element.numbers("of");
        light.setSubjects({tags.begin(), tags.end()});
        // Both switches are on unless the layout gives 0.
        light.setCanBeTried(element.integer("tried", 1) != 0);
        light.setMovesWords(element.integer("moves", 1) != 0);
        // The value has to lie between 0 and 255, since the cast keeps only the low eight bits:
        // 256 would become 0. Without the attribute it is 165.
        light.setDarkness(uint8_t(element.integer("dark", 165)));
    }
};

/** A normal list with one additional attribute. */
class CUnitColumnXmlLoader : public CXmlLoader {
    // Creates the derived type here, since the list's loader wouldn't make a UnitColumn. The cast
    // in setDataFromXml relies on that.
    pane::Node* loadNodeFromXml(pane::Node* parent, const LayoutElement& element) override {
        return createTypeNodeByXmlLoader<UnitColumn>(parent, this, element);
    }
    bool initFromXml(pane::Node* node, const LayoutElement& element) override {
        return list().initFromXml(node, element);
    }
    bool setDataFromXml(pane::Node* node, const LayoutElement& element) override {
        // Set before the list's loader reads its own attributes; without the attribute the hero is
        // included.
        static_cast<UnitColumn*>(node)->setWithHero(element.integer("with_hero", 1) != 0);
        return list().setDataFromXml(node, element);
    }
    bool onAfterChildPrepared(pane::Node* node, const LayoutElement& element) override {
        return list().onAfterChildPrepared(node, element);
    }
    // Looked up anew for each step. A loader named page_scroll has to be registered before the
    // first unit column is loaded, because the result is dereferenced at once.
    static CXmlLoader& list() { return *UIXMLMgr::sharedUIXMLMgr()->getXmlLoader("page_scroll"); }
};

} // namespace

// The strings are what the manager looks loaders up by, so they must match the layouts exactly,
// whatever the classes are called. A new control needs an entry here before a layout can use it.
void registerGameLoaders(UIXMLMgr& manager) {
    addLoader<CItemIconCtlXmlLoader>(manager, "item_icon");
    addLoader<CBuddyIconCtlXmlLoader>(manager, "buddy_icon");
    addLoader<CUnitColumnXmlLoader>(manager, "unit_column");
    addLoader<CTextValueCtlXmlLoader>(manager, "text_value_ctl");
    addLoader<CLabelSpriteXmlLoader>(manager, "lb_sprite");
    addLoader<CMainFuncBtnLoader>(manager, "main_func_btn");
    addLoader<CTimeCountXmlLoader>(manager, "time_count_ctl");
    addLoader<CMagicEquipLevXmlLoader>(manager, "magicequip_lev_ctl");
    addLoader<CValueIconXmlLoader>(manager, "value_icon_ctl");
    addLoader<CBDValueXmlLoader>(manager, "bd_value_ctl");
    addLoader<CTypeXmlLoader<AttrSumCtrl>>(manager, "attr_sum_ctl");
    addLoader<CTypeXmlLoader<AttrRateCtrl>>(manager, "attr_rate_ctl");
    addLoader<CSellItemCtlXmlLoader>(manager, "item_sell_ctl");
    addLoader<MissionRowXmlLoader<MissionListUnit>>(manager, "mission_list_ctl");
    addLoader<CMissionTrackListUnitXmlLoader>(manager, "mission_track_ctl");
    addLoader<CTypeXmlLoader<KitchenRobUnitCtl>>(manager, "kitchen_rob_ctl");
    // The name differs from that of the class, so a search for the class name won't find the
    // layouts that use it.
    addLoader<CTypeXmlLoader<SkySoulPointUnit>>(manager, "earthsoul_unit_ctl");
    addLoader<CTypeXmlLoader<CFarmlandUnitCtl>>(manager, "farmland_unit");
    addLoader<CTypeXmlLoader<CFarmHuntCtl>>(manager, "hunt_unit_ctl");
    addLoader<CTypeXmlLoader<CFarmPlantRiceCtl>>(manager, "plant_rice_unit_ctl");
    addLoader<CTypeXmlLoader<CFarmPlantVegtableCtl>>(manager, "plant_vegtable_unit_ctl");
    addLoader<CTypeXmlLoader<globalBossChartLable>>(manager, "boss_chart_ctl");
    addLoader<CTypeXmlLoader<ServerListUnitCtl>>(manager, "server_select_unit_ctl");
    addLoader<CTypeXmlLoader<CCeremonyIconCtl>>(manager, "ceremony_icon_unit");
    addLoader<CGuideLightXmlLoader>(manager, "guide_light");
}

} // namespace Hollowmere
