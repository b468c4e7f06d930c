#include "server/features/payments.h"

#include "Classes/att/attribute_content.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/session_records.h"
#include "Classes/rules/client_identity.h"
#include "Classes/rules/recharge_rules.h"
#include "framework/local_time.h"
#include "server/features/awards.h"
#include "server/features/tips.h"

#include <algorithm>

using namespace Hollowmere;

namespace peers {

namespace {

constexpr const char* kChannel = ClientIdentity::kChannel;
constexpr char kIngots[] = "ingots", kCard[] = "monthcard"; // products that can be ordered
constexpr int32_t kCardDays = 30;

/** The amounts that can be recharged, in yuan. */
constexpr int32_t kAmounts[] = {6, 18, 68, 98, 198, 328, 648};
constexpr const char* kWords[] = {"够喝一碗热汤", "三碗，加个蛋", "请得起一桌",  "账房记住你了",
                                  "灯会包一条街", "渡船随叫随到", "金库叹了口气"};

/** The price in yuan; 0 when the tables have no card. */
int32_t priceOfCard() {
    return theAtt.MonthlyCards.empty() ? 0 : theAtt.MonthlyCards.front().Price;
}

} // namespace

void Payments::State::SerializeXml(XmlNode& node, int load) {
    keep(node, load, "amounts", amounts);
    keep(node, load, "cardEnds", cardEnds);
    keep(node, load, "cardDays", cardDays);
    keep(node, load, "cardUnpaid", cardUnpaid);
    keep(node, load, "cardTaken", cardTaken);
}

void Payments::Order::SerializeXml(XmlNode& node, int load) {
    keep(node, load, "number", number);
    keep(node, load, "hero", hero);
    keep(node, load, "hundredths", hundredths);
    keep(node, load, "paid", paid);
    keep(node, load, "card", card);
    keep(node, load, "inNews", inNews);
}

std::string Payments::Order::describe() const {
    const std::string text = "充值" + std::to_string(hundredths / 100) + "元到账";
    if (paid <= 1) return text;
    return text + "，得到" + (card ? "月卡和" : "") + std::to_string(paid) + "元宝";
}

Payments::Payments(World& theWorld) : Feature(theWorld) {
    answerAnybody(Request::Payment, &Payments::answerPayment);
    answer(Request::MonthlyCard, &Payments::tellCard);
    answer(Request::MonthlyCardGold, &Payments::takeCardGold);
    subject("MonthlyCard", &Payments::writeCard);
    order("recharge", &Payments::recharge);
}

std::string Payments::begin(const Hero& hero, int32_t hundredths, bool card) {
    constexpr int32_t kMost = 10'000'000 * 100;
    constexpr int kMostOpen = 100; // limit for a hero; older orders were abandoned
    if (hundredths < 100 || hundredths > kMost) return {};
    const auto isOpen = [&](const Order& order) {
        return order.hero == hero.unitId && !order.paid;
    };
    if (std::ranges::count_if(orders_, isOpen) >= kMostOpen)
        orders_.erase(std::ranges::find_if(orders_, isOpen));
    orders_.push_back({_Guid2StringA(randomGuid()).c_str(), hero.unitId, hundredths, 0, card});
    return orders_.back().number;
}

Payments::Order* Payments::find(const std::string& number) {
    const auto order = std::ranges::find(orders_, number, &Order::number);
    return order == orders_.end() ? nullptr : &*order;
}

/** The bonus: the same amount again for the first recharge and for the first recharge of each
 *  offered amount, and a return that increases with the amount. */
int32_t Payments::extra(const Hero& hero, int32_t ingots) {
    const int32_t yuan = ingots / kIngotsForYuan;
    const bool isOffered =
        yuan == priceOfCard() || std::ranges::find(kAmounts, yuan) != std::end(kAmounts);
    const auto& amounts = of_[hero].amounts;
    const bool isFirst = hero.value(Value_TotalGold) == 0 ||
                         (isOffered && std::ranges::find(amounts, ingots) == amounts.end());
    return int32_t(_ChargeReturnGold(uint32_t(ingots)).Returned) + (isFirst ? ingots : 0);
}

bool Payments::credit(const std::string& number) {
    Hero* payer = pay(number);
    if (payer && world.saveNow()) tellPaid(*payer, *find(number));
    return payer;
}

Hero* Payments::pay(const std::string& number) {
    Order* order = find(number);
    Hero* payer = order && !order->paid ? world.findHero(order->hero) : nullptr;
    if (!payer) return nullptr;
    Hero& hero = *payer;
    const int32_t yuan = order->hundredths / 100;
    const int32_t ingots = yuan * kIngotsForYuan;
    const int32_t given = ingots + extra(hero, ingots);
    order->paid = uint32_t(given);
    world.noteChange();
    world.get<Awards>().grant(hero, Award().add(Money_Ingots, given));
    const int64_t total = int64_t(hero.value(Value_TotalGold)) + ingots;
    hero.setValue(Value_TotalGold, int32_t(std::min<int64_t>(total, INT32_MAX)));
    if (order->card) {
        const int64_t today = PYX::LocalDay(world.now());
        const int32_t unpaid = unpaidDays(hero);
        State& state = of_[hero];
        if (daysOfCard(hero) == 0) state.cardUnpaid = today - unpaid; // no days between two cards
        state.cardEnds = today + daysOfCard(hero) + kCardDays;
    }
    auto& amounts = of_[hero].amounts;
    if (std::ranges::find(amounts, ingots) == amounts.end()) amounts.push_back(ingots);
    return payer;
}

/** Also called for a repeated report: the player may have missed the first answer. */
void Payments::tellPaid(Hero& hero, Order& order) {
    if (hero.inWorld())
        hero.tell(order.describe());
    else if (!std::exchange(order.inNews, true))
        world.get<Tips>().report(hero, "充值", order.describe());
    if (order.card) hero.send(PacketId::MonthlyCard_AddCard, NetPacket_Int(cardFor(hero).first));
    const int32_t ingots = order.hundredths / 100 * kIngotsForYuan;
    hero.send(PacketId::SynchChargeRecord, NetPacket_IntString(ingots, kChannel));
}

/** Without an order number, the client requests an order: it sends the amount and the product. With
 *  one, it reports the payment. */
void Payments::answerPayment(GameSession& session, NetPacket_IntString& payment) {
    const std::string text = payment.text.c_str();
    if (text.empty() || text == kIngots || text == kCard)
        answerOrder(session, payment.value, text == kCard);
    else
        answerReport(session, text);
}

void Payments::answerOrder(GameSession& session, int32_t hundredths, bool card) {
    const Hero* hero = session.hero();
    if (const char* reason = hero && card ? objectionToCard(*hero, hundredths) : nullptr)
        return session.refuse(Result_Other, reason);
    const std::string number = hero ? begin(*hero, hundredths, card) : "";
    if (number.empty()) return session.refuse(Result_Other, "充值金额无效");
    NetPacket_PaymentOrderId begun;
    begun.amount = hundredths;
    begun.texts[0] = XString(number);
    // Saved at once, so that a paid order can't be lost.
    if (!world.saveNow()) return session.refuse(Result_Other, "现在无法充值，请稍后再来");
    hero->send(PacketId::UpdatePaymentOrderId, begun);
}

/** The amount is that of the order. The client repeats the report at each login until it gets a
 *  SynchChargeRecord. */
void Payments::answerReport(GameSession& session, const std::string& number) {
    const Order* known = find(number);
    Hero* payer = known ? world.findHero(known->hero) : nullptr;
    if (!payer) return session.refuse(Result_Other, "没有这笔充值");
    const bool isNew = pay(number);
    // The client repeats the report, because a crash would lose the payment here.
    if (!world.saveNow()) return session.refuse(Result_Other, "现在无法存盘");
    // Others who play on the same device repeat the report, too.
    if (isNew || session.hero() == payer) tellPaid(*payer, *find(number));
}

// The monthly card

int32_t Payments::daysOfCard(const Hero& hero) {
    State& state = of_[hero];
    const int64_t today = PYX::LocalDay(world.now());
    if (const int32_t days = std::exchange(state.cardDays, 0)) state.cardEnds = today + days;
    return int32_t(std::max<int64_t>(state.cardEnds - today, 0));
}

int32_t Payments::unpaidDays(const Hero& hero) {
    daysOfCard(hero); // converts the state of an older world
    State& state = of_[hero];
    const int64_t today = PYX::LocalDay(world.now());
    if (state.cardUnpaid == 0) state.cardUnpaid = today + std::exchange(state.cardTaken, 0);
    return int32_t(std::max<int64_t>(std::min(today + 1, state.cardEnds) - state.cardUnpaid, 0));
}

/** A card is shown until its last ingots are taken. */
NetPacket_IntInt Payments::cardFor(const Hero& hero) {
    const int32_t days = daysOfCard(hero), waits = unpaidDays(hero) > 0;
    return NetPacket_IntInt(std::max(days, waits), days > 0 && !waits);
}

const char* Payments::objectionToCard(const Hero& hero, int32_t hundredths) {
    if (!priceOfCard() || hundredths != priceOfCard() * 100) return "充值金额无效";
    return daysOfCard(hero) > theAtt.MonthlyCards.front().RenewDays ? "月卡还没有到期" : nullptr;
}

void Payments::nextDay(Hero& hero) {
    of_[hero].cardTaken = 0;
    if (hero.inWorld()) hero.send(PacketId::MonthlyCard, cardFor(hero));
}

void Payments::tellCard(Hero& hero, NetPacket_Null&) {
    hero.send(PacketId::MonthlyCard, cardFor(hero));
}

void Payments::takeCardGold(Hero& hero, NetPacket_Null&) {
    const int32_t days = unpaidDays(hero);
    if (days == 0 || theAtt.MonthlyCards.empty())
        return hero.refuse("今天已经领取过了，明天再来吧");
    const Award ingots = Award().add(Money_Ingots, days * theAtt.MonthlyCards.front().DailyIngots);
    if (!world.get<Awards>().give(hero, ingots)) return;
    of_[hero].cardUnpaid = PYX::LocalDay(world.now()) + 1;
    hero.send(PacketId::MonthlyCardGold, cardFor(hero));
}

void Payments::writeCard(const Hero& hero, XmlNode& root) {
    NetPacket_IntInt card = cardFor(hero);
    keep(root, 0, "Geted", card.second);
    keep(root, 0, "CanGetNum", card.first);
}

/** A larger amount has a larger heap on its picture. */
static XString pictureOf(int32_t yuan) {
    constexpr int32_t kSteps[] = {18, 30, 68, 98, 198, 328, 648};
    const auto heap = 1 + std::ranges::count_if(kSteps, [=](int32_t step) { return yuan >= step; });
    XString picture;
    picture.Format("ui/image/function/iap/gold%d.png", int(heap));
    return picture;
}

/** The goods that the channel's service may sell. */
static NetPacket_AuthGoodsInfo authorisedGoods() {
    NetPacket_AuthGoodsInfo packet;
    const auto add = [&](int32_t yuan, const char* description, const char* product) {
        IAPSaleAttribute& goods = packet.goods.emplace_back();
        goods.icon = pictureOf(yuan);
        goods.title.Format("%d元宝", yuan * kIngotsForYuan);
        goods.description = description;
        goods.price.Format("￥%d元", yuan);
        goods.productId = product;
        goods.amount = yuan;
    };
    for (size_t i = 0; i < std::size(kAmounts); ++i) add(kAmounts[i], kWords[i], kIngots);
    if (priceOfCard()) {
        add(priceOfCard(), "月卡：每日再领元宝", kCard);
        packet.goods.back().icon = "ui/image/function/iap/month.png";
    }
    return packet;
}

void Payments::offer(const Hero& hero) {
    hero.send(PacketId::AuthGoodsInfo, authorisedGoods());
}

/** Written in the form in which the client reads its charge records. */
void Payments::describe(const Hero& hero, XmlNode& document) {
    const auto& amounts = of_[hero].amounts;
    if (amounts.empty()) return;
    document.AddAttrib("CRMAPSIZE") = "1";
    document.AddAttrib("CR_0_Name") = kChannel;
    document.AddAttrib("CR_0_Size").Format("%zu", amounts.size());
    for (size_t i = 0; i < amounts.size(); ++i) {
        XString name;
        name.Format("CR_%s_%zu_Value", kChannel, i);
        document.AddAttrib(name).Format("%d", amounts[i]);
    }
}

void Payments::SerializeXml(XmlNode& node, int load) {
    keepEach(node, load, "order", orders_);
}

/** "recharge 6": recharges 6 yuan */
bool Payments::recharge(Hero& hero, std::istream& words) {
    int32_t yuan;
    return words >> yuan && yuan > 0 && yuan <= INT32_MAX / 100 && credit(begin(hero, yuan * 100));
}

std::unique_ptr<Feature> make_payments(World& world) {
    return std::make_unique<Payments>(world);
}

} // namespace peers
