#include "server/features/payments.h"

#include "Classes/netpkt/common_records.h"

using namespace Hollowmere;

namespace peers {

namespace {

struct Payment {
    std::string order;
    int32_t hundredths = 0;
    void SerializeXml(XmlNode& node, int load) {
        keep(node, load, "order", order);
        keep(node, load, "hundredths", hundredths);
    }
};

} // namespace

Payments::Payments(World& theWorld) : Feature(theWorld) {
    answerAnybody(11, &Payments::note);
}

void Payments::note(GameSession&, NetPacket_IntString& payment) {
    received[payment.text.c_str()] = payment.value;
}

void Payments::SerializeXml(XmlNode& node, int load) {
    std::vector<Payment> payments;
    for (const auto& [order, hundredths] : received) payments.push_back({order, hundredths});
    keepEach(node, load, "payment", payments);
    for (const Payment& payment : payments) received[payment.order] = payment.hundredths;
}

std::unique_ptr<Feature> make_payments(World& world) {
    return std::make_unique<Payments>(world);
}

} // namespace peers
