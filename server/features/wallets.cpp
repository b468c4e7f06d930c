/*
 * Keeps the goods of heroes in wallets made of slots and reports changes to the client. The
 * wallets of a hero live in one state, which of() sizes on first use, so code that needs the slots
 * goes through of() or find(). Gains and losses of plain items run from give() or take() into
 * exchange(), which lets tryExchange() work on copies and then writes the slots that differ
 * through put(). Whole wallets travel in pages built by sendGoods(), either when the client asks,
 * in next(), or unasked, in sendPages().
 */
#include "server/features/wallets.h"

#include "Classes/att/role_attributes.h"
#include "Classes/netpkt/hero_records.h"
#include "server/features/companions.h"

using namespace Hollowmere;
using namespace std::string_literals;

namespace peers {

namespace {

constexpr size_t kGoodsInPage = 16;
constexpr size_t kOfferSlots = 8, kGemSlots = 60, kMagicSlots = 50;

/** The refusal, which names the bag of the item. */
std::string noRoomFor(const ItemAttribute& item) {
    // Other wallets get no prefix: a gem yields "宝石背包空间不足", a backpack item just "背包空间不足".
    const char* kind = item.Wallet == Wallet_Gems             ? "宝石"
                       : item.Wallet == Wallet_MagicEquipment ? "鬼器"
                       : item.Wallet == Wallet_GhostSouls     ? "魂魄"
                                                              : "";
    return std::string(kind) + "背包空间不足";
}

} // namespace

// The node names carry the index of the wallet, so the order of WalletClassify is part of the
// saved format. A node missing on loading leaves its wallet as it was.
void Wallets::State::SerializeXml(XmlNode& node, int load) {
    for (size_t i = 0; i < wallets.size(); ++i) {
        const std::string name = "wallet" + std::to_string(i);
        XmlNode* part = load ? node.FindFirstNode(name.c_str()) : node.AddNode(name.c_str());
        if (part) wallets[i].SerializeXml(*part, load);
    }
}

Wallets::Wallets(World& theWorld) : Feature(theWorld) {
    answer(Request::Wallets, &Wallets::next);
    // The qualifier is needed because Wallets::order hides the method of the base class that
    // registers commands.
    Feature::order("goods", &Wallets::order);
}

Wallet& Wallets::of(const Hero& hero, WalletClassify wallet) {
    auto& wallets = of_[hero].wallets;
    // Worn slots have a fixed number, so an empty list means that this hero's wallets were not
    // sized yet.
    if (wallets[Wallet_Worn].slots.empty()) {
        const HeroAttribute* record = findTemplate(hero.profession, hero.sex);
        // Indexed by WalletClassify: the order must match the enumerators, with one entry for
        // each. Without a record the backpack and the ghost souls get a size of 0.
        const size_t sizes[] = {kWornSlots,
                                size_t(record ? record->Backpack : 0),
                                kOfferSlots,
                                kOfferSlots,
                                kGemSlots,
                                kMagicSlots,
                                size_t(record ? record->GhostSoulPack : 0)};
        for (size_t i = 0; i < wallets.size(); ++i) wallets[i].slots.resize(sizes[i]);
    }
    return wallets[wallet];
}

// Returns null for an unknown wallet or companion. The range is checked before the cast because
// next() passes numbers straight from a client's packet.
Wallet* Wallets::find(const Hero& hero, size_t unit, int wallet) {
    if (unit == 0)
        return wallet >= 0 && wallet < Wallet_None ? &of(hero, WalletClassify(wallet)) : nullptr;
    Companion* companion = world.get<Companions>().find(hero, unit);
    return companion && wallet == Wallet_Worn ? &companion->worn : nullptr;
}

BattleData Wallets::statistics(const Hero& hero, size_t unit) {
    const Companion* companion = world.get<Companions>().find(hero, unit);
    const BattleAttribute* record =
        unit == 0   ? static_cast<const BattleAttribute*>(findTemplate(hero.profession, hero.sex))
        : companion ? companion->record()
                    : nullptr;
    if (!record) return {};
    const int32_t level = companion ? companion->level : hero.level();
    // The pointer can't be null here: a record was found only for the hero itself or for an
    // existing companion, and both have worn goods.
    BattleData added = WornStatistics(find(hero, unit, Wallet_Worn)->states(), *record);
    // Features add their bonuses to the same sum as the worn goods, so this must come before the
    // final calculation.
    for (const auto& [name, feature] : world.features()) feature->strengthen(hero, unit, added);
    return FighterStatistics(*record, level, added);
}

int32_t Wallets::count(const Hero& hero, const ItemAttribute& item) {
    return of(hero, item.Wallet).count(item);
}

void Wallets::put(Hero& hero, size_t unit, int wallet, size_t slot, const Goods& goods,
                  int32_t change) {
    Wallet* place = find(hero, unit, wallet);
    // An invalid place is ignored silently: nothing is stored or sent.
    if (!place || slot >= place->slots.size()) return;
    place->slots[slot] = goods;
    NetPacket_WalletSlotChanged packet;
    packet.unit = uint8_t(unit);
    packet.wallet = uint8_t(wallet | (goods ? packet.kGoodsFollow : 0));
    // The field is one byte: a gain of 300 is sent as 255, while a plain cast would make it 44.
    // Negative changes are not caught here, so callers pass 0 or more.
    packet.change = uint8_t(std::min(change, 255));
    packet.slot = slot;
    packet.goods = goods.describe(slot);
    hero.send(PacketId::WalletSlotChanged, packet);
}

/** The hero's wallets after the exchange, or the reason why it is impossible. */
std::variant<Wallets::Changed, std::string> Wallets::tryExchange(const Hero& hero,
                                                                 const ItemChanges& changes) {
    Changed after;
    // Items are taken first, to make room for the new ones.
    for (const bool gives : {false, true})
        for (const auto& [id, change] : changes) {
            // The first pass handles losses only, the second gains only. With {A, +2} and {B, -3},
            // B is taken before A is added, whatever their order in the list.
            if (change == 0 || (change > 0) != gives) continue;
            const auto* item = theAtt.Find<ItemAttribute>(id);
            if (!item) return "没有这件物品";
            // Copies the wallet when it is first touched; later changes to the same wallet
            // continue on that copy. The hero's own slots stay untouched, so returning early needs
            // no undoing.
            Wallet& wallet = after.try_emplace(item->Wallet, of(hero, item->Wallet)).first->second;
            if (gives && !wallet.add(*item, change)) return noRoomFor(*item);
            if (!gives && !wallet.take(*item, -change)) return item->Name.c_str() + "数量不足"s;
        }
    return after;
}

std::string Wallets::objection(const Hero& hero, const ItemChanges& changes) {
    // A trial run of the same steps as in exchange(), whose resulting wallets are dropped.
    auto result = tryExchange(hero, changes);
    const auto* reason = std::get_if<std::string>(&result);
    return reason ? *reason : std::string();
}

bool Wallets::exchange(Hero& hero, const ItemChanges& changes) {
    const auto result = tryExchange(hero, changes);
    const auto* after = std::get_if<Changed>(&result);
    if (!after) return false;
    for (const auto& [kind, wallet] : *after)
        for (size_t slot = 0; slot < wallet.slots.size(); ++slot) {
            const Goods& before = of(hero, kind).slots[slot];
            const Goods& now = wallet.slots[slot];
            if (now == before) continue;
            const bool same = now.itemId == before.itemId;
            // Must be computed before put(), which overwrites the slot that `before` refers to.
            // The same item going from 3 to 5 pieces counts as 2, another item with 4 pieces as 4,
            // and a drop from 5 to 3 as 0.
            const int32_t pieces = now.pieces() - (same ? before.pieces() : 0);
            put(hero, 0, kind, slot, now, std::max(pieces, 0));
        }
    return true;
}

bool Wallets::give(Hero& hero, const ItemAttribute* item, int32_t count) {
    if (!item || count <= 0) return false;
    if (exchange(hero, {{item->ID, count}})) return true;
    hero.tell(noRoomFor(*item));
    return false;
}

bool Wallets::stow(Hero& hero, const Goods& goods) {
    const ItemAttribute* item = goods.item();
    // Stackable goods are passed on as a mere count. A null item also ends here, and give()
    // refuses it without a message.
    if (!item || item->StackEnable) return give(hero, item, goods.stack);
    const auto& slots = of(hero, item->Wallet).slots;
    // Goods that don't stack are stored as a whole object, since exchange() knows only IDs and
    // counts and would lose their improvements.
    const auto free = std::find_if(slots.begin(), slots.end(), [](auto& slot) { return !slot; });
    if (free != slots.end())
        put(hero, 0, item->Wallet, size_t(free - slots.begin()), goods);
    else
        hero.tell(noRoomFor(*item));
    return free != slots.end();
}

Goods Wallets::remove(Hero& hero, WalletClassify wallet, size_t slot) {
    auto& slots = of(hero, wallet).slots;
    // Copied before the erasure shifts the slots. A slot out of range throws here, before anything
    // has changed.
    const Goods removed = slots.at(slot);
    slots.erase(slots.begin() + ptrdiff_t(slot));
    // Restores the number of slots: A, B, C, empty without slot 1 becomes A, C, empty, empty.
    slots.emplace_back();
    NetPacket_WalletRemoveSlot packet;
    packet.wallet = uint8_t(wallet);
    packet.slot = uint32_t(slot);
    hero.send(PacketId::WalletRemoveSlot, packet);
    return removed;
}

bool Wallets::take(Hero& hero, const ItemAttribute* item, int32_t count) {
    // A count of 0 succeeds without any change, because the exchange skips zeros; negative counts
    // are refused, as they would give goods.
    return item && count >= 0 && exchange(hero, {{item->ID, -count}});
}

/** Removes the goods of records that no longer exist: their slots would look empty but stay
 *  occupied. */
void Wallets::begin() {
    // Uses the stored state directly, so it neither sizes wallets nor sends packets.
    for (const auto& hero : world.heroes())
        for (Wallet& wallet : of_[*hero].wallets)
            for (Goods& goods : wallet.slots)
                if (goods && !goods.item()) goods = {};
}

void Wallets::born(Hero& hero) {
    for (const _GUID& guid : findTemplate(hero.profession, hero.sex)->Goods) {
        const auto* item = theAtt.Find<ItemAttribute>(guid);
        // Equipment is put on at once, in the slot its record names; everything else goes through
        // give() into the item's own wallet.
        if (item && ItemAttribute::isEquipment(item))
            put(hero, 0, Wallet_Worn, item->Slot, Goods(*item));
        else
            give(hero, item);
    }
    give(hero, record<ItemAttribute>("迎客盒"));
    give(hero, record<ItemAttribute>("灯花糕"), 2);
}

void Wallets::describe(const Hero& hero, XmlNode& document) {
    const HeroAttribute* record = findTemplate(hero.profession, hero.sex);
    // Only the slots beyond the template's are reported: 40 slots with a template of 30 give 10.
    auto added = int32_t(of(hero, Wallet_Backpack).slots.size()) - (record ? record->Backpack : 0);
    keep(document, 0, "backpackAdd", added);
}

/** Leaves the page empty. */
void Wallets::sendGoods(Hero& hero, const Wallet& wallet, NetPacket_WalletSynchClient& page) {
    // The page may be a client's request, so goods it brought along are dropped first.
    page.goods.clear();
    for (size_t slot = 0; slot < wallet.slots.size(); ++slot) {
        if (wallet.slots[slot]) page.goods.push_back(wallet.slots[slot].describe(slot));
        // Sends a page as soon as it is full: 35 goods go out as 16, 16 and 3, and 32 as two pages
        // without a third.
        if (page.goods.size() < kGoodsInPage) continue;
        hero.send(PacketId::Wallets, page);
        page.goods.clear();
    }
    if (!page.goods.empty()) hero.send(PacketId::Wallets, page);
    page.goods.clear();
}

/** Each wallet ends with an empty page, at which the client clears all slots that were not sent. */
void Wallets::sendPages(Hero& hero) {
    const size_t companions = world.get<Companions>().hired(hero).size();
    // Relies on companions being numbered from 1 without gaps, and on kind 0 being the worn goods,
    // the only wallet find() returns for them; its result is dereferenced unchecked.
    for (size_t unit = 0; unit <= companions; ++unit)
        for (int kind = 0; kind < (unit ? 1 : Wallet_None); ++kind) {
            NetPacket_WalletSynchClient page;
            page.unit = uint8_t(unit);
            page.wallet = uint8_t(kind);
            sendGoods(hero, *find(hero, unit, kind), page);
            hero.send(PacketId::Wallets, page);
        }
}

/** While a client loads its hero, it requests one wallet after the other: first the hero's, then
 *  the worn goods of each companion. */
void Wallets::next(Hero& hero, NetPacket_WalletSynchClient& place) {
    // The request serves as the reply too: its unit and wallet select what is sent and go back to
    // the client.
    const Wallet* wallet = find(hero, place.unit, place.wallet);
    if (wallet) {
        sendGoods(hero, *wallet, place);
        // Set only after the goods are sent, or their pages would carry the end mark as well.
        place.wallet |= NetPacket_WalletSynchClient::kEndOfWallet;
    } else {
        place.goods.clear();
        // A place that doesn't exist, such as the unit after the last companion, ends the
        // sequence.
        place.unit = NetPacket_WalletSynchClient::kAllSent;
    }
    hero.send(PacketId::Wallets, place);
}

/** "goods 灯花糕 5" */
bool Wallets::order(Hero& hero, std::istream& words) {
    std::string name;
    int32_t count = 1;
    if (!(words >> name)) return false;
    // Without a number the count stays 1; a word that is no number sets it to 0, which give()
    // refuses.
    words >> count;
    return give(hero, record<ItemAttribute>(name), count);
}

std::unique_ptr<Feature> make_wallets(World& world) {
    return std::make_unique<Wallets>(world);
}

} // namespace peers
