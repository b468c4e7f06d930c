// Loading and ending the hero.

#include "Classes/att/attribute_content.h"
#include "Classes/att/item_rules.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/unit/hero_unit.h"
#include "framework/log.h"
#include "framework/translation.h"
#include "framework/xml_values.h"

#include <algorithm>

namespace Hollowmere {

namespace {

constexpr int kOfThePlayer = 1; // flag of the player's units

// The order sets the index in SoulSlotLv, and there must be a name for each of its groups.
constexpr const char* kSoulSlotFields[] = {"QiYuanLv", "ShenYuanLv", "LingYuanLv"};

} // namespace

// The hero is its own master, which needs a shared pointer that doesn't exist yet in the
// constructor. Create heroes through this function, since buddies and chats are given get_Master.
std::shared_ptr<QVHeroUnit> QVHeroUnit::make() {
    const auto hero = std::make_shared<QVHeroUnit>();
    hero->__set_Master(hero);
    return hero;
}

// The wallets exist from the start, so get_Wallet works before loading; PrepareLoad sets their
// sizes. The chats are initialized in FinishLoad.
QVHeroUnit::QVHeroUnit() : QVEquipableUnit(Unit_Hero) {
    for (int kind = Wallet_Worn; kind < Wallet_None; ++kind)
        set_Wallet(WalletClassify(kind), std::make_shared<QVWallet>(this, WalletClassify(kind)));
    for (int type = 0; type < kChatTypes; ++type)
        chats_[size_t(type)] = QVBaseChat::make(ChatType(type));
}

QVHeroUnit::~QVHeroUnit() = default;

bool QVHeroUnit::Load(const NetPacket_LoadHero& packet) {
    // The packet's sex field also carries a flag, which must be removed before the record is
    // looked up.
    const int sex = packet.sex & ~NetPacket_LoadHero::kNoCompanionPull;
    loading_ = true;
    // A repeated load keeps the attributes, skill and wallets and just takes over the new values.
    const bool isNew = !attribute_; // otherwise the server sends it again after a lost connection
    if (isNew && !PrepareLoad(ProfessionClassify(packet.profession), SexualityClassify(sex)))
        return false;
    pyx_singlebyte::XmlParse document;
    if (document.Parse(packet.document, uint32_t(packet.document.GetLength())))
        SerializeXml(document);
    // These fields are set after the document, so they win over values read from it. A document
    // that can't be parsed is skipped.
    setCurrency(Money_Paper, packet.paperMoney);
    setCurrency(Money_Ingots, packet.goldIngots);
    guid_ = packet.guid;
    attribute_->Name = packet.name;
    set_Level(packet.level);
    return true;
}

bool QVHeroUnit::PrepareLoad(ProfessionClassify profession, SexualityClassify sex) {
    HeroAttribute* const hero = theAtt.FindHero(profession, sex);
    if (!hero) {
        PYX::Log("%s", TR("新建角色失败，请检查英雄的职业/性别配置是否正确"));
        return false;
    }
    // hero_ shares the record of the table, while attribute_ is the hero's own copy, so that Load
    // can write the name into it. stats_ points into that copy and must be replaced together with
    // it.
    hero_ = REF<HeroAttribute>::share(hero);
    const REF<BattleAttribute> own(new BattleAttribute(*hero));
    attribute_ = own;
    stats_ = &own->BD;
    // A copy of the skill, because training changes it.
    const auto* skill = theAtt.Find<SkillAttribute>(hero->SkillId);
    // Without a record an empty skill is used, so skill_ is never null.
    skill_ = REF<SkillAttribute>(skill ? new SkillAttribute(*skill) : new SkillAttribute);
    set_Flags(get_Flags() | kOfThePlayer);

    const std::pair<WalletClassify, int> sizes[] = {
        {Wallet_Worn, kWornSlots},
        {Wallet_Backpack, hero->Backpack},
        {Wallet_BuyBack, 8},
        {Wallet_TreasureOffer, 8},
        {Wallet_Gems, 60},
        {Wallet_MagicEquipment, 50},
        {Wallet_GhostSouls, hero->GhostSoulPack},
    };
    get_Wallet(Wallet_Backpack)->SetDefaultBackpack(hero->Backpack);
    for (const auto& [kind, slots] : sizes) get_Wallet(kind)->ResizeSlot(unsigned(slots));
    return true;
}

void QVHeroUnit::SerializeXml(XmlNode& document) {
    readValues(document);
    for (size_t group = 0; group < SoulSlotLv.size(); ++group) {
        int32_t level = 0;
        SerializeXmlAttCvtEx(1, document, kSoulSlotFields[group], level);
        SoulSlotLv[group] = uint32_t(level);
    }
    SerializeXmlAttCvtEx(1, document, "ANToken", awardToken_);

    uint32_t bought = 0;
    SerializeXmlAttCvtEx(1, document, "backpackAdd", bought);
    QVWallet& backpack = *get_Wallet(Wallet_Backpack);
    // Removes the slots bought so far before adding the loaded number, so a repeated load doesn't
    // add them twice: 45 slots with 5 bought and a loaded 10 become 50.
    backpack.ResizeSlot(unsigned(backpack.get_SlotCount() - backpack.get_NumBackpackAdd()) +
                        std::min(bought, kMostBoughtSlots));
}

// The order matters: shortcuts need the subjects, finishSubjects needs the timer shortcut, and the
// flush needs finished subjects. The mask is cleared last, because adding subjects has set its
// bits.
bool QVHeroUnit::FinishLoad() {
    if (!attribute_) return false;
    fillVipLevel();
    addUnlockedSubjects();
    takeShortcuts();
    finishSubjects();
    FlushSubject();
    SubjectDirtyMask = 0;
    for (const auto& chat : chats_) chat->Initialize(get_Master());
    set_VipMark(get_SingleValue(SingleValue_VipLevel));
    loading_ = false;
    return true;
}

void QVHeroUnit::OnFinalDestroy() {
    QVEquipableUnit::OnFinalDestroy();
    // Listeners are dropped before subjects and buddies, so that they hear nothing of the
    // teardown.
    dropValueListeners();
    dropSubjects();
    dropBuddies();
    tips_.Clear();
    hero_ = nullptr;
}

} // namespace Hollowmere
