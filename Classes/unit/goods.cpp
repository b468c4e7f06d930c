#include "Classes/unit/goods.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/xml_fields.h"
#include "Classes/netpkt/hero_records.h"
#include "framework/path.h"

#include <algorithm>

namespace Hollowmere {

namespace {

constexpr int kGhostSoulItems = 10; // their Classify
constexpr uint32_t kHighestSoul = 10;

/** Physical damage comes with as much magic damage. */
void addStatistic(BattleData& data, int kind, BattleData::Pair more) {
    data.Add(kind, more);
    if (kind == BattleData_PhysicDamage) data.Add(BattleData_MagicDamage, more);
}

int forgeBonus(EquipSlotClassify slot, uint32_t step) {
    if (slot <= EquipSlot_LastOrdinary) {
        const ItemForgeAttribute* row = theAtt.GetItemForgeData(slot, step);
        return row ? row->Bonus : 0;
    }
    const MagicEquipForgeAttribute* row = theAtt.GetMagicEquipForgeData(slot, step);
    return row ? row->Bonus : 0;
}

bool isGhostSoul(const ItemAttribute& item) {
    return item.Slot == EquipSlot_GhostSoul && item.Quality > 0;
}

} // namespace

BattleDataClassify GhostSoulKindStat(uint32_t kind) {
    constexpr BattleDataClassify kStats[] = {
        BattleData_MaxLife,      BattleData_PhysicDamage, BattleData_PhysicDefence,
        BattleData_MagicDamage,  BattleData_MagicDefence, BattleData_Speed,
        BattleData_AtkFirst,     BattleData_Strenth,      BattleData_Dexterity,
        BattleData_Intelligence,
    };
    return kind < std::size(kStats) ? kStats[kind] : BattleData_None;
}

ItemKey::ItemKey(uint32_t id) : record_(theAtt.Find<ItemAttribute>(id)) {}
ItemKey::ItemKey(const _GUID& guid) : record_(theAtt.Find<ItemAttribute>(guid)) {}

QVGoods::QVGoods(const REF<ItemAttribute>& item)
    : Attribute(item), StackDurable(item->StackEnable ? 1 : item->MaxStackDurable),
      Gems(item->InlaySlotCount ? 1 : 0) {
    if (item->Slot > EquipSlot_LastOrdinary && item->ForgeLev) set_ForgeLev(item->ForgeLev);
}

std::shared_ptr<QVGoods> QVGoods::make() {
    auto goods = make(ItemAttribute::Placeholder());
    goods->StackDurable = 0;
    return goods;
}

std::shared_ptr<QVGoods> QVGoods::make(const ItemKey& item) {
    if (!item) return {};
    return std::shared_ptr<QVGoods>(new QVGoods(REF<ItemAttribute>::share(item.get())));
}

std::shared_ptr<QVGoods> QVGoods::make(const GoodsNetDefine& define) {
    auto goods = make(define.itemId);
    if (!goods) return {};
    goods->PacketSlot = define.slot;
    goods->StackDurable = int32_t(define.stack);
    goods->set_Xml(define.xml);
    return goods;
}

std::vector<std::shared_ptr<QVGoods>> QVGoods::make(const ItemCounts& items) {
    std::vector<std::shared_ptr<QVGoods>> all;
    for (const auto& [guid, count] : items) {
        const ItemKey item(guid);
        if (!item) continue;
        for (int left = count; left > 0;) {
            const auto& goods = all.emplace_back(make(item));
            if (item->StackEnable) goods->StackDurable = std::min(left, goods->get_MaxStack());
            left -= goods->get_Stack();
        }
    }
    return all;
}

bool QVGoods::isEquipAvailable(const std::shared_ptr<QVGoods>& goods) {
    return goods && ItemAttribute::isEquipment(goods->Attribute.get());
}

bool QVGoods::isUseAvailable(const std::shared_ptr<QVGoods>& goods) {
    return goods && ItemAttribute::isUsableItem(goods->Attribute.get());
}

bool QVGoods::isSellAvailable(const std::shared_ptr<QVGoods>& goods) {
    return goods && !goods->Attribute->DisableSale;
}

int QVGoods::get_MaxStack(const ItemAttribute& item) {
    return item.StackEnable ? std::max(item.MaxStackDurable, 1) : 1;
}

void QVGoods::set_ForgeLev(uint32_t level) {
    ForgeLev = level;
    if (level == 0) return;
    ForgeBD = {};
    const int kind = Attribute->getValidValueIndex();
    const int bonus = forgeBonus(Attribute->Slot, level - 1);
    const bool flat = Attribute->BD.Get(kind).value != 0;
    addStatistic(ForgeBD, kind, flat ? BattleData::Pair{bonus, 0} : BattleData::Pair{0, bonus});
}

void QVGoods::updateInlayGemBD() {
    InlayGemBD = {};
    for (const auto& gem : Gems) {
        if (!gem) continue;
        const int kind = gem->getValidValueIndex();
        addStatistic(InlayGemBD, kind, gem->BD.Get(kind));
    }
}

void QVGoods::set_GhostSoulLv(uint32_t level) {
    GhostSoulLv = level;
    if (!isGhostSoul(*Attribute)) return;
    const auto* row = RowOrLast(theAtt.GhostSoulForges, int(GhostSoulAttType));
    if (!row) return;
    const int64_t column = int64_t(Attribute->Quality - 1) * kHighestSoul + level - 1;
    if (column < 0 || column >= int64_t(row->values.size())) return;
    GhostSoulBD = {};
    GhostSoulBD.Add(GhostSoulKindStat(GhostSoulAttType), {row->values[column], 0});
}

void QVGoods::add_GhostExp(uint32_t experience) {
    if (!isGhostSoul(*Attribute)) return;
    const auto* needed = RowOrLast(theAtt.GhostSoulExps, Attribute->Quality);
    if (!needed || GhostSoulLv >= kHighestSoul) return;
    GhostExp += experience;
    while (GhostSoulLv < kHighestSoul && uint32_t(needed->values[GhostSoulLv]) <= GhostExp) {
        const uint32_t reached = needed->values[GhostSoulLv];
        set_GhostSoulLv(GhostSoulLv + 1);
        if (GhostSoulLv == kHighestSoul) GhostExp = reached;
    }
}

BattleData::Pair QVGoods::getValue() const {
    const int kind = Attribute->getValidValueIndex();
    BattleData::Pair value = Attribute->BD.Get(kind);
    value.value += ForgeBD.Get(kind).value;
    value.bonus += ForgeBD.Get(kind).bonus;
    return value;
}

void QVGoods::set_Xml(const XString& text) {
    xml_ = text;
    pyx_singlebyte::XmlParse document;
    if (!text.IsEmpty() && document.Parse(text, uint32_t(text.GetLength()))) readXml(document);
}

void QVGoods::readXml(XmlNode& root) {
    XmlFields fields(root, 1);
    fields("Money", Money);
    if (Money) {
        fields("MoneyT", MoneyT);
        fields("MoneyO", MoneyO);
        fields("InBuy", InBuy);
    }
    uint32_t forged = 0;
    fields("Forge", forged);
    if (forged) set_ForgeLev(forged);
    if (const XString* gems = root.FindAttrib("Gems")) readGems(*gems);

    GhostSoulAttType = GhostSoulLv = GhostExp = 0;
    if (Attribute->Classify != kGhostSoulItems) return;
    fields("GhostSoulAttType", GhostSoulAttType);
    fields("GhostSoulLv", GhostSoulLv);
    fields("GhostExp", GhostExp);
    set_GhostSoulLv(std::max(GhostSoulLv, 1u));
}

void QVGoods::readGems(const XString& gems) {
    std::vector<XString> holes;
    _pyxSplitStringA(gems, ';', holes, false);
    holes.resize(std::min(holes.size(), size_t(Attribute->InlaySlotCount)));
    Gems.clear();
    for (const XString& gem : holes)
        Gems.push_back(REF<ItemAttribute>::share(ItemKey(_String2Guid(gem)).get()));
    updateInlayGemBD();
}

} // namespace Hollowmere
