#include "server/features/payments.h"

#include "Classes/netpkt/common_records.h"
#include "server/features/accounts.h"

#include <algorithm>

using namespace Hollowmere;

namespace peers {

namespace {

constexpr char kChannel[] = "vy";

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
}

void Payments::Waiting::SerializeXml(XmlNode& node, int load) {
    keep(node, load, "account", account);
    keep(node, load, "order", order);
    keep(node, load, "hundredths", hundredths);
}

Payments::Payments(World& theWorld) : Feature(theWorld) {
    answerAnybody(11, &Payments::note);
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
