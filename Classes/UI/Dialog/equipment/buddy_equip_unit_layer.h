#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/GameControls/Forward.h"
#include "Classes/att/battle_data.h"
#include "Classes/map/Forward.h"
#include "Classes/unit/equipable_unit.h"
#include "Classes/unit/hero_values.h"
#include "framework/delegate.h"
#include "framework/reference.h"

#include <array>

namespace Hollowmere {

class CMenuTTFLabel;
class CProgressTimer;
class CTTFLabel;
class CommonPageScroll;
class CommonSprite;

/** A page of the equipment dialogs: the equipment and statistics of one unit.
 *
 *  This is the hero, one of its buddies, or a unit of another player, which can only be looked
 *  at. */
class BuddyEquipUnitLayer : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    BuddyEquipUnitLayer();
    ~BuddyEquipUnitLayer() override;
    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;

    /** Adds a page for the unit at that index. Null when it can't be created. */
    static BuddyEquipUnitLayer* addTo(CommonPageScroll& pages, unsigned place,
                                      pane::Node* popupParent);

    void BindUnit(const std::shared_ptr<QVEquipableUnit>& unit);
    const std::shared_ptr<QVEquipableUnit>& get_Unit() const { return unit_; }
    void set_InFormation(bool inFormation);
    /** With `bagShown` the button opens the statistics, otherwise the backpack. */
    void setLinkBtnState(bool bagShown);
    void setItemDescParent(pane::Node* parent);

    void updateDatas();
    /** -1 updates all slots. */
    void updateEquipUnits(int slot);
    void updateGuildName(const char* name);

private:
    void btnLink2AttCallback(pane::Object*);
    void btnLink2BagCallback(pane::Object*);
    void btLink2SkillCallback(pane::Object*);
    void btnTellSkillCallback(pane::Object*);
    void btnFireBuddyCallback(pane::Object*);

    void OnWalletChanged(QVWallet* wallet, WalletEvent event, int slot, ValueChangedEvent);
    void OnSingleValueChanged(SingleValueClassify kind, int value, int change, ValueChangedEvent);
    void showStronger(float);
    void notifyStatistics();
    void showName();
    void markWeaponSlot(int profession);
    void showExperience();
    void showStatistics();
    void showPower(int power);
    void tellGains(const BattleData& now);
    void showFigure();
    void showAura();
    void showSkillsOpen();
    void showButtons();
    void showNameFrame();

    std::shared_ptr<QVEquipableUnit> unit_;
    REF<ActionShape> figure_;
    PYX::Subscription worn_, values_;
    int shownPower_ = 0; // 0: the unit is new
    BattleData shownValues_;

    std::array<pane::Weak<ItemIconCtl>, 6> icons_; // for the worn slots from 1 on
    pane::Weak<CTTFLabel> name_, profession_, guild_, level_, power_, life_, skill_, percent_,
        gains_;
    std::array<pane::Weak<CTTFLabel>, 3> attributes_;
    pane::Weak<CProgressTimer> experience_;
    pane::Weak<CommonSprite> professionIcon_, aura_;
    pane::Weak<CommonLayer> figurePlace_;
    pane::Weak<pane::Node> inFormation_, nameSize_, nameFrame_, brief_, onlySkill_, howToGrow_;
    pane::Weak<CMenuTTFLabel> toStatistics_, toBag_, toSkills_, fire_;
    pane::Weak<pane::Node> skillMark_;
};

} // namespace Hollowmere
