/*
 * Creates heroes from the templates in the tables and brings them to their clients. load() lets
 * every feature prepare the hero, then writes money, values and the features' additions into one
 * document and sends it. The pages of subjects follow, one per request through nextSubject(), or
 * all together through sendPages() when the client lost its connection. Both use writeSubject(),
 * and both end with a page whose count and index are -1. The orders at the end change level, money
 * and values directly.
 */
#include "server/features/entering.h"

#include "Classes/att/role_attributes.h"
#include "Classes/netpkt/hero_records.h"
#include "Classes/rules/names.h"
#include "framework/path.h"
#include "server/features/companions.h"
#include "server/features/gifts.h"
#include "server/features/tips.h"
#include "server/features/wallets.h"

using namespace Hollowmere;

namespace peers {

namespace {

// Names of hero values in the document. The second part is an int, so that the plain numbers 35
// and 36 can stand beside the named values; load() casts them all to HeroValue.
constexpr std::pair<const char*, int> kDocumentValues[] = {
    {"Stamina", Value_Stamina},
    {"Exp", Value_Experience},
    {"BExp", Value_Prestige},
    {"BLvl", Value_BuddyRank},
    {"SP", Value_SkillPoints},
    {"SkyLamp", Value_SkyLamps},
    {"BuyStaNum", Value_StaminaBought},
    {"LevelAward", Value_LevelGifts},
    {"VipGift", Value_VipGifts},
    {"FreeSweepLeftNum", 35},
    {"ShareLeftNum", 36},
    {"Rank", Value_Rank},
    {"TotalGold", Value_TotalGold},
    {"Days", Value_DailyLogin},
    {"LoginDays", Value_LoginDays},
    {"FormationFightPower", Value_Power},
};

} // namespace

Entering::Entering(World& theWorld) : Feature(theWorld) {
    answer(Request::Subjects, &Entering::nextSubject);
    answer(Request::MoreTips, &Entering::finish);
    order("level", &Entering::setLevel);
    order("money", &Entering::addMoney);
    order("value", &Entering::setValue);
}

// A wrong profession, sex or form of name gets one message; a name that sounds official gets the
// same one as a name that is taken. world.prepare() runs here and not in the other create(), whose
// callers get the hero without it.
Hero* Entering::create(GameSession& session, const NetPacket_NewHero& wish) {
    if (!findTemplate(wish.profession, wish.sex) || !IsName(wish.name)) {
        session.refuse(Result_Other, "新建角色失败");
        return nullptr;
    }
    const bool isFree = !SoundsOfficial(wish.name);
    Hero* hero = isFree ? create(wish.name.c_str(), wish.profession, wish.sex) : nullptr;
    if (hero)
        world.prepare(*hero);
    else
        session.refuse(Result_Other, "名字已被使用");
    return hero;
}

Hero* Entering::create(const std::string& name, int profession, int sex) {
    const HeroAttribute* record = findTemplate(profession, sex);
    // The template is looked up first, so that no hero is added to the world for a profession and
    // sex that the tables lack.
    Hero* hero = record ? world.addHero(name) : nullptr;
    if (!hero) return nullptr;
    hero->profession = uint8_t(profession);
    hero->sex = uint8_t(sex);
    hero->scene = _pyxFileGetNameA(record->Scene).c_str();
    hero->x = record->Location[0];
    hero->y = record->Location[1];
    // A template with level 0 still gives a hero of level 1.
    hero->setLevel(std::max(record->Level, 1));
    hero->changeMoney(Money_Paper, record->Money);
    hero->changeMoney(Money_Ingots, record->Gold);
    if (!theAtt.VipCapabilities.empty())
        hero->setValue(Value_Stamina, theAtt.VipCapabilities[0].MaxStamina);

    // Called last, so that features find the level, money and place of the new hero already set.
    for (const auto& [key, feature] : world.features()) feature->born(*hero);
    return hero;
}

void Entering::load(GameSession& session, Hero& hero, bool atOnce) {
    // All features come first, because arriving() may still change what the document is about to
    // contain; Experience, for one, adds to the hero's experience there.
    for (const auto& [name, feature] : world.features()) feature->arriving(hero);
    XmlNode document("hero");
    // Paper money and ingots are missing from this loop's range on purpose of the format: they
    // travel in fields of the packet below.
    for (int kind = Money_GhostCrystals; kind < Money_Count; ++kind)
        keepValue(document, ("c" + std::to_string(kind)).c_str(), hero.money(MoneyClassify(kind)));
    for (const auto& [name, kind] : kDocumentValues)
        keepValue(document, name, hero.value(HeroValue(kind)));
    keepValue(document, "TotalLoginAward", hero.longValue(kTotalLoginGifts));
    keep(document, 0, "ANToken", hero.awardToken);
    for (const auto& [name, feature] : world.features()) feature->describe(hero, document);

    NetPacket_LoadHero record;
    record.name = XString(hero.name);
    record.profession = hero.profession;
    // The sex shares its byte with a flag, which is set when the companions are going to be sent
    // without a request.
    record.sex = uint8_t(hero.sex | (atOnce ? NetPacket_LoadHero::kNoCompanionPull : 0));
    record.level = hero.level();
    record.paperMoney = hero.money(Money_Paper);
    record.goldIngots = hero.money(Money_Ingots);
    record.guid = hero.guid;
    document.ToString(record.document);
    session.take(hero);
    session.Send(PacketId::LoadHero, record);
    if (atOnce) sendPages(hero);
}

/** Sends all pages, in the order in which a client would request them. */
void Entering::sendPages(Hero& hero) {
    world.get<Companions>().sendPages(hero);
    world.get<Wallets>().sendPages(hero);
    NetPacket_SynchSubject page;
    page.pageCount = -1; // the client must not request the next one
    // One packet serves for all pages: name and document are replaced, and the index grows by one
    // each time. The order is that of world.subjects, as in nextSubject().
    for (const auto& [name, write] : world.subjects) {
        page.name = XString(name);
        page.document = writeSubject(hero, name);
        hero.send(PacketId::Subjects, page);
        ++page.pageIndex;
    }
    NetPacket_SynchSubject end;
    end.pageCount = end.pageIndex = -1;
    hero.send(PacketId::Subjects, end);
}

/** The request contains the index of the next page in its low half, and the number of pages. */
void Entering::nextSubject(Hero& hero, NetPacket_Int& page) {
    // In 0x00050002, for example, the index is 2. The high half is ignored, since the answer
    // states the server's own number of pages.
    const size_t index = uint32_t(page.value) & 0xFFFF;
    NetPacket_SynchSubject answer;
    // One past the last page is the normal end and not an error: the client learns from -1 that
    // there are no more.
    if (index >= world.subjects.size()) {
        answer.pageCount = answer.pageIndex = -1;
        return hero.send(PacketId::Subjects, answer);
    }
    const std::string& name = std::next(world.subjects.begin(), ptrdiff_t(index))->first;
    answer.pageCount = int16_t(world.subjects.size());
    answer.pageIndex = int16_t(index);
    answer.name = XString(name);
    answer.document = writeSubject(hero, name);
    hero.send(PacketId::Subjects, answer);
}

// The name must be a known subject: at() throws for any other. The page functions take theirs from
// world.subjects itself, while sendSubject() relies on its caller.
XString Entering::writeSubject(const Hero& hero, const std::string& name) {
    XmlNode document(name.c_str());
    world.subjects.at(name)(hero, document);
    XString text;
    document.ToString(text);
    return text;
}

void Entering::sendSubject(Hero& hero, const std::string& name) {
    NetPacket_EnableSubject packet;
    packet.name = XString(name);
    packet.document = writeSubject(hero, name);
    hero.send(PacketId::EnableSubject, packet);
}

/** The client also sends this when its last tip is gone. */
void Entering::finish(GameSession& session, NetPacket_Null&) {
    // The same request has two meanings. Before the hero is in the world it completes the
    // entering; later it asks for further tips.
    if (!session.inWorld()) return session.enter();
    world.get<Tips>().sendMore(*session.hero());
}

bool Entering::setLevel(Hero& hero, std::istream& words) {
    int32_t level;
    if (!(words >> level)) return false;
    hero.setLevel(level);
    return true;
}

/** Kind and amount; the kinds are those of MoneyClassify. */
bool Entering::addMoney(Hero& hero, std::istream& words) {
    int32_t kind, amount;
    // Words that are missing or not numbers fail here together with unknown kinds, before the cast
    // to MoneyClassify. The result of changeMoney() becomes that of the order.
    if (!(words >> kind >> amount) || kind < 0 || kind >= Money_Count) return false;
    return hero.changeMoney(MoneyClassify(kind), amount);
}

bool Entering::setValue(Hero& hero, std::istream& words) {
    int32_t kind, value;
    // Both ends are checked, so that the cast below can't produce a kind outside the hero's
    // values.
    if (!(words >> kind >> value) || kind < Value_First || kind >= Value_End) return false;
    hero.setValue(HeroValue(kind), value);
    return true;
}

std::unique_ptr<Feature> make_entering(World& world) {
    return std::make_unique<Entering>(world);
}

} // namespace peers
