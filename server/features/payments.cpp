#include "server/features/payments.h"

#include "Classes/att/attribute_content.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/session_records.h"
#include "server/features/accounts.h"

#include <algorithm>

using namespace Hollowmere;

namespace peers {

namespace {

constexpr char kChannel[] = "vy";
constexpr int32_t kCardDays = 30;

/** What can be recharged, in yuan. */
constexpr int32_t kAmounts[] = {6, 18, 68, 98, 198, 328, 648};

struct Payment {
    std::string order;
    int32_t hundredths = 0;
    void SerializeXml(XmlNode& node, int load) {
        keep(node, load, "order", order);
        keep(node, load, "hundredths", hundredths);
    }
};

} // namespace

void Payments::State::SerializeXml(XmlNode& node, int load) {
    keep(node, load, "amounts", amounts);
    keep(node, load, "cardDays", cardDays);
    keep(node, load, "cardTaken", cardTaken);
}

void Payments::Waiting::SerializeXml(XmlNode& node, int load) {
    keep(node, load, "account", account);
    keep(node, load, "order", order);
    keep(node, load, "hundredths", hundredths);
}

Payments::Payments(World& theWorld) : Feature(theWorld) {
    answerAnybody(11, &Payments::note);
    answer(281, &Payments::tellCard);
    answer(283, &Payments::takeCardGold);
    subject("MonthlyCard", &Payments::writeCard);
    order("recharge", &Payments::recharge);
}

bool Payments::credit(Hero& hero, const std::string& order, int32_t hundredths) {
    const int32_t ingots = int32_t(int64_t(hundredths) * kIngotsForYuan / 100);
    const int64_t total = int64_t(hero.value(Value_TotalGold)) + ingots;
    if (order.empty() || ingots <= 0 || total > INT32_MAX || received.contains(order) ||
        !hero.changeMoney(Money_Ingots, ingots))
        return false;
    received[order] = hundredths;
    hero.setValue(Value_TotalGold, int32_t(total));
    if (isCard(hero, hundredths)) {
        of_[hero].cardDays += kCardDays;
        hero.send(282, NetPacket_Int(of_[hero].cardDays));
    }
    auto& amounts = of_[hero].amounts;
    if (std::ranges::find(amounts, ingots) == amounts.end()) amounts.push_back(ingots);
    hero.send(121, NetPacket_IntString(ingots, kChannel));
    return true;
}

void Payments::note(GameSession& session, NetPacket_IntString& payment) {
    const std::string order = payment.text.c_str();
    if (session.hero()) {
        if (!credit(*session.hero(), order, payment.value))
            session.refuse(Result_Other, "这笔充值已经处理过了");
    } else if (!session.account.empty() && received.emplace(order, payment.value).second) {
        waiting_.push_back({session.account, order, payment.value});
    }
}

// The monthly card, which is known by its price

bool Payments::isCard(const Hero& hero, int32_t hundredths) {
    const auto& cards = theAtt.MonthlyCards;
    return !cards.empty() && hundredths == cards.front().Value0 * 100 &&
           of_[hero].cardDays <= cards.front().RenewDays;
}

void Payments::nextDay(Hero& hero) {
    State& state = of_[hero];
    state.cardDays = std::max(state.cardDays - 1, 0);
    state.cardTaken = 0;
    if (hero.inWorld()) hero.send(281, NetPacket_IntInt(state.cardDays, 0));
}

void Payments::tellCard(Hero& hero, NetPacket_Null&) {
    hero.send(281, NetPacket_IntInt(of_[hero].cardDays, int32_t(of_[hero].cardTaken)));
}

void Payments::takeCardGold(Hero& hero, NetPacket_Null&) {
    State& state = of_[hero];
    if (state.cardDays <= 0 || state.cardTaken || theAtt.MonthlyCards.empty())
        return hero.refuse("今天已经领取过了，明天再来吧");
    if (!hero.changeMoney(Money_Ingots, theAtt.MonthlyCards.front().Value2)) return;
    state.cardTaken = 1;
    hero.send(283, NetPacket_IntInt(state.cardDays, 1));
}

void Payments::writeCard(Hero& hero, XmlNode& root) {
    keep(root, 0, "Geted", of_[hero].cardTaken);
    keep(root, 0, "CanGetNum", of_[hero].cardDays);
}

/** What the channel's service may sell. */
static NetPacket_AuthGoodsInfo authorisedGoods() {
    NetPacket_AuthGoodsInfo packet;
    const auto add = [&](int32_t yuan, const char* description, const char* product) {
        IAPSaleAttribute& goods = packet.goods.emplace_back();
        goods.icon = "ui/image/function/iap/gold.png";
        goods.title.Format("%d元宝", yuan * Payments::kIngotsForYuan);
        goods.description = description;
        goods.price.Format("%d元", yuan);
        goods.productId = product;
        goods.amount = yuan;
    };
    for (const int32_t yuan : kAmounts) add(yuan, "首次充值双倍", "ingots");
    if (!theAtt.MonthlyCards.empty())
        add(theAtt.MonthlyCards.front().Value0, "月卡：每日再领元宝", "monthcard");
    return packet;
}

void Payments::offer(const Hero& hero) {
    hero.send(292, authorisedGoods());
}

void Payments::entered(Hero& hero) {
    const auto isHis = [&](const Waiting& payment) {
        return world.get<Accounts>().heroOf(payment.account) == &hero;
    };
    for (const Waiting& payment : waiting_) {
        if (!isHis(payment)) continue;
        received.erase(payment.order);
        credit(hero, payment.order, payment.hundredths);
    }
    std::erase_if(waiting_, isHis);
}

/** As the client's hero reads its charge records. */
void Payments::describe(Hero& hero, XmlNode& document) {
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
    keepEach(node, load, "waiting", waiting_);
    std::vector<Payment> payments;
    for (const auto& [order, hundredths] : received) payments.push_back({order, hundredths});
    keepEach(node, load, "payment", payments);
    for (const Payment& payment : payments) received[payment.order] = payment.hundredths;
}

/** "recharge 6": so many yuan */
bool Payments::recharge(Hero& hero, std::istream& words) {
    int32_t yuan;
    return words >> yuan && yuan > 0 && yuan <= INT32_MAX / 100 &&
           credit(hero, _Guid2StringA(randomGuid()).c_str(), yuan * 100);
}

std::unique_ptr<Feature> make_payments(World& world) {
    return std::make_unique<Payments>(world);
}

} // namespace peers
