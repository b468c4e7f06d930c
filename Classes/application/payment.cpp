#include "Classes/application/payment.h"

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/Dialog/shops/purchase_interface.h"
#include "Classes/application/config.h"
#include "Classes/application/connections.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/hold_player.h"
#include "Classes/application/login.h"
#include "Classes/application/messages.h"
#include "Classes/netpkt/keep_alive.h"
#include "Classes/netpkt/requests.h"
#include "framework/json.h"
#include "framework/translation.h"

#include <algorithm>
#include <cstdlib>
#include <deque>
#include <memory>

namespace Hollowmere {

namespace {

constexpr const char* kAmount = "hundredths"; // amount paid; missing in an order that is only begun
constexpr const char* kExplained = "explained"; // the player knows that it will arrive later
constexpr size_t kMostBegun = 20;               // older orders count as abandoned

/** Payments that the game servers may not have received yet: a node for each payment, and for each
 *  order that may still be paid. */
XmlNode& keptPayments() {
    XmlNode& profile = GameConfig::shared()->get_Profile();
    XmlNode* kept = profile.FindFirstNode("payments");
    return kept ? *kept : *profile.AddNode("payments");
}

XmlNode* findPayment(const XString& order) {
    for (XmlNode* payment : keptPayments().Elements())
        if (payment->FindAttribValue("order") == order) return payment;
    return nullptr;
}

XmlNode& keepPayment(const XString& order) {
    XmlNode& payment = *keptPayments().AddNode("payment");
    payment.AddAttrib("order") = order;
    payment.AddAttrib("server") = GameLogin::shared()->get_LastServer().name;
    return payment;
}

bool isPaid(const XmlNode& payment) {
    return payment.FindAttrib(kAmount) != nullptr;
}

/** True if the payment belongs to the server that the player is on. */
bool isHere(const XmlNode& payment) {
    return payment.FindAttribValue("server") == GameLogin::shared()->get_LastServer().name;
}

/** The report of a payment to the server. It exists until it is answered or the connection ends. */
struct Report {
    XString order;
    bool isCredited = false;
};
std::deque<std::weak_ptr<Report>> theReports;

/** The report that the server answers next; null if there is none. */
std::shared_ptr<Report> nextReport() {
    std::erase_if(theReports, [](const auto& report) { return report.expired(); });
    return theReports.empty() ? nullptr : theReports.front().lock();
}

const char* notLost() {
    return TR("付的钱没有丢，不用再付，下次进游戏时到账。");
}

/** Returns false if the player has been told about that payment before. */
bool explainOnce(const XString& order) {
    XmlNode* payment = findPayment(order);
    if (!payment || payment->FindAttrib(kExplained)) return false;
    payment->AddAttrib(kExplained) = "1";
    GameConfig::shared()->saveProfile();
    return true;
}

bool tellPayment(const XmlNode& payment, bool isNew = false) {
    const XString order = payment.FindAttribValue("order");
    const auto report = std::make_shared<Report>(Report{order});
    theReports.push_back(report);
    Request::Payment(atoi(payment.FindAttribValue(kAmount)), order);
    return WhenAllIsAnswered([order, report, isNew] {
        if (report->isCredited) {
            keptPayments().DelNode(findPayment(order));
            GameConfig::shared()->saveProfile();
        } else if (isNew && explainOnce(order)) {
            tell(notLost(), TR("充值"));
        }
    });
}

} // namespace

GamePayment::GamePayment() = default;
GamePayment::~GamePayment() = default;

void GamePayment::PaymentSucceeded(const char* order, int hundredths) {
    XmlNode* known = findPayment(order);
    if (known && isPaid(*known)) return;
    XmlNode& payment = known ? *known : keepPayment(order);
    payment.AddAttrib(kAmount).Format("%d", hundredths);
    GameConfig::shared()->saveProfile();
    if (GameConnections::shared()->get_Connected() && isHere(payment))
        holdPlayer(tellPayment(payment, true));
}

void GamePayment::onCredited() {
    if (const auto report = nextReport()) report->isCredited = true;
}

bool GamePayment::explainRefusal(XString& reason) {
    const auto report = nextReport();
    if (!report) return true;
    reason += XString("\n") + notLost();
    return explainOnce(report->order);
}

void GamePayment::onOrderBegun(const XString& order) {
    if (order.IsEmpty() || findPayment(order)) return;
    std::vector<XmlNode*> begun;
    for (XmlNode* payment : keptPayments().Elements())
        if (!isPaid(*payment)) begun.push_back(payment);
    if (begun.size() >= kMostBegun) keptPayments().DelNode(begun.front());
    keepPayment(order);
    GameConfig::shared()->saveProfile();
}

void GamePayment::tellKeptPayments() {
    for (const XmlNode* payment : keptPayments().Elements())
        if (isPaid(*payment) && isHere(*payment)) tellPayment(*payment);
}

/** The reports come first, so that the server refuses what the player has paid already. */
bool GamePayment::beginOrder(int hundredths, const char* product) {
    if (!Purchase::MayBegin()) return false;
    tellKeptPayments();
    return holdPlayer(Request::BeginPayment(hundredths, product));
}

void GamePayment::ReportSdkUpdate(int code, const char* message) {
    if (code == 0 && message && *message) tell(message, TR("更 新"));
}

void GamePayment::IAB_ListInventory(const char* json) {
    if (!inAppPurchase_)
        inAppPurchase_ = pane::Own<InAppPurchaseInterface>::adopt(new InAppPurchaseInterface);
    std::vector<IAPSaleAttribute>& goods = inAppPurchase_->goods;
    if (!json) {
        goods.clear();
    } else if (*json) {
        JsonAccessor product;
        if (!product.Parse(json)) return;
        const auto member = [&](const char* name) {
            XString text;
            if (const JsonBase* value = product->FindObject(name)) value->GetValue(text);
            return text;
        };
        goods.push_back({"ui/image/function/iap/gold.png", member("title"), member("description"),
                         member("price"), member("productId")});
    } else {
        // A title begins with its amount, so this sorts by amount.
        std::stable_sort(goods.begin(), goods.end(), [](const auto& a, const auto& b) {
            return atoi(a.title) < atoi(b.title);
        });
        if (CMainGameLayer* display = mainScreen())
            display->openNewChargeDialog(inAppPurchase_.get());
    }
}

void GamePayment::IAB_BuyInventory(bool succeeded, const char* message, const char* title) {
    if (!succeeded) tell(Asker::always(), message, nullptr, {.title = title, .isBadNews = true});
}

void GamePayment::onRechargeCallback(pane::Object*) {
    CMainGameLayer* display = mainScreen();
    if (!display) return;
    if (authPurchase_ && authPurchase_->getCount() > 0)
        display->openNewChargeDialog(authPurchase_.get());
    else
        display->openChargeInputDialog();
}

void GamePayment::set_AuthPurchase(PurchaseInterface* goods) {
    authPurchase_ = goods;
}

} // namespace Hollowmere
