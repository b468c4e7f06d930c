/*
 * Describes a hero twice, from the server's world and from the client's unit, as text with one
 * named line per fact. The constructor fills both texts under the world's mutex: values, then
 * units with wallets and statistics, then subjects. Both must name the same facts in the same
 * order, because difference() pairs lines by position. For subjects, the server's XML is read into
 * a fresh client object and written again by the client's own code; what such an object doesn't
 * write back is described by the functions in kUnwritten.
 */
#include "tests/support/both_sides.h"

#include "Classes/att/feature_attributes.h"
#include "Classes/subject/dungeons_subject.h"
#include "Classes/subject/ghost_souls_subject.h"
#include "Classes/subject/guild_subject.h"
#include "Classes/subject/match_subject.h"
#include "Classes/subject/samsara_subject.h"
#include "Classes/subject/subject_factory.h"
#include "Classes/subject/timers_subject.h"
#include "Classes/unit/hero_unit.h"
#include "server/features/companions.h"
#include "server/features/wallets.h"

#include <functional>
#include <set>
#include <sstream>

using namespace Hollowmere;

namespace {

// The line break after a fact is what difference() splits the text at.
template <class Value>
void add(std::string& side, const std::string& name, const Value& value) {
    std::ostringstream line;
    line << name << " " << value << "\n";
    side += line.str();
}

// Takes a fact for both texts at once, which keeps their lines in step. The tellUnits() functions
// fill one text each and have to keep the order themselves.
struct Sides {
    std::string server, client;

    template <class Left, class Right>
    void line(const std::string& name, const Left& onServer, const Right& onClient) {
        add(server, name, onServer);
        add(client, name, onClient);
    }
};

// Lists the statistics whose pair tests true, each with its kind. Kind 3 with value 50 and bonus 5
// becomes "3=50+5 ".
std::string tell(const BattleData& data) {
    std::string text;
    for (int kind = BattleData_MaxLife; kind < BattleData_End; ++kind)
        if (const auto pair = data.Get(kind))
            text += std::to_string(kind) + "=" + std::to_string(pair.value) + "+" +
                    std::to_string(pair.bonus) + " ";
    return text;
}

// Shared by both wallet overloads below, so that equal goods give equal text: 5 pieces of item
// 1001 in slot 2 become " 2=1001*5", followed by their XML.
std::string tellGoods(size_t slot, uint32_t item, int32_t stack, const char* xml) {
    return " " + std::to_string(slot) + "=" + std::to_string(item) + "*" + std::to_string(stack) +
           xml;
}

// Begins with the number of slots, so wallets of different size differ even when their goods
// agree. Empty slots are left out; the slot number before the goods still shows when they have
// moved.
std::string tell(const peers::Wallet& wallet) {
    std::string text = std::to_string(wallet.slots.size()) + ":";
    for (size_t slot = 0; slot < wallet.slots.size(); ++slot)
        if (const peers::Goods& goods = wallet.slots[slot])
            text += tellGoods(slot, goods.itemId, goods.stack, goods.xml.c_str());
    return text;
}

std::string tell(const QVWallet& wallet) {
    std::string text = std::to_string(wallet.get_SlotCount()) + ":";
    for (int slot = 0; slot < wallet.get_SlotCount(); ++slot)
        if (const auto goods = wallet[size_t(slot)])
            text += tellGoods(size_t(slot), goods->Attribute->ID, goods->StackDurable,
                              goods->get_Xml());
    return text;
}

void tellValues(const peers::Hero& server, const QVHeroUnit& client, Sides& sides) {
    sides.line("level", server.level(), int32_t(client.get_Level()));
    for (int kind = 0; kind < Money_Count; ++kind)
        sides.line("money " + std::to_string(kind), server.money(MoneyClassify(kind)),
                   int32_t(client.get_Currency(MoneyClassify(kind))));
    for (int kind = SingleValue_Stamina; kind < SingleValue_End; ++kind) {
        // The power is skipped: the server derives it from the statistics below, a second later.
        if (kind == SingleValue_FormationPower) continue;
        sides.line("value " + std::to_string(kind),
                   kind == SingleValue_VipLevel ? server.vipLevel()
                                                : server.value(peers::HeroValue(kind)),
                   int32_t(client.get_SingleValue(SingleValueClassify(kind))));
    }
    sides.line("total login gifts", server.longValue(Uint64Value_TotalLoginGifts),
               client.get_SingleValueUint64(Uint64Value_TotalLoginGifts));
}

// Unit 0 is the hero and unit n is companion n - 1. The hero has a wallet of each kind below
// Wallet_None, a companion just kind 0.
void tellUnits(peers::World& world, const peers::Hero& hero, std::string& side) {
    auto& wallets = world.get<peers::Wallets>();
    const auto& companions = world.get<peers::Companions>().hired(hero);
    for (size_t unit = 0; unit <= companions.size(); ++unit) {
        const std::string name = "unit " + std::to_string(unit);
        if (unit != 0) {
            const peers::Companion& companion = companions[unit - 1];
            add(side, name + " is", companion.buddyId);
            add(side, name + " level", companion.level);
            add(side, name + " experience", companion.experience);
        }
        for (int kind = 0; kind < (unit ? 1 : Wallet_None); ++kind)
            add(side, name + " wallet " + std::to_string(kind),
                tell(*wallets.find(hero, unit, kind)));
        add(side, name + " statistics", tell(wallets.statistics(hero, unit)));
    }
}

// The client's half of the comparison. Names and order must match the function above line for
// line; a line added to one alone would shift what follows.
void tellUnits(const QVHeroUnit& hero, std::string& side) {
    for (unsigned unit = 0; unit <= hero.get_Buddies().size(); ++unit) {
        const std::string name = "unit " + std::to_string(unit);
        const auto own = hero.get_EquipableUnit(unit);
        if (unit != 0) {
            add(side, name + " is", hero.get_Buddies()[unit - 1]->get_BuddyAttribute()->ID);
            add(side, name + " level", own->get_Level());
            add(side, name + " experience", own->get_Exp());
        }
        for (int kind = 0; kind < (unit ? 1 : Wallet_None); ++kind)
            add(side, name + " wallet " + std::to_string(kind),
                tell(*own->get_Wallet(WalletClassify(kind))));
        add(side, name + " statistics", tell(*own->get_Stats()));
    }
}

// Subjects

/** The names of all attributes, and of all elements with a text. */
void collectNames(const XmlNode& node, std::set<std::string>& names) {
    if (!node.get_Text().IsEmpty()) names.insert(node.get_Name().c_str());
    for (const auto& attribute : node.get_Attributes()) names.insert(attribute.name.c_str());
    for (const auto& child : node.get_Children()) collectNames(*child, names);
}

/** Removes the records of units that have eaten nothing, and sorts the others. */
void keepEaten(XmlNode& foods) {
    std::vector<std::pair<std::string, std::string>> eaten; // by whom
    for (const auto& unit : foods.get_Children()) {
        const std::string counts = unit->get_Text().c_str();
        // A count with a digit from 1 to 9 is more than zero: "0,0" is dropped, "0,10" is kept.
        if (counts.find_first_of("123456789") != std::string::npos)
            eaten.emplace_back(unit->FindAttribValue("id").c_str(), counts);
    }
    // Sorted by id, so that the order in which the units were stored makes no difference.
    std::ranges::sort(eaten);
    foods = XmlNode(foods.get_Name());
    for (const auto& [who, counts] : eaten) {
        XmlNode& unit = *foods.AddNode("F");
        unit.AddAttrib("id") = who.c_str();
        unit.set_Text(counts.c_str());
    }
}

// Turns a subject into text and adds the names it wrote. Mode 0 of SerializeXml() writes, while
// tellSubject() reads with mode 1.
std::string write(QVSubject& subject, std::set<std::string>& names) {
    XmlNode document(subject.get_SubjectName());
    subject.SerializeXml(document, 0);
    // Done before keepEaten(), so that the names in dropped records still count as written.
    collectNames(document, names);
    if (document.get_Name() == "Foods") keepEaten(document);
    XString text;
    document.ToString(text);
    return text.c_str();
}

/** Data that a subject reads but does not write: their names, and a function that describes them.
 *  The function's first side is the server's. */
struct Unwritten {
    std::set<std::string> names;
    std::function<void(const QVSubject& server, const QVSubject& client, Sides& sides)> tell;
};

// Remaining times up to 300 seconds apart count as equal, and both lines then say "runs". With
// 1000 and 1290 seconds the sides agree; with 1000 and 1301 the seconds themselves are printed. A
// timer that neither side has gives no line.
void tellTimers(const QVSubject& server, const QVSubject& client, Sides& sides) {
    constexpr int kLast = 64, kMostApart = 300; // seconds; the clock of a test may be faster
    const auto& fresh = dynamic_cast<const QVTimePoolSubject&>(server);
    const auto& own = dynamic_cast<const QVTimePoolSubject&>(client);
    for (int timer = 0; timer <= kLast; ++timer) {
        const auto kind = TimePoolClassify(timer);
        if (!fresh.HasTimer(kind) && !own.HasTimer(kind)) continue;
        const int left = fresh.GetTimerLastSecs(kind), ownLeft = own.GetTimerLastSecs(kind);
        const bool agree =
            fresh.HasTimer(kind) == own.HasTimer(kind) && std::abs(left - ownLeft) <= kMostApart;
        const std::string name = "timer " + std::to_string(timer);
        if (agree)
            sides.line(name, "runs", "runs");
        else
            sides.line(name, std::to_string(left) + " s", std::to_string(ownLeft) + " s");
    }
}

// Gives one line per zone of the attribute table. A scene without a schedule gives an empty text,
// the same as one with an empty list.
void tellSchedule(const QVSubject& server, const QVSubject& client, Sides& sides) {
    const auto tellScene = [](const QVSubject& schedule, const ZoneAttribute& zone) {
        std::string text;
        const auto* entries =
            dynamic_cast<const QVBattleSchedule&>(schedule).QueryScheduleScene(zone.Scene);
        if (entries)
            for (const uint32_t entry : *entries) text += std::to_string(entry) + " ";
        return text;
    };
    for (const auto& zone : theAtt.List<ZoneAttribute>().Records())
        sides.line(zone->Scene.c_str(), tellScene(server, *zone), tellScene(client, *zone));
}

void tellTower(const QVSubject& server, const QVSubject& client, Sides& sides) {
    const auto tellCells = [](const QVSubject& subject) {
        const auto& tower = dynamic_cast<const QVSamsaraSubject&>(subject);
        std::string text = tower.Tower->StateToString().c_str();
        for (int cell = 0; cell < SamsaraGrid::kColumns * SamsaraGrid::kRows; ++cell) {
            int life = 0, most = 0;
            // Cells are counted column by column: with 3 rows, cell 7 would be column 2, row 1.
            const SamsaraGrid::Place place{cell / SamsaraGrid::kRows, cell % SamsaraGrid::kRows};
            // The client keeps old values of other floors, so only present monsters are compared.
            if (tower.Tower->StateOf(place) != SamsaraGrid::kMonster) continue;
            if (tower.GetSpecPosNpcLifeAndMaxLife(place, life, most) && most)
                text += std::to_string(life) + "/" + std::to_string(most) + " ";
        }
        return text;
    };
    sides.line("tower", tellCells(server), tellCells(client));
}

// A hero without a guild gives "none", so two sides without one agree. The names in Ceremony are
// added by hand after the guild's own XML.
void tellGuild(const QVSubject& server, const QVSubject& client, Sides& sides) {
    const auto tellOne = [](const QVSubject& subject) {
        const auto& guild = dynamic_cast<const QVGuildSubject&>(subject).GetGuild();
        if (!guild) return std::string("none");
        XmlNode document("guild");
        guild->SerializeXml(document, 0);
        XString text;
        document.ToString(text);
        for (const XString& name : guild->Ceremony) text += name + ";";
        return std::string(text.c_str());
    };
    sides.line("guild", tellOne(server), tellOne(client));
}

void tellGhostSouls(const QVSubject& server, const QVSubject& client, Sides& sides) {
    const auto tellOne = [](const QVSubject& subject) {
        const auto& souls = dynamic_cast<const QVGhostSoulSubject&>(subject);
        return std::to_string(souls.CopperCost) + " " + std::to_string(souls.GoldCost) + " " +
               _Guid2StringA(souls.get_NeedItemGUID()).c_str();
    };
    sides.line("prices of souls", tellOne(server), tellOne(client));
}

// Serves two subjects in kUnwritten, so the line begins with the name of the one at hand.
void tellMatch(const QVSubject& server, const QVSubject& client, Sides& sides) {
    const auto tellStep = [](const QVSubject& subject) {
        const auto& match = dynamic_cast<const QVMatchSubject&>(subject);
        return std::to_string(match.get_Step()) + " " + std::to_string(match.get_StepFlag());
    };
    sides.line(server.get_SubjectName() + std::string(" step"), tellStep(server), tellStep(client));
}

// Names listed here pass as compared in tellSubject(), whether or not the function describes them.
// List a name only when its function shows it, or a difference in it goes unnoticed.
const std::map<std::string, Unwritten> kUnwritten{
    {"Match1V1", {{"STE", "STA"}, tellMatch}},
    {"GuildWar", {{"STE", "STA"}, tellMatch}},
    {"GhostSoul", {{"CopperCost", "GoldCost", "NeedItemGUID"}, tellGhostSouls}},
    {"Samsara", {{"Samsara", "xy", "v"}, tellTower}},
    {"Guild",
     {{"guild", "Name", "Master", "Announce", "Lev", "Exp", "Count", "Rank", "Flag", "Saving",
       "ClearTime", "Ceremony"},
      tellGuild}},
    {"TimePool", {{"e", "LastSecs", "time"}, tellTimers}},
    {"BattleSchedule", {{"Scene", "Ids"}, tellSchedule}},
};

// The fresh subject stands for the server: it reads the server's document and is written by the
// same code as the client's own, so formatting can't look like a difference. A name found in the
// document but neither written nor listed in kUnwritten gives a differing line, which makes newly
// sent data fail the comparison until it is covered.
void tellSubject(const std::string& name, const XmlNode& document, const QVHeroUnit& hero,
                 Sides& sides) {
    const auto own = hero.QuerySubject<QVSubject>(name.c_str());
    const auto fresh = QVSubjectFactory::CreateSubject(name.c_str());
    if (!own || !fresh) return sides.line("subject " + name, "is there", "is missing");
    fresh->Initialize(hero.get_Master().get(), 0, nullptr);
    // SerializeXml() takes a node it may change, and the original is still needed for its names.
    XmlNode copy(document);
    fresh->SerializeXml(copy, 1);

    std::set<std::string> told, written;
    const std::string onServer = write(*fresh, written);
    sides.line("subject " + name, onServer, write(*own, written));
    collectNames(document, told);
    const auto rest = kUnwritten.find(name);
    if (rest != kUnwritten.end()) {
        rest->second.tell(*fresh, *own, sides);
        written.insert(rest->second.names.begin(), rest->second.names.end());
    }
    for (const std::string& each : told)
        if (!written.contains(each))
            sides.line(name + "." + each, "is told",
                       "is never written: let both_sides.cpp compare it");
    fresh->OnOwnerDestroyed();
}

} // namespace

// The lock holds the server's state still while it is described. A hero the world doesn't know
// gives a single differing line.
BothSides::BothSides(peers::World& world, const QVHeroUnit& hero) {
    const std::lock_guard lock(world.mutex);
    peers::Hero* const known = world.findHero(hero.get_Name().c_str());
    Sides sides;
    if (known) {
        tellValues(*known, hero, sides);
        tellUnits(world, *known, sides.server);
        tellUnits(hero, sides.client);
        for (const auto& [name, write] : world.subjects) {
            XmlNode document(name.c_str());
            write(*known, document);
            tellSubject(name, document, hero, sides);
        }
    } else {
        sides.line("hero", "nobody", hero.get_Name().c_str());
    }
    server = std::move(sides.server);
    client = std::move(sides.client);
}

// Returns at most five differing pairs of lines, and an empty text when both sides agree.
std::string BothSides::difference() const {
    constexpr int kMostLines = 5;
    std::istringstream left(server), right(client);
    std::string text;
    int lines = 0;
    for (std::string onServer, onClient; lines < kMostLines;) {
        const bool more = bool(std::getline(left, onServer));
        // getline() comes first in the condition, so that the client's text advances on each turn
        // even after the server's has ended. The side that has ended gives an empty line, and the
        // rest of the other is still reported.
        if (!std::getline(right, onClient) && !more) break;
        if (onServer == onClient) continue;
        text += "\n  server: " + onServer + "\n  client: " + onClient;
        ++lines;
    }
    return text;
}
