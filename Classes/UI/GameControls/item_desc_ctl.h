#pragma once

#include "Classes/UI/Controller/popup_layer.h"
#include "Classes/UI/GameControls/item_icon_ctl.h"

#include <array>
#include <initializer_list>

namespace Hollowmere {

class CMenuTTFLabel;
class CommonGrid;
class MagicEquipLevCtl;

/** The actions of the pop-up's buttons. */
enum ItemDescFuncClassify : int32_t {
    ItemDesc_None = 0,
    ItemDesc_Use = 1,
    ItemDesc_Sell = 2,
    ItemDesc_Equip = 3,
    ItemDesc_Dismount = 4,
    ItemDesc_Discard = 5,
    ItemDesc_Inlay = 6,
    ItemDesc_Compose = 7,
    ItemDesc_RemoveGem = 8,
    ItemDesc_ComposeAll = 9,
    ItemDesc_EquipMagic = 10,
    ItemDesc_UnequipMagic = 11,
    ItemDesc_RaiseMagicRank = 12,
    ItemDesc_RaiseMagicStar = 13,
    ItemDesc_EquipSoul = 14,
    ItemDesc_RaiseSoul = 15,
    ItemDesc_FeedSoul = 16,
    ItemDesc_Confirm = 17,
};

/** Describes an item beside the control that shows it, with up to four buttons.
 *
 *  Some buttons act on the hero's goods here; the others are callbacks of the dialog around the
 *  item icon that opened it. Between a question and its answer the goods may move: then nothing is
 *  sent. */
class ItemDescCtl : public PopupLayer {
public:
    static constexpr int kTag = 9250;
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    /** The kind of the item icon; controls of other classes do not change it. */
    void setOwnerClassify(ItemIconClassify classify) { m_eOwnerClassify = classify; }
    /** Returns false when one of the parameters or the parent is null. */
    bool setItem(ItemAttribute* kind, const std::shared_ptr<QVGoods>& goods, pane::Node* owner,
                 const std::vector<ItemDescFuncClassify>& functions);
    bool hearEvent(pane::Vec2 point, unsigned event) override;

protected:
    float leastRoom() const override { return 10; }
    const pane::Node& spared(const pane::Node& owner) const override;

private:
    enum Line {
        kName = 1,
        kLevel,
        kMainValue,
        kNeededLevel,
        kProfessions,
        kText,
        kPrice,
        kEffect,
        kExperience
    };

    void setBtnFunc(const std::vector<ItemDescFuncClassify>& functions);
    void updateContent(const pane::Node& owner);
    void showPicture();
    void placeBesidePicture(std::initializer_list<Line> lines);
    /** Places a note at the height of a line. */
    void placeBeside(Line line, pane::Node* note);
    void showLine(Line line, const char* text);
    void showGrowth();
    std::shared_ptr<QVEquipableUnit> wearerBeside(const pane::Node& owner) const;
    void showMainValue(const QVEquipableUnit* wearer);
    void showOtherValues(const QVGoods& goods, int main);
    void showComparison(const QVEquipableUnit* wearer);
    void nameWearer(uint32_t forged);
    void showSoulOfBuddy(const pane::Node& owner);
    float showGems();
    void showRequirements(const QVEquipableUnit* wearer);
    void showEffectAndPrice();
    void showPrice();
    void onWalletChanged(QVWallet* wallet, WalletEvent event, int slot, ValueChangedEvent);
    float showIngredients();

    void btnCallback(pane::Object* button);
    /** Returns true when the pop-up can be closed. */
    bool act(ItemDescFuncClassify function);
    bool use(QVEquipableUnit& unit);
    bool sell();
    bool send(uint8_t operation);
    void askToDiscard();
    /** Sends the operation, which gives the goods away, after a question. */
    void askToPart(const char* text, uint8_t operation);
    void askToComposeAll(const QVEquipableUnit& unit, ItemIconCtl* icon);

    std::vector<ItemDescFuncClassify> m_vFuncs;
    ItemIconClassify m_eOwnerClassify = ItemIcon_None;
    REF<ItemAttribute> m_pItemAtt;
    std::shared_ptr<QVGoods> m_pGoods;
    PYX::Subscription ofWallet_;
    bool asking_ = false;                        // a press on the question must not close it
    std::array<pane::Weak<CTTFLabel>, 9> lines_; // sorted by tag, from 1 on
    pane::Weak<ItemIconCtl> picture_;
    pane::Weak<CTTFLabel> soulOfBuddy_, comparison_, others_, pieces_;
    std::array<pane::Weak<CMenuTTFLabel>, 4> buttons_;
    std::array<pane::Vec2, 4> buttonPlaces_; // positions in the layout
    std::array<pane::Rgb, 4> letters_;       // colours in the layout
    pane::Weak<CommonGrid> gems_, ingredients_;
    pane::Weak<MagicEquipLevCtl> magicLevel_;
};

} // namespace Hollowmere
