#include "tools/tables/trades.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/feature_attributes.h"
#include "Classes/att/item_effectors.h"
#include "Classes/att/item_rules.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/att/populace_functions.h"
#include "Classes/att/role_attributes.h"
#include "Classes/rules/home_state.h"

#include <algorithm>
#include <optional>
#include <stdexcept>

namespace {

using namespace Hollowmere;

constexpr const char *kPaper = "纸钱", *kIngots = "元宝", *kCrystals = "鬼灵晶";
constexpr const char *kStamina = "[体力]", *kExperience = "[经验]";
constexpr const char* kMaterials[] = {"[水]", "[米]", "[菜]", "[鱼]", "[肉]"};
/** Other values with a daily limit, by the kind of item effect that gives them. */
constexpr std::pair<int32_t, const char*> kRationed[] = {
    {Item_AddValue_Effector::kSkyLamps, "[天灯]"},  {Item_AddValue_Effector::kSkySoul, "[天魂]"},
    {Item_AddValue_Effector::kEarthSoul, "[地魂]"}, {Item_AddValue_Effector::kLifeSoul, "[命魂]"},
    {Item_AddValue_Effector::kPhosphor, "[磷粉]"},  {Item_AddValue_Effector::kPrestige, "[声望]"}};
constexpr double kAlways = 10'000; // drop rate that always succeeds

const char* MoneyName(int kind) {
    switch (kind) {
    case Money_Paper:
        return kPaper;
    case Money_Ingots:
        return kIngots;
    case Money_GhostCrystals:
        return kCrystals;
    }
    throw std::runtime_error("no name for money of kind " + std::to_string(kind));
}

std::string NameOf(const _GUID& item) {
    const auto* record = theAtt.Find<ItemAttribute>(item);
    return record ? record->Name.c_str() : "";
}

void Add(Amounts& sum, const Amounts& more, double times = 1) {
    for (const auto& [name, amount] : more) sum[name] += times * amount;
}

Amounts OnAverage(const GoodsDropInstance& box) {
    GoodsDropInstance drops = box;
    drops.MergeDropItems();
    Amounts sum;
    for (const ItemCountDroprate& item : drops.Items)
        sum[NameOf(item.GuidItem)] += item.ItemCount * item.DropRate / kAlways;
    for (const ItemSetCountDroprate& drop : drops.ItemSets) {
        const auto* set = theAtt.Find<ItemSetAttribute>(drop.GuidItemSet);
        double all = 0;
        for (const ItemCountDroprate& item : set->Items) all += item.DropRate;
        for (const ItemCountDroprate& item : set->Items)
            sum[NameOf(item.GuidItem)] +=
                item.ItemCount * item.DropRate / all * drop.ItemSetCount * drop.DropRate / kAlways;
    }
    return sum;
}

/** The average drops of a monster or a chest on a map, without those of shared lists. */
Amounts OwnDrops(const World& world, const Entry& entry) {
    Amounts sum;
    std::map<std::string, std::string> fields(entry.fields.begin(), entry.fields.end());
    if (fields.contains("GuidItem"))
        sum[NameOf(_String2Guid(world.Resolve(entry.place, fields["GuidItem"]).c_str()))] =
            std::stod(fields["ItemCount"]) * std::stod(fields["DropRate"]) / kAlways;
    for (const Entry& part : entry.parts) Add(sum, OwnDrops(world, part));
    return sum;
}

/** The name of a value, given the kind of an item's effect. */
std::string ValueName(int32_t kind) {
    using Adds = Item_AddValue_Effector;
    if (kind >= Adds::kFirstMoney && kind < Adds::kFirstMoney + 3)
        return MoneyName(kind - Adds::kFirstMoney);
    if (kind >= Adds::kFirstMaterial && kind <= Adds::kLastMaterial)
        return kMaterials[kind - Adds::kFirstMaterial];
    if (kind == Adds::kExperience) return kExperience;
    if (kind == Adds::kStamina) return kStamina;
    for (const auto& [rationed, name] : kRationed)
        if (kind == rationed) return name;
    return "[" + std::to_string(kind) + "]";
}

Amounts GainOf(const ItemEffector& effect) {
    Amounts gain;
    if (const auto* combo = dynamic_cast<const Item_Combo_Effector*>(&effect)) {
        for (const auto& part : combo->Parts)
            if (part) Add(gain, GainOf(*part));
    } else if (const auto* adds = dynamic_cast<const Item_AddValue_Effector*>(&effect)) {
        gain[ValueName(adds->Classify)] = adds->Value;
    } else if (const auto* box = dynamic_cast<const Item_Drop_Effector*>(&effect)) {
        gain = OnAverage(*box);
    }
    return gain;
}

class Collection {
public:
    explicit Collection(const Places& places) : places_(places) {}

    std::vector<Trade> Collect() {
        for (const auto& person : theAtt.List<PopulaceAttribute>().Records())
            for (const auto& function : person->Effectors)
                if (const auto* shop = dynamic_cast<PopulaceFunction_Shop_Effector*>(&*function))
                    AddShop(*person, shop->Goods);
        for (const auto& table : theAtt.List<DinnerAttribute>().Records())
            AddShop(*table, table->Exchange);
        for (const auto& road : theAtt.List<HellroadAttribute>().Records())
            AddShop(*road, road->Exchange);
        for (const auto& rank : theAtt.List<AthleticsAwardAttribute>().Records())
            AddShop(*rank, rank->Exchange);
        AddMarketAndStore();
        for (const auto& item : theAtt.List<ItemAttribute>().Records()) AddItem(*item);
        for (const auto& recipe : theAtt.List<RecipeAttribute>().Records()) AddDish(*recipe);
        AddHome();
        return std::move(trades_);
    }

private:
    void Put(const Place& place, std::string what, Amounts takes, Amounts gives, bool limited) {
        if (takes.empty() || gives.empty()) return;
        trades_.push_back({place, std::move(what), std::move(takes), std::move(gives), limited});
    }

    void AddShop(const Attributes& owner, const ItemSaleSetAttribute& shop) {
        const std::string from = " from " + places_.Sources().FindEntry(owner.Guid)->name;
        for (size_t line = 0; line < shop.Items.size(); ++line) {
            const ItemSaleAttribute& sale = shop.Items[line];
            Amounts price;
            if (sale.Money) price[MoneyName(sale.MoneyT)] = sale.Money;
            if (sale.Swap) price[NameOf(sale.Swap)] = sale.NSwap;
            Put(places_.Of(owner.Guid, "Items", line), NameOf(sale.Item) + from, price,
                {{NameOf(sale.Item), double(sale.NItem)}}, false);
        }
    }

    void AddMarketAndStore() {
        for (const auto& market : theAtt.List<TreasureItemSetAttribute>().Records())
            for (size_t line = 0; line < market->Items.size(); ++line) {
                const TreasureItemAttribute& offer = market->Items[line];
                Put(places_.Of(market->Guid, "item", line),
                    NameOf(offer.GuidItem) + " from " + market->Name.c_str(),
                    {{MoneyName(offer.MoneyT), double(offer.Money)}},
                    {{NameOf(offer.GuidItem), double(offer.ItemCount)}}, true);
            }
        for (const auto& goods : theAtt.List<StoreGoodsAttribute>().Records()) {
            const double price = goods->discountedPrice ? goods->discountedPrice : goods->price;
            Put(places_.Of(goods->Guid), NameOf(goods->gameItemGUID) + " from the store",
                {{kIngots, price}}, {{NameOf(goods->gameItemGUID), 1}},
                goods->buyCount || goods->buyCountPerDay);
        }
    }

    void AddItem(const ItemAttribute& item) {
        const Place place = places_.Of(item.Guid);
        const std::string name = item.Name.c_str();
        const auto next = NameOf(item.GuidForge);
        const bool ordinary =
            item.Slot >= EquipSlot_FirstOrdinary && item.Slot <= EquipSlot_LastOrdinary;
        if (!item.DisableSale)
            Put(place, "selling " + name, {{name, 1}}, {{kPaper, double(item.SellPrice)}}, false);
        if (item.Effector) Put(place, "using " + name, {{name, 1}}, GainOf(*item.Effector), false);
        const auto* scroll = dynamic_cast<Item_HireBuddy_Effector*>(item.Effector.get());
        const auto* buddy = scroll ? theAtt.Find<BuddyAttribute>(scroll->Guid) : nullptr;
        if (buddy && buddy->Cost) // replaces the scroll
            Put(place, std::string("hiring ") + buddy->Name.c_str(),
                {{kPaper, double(buddy->Cost)}}, {{name, 1}}, false);
        if (const auto* piece = dynamic_cast<Item_Compound_Effector*>(item.Effector.get()))
            AddCompound(place, *theAtt.Find<ItemCompoundAttribute>(piece->Guid));
        if (item.GemClassify && !next.empty())
            Put(place, "merging " + name, {{name, 2}}, {{next, 1}}, false);
        if (ordinary && item.ForgeLev == 0 && item.BuyPrice)
            Put(place, name + " for an empty slot", {{kPaper, double(item.BuyPrice)}}, {{name, 1}},
                false);
        if (ordinary && !next.empty()) {
            double price = 0;
            for (uint32_t step = 0; step < kForgeLevelsOfItem; ++step)
                price += theAtt.GetItemForgeData(item.Slot, item.ForgeLev + step)->Money;
            Put(place, "forging " + name, {{name, 1}, {kPaper, price}}, {{next, 1}}, false);
        }
    }

    void AddCompound(const Place& place, const ItemCompoundAttribute& recipe) {
        Amounts pieces;
        for (size_t i = 0; i < recipe.Before.size(); ++i)
            if (recipe.Before[i]) pieces[NameOf(recipe.Before[i])] += recipe.BeforeNum[i];
        Put(place, recipe.Name.c_str(), pieces, {{NameOf(recipe.After), 1}}, false);
    }

    void AddDish(const RecipeAttribute& recipe) {
        Amounts needs{{NameOf(recipe.guidRecipe), 1}};
        const uint32_t amounts[] = {recipe.water, recipe.rice, recipe.veg, recipe.fish,
                                    recipe.meat};
        for (size_t i = 0; i < std::size(amounts); ++i)
            if (amounts[i]) needs[kMaterials[i]] = amounts[i];
        const Amounts dish{{NameOf(recipe.guidFood), 1}};
        Put(places_.Of(recipe.Guid), recipe.Name.c_str(), needs, dish, false);
        if (!recipe.Food) return;
        const double ingots = recipe.Food->Level * 100.0; // the price without materials
        Put(places_.Of(recipe.guidFood), std::string(recipe.Name.c_str()) + " for ingots",
            {{NameOf(recipe.guidRecipe), 1}, {kIngots, ingots}}, dish, true);
    }

    /** Uses the best results, which a lucky player may have. */
    void AddHome() {
        constexpr double kLuck = 1.1, kVeins = 1.3;
        const auto most = [](const std::vector<int32_t>& numbers) {
            return double(*std::ranges::max_element(numbers));
        };
        Put(places_.Row("HometownExchangeCopper", 0), "the exchange of coins",
            {{kIngots, double(*std::ranges::min_element(theAtt.HometownCostGold))}},
            {{kPaper, most(theAtt.HometownExchangeCopper) * kLuck *
                          (1 + most(theAtt.HomeHall_AwardRate) / 100)}},
            true);
        for (size_t row = 0; row < theAtt.MinerData.size(); ++row) {
            const MinerAttribute& miner = theAtt.MinerData[row];
            const double yield = kVeins * (1 + most(theAtt.MineField_AddRate) / 100);
            Put(places_.Row("MinerData", row), "mining",
                {{miner.Price > 0 ? kIngots : kPaper, double(std::abs(miner.Price))}},
                {{"[强化石]", yield * miner.Yields[0]}, {kCrystals, yield * miner.Yields[1]}},
                true);
        }
        for (size_t seed = 0; seed < theAtt.FarmPlantData.size(); ++seed) {
            const PlantAttribute& row = theAtt.FarmPlantData[seed];
            Put(places_.Row("FarmPlantData", seed), "planting",
                {{row.Gold ? kIngots : kPaper, double(row.Gold ? row.Gold : row.Money)}},
                {{kMaterials[CropOf(uint32_t(seed))], double(row.Harvest)}}, true);
        }
    }

    const Places& places_;
    std::vector<Trade> trades_;
};

constexpr int kMostRounds = 30;

/** The lowest price and the highest value of all things in one kind of money. */
class Market {
public:
    Market(const std::vector<Trade>& trades, std::string money, bool withLimited)
        : money_(std::move(money)) {
        for (const Trade& trade : trades)
            if (withLimited || !trade.limited) trades_.push_back(&trade);
        costs_[money_] = values_[money_] = {1, nullptr};
    }

    /** Food is harvested, hunted and robbed every day. */
    void GiveFood() {
        for (const char* material : kMaterials) costs_[material] = {0, nullptr};
    }

    /** Follows the trades until nothing changes. */
    void Settle() {
        for (int round = 0; round < kMostRounds && Round(); ++round) {
        }
    }

    /** Returns whether anything has become cheaper or more valuable. */
    bool Round() {
        changed_ = false;
        for (const Trade* trade : trades_) {
            LowerCosts(*trade);
            RaiseValues(*trade);
        }
        return changed_;
    }

    struct Estimate {
        double amount = 0;
        const Trade* by = nullptr;
    };
    const Estimate* CostOf(const std::string& name) const { return Find(costs_, name); }
    const Estimate* ValueOf(const std::string& name) const { return Find(values_, name); }
    const std::map<std::string, Estimate>& Costs() const { return costs_; }

    /** "selling 碎萤石, merging 碎萤石" */
    std::string WayFrom(std::string name) const {
        std::string way;
        for (int steps = 0; steps < 6; ++steps) {
            const Estimate* value = ValueOf(name);
            if (!value || !value->by) break;
            way += (way.empty() ? "" : ", ") + value->by->what;
            name = value->by->gives.begin()->first;
        }
        return way;
    }

private:
    using Estimates = std::map<std::string, Estimate>;
    static constexpr double kSame = 1e-6;

    static const Estimate* Find(const Estimates& all, const std::string& name) {
        const auto found = all.find(name);
        return found == all.end() ? nullptr : &found->second;
    }

    /** The price of all amounts, except those of `but`; no value if one can't be bought. */
    std::optional<double> CostOf(const Amounts& all, const std::string& but = {}) const {
        double sum = 0;
        for (const auto& [name, amount] : all) {
            const Estimate* cost = name == but ? nullptr : CostOf(name);
            if (name != but && !cost) return {};
            if (cost) sum += amount * cost->amount;
        }
        return sum;
    }

    void LowerCosts(const Trade& trade) {
        const auto price = CostOf(trade.takes);
        for (const auto& [name, amount] : trade.gives) {
            if (!price || amount <= 0 || name == money_) continue;
            const Estimate* known = CostOf(name);
            if (known && *price / amount >= known->amount * (1 - kSame)) continue;
            costs_[name] = {*price / amount, &trade};
            changed_ = true;
        }
    }

    void RaiseValues(const Trade& trade) {
        double gain = 0;
        for (const auto& [name, amount] : trade.gives)
            if (const Estimate* value = ValueOf(name)) gain += amount * value->amount;
        for (const auto& [name, amount] : trade.takes) {
            const auto others = CostOf(trade.takes, name);
            if (!others || name == money_) continue;
            const double value = (gain - *others) / amount;
            const Estimate* known = ValueOf(name);
            if (value <= (known ? known->amount * (1 + kSame) : 0)) continue;
            values_[name] = {value, &trade};
            changed_ = true;
        }
    }

    const std::string money_;
    std::vector<const Trade*> trades_;
    Estimates costs_, values_;
    bool changed_ = false;
};

std::string Text(double number) {
    const std::string text = std::to_string(number);
    return text.substr(0, text.find('.') + 2);
}

/** Reports only the best unlimited trade. Others result from it, or are reported once it is
 *  fixed. */
void CheckLoops(const std::vector<Trade>& trades, const std::string& money, Faults& faults) {
    Market market(trades, money, true);
    double best = 1.001;
    for (int round = 0; round < kMostRounds && best < 1.01 && market.Round(); ++round) {
        std::string bargain;
        for (const auto& [name, cost] : market.Costs()) {
            const auto* value = market.ValueOf(name);
            if (!cost.by || !value || value->amount <= cost.amount * best) continue;
            best = value->amount / cost.amount;
            bargain = name;
        }
        if (bargain.empty()) continue;
        const auto& cost = *market.CostOf(bargain);
        AddFault(faults, cost.by->place, bargain, " costs ", Text(cost.amount), " ", money,
                 " and brings ", Text(market.ValueOf(bargain)->amount), " by ",
                 market.WayFrom(bargain));
    }
}

/** The rate of the second exchange of a day, which all players can make. */
double PaperForIngot() {
    constexpr int kExchange = 1, kLevel = 10;
    return double(theAtt.HometownExchangeCopper[kLevel]) / theAtt.HometownCostGold[kExchange];
}

void CheckPrices(const std::vector<Trade>& trades, Faults& faults) {
    Market shops(trades, kPaper, false), withMine(trades, kPaper, true);
    shops.Settle();
    withMine.Settle();
    Amounts rates{{kPaper, 1}, {kIngots, PaperForIngot()}};
    if (const auto* crystal = withMine.CostOf(kCrystals)) rates[kCrystals] = crystal->amount;
    for (const Trade& trade : trades) {
        if (trade.takes.size() != 1 || trade.gives.size() != 1) continue;
        const auto& [money, price] = *trade.takes.begin();
        const auto& [name, amount] = *trade.gives.begin();
        const auto* cost = shops.CostOf(name);
        if (!cost || !cost->by || cost->by == &trade || !rates.contains(money)) continue;
        if (price * rates[money] > cost->amount * amount * 1.001)
            AddFault(faults, trade.place, trade.what, " is cheaper by ", cost->by->what, ", at ",
                     Text(cost->amount), " ", kPaper);
    }
}

/** The fault is in the line that offers the goods, not in the record of the item that is used. */
void ExpectLimit(const Market& market, const char* name, Faults& faults) {
    const auto* cost = market.CostOf(name);
    if (!cost || !cost->by) return;
    const Trade* trade = cost->by;
    while (trade->what.starts_with("using "))
        trade = market.CostOf(trade->takes.begin()->first)->by;
    AddFault(faults, trade->place, name, " can be bought without a limit, by ", trade->what);
    const auto last = std::prev(faults.end());
    if (std::find(faults.begin(), last, *last) != last) faults.pop_back(); // for other money, too
}

void CheckLimits(const std::vector<Trade>& trades, Faults& faults) {
    for (const char* money : {kPaper, kIngots}) {
        Market market(trades, money, false);
        market.Settle();
        for (const char* name : {kIngots, kCrystals}) ExpectLimit(market, name, faults);
        for (const auto& [kind, name] : kRationed) ExpectLimit(market, name, faults);
        market.GiveFood();
        market.Settle();
        for (const char* name : {kStamina, kExperience}) ExpectLimit(market, name, faults);
    }
}

} // namespace

std::vector<Trade> CollectTrades(const Places& places) {
    return Collection(places).Collect();
}

void CheckTrades(const std::vector<Trade>& trades, Faults& faults) {
    for (const char* money : {kPaper, kIngots, kCrystals}) CheckLoops(trades, money, faults);
    CheckPrices(trades, faults);
    CheckLimits(trades, faults);
}

void CheckRecovery(const Places& places, const std::vector<Trade>& trades, Faults& faults) {
    constexpr double kFight = 5, kMost = kFight / 3;
    Market market(trades, kStamina, false);
    market.GiveFood();
    market.Settle();
    const auto check = [&](const Place& place, const std::string& name, const Amounts& drops) {
        double stamina = 0;
        for (const auto& [item, amount] : drops)
            if (const auto* value = market.ValueOf(item)) stamina += amount * value->amount;
        if (stamina > kMost)
            AddFault(faults, place, name, " gives back ", Text(stamina),
                     " stamina after a fight for ", Text(kFight));
    };
    for (const auto& list : theAtt.List<ItemDropSumListAttribute>().Records()) {
        GoodsDropInstance drops;
        drops.CommonDrop = list->Guid;
        check(places.Of(list->Guid), list->Name.c_str(), OnAverage(drops));
    }
    for (const Entry& shape : places.Sources().Placements())
        check(shape.place, shape.name, OwnDrops(places.Sources(), shape));
}
