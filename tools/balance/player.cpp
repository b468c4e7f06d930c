/*
 * Plays one hero through whole days by sending game requests to a server world in the same
 * process, and notes what came of them. A day runs from beginDay through visit to endDay, which
 * returns the results and empties the tallies that ask fills. The requests hand no result back to
 * the methods here, so these judge success by reading the hero's state before and after. The scene
 * maps, loaded when first needed, are shared by quests, shops and fights, and so is the memory of
 * lost fights, which decides when a monster is tried again.
 */
#include "tools/balance/player.h"

#include "Classes/att/feature_attributes.h"
#include "Classes/att/item_effectors.h"
#include "Classes/att/mission_purposes.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/att/populace_functions.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/netpkt/home_records.h"
#include "Classes/rules/daily_missions_rules.h"
#include "Classes/rules/forging_rules.h"
#include "Classes/rules/home_functions.h"
#include "Classes/rules/training_rules.h"
#include "framework/path.h"
#include "server/features/activities.h"
#include "server/features/companions.h"
#include "server/features/dungeons.h"
#include "server/features/entering.h"
#include "server/features/formations.h"
#include "server/features/home.h"
#include "server/features/missions.h"
#include "server/features/payments.h"
#include "server/features/powers.h"
#include "server/features/wallets.h"

#include <algorithm>
#include <sstream>

using namespace Hollowmere;
using peers::Activity;

namespace {

// The order matters: goTo takes the second and the third entry for the towns that need a higher
// level.
constexpr const char* kTowns[] = {"dengshi.scene", "wugang.scene", "taying.scene"};
// It is also the unit of other limits: build spends above 4 purses (6000), cook buys recipes above
// 10 (15000), and exchangeIngots wants paper up to 20 (30000).
constexpr int32_t kPurse = 1500;  // paper money that is kept for quests
constexpr int32_t kTired = 20;    // stamina at which the hero eats
constexpr int32_t kSavings = 100; // ingots that are kept for stamina

// Returns two connected descriptors, the first for the reading client and the second for the
// server's connection. A failure throws, so the constructor never starts with invalid ones.
std::array<int, 2> Sockets() {
    std::array<int, 2> sockets{};
    if (socketpair(AF_UNIX, SOCK_STREAM, 0, sockets.data()))
        throw std::system_error(errno, std::generic_category());
    return sockets;
}

} // namespace

// Both ends come from one call but initialize two members, hence the detour through the private
// constructor.
SilentClient::SilentClient() : SilentClient(Sockets()) {}

// The thread must start after socket_ is set, so reader_ has to stay the last member in the class.
SilentClient::SilentClient(std::array<int, 2> sockets)
    : socket_(sockets[0]), server_(sockets[1]), reader_([this] {
          char bytes[4096];
          // The bytes are dropped, but they must be read, or the socket's buffer would fill up.
          // The loop ends when read returns 0 at the end of the stream or -1 on an error.
          while (read(socket_, bytes, sizeof bytes) > 0) {
          }
      }) {}

SilentClient::~SilentClient() {
    // This wakes the thread from a blocking read. The join has to come before close, because a
    // closed descriptor's number can be given to another file while the thread still reads from
    // it.
    shutdown(socket_, SHUT_RDWR);
    reader_.join();
    close(socket_);
}

// The members are built in the order of their declaration, so client_, courier_ and script_ exist
// before session_, which gets them, and are destroyed after it.
Player::Player(peers::World& world, const std::string& name, bool pays)
    : world_(world), pays_(pays), session_(client_.server(), courier_, script_, world),
      hero_(*world.get<peers::Entering>().create(name, Profession_EarthFiend, Sexuality_Female)) {
    session_.take(hero_);
    for (const auto& [feature, each] : world.features()) each->arriving(hero_);
    session_.enter();
}

// For this request NameOf adds the operation to the name, so grown_ lists each operation of the
// home separately, while learned_ sums them under one name.
void Player::act(int what, int how) {
    ask(Request::Home, what, how);
}

// Runs a server command directly and not through ask, so nothing that it changes is booked as a
// gain. An unknown name throws from at().
void Player::order(const std::string& name, const std::string& words) {
    std::istringstream stream(words);
    world_.orders.at(name)(hero_, stream);
}

void Player::repeat(const std::function<int64_t()>& measure, const std::function<void()>& act,
                    int most) {
    // Starting one below the measured value lets the first action run in any case. After that, one
    // action without effect ends the loop: if the value goes 5, 6, 6, the action runs twice. A
    // falling value, such as money being spent, counts as a change too.
    for (int64_t before = measure() - 1, now; most-- > 0 && (now = measure()) != before;
         before = now)
        act();
}

// A day

void Player::beginDay() {
    // Only the notes of the day are cleared here. lostWith_ stays, since a monster that was too
    // strong yesterday still is until the hero has grown, and endDay empties learned_ and grown_.
    lost_.clear();
    hasBlown_ = false;
    constexpr int32_t kPayment = 30 * 100; // hundredths of a yuan; the price of the monthly card
    const int32_t day = hero_.value(peers::Value_LoginDays);
    peers::Payments& payments = world_.get<peers::Payments>();
    // A paying player pays on login days 1, 11, 21 and so on, 3000 hundredths each time. The last
    // argument is true on day 1 only.
    if (pays_ && day % 10 == 1) payments.credit(payments.begin(hero_, kPayment, day == 1));
}

void Player::visit() {
    collectGifts();
    // The next quest may stand before the present one in the table.
    repeat([this] { return int64_t(quests_); },
           [this] {
               // Better equipment and companions come before the quests, because fight refuses a
               // monster that has won until the hero's power has risen. A round in which no quest
               // is handed in is the last.
               useGoods();
               equip();
               hire();
               doQuests();
           });
    explore();
    build();
    visitMarket();
    visitStore();
    workAtHome();
    farm();
    cook();
    teach();
    learnSecrets();
    compete();
    fightWithGuild();
    feedElixirs();
    wearMagic();
    inlayGems();
    drawSouls();
    gatherLamps();
    climb();
    exchangeIngots();
    // Training uses up stamina and rest refills it. The loop ends when rest can't raise it any
    // more.
    do {
        train();
    } while (rest());
    // Training may have brought goods and finished quests, so these steps run once more. The daily
    // awards come last, when the day's activities have been counted.
    useGoods();
    equip();
    doQuests();
    takeDailyAwards();
}

// Asks for each group without checking whether its missions are done, so a second call at the end
// of the day can pick up what was still open at the first.
void Player::takeDailyAwards() {
    for (const auto& group : theAtt.List<MissionDailyAttribute>().Records())
        ask(Request::DailyMissionAward, int(group->ID));
}

Player::Day Player::endDay() {
    // This must precede the reading of the state below, so that its gains and the awards still
    // belong to this day.
    if (!today(Activity::GatherGhostFire)) { // it was lit only at the last visit
        ask(Request::Cemetery, Home_FireEnds);
        takeDailyAwards();
    }
    Day day;
    day.level = hero_.level();
    day.power = power();
    day.paper = hero_.money(Money_Paper);
    day.ingots = hero_.money(Money_Ingots);
    day.crystals = hero_.money(Money_GhostCrystals);
    day.prestige = hero_.value(peers::Value_Prestige);
    // IsDone gets the counts in the order of Activity: did[k] is today's count of Activity(k).
    std::vector<int32_t> did;
    for (size_t kind = 0; kind < peers::kActivities; ++kind) did.push_back(today(Activity(kind)));
    for (const auto& group : theAtt.List<MissionDailyAttribute>().Records())
        for (const MissionDaily_SingleAttribute& mission : group->Conditions)
            if (!IsDone(mission, did)) day.missed.insert(mission.Describe.key.c_str());
    day.quests = quests_;
    // A zone adds 1 if it has a Sort, is not elite and the hero has beaten unit 4 of its scene,
    // otherwise 0.
    for (const auto& zone : theAtt.List<ZoneAttribute>().Records())
        day.dungeons +=
            zone->Sort && !zone->Elite &&
            world_.get<peers::Dungeons>().isWon(hero_, _pyxFileGetNameA(zone->Scene).c_str(), 4);
    day.lost = lost_;
    // The tallies are moved out and replaced by empty ones, so later requests count for the next
    // day.
    day.learned = std::exchange(learned_, {});
    day.grown = std::exchange(grown_, {});
    return day;
}

int32_t Player::today(Activity activity) {
    return world_.get<peers::Activities>().today(hero_, activity);
}

int64_t Player::experience() const {
    int64_t sum = hero_.value(peers::Value_Experience);
    // Adds what the completed levels took to the progress within the present one. At level 3 with
    // 50 points this is HeroLevels[1].Exp + HeroLevels[2].Exp + 50. Thus ask sees a gain even when
    // a request raises the level.
    for (int level = 1; level < hero_.level(); ++level) sum += theAtt.HeroLevels[size_t(level)].Exp;
    return sum;
}

void Player::collectGifts() {
    ask(Request::LoginAward);
    ask(Request::TakeSalary);
    ask(Request::GatherExperience);
    for (const auto& [name, feature] : world_.features())
        feature->tipFollowed(hero_, "AthleticsAward"); // the prizes of the arena
    repeat([this] { return hero_.value(peers::Value_BuddyRank); },
           [this] { ask(Request::RaiseBuddyRank); });
    // Rows that are not due yet are asked for as well. They count from 0, whereas the vip gifts
    // below count from level 1, so a hero with vip level 0 asks for none of those.
    for (int row = 0; row < int(theAtt.LevelGifts.size()); ++row) ask(Request::LevelGift, row);
    for (int row = 0; row < int(theAtt.TotalLoginGifts.size()); ++row)
        ask(Request::TotalLoginGift, row);
    for (int level = 1; level <= hero_.vipLevel(); ++level) ask(Request::VipGift, level);
    ask(Request::MonthlyCardGold);
    for (int step = 0; step < int(theAtt.NewbieReturnCharge.size()); ++step)
        ask(Request::ReturnCharge, step); // the treasure bowl
}

/** Pieces of leaders replace ordinary ones, whose forging they take over. */
void Player::wearBetter() {
    const auto& slots = world_.get<peers::Wallets>().of(hero_, Wallet_Backpack).slots;
    for (size_t unit = 0; unit < units(); ++unit)
        for (size_t slot = 0; slot < slots.size(); ++slot) {
            const ItemAttribute* item = slots[slot].item();
            if (!item || item->Slot < EquipSlot_FirstOrdinary ||
                item->Slot > EquipSlot_LastOrdinary)
                continue;
            const auto& worn = world_.get<peers::Wallets>().find(hero_, unit, Wallet_Worn)->slots;
            const peers::Goods& former = worn[size_t(item->Slot)];
            // The piece is judged as it would be with the forging level of the worn one, since it
            // takes that level over. If there is no such item, the worn piece stays, and an empty
            // slot takes the piece without comparison. Equal values don't lead to a change.
            const ItemAttribute* next = ItemForgedTo(*item, former.details().Forge);
            const int kind = item->getValidValueIndex();
            if (!former || (next && next->BD.Get(kind).value > former.item()->BD.Get(kind).value))
                ask(Request::UseGoods, int(unit), Wallet_Backpack, NetPacket_WalletUseGoods::kWear,
                    uint32_t(slot));
        }
}

/** Uses all goods that can be used, and sells old equipment and full stacks of materials. */
void Player::useGoods() {
    // This has to come first, because equipment that is still in the bag afterwards is sold.
    wearBetter();
    const auto& slots = world_.get<peers::Wallets>().of(hero_, Wallet_Backpack).slots;
    // Goods with an effector are left for the second loop. Equipment is sold at once, other goods
    // when their stack has reached its maximum.
    for (size_t slot = 0; slot < slots.size(); ++slot)
        if (const ItemAttribute* item = slots[slot].item();
            item && !item->Effector &&
            (ItemAttribute::isEquipment(item) || slots[slot].stack >= item->MaxStackDurable))
            ask(Request::UseGoods, 0, Wallet_Backpack, NetPacket_WalletUseGoods::kSell,
                uint32_t(slot));
    for (size_t slot = 0; slot < slots.size(); ++slot)
        for (int uses = 0; uses < 100; ++uses) {
            // This is a copy, to be compared with the slot after the request. If the two are
            // equal, the use had no effect and the next slot follows, instead of up to 100 vain
            // requests.
            const peers::Goods goods = slots[slot];
            const ItemAttribute* item = goods.item();
            if (!item || !item->Effector || dynamic_cast<Item_Recipe_Effector*>(&*item->Effector))
                break;
            // Checked before each use: at 20 the hero still eats, at 21 the food is kept, so one
            // stack isn't wasted in a single meal.
            if (item->Effector->RestoresStamina() && hero_.value(peers::Value_Stamina) > kTired)
                break;
            ask(Request::UseGoods, 0, Wallet_Backpack, NetPacket_WalletUseGoods::kUse,
                uint32_t(slot));
            if (slots[slot] == goods) break;
        }
}

// People and quests

const Spot* Player::findPerson(const _GUID& person) {
    // Loads the map of a town at the first search. The returned pointer stays valid, since a
    // filled list is not changed and the nodes of a std::map don't move. The towns thus also turn
    // up when hunt and train walk through maps_, which skip spots without stamina.
    for (const char* town : kTowns) {
        auto& spots = maps_[town];
        if (spots.empty()) spots = SpotsOf(town);
        const auto found = std::ranges::find(spots, person, &Spot::record);
        if (found != spots.end()) return &*found;
    }
    return nullptr;
}

bool Player::goTo(const _GUID& person) {
    constexpr int kMist = 20, kTower = 40; // levels at which the other towns open
    // True means that findPerson finds the person, which is why callers use its result without a
    // check for null. On false the hero stays where he is.
    const Spot* spot = findPerson(person);
    if (!spot || (spot->scene == kTowns[1] && hero_.level() < kMist) ||
        (spot->scene == kTowns[2] && hero_.level() < kTower))
        return false;
    standBeside(*spot);
    return true;
}

void Player::standBeside(const Spot& spot) {
    order("place", spot.scene + " " + std::to_string(spot.x) + " " + std::to_string(spot.y));
}

void Player::doQuests() {
    peers::Missions& missions = world_.get<peers::Missions>();
    for (const auto& quest : theAtt.List<MissionAttribute>().Records()) {
        if (missions.isCompleted(hero_, quest->ID)) continue;
        if (!missions.isAccepted(hero_, quest->ID)) {
            // A quest that can't be accepted yet is passed over without a note, and a later round
            // tries it again.
            if (hero_.level() < int(quest->RequireMinLevel) || !goTo(quest->AcceptNavigate))
                continue;
            ask(Request::AcceptMission, int(findPerson(quest->AcceptNavigate)->unit),
                int(quest->ID));
        }
        // The server may have refused the quest, so its state decides and not the request that was
        // sent.
        if (!missions.isAccepted(hero_, quest->ID)) continue;
        work(*quest);
        if (!goTo(quest->CompletedNavigate)) continue;
        ask(Request::HandInMission, int(findPerson(quest->CompletedNavigate)->unit),
            int(quest->ID));
        // A quest that isn't finished stays accepted, and the next pass goes on with its work.
        // Completed ones are skipped at the top, so quests_ counts a quest once.
        if (!missions.isCompleted(hero_, quest->ID)) continue;
        ++quests_;
        // An earlier fight may have been lost today, but the quest was won after all.
        lost_.erase(quest->Name.c_str());
    }
}

// The type of the purpose chooses the work. With a null or another purpose all casts give null,
// nothing is done, and doQuests just tries to hand the quest in.
void Player::work(const MissionAttribute& quest) {
    const MissionPurpose* purpose = quest.Purpose.get();
    if (const auto* talk = dynamic_cast<const MissionPurpose_TalkWithNpc*>(purpose)) {
        goTo(talk->NPC);
        world_.tick();
    } else if (const auto* have = dynamic_cast<const MissionPurpose_HaveItems*>(purpose)) {
        const ItemAttribute& item = *theAtt.Find<ItemAttribute>(have->Goods);
        // The shops come first, then the monsters listed for the item. If the hero has 7 of 5
        // wanted pieces, the count is -2 and buy sends nothing.
        buy(item.Guid, have->Count - count(item));
        for (const _GUID& monster : item.RefPopulace)
            while (count(item) < have->Count && hunt(monster, quest)) {
            }
    } else if (const auto* kill = dynamic_cast<const MissionPurpose_KillMonster*>(purpose)) {
        // hunt looks only through maps that are loaded already, and explore loads those of the
        // open dungeons.
        explore();
        hunt(kill->NPC, quest);
    } else if (dynamic_cast<const MissionPurpose_EquipmentForge*>(purpose)) {
        equip(); // the first of these quests opens the forge
    }
}

/** Returns whether the hero has beaten that monster once more. */
bool Player::hunt(const _GUID& monster, const MissionAttribute& quest) {
    for (const auto& [scene, spots] : maps_)
        for (const Spot& spot : spots) {
            if (spot.record != monster || spot.isChest || !spot.stamina) continue;
            if (fight(spot)) return true;
            // A value above 0 is the power at the last defeat. If fight refused only for lack of
            // stamina or challenges, it is 0 and the quest isn't noted as lost.
            if (lostWith_[{scene, spot.unit}]) lost_.insert(quest.Name.c_str());
        }
    return false;
}

void Player::buy(const _GUID& item, int32_t count) {
    for (const auto& person : theAtt.List<PopulaceAttribute>().Records())
        for (size_t index = 0; index < person->Effectors.size(); ++index) {
            const auto* shop =
                dynamic_cast<PopulaceFunction_Shop_Effector*>(&*person->Effectors[index]);
            for (size_t line = 0; shop && line < shop->Goods.Items.size(); ++line)
                if (shop->Goods.Items[line].Item == item && goTo(person->Guid))
                    for (int32_t i = 0; i < count; i += shop->Goods.Items[line].NItem)
                        ask(Request::BuyGoods, int(findPerson(person->Guid)->unit),
                            int(line << 16 | index), person->Guid);
        }
}

// Dungeons

int Player::power() {
    return world_.get<peers::Powers>().of(hero_);
}

bool Player::fight(const Spot& spot) {
    constexpr double kLearned = 1.03; // power gain needed to try again
    // Holds the hero's power at the last defeat by this unit, 0 after a victory or without a
    // fight. After a defeat with 1000, a power of 1029 is refused and 1030 tried. False therefore
    // means either refused or lost.
    int32_t& lost = lostWith_[{spot.scene, spot.unit}];
    const int now = power(), before = today(Activity::WinInDungeon);
    if (hero_.value(peers::Value_Stamina) < spot.stamina || now < lost * kLearned ||
        !world_.get<peers::Dungeons>().hasChallengeLeft(hero_, spot.scene, spot.unit, spot.most))
        return false;
    ask(Request::Fight, int(spot.unit), spot.scene.c_str());
    // The day's count of victories tells the outcome, so it has to be read before and after the
    // request.
    const bool won = today(Activity::WinInDungeon) > before;
    // Chests leave no memory, so a chest without a victory can be tried again with the same power.
    if (!spot.isChest) lost = won ? 0 : now;
    return won;
}

/** Fights in each open dungeon until a monster is too strong. */
void Player::explore() {
    peers::Dungeons& dungeons = world_.get<peers::Dungeons>();
    for (const auto& zone : theAtt.List<ZoneAttribute>().Records()) {
        const std::string scene = _pyxFileGetNameA(zone->Scene).c_str();
        if (!dungeons.isOpen(hero_, scene)) continue;
        auto& spots = maps_[scene];
        if (spots.empty()) spots = SpotsOf(scene);
        // Spots that were won before are skipped, and the first monster that isn't beaten ends the
        // scene. A chest that brings no victory doesn't.
        for (const Spot& spot : spots)
            if (!dungeons.isWon(hero_, scene, spot.unit) && spot.stamina && !fight(spot) &&
                !spot.isChest)
                break;
    }
}

/** Spends the remaining stamina on the fight with the most experience. */
void Player::train() {
    // The pointers lead into maps_, whose lists must not change while train runs. Spots without
    // stamina are left out, which also keeps the division below from dividing by zero.
    std::vector<const Spot*> known;
    for (const auto& [scene, spots] : maps_)
        for (const Spot& spot : spots)
            if (spot.stamina && world_.get<peers::Dungeons>().isWon(hero_, scene, spot.unit))
                known.push_back(&spot);
    // Sorts by experience per stamina: 90 for 6 comes before 100 for 10.
    std::ranges::sort(known, std::greater(),
                      [](const Spot* spot) { return spot->experience / spot->stamina; });
    // When fight refuses a spot, stamina stands still and the next best one follows, which may
    // cost less. For a chest the action does nothing, so one pass ends it.
    for (const Spot* spot : known)
        repeat([this] { return hero_.value(peers::Value_Stamina); },
               [&] {
                   if (!spot->isChest) fight(*spot);
               });
}

// Improvements

bool Player::rest() {
    // useGoods eats first, and stamina is bought only if it is still below 20 then. False ends the
    // training in visit.
    const int32_t before = hero_.value(peers::Value_Stamina);
    useGoods();
    if (hero_.value(peers::Value_Stamina) < kTired) ask(Request::BuyStamina);
    return hero_.value(peers::Value_Stamina) > before;
}

void Player::exchangeIngots() {
    // The day's first trade is made even with few ingots, for the sake of the activity.
    if (hero_.money(Money_Ingots) > kSavings || !today(Activity::TradeWithHometown))
        ask(Request::ExchangeCoins);
    const auto needsPaper = [this] { return hero_.money(Money_Paper) < 20 * kPurse; };
    // The need is measured again before each exchange, so the ingots stop flowing once 30000 in
    // paper is reached.
    for (int exchange = 0; exchange < (pays_ ? 20 : 2) && needsPaper(); ++exchange)
        if (hero_.money(Money_Ingots) >= 10) ask(Request::ExchangeCoins);
}

void Player::equip() {
    const auto money = [this] { return int64_t(hero_.money(Money_Paper)); };
    // Empty slots are filled before anything is forged, so that the forge finds a piece in them.
    for (size_t unit = 0; unit < units(); ++unit) {
        const auto& worn = world_.get<peers::Wallets>().find(hero_, unit, Wallet_Worn)->slots;
        for (size_t slot = EquipSlot_FirstOrdinary; slot <= EquipSlot_LastOrdinary; ++slot)
            if (!worn[slot] && money() > kPurse) ask(Request::BuyEquipment, int(unit), int(slot));
    }
    // One round forges each worn piece once, so the levels rise evenly. It needs more rounds than
    // the default of 30. The purse is checked before a request, so the last one can leave less
    // than 1500.
    repeat(
        money,
        [&] {
            for (size_t unit = 0; unit < units(); ++unit)
                for (uint32_t slot = EquipSlot_FirstOrdinary; slot <= EquipSlot_LastOrdinary;
                     ++slot)
                    if (money() > kPurse)
                        ask(Request::UseGoods, int(unit), Wallet_Worn,
                            NetPacket_WalletUseGoods::kForge, slot);
        },
        100);
}

/** Hires better companions, which inherit the progress of the earlier ones. */
void Player::hire() {
    constexpr size_t kMost = 4;
    peers::Companions& companions = world_.get<peers::Companions>();
    for (const auto& buddy : theAtt.List<BuddyAttribute>().Records()) {
        auto& hired = companions.hired(hero_);
        const auto quality = [](const peers::Companion& one) { return one.record()->Quality; };
        const auto worst = std::ranges::min_element(hired, {}, quality);
        const bool isFull = hired.size() >= kMost;
        // With four companions, a new one must be better than the worst. A price of 2000 needs
        // 3500 in paper, because the purse stays untouched. worst is read only when the list is
        // full, as it points to the end of an empty one.
        if (companions.find(hero_, buddy->Guid) || (isFull && quality(*worst) >= buddy->Quality) ||
            hero_.money(Money_Paper) < int64_t(buddy->Cost) + kPurse)
            continue;
        // Copied now, since hiring changes the list into which worst points.
        const _GUID before = isFull ? worst->record()->Guid : _GUID{};
        ask(Request::HireBuddy, buddy->Guid);
        // If the server refused the new companion, the old one must not be dismissed. Dismissal
        // comes last because the old one has to be there to pass on its progress. source is the
        // new companion, target the old.
        if (!before || !companions.find(hero_, buddy->Guid)) continue;
        NetPacket_BuddyInherit wish;
        wish.source = buddy->Guid;
        wish.target = before;
        ask(Request::InheritBuddy, wish);
        ask(Request::FireBuddy, before);
    }
    if (const auto* formation = world_.get<peers::Formations>().current(hero_))
        world_.get<peers::Formations>().lineUp(
            hero_, *theAtt.Find<FormationIntensifyAttribute>(formation->id));
}

void Player::build() {
    if (!world_.get<peers::Missions>().isCompleted(hero_, 1) || hero_.level() < 8) return;
    repeat([this] { return hero_.money(Money_Paper); },
           [this] {
               // The hall stands twice in the list and so gets two chances a round. The money is
               // checked again before each request.
               for (int building : {Home_Hall, Home_Hall, Home_Farm, Home_SoulHouse, Home_Workshop,
                                    Home_Cemetery, Home_Kitchen})
                   if (hero_.money(Money_Paper) > 4 * kPurse) ask(Request::RaiseBuilding, building);
           });
}

/** Works in the mine and in the house of souls. */
void Player::workAtHome() {
    const auto& souls = world_.get<peers::Home>().of(hero_);
    // With more than 300 ingots the best miner depends on the vip level: a HighestMiner of 2 gives
    // 5. Otherwise it is 4.
    const int first = 3,
              best = first +
                     (hero_.money(Money_Ingots) > 3 * kSavings ? hero_.vip()->HighestMiner : 1);
    // The page is added to the miner's number, so miner 4 on page 7 is sent as 11. Better miners
    // go first.
    for (const int page : {0, 7}) {
        act(Home_Mine, page);
        for (int miner = best; miner >= first; --miner)
            for (int i = 0; i < hero_.vip()->MineBombings; ++i) act(Home_Mine, page + miner);
    }
    repeat([&] { return int64_t(souls.Souls.SkySoul); }, [&] { act(Home_SkySoulPoint); });
    act(Home_BuyEarthSoul, 0);
    // This choice, and the 6 for life souls below, is made only while more than 100 ingots are
    // left.
    if (hero_.money(Money_Ingots) > kSavings) act(Home_BuyEarthSoul, 1);
    repeat([&] { return int64_t(souls.Souls.EarthSoul); }, [&] { act(Home_EarthSoulLevel); });
    act(Home_PullLifeSouls, 2);
    if (hero_.money(Money_Ingots) > kSavings) act(Home_PullLifeSouls, 6);
    // The units share one amount of life souls, so the hero is served before the companions.
    for (int unit = 0; unit < int(units()); ++unit)
        repeat([&] { return int64_t(souls.LifeSouls.Amount); },
               [&] { act(Home_LifeSoulLevel, unit); });
}

/** Gathers what the kitchen lacks. A full store would block the daily missions of the farm. */
void Player::farm() {
    constexpr unsigned kGood = 2, kFirstVegetable = 4; // rows of the seeds and the traps
    const HomeState& home = world_.get<peers::Home>().of(hero_);
    const auto& food = home.Kitchen.Materials;
    // Food is scarce below half of the store: with room for 1000, at 499 but not at 500.
    const auto isScarce = [&](FoodMaterialClassify kind) {
        return int64_t(food[kind]) < home.GetHomeFuncData(HomeFunc_FoodStore) / 2;
    };
    // Gives row 2 if the food is scarce and the price at most a twentieth of the paper money,
    // otherwise row 0. Vegetables add 4, so their good seed is row 6.
    const auto gradeFor = [&](FoodMaterialClassify kind) {
        return isScarce(kind) && canSpare(theAtt.HomeHuntData[kGood].Money) ? kGood : 0;
    };
    for (unsigned field = 0; field < home.Farm.Fields.size(); ++field) {
        ask(Request::Farmland, Home_Harvest, field);
        // Read after the harvest and for each field anew, so the fields follow the smaller stock.
        // Rice wins a tie.
        const bool needsRice = food[Food_Rice] <= food[Food_Vegetables];
        ask(Request::Farmland, Home_Plant, field,
            needsRice ? gradeFor(Food_Rice) : kFirstVegetable + gradeFor(Food_Vegetables));
    }
    // Even with enough food, fishing and hunting are done once a day for their activities.
    if (isScarce(Food_Fish) || !today(Activity::Fish)) act(Home_Fish);
    if (isScarce(Food_Meat) || !today(Activity::Hunt)) act(Home_Hunt, int(gradeFor(Food_Meat)));
    ask(Request::FeedChicken, hero_.name.c_str()); // takes the egg, if there is one
    // If the first request took the egg, this one feeds the chicken.
    ask(Request::FeedChicken, hero_.name.c_str());
    const auto needsRaid = [this] { return today(Activity::RaidKitchen) < 2; };
    for (const bool others : {false, true}) { // other targets cost paper money
        if (needsRaid()) act(Home_RaidTargets, others);
        // The count is read before each target, so the raids end with the second success, and the
        // costly targets are not even listed if the free ones were enough.
        for (int target = 0; target < 6 && needsRaid(); ++target) ask(Request::RobKitchen, target);
    }
}

void Player::cook() {
    for (const auto& recipe : theAtt.List<RecipeAttribute>().Records()) {
        // Fills the recipes up to 3. With more at hand the count is negative and nothing is
        // bought.
        if (hero_.money(Money_Paper) > 10 * kPurse)
            buy(recipe->guidRecipe, 3 - count(*theAtt.Find<ItemAttribute>(recipe->guidRecipe)));
        repeat([&] { return count(*recipe->Food); }, [&] { act(Home_Cook, int(recipe->ID)); });
    }
}

/** Trains the ghost fire as often as the phosphor allows, and the weakest companion. */
void Player::teach() {
    const HomeCemetery& cemetery = world_.get<peers::Home>().of(hero_).Cemetery;
    const auto useOnePhosphor = [&] {
        // A fire that has burnt down must be ended before a new one is lit, and the phosphor needs
        // a burning fire. The loop ends when a round uses no phosphor.
        if (!cemetery.MinutesLeft) ask(Request::Cemetery, Home_FireEnds);
        ask(Request::Cemetery, Home_FireLives, hero_.name.c_str());
        ask(Request::Cemetery, Home_Phosphor);
    };
    repeat([&] { return int64_t(cemetery.Phosphor); }, useOnePhosphor, 200);
    const auto& hired = world_.get<peers::Companions>().hired(hero_);
    // Without companions this is the end of the list, hence the check. The price is asked for the
    // same two numbers that the request sends, so change them together.
    const auto pupil = std::ranges::min_element(hired, {}, &peers::Companion::level);
    if (pupil != hired.end() && canSpare(TrainingPrice(1, 1)))
        ask(Request::TrainBuddy, 1u, 1u, pupil->record()->Guid);
}

/** Later rows of a kind are better. The server refuses those that the hero has not unlocked. */
void Player::learnSecrets() {
    // The rows are tried in rising order, so the last one that the server accepts remains.
    for (int secret = 0; secret < int(theAtt.SkillUpLevs.size()); ++secret)
        ask(Request::ChangeSkill, 1, secret);
}

/** Plays the arena, the banquet, the hell road and the guild's activities. */
void Player::compete() {
    fightInArena();
    // The level fills the upper 32 bits, so a rise in level changes the value even if the points
    // happen to be the same as before.
    const auto experience = [this] {
        return int64_t(hero_.level()) << 32 | hero_.value(peers::Value_Experience);
    };
    ask(Request::ResetDinner);
    repeat(experience, [this] { ask(Request::EatNextDish); });
    ask(Request::NextTable);
    // The count covers the whole day, so only the difference may be added to hells_, or a second
    // visit would count the earlier hells again.
    const int32_t before = today(Activity::WalkHellRoad);
    repeat(experience, [this] { ask(Request::NextHurdles); });
    hells_ += size_t(today(Activity::WalkHellRoad) - before);
    if (hero_.guildName.empty()) ask(Request::ApplyToGuild, "夜航会");
    ask(Request::GiveToGuild, pays_ ? 1 : 0);
    ask(Request::JoinCeremony);
    if (!today(Activity::CelebrateWithGuild)) ask(Request::CallCeremonyMonster);
    ask(Request::GuildLottery);
}
