DIALOG(CSetUpLayer, getSetUpLayer, true, "ui/config/ui_config_set_up.xml")
DIALOG(RedeemCodeLayer, getRedeemCodeLayer, false, "ui/config/ui_config_redeemcode.xml")
DIALOG(ShareConfirmLayer, getShareConfirmLayer, false, "ui/config/ui_config_share.xml")
OPENER(openSetUpDialog, getSetUpLayer, Fullscreen, kNoCorner, Unguided)
OPENER(openRedeemCodeDialog, getRedeemCodeLayer, Centred, kDefaultCorners, Unguided)

OPERATION(bool openShareDiag(const XString& text))
