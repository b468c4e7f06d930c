/*
 * Declares the full-screen layer for login awards, which fills its view day by day and holds a
 * subscription through which changed values reach it.
 */
#pragma once

#include "Classes/UI/Controller/full_screen_layer.h"
#include "Classes/unit/hero_values.h"

namespace Hollowmere {

struct LoginAwardAtt;

/** The awards for logins on consecutive days. The layout explains the tags. */
class CLoginAwardLayer : public CommonFullScreenFuncLayer {
public:
    static const LayoutNeeds kNeeds;

    // NewbieGuide::openNewbieGuidLayer() reads this id from the dialog and takes it as the row in
    // the table of guides.
    CLoginAwardLayer() { m_nNewbieGuideId = 15; }
    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;
    void setVisible(bool visible) override;

private:
    void btnTakeAwardCallback(pane::Object*);
    void onSingleValueChanged(SingleValueClassify kind, int, int, ValueChangedEvent);
    void fillDay(int day, const LoginAwardAtt& award);
    void refreshBtnState();

    PYX::Subscription ofValues_;
};

} // namespace Hollowmere
