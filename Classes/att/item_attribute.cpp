/*
 * Reads and writes item records and derives what the XML doesn't hold directly. A load first fills
 * the plain fields and the statistics, then expands the ghost soul mask and creates the effector
 * from its class id. The main statistic is found on the first request and cached until the record
 * is serialized again.
 */
#include "Classes/att/item_attribute.h"

#include "Classes/att/xml_fields.h"
#include "framework/bits.h"

#include <algorithm>

namespace Hollowmere {

namespace {

constexpr int kGhostSoulKinds = 10;

} // namespace

REF<ItemAttribute> ItemAttribute::Placeholder() {
    // Built once, on the first call, and shared by all callers, so a change to it would show
    // everywhere. The mask 0x1F sets bits 0 to 4.
    static const REF<ItemAttribute> placeholder = [] {
        REF<ItemAttribute> item(new ItemAttribute);
        item->Level = item->RequireLevel = 1;
        item->RequireProf = 0x1F;
        item->Wallet = Wallet_Backpack;
        item->DeleteOnZeroStack = true;
        item->MaxStackDurable = 1;
        return item;
    }();
    return placeholder;
}

int ItemAttribute::SerializeXml(pyx_singlebyte::XmlNode& node, int load) {
    XmlFields fields(node, load);
    fields.Identity(*this);
    fields("Level", Level);
    fields("RequireLevel", RequireLevel);
    fields.Decimal("RequireProf", RequireProf);
    fields("Slot", Slot);
    fields.Decimal("Classify", Classify);
    fields.Decimal("Quality", Quality);
    fields.Decimal("GemClassify", GemClassify);
    fields("Wallet", Wallet);
    fields("GhostSoulRand", GhostSoulRand);
    fields("AddBuddy", AddBuddy);
    fields("ValidSecs", ValidSecs);
    fields("ExpireSecs", ExpireSecs);
    fields("Desc", Desc);
    fields("Treasure", Treasure);
    fields("IconPath", IconPath);
    fields("SellPrice", SellPrice);
    fields("BuyPrice", BuyPrice);
    fields("StackEnable", StackEnable);
    fields("DecCountAfterUse", DecCountAfterUse);
    fields("DeleteOnZeroStack", DeleteOnZeroStack);
    fields("DisableSale", DisableSale);
    fields("DisableAbandon", DisableAbandon);
    fields("InlaySlotCount", InlaySlotCount);
    fields("ForgeLev", ForgeLev);
    fields("MaxStackDurable", MaxStackDurable);
    fields("Unique", Unique);
    fields("ActFile", ActFile);
    fields("GuidForge", GuidForge);
    fields("RefPopulace", RefPopulace);
    fields.Child("BD", [this, load](pyx_singlebyte::XmlNode& data) {
        BD.SerializeRoleXml(data, load);
        BD.SerializeHeroXml(data, load);
    });
    Wallet = WalletOfConfigured(Wallet);
    // BD may just have changed, so the cached index must be computed anew.
    firstValue_ = -1;
    if (!load) return 1;

    MaxStackDurable = std::max(MaxStackDurable, 1);
    // Cleared first, or a second load would append the kinds again. A mask of 5 gives kinds 0 and
    // 2.
    GhostSoulKinds.clear();
    for (int kind = 0; kind < kGhostSoulKinds; ++kind)
        if (PYX::HasBit(GhostSoulRand, kind)) GhostSoulKinds.push_back(kind);
    fields.Child("Effector", [this, load](pyx_singlebyte::XmlNode& child) {
        uint64_t classId = 0;
        // The id must be read before the other fields, because it decides which class will read
        // them. With an unknown id Effector stays null and the item can't be used.
        SerializeXmlAttUInt64(load, child, "ID", classId);
        Effector = ItemEffector::CreateEffector(classId);
        if (!Effector) return;
        Effector->ClassID = classId;
        Effector->SerializeXml(child, load);
    });
    return 1;
}

int32_t ItemAttribute::getValidValueIndex() const {
    if (firstValue_ < 0) {
        // The search uses a local variable and stores only the result, so another thread never
        // sees a half-finished index. If all statistics are zero, kind stops at BattleData_End and
        // the remainder turns it into 0.
        int32_t kind = BattleData_MaxLife;
        while (kind < BattleData_End && !BD.Get(kind)) ++kind;
        firstValue_ = kind % BattleData_End;
    }
    return firstValue_;
}

} // namespace Hollowmere
