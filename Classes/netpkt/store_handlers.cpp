// The store, payments, and the activity for new players

#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/dialogs.h"
#include "Classes/netpkt/common_records.h"
#include "Classes/netpkt/session_records.h"
#include "Classes/netpkt/store_records.h"
#include "Classes/netpkt/to_subject.h"
#include "Classes/subject/store.h"

namespace Hollowmere {

// The store

void ProcessPacket_Store_SyncVersion(TcpClient*, NetPacket_Store_Version& packet) {
    if (CMainGameLayer* display = GameDialogs::shared()->get_MainGameLayer())
        display->openStoreDialog();
    QVStore::shared()->OnSyncStoreVersion(packet);
}

void ProcessPacket_Store_SyncStoreAll(TcpClient*, NetPacket_StoreAll& packet) {
    QVStoreGoodsData data;
    data.pages = std::move(packet.pages);
    for (const StoreGoodsAttribute& goods : packet.goods) data.goods.emplace(goods.goodsID, goods);
    QVStore::shared()->OnSyncStoreAll(std::move(data), packet.firstStamp, packet.secondStamp);
}

void ProcessPacket_Store_BuyGoods(TcpClient*, NetPacket_StoreBuy& packet) {
    QVStore::shared()->OnBuyGoodsComplete(packet);
}

// Payments

void ProcessPacket_UpdateAuthToken(TcpClient*, NetPacket_StringString&) {
    DropWithoutDialog("UpdateAuthToken");
}

void ProcessPacket_UpdatePaymentOrderId(TcpClient*, NetPacket_PaymentOrderId&) {
    DropWithoutDialog("UpdatePaymentOrderId");
}

void ProcessPacket_AppleInAppPurchase(TcpClient*, NetPacket_IntStringString&) {
    DropWithoutDialog("AppleInAppPurchase");
}

void ProcessPacket_AuthGoodsInfo(TcpClient*, NetPacket_AuthGoodsInfo&) {
    DropWithoutDialog("AuthGoodsInfo");
}

// New players

void ProcessPacket_NewbieActivity_ChargeReturn(TcpClient*, NetPacket_IntInt&) {
    DropWithoutDialog("NewbieActivity_ChargeReturn");
}

void ProcessPacket_NewbieActivity_BuyGoods(TcpClient*, NetPacket_Int& packet) {
    if (const auto hero = GameWorld::shared()->get_LeadPlayer()) hero->NewbieGoods = packet.value;
}

void ProcessPacket_NewbieActivity_TimeLastSecs(TcpClient*, NetPacket_Int& packet) {
    if (const auto hero = GameWorld::shared()->get_LeadPlayer())
        hero->NewbieEndTime = uint32_t(packet.value);
}

void ProcessPacket_NewbieActivity_ChargeRecord(TcpClient*, NetPacket_String&) {
    DropWithoutDialog("NewbieActivity_ChargeRecord");
}

void ProcessPacket_NewbieActivity_ChargeSingleRecord(TcpClient*, NetPacket_IntString&) {
    DropWithoutDialog("NewbieActivity_ChargeSingleRecord");
}

} // namespace Hollowmere
