/*
 * Feeds the messages about the store to the shared QVStore, which gets them even when the main
 * screen is missing. The catalogue is first rebuilt as goods looked up by goodsID.
 */
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/application/dialogs.h"
#include "Classes/netpkt/handlers.h"
#include "Classes/netpkt/store_records.h"
#include "Classes/subject/store.h"

namespace Hollowmere {

void ProcessPacket_Store_SyncVersion(TcpClient*, NetPacket_Store_Version& packet) {
    // The dialog is opened before the store handles the versions.
    if (CMainGameLayer* display = mainScreen()) display->openStoreDialog();
    QVStore::shared()->OnSyncStoreVersion(packet);
}

void ProcessPacket_Store_SyncStoreAll(TcpClient*, NetPacket_StoreAll& packet) {
    QVStoreGoodsData data;
    data.pages = std::move(packet.pages);
    // emplace keeps the entry that is already there, so the first of several equal goodsIDs wins.
    for (const StoreGoodsAttribute& goods : packet.goods) data.goods.emplace(goods.goodsID, goods);
    QVStore::shared()->OnSyncStoreAll(std::move(data), packet.firstStamp, packet.secondStamp);
}

void ProcessPacket_Store_BuyGoods(TcpClient*, NetPacket_StoreBuy& packet) {
    QVStore::shared()->OnBuyGoodsComplete(packet);
}

} // namespace Hollowmere
