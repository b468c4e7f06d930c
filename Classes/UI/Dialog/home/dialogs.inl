DIALOG(CHomeMainLayer, getHomeLayer, false, "ui/config/home/ui_config_home.xml")
DIALOG(CHomeFarmLayer, getFarmLayer, false, "ui/config/home/ui_config_home_farm.xml")
DIALOG(CHomeKitchenLayer, getKitchenLayer, false, "ui/config/home/ui_config_home_kitchen.xml")
DIALOG(CHomeKitchenRobLayer, getKitchenRobLayer, false,
       "ui/config/home/ui_config_home_kitchen_rob.xml")
DIALOG(CoinExchangeLayer, getCoinExchangeLayer, false, "ui/config/ui_config_coin_exchange.xml")
OPENER(openHomeDialog, getHomeLayer, Fullscreen, kChatAndTools | kTimers, Guided)
OPENER(openKitchenRobDialog, getKitchenRobLayer, Fullscreen, kChatAndTools, Guided)

OPERATION(bool openFarmDialog(HomeFuncClassify page))
OPERATION(bool openKitchenDialog(unsigned recipe))
/** Whether something cooks, in the kitchen of the farm and of the banquet. */
OPERATION(void SetCokeAnimate(bool visible))
OPERATION(void btnScdbtnhometownCallback(pane::Object* = nullptr))
