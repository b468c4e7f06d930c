#pragma once

#include "Classes/UI/Controller/common_layer.h"
#include "Classes/UI/Controller/held_press.h"
#include "Classes/map/Forward.h"
#include "Classes/unit/Forward.h"
#include "framework/delegate.h"
#include "framework/reference.h"

#include <array>
#include <optional>

namespace Hollowmere {

class CMenuTTFLabel;
class CommonSprite;
class CTTFLabel;
class IconValueCtl;
class QVSkylampSubject;

/** The sky-lamp game. Each card is a lantern that hides lamps; when it is turned, they fly to the
 *  hero's other lamps. */
class SkyLampLayer : public CommonLayer {
public:
    static const LayoutNeeds kNeeds;

    SkyLampLayer();
    ~SkyLampLayer() override;
    const LayoutNeeds* needs() const override { return &kNeeds; }
    bool initAfterCreate() override;

    void refreshData();
    /** Requests the cards, and removes the flying lamps. */
    void synchCard();

private:
    static constexpr size_t kCards = 3;
    static constexpr int kNotBlowing = -1;

    void hideCallback(pane::Object*);
    void blownCallback(pane::Object*);
    void doubleCallback(pane::Object*);
    void FlipCardCallback(pane::Object* button);
    void flyWhileHeld(float seconds);
    void btnGoToTowerCallback(pane::Object*);

    void onSkyLampCountChanged(SingleValueClassify kind, int value, int change,
                               ValueChangedEvent event);
    void onSkylampChanged(QVSkylampSubject* lamps, int event);
    /** Each lantern shows how many lamps the blow has added. */
    void showBlow(const QVSkylampSubject& lamps);
    void showCard(const QVSkylampSubject& lamps, size_t card);
    void showIngots(int amount);
    /** Enables what the hero can pay. */
    void showOffers(const QVSkylampSubject& lamps);
    void showTurns(const QVSkylampSubject& lamps);
    void noChangeToflip();
    void disableAll();
    void FlipCardGetlamp(size_t card, int lamps);
    void fly(CommonSprite& from, int lamps);
    void synchLeftTime();

    int expectedBlows_ = kNotBlowing; // today's number, when the server has accepted the blow
    std::optional<unsigned> next_;    // the card that was tapped while the lamps of another flew
    HeldPress press_;
    std::array<pane::Vec2, kCards> places_{};        // where the lanterns hang before they fly
    std::array<REF<ImageShape>, kCards> highlights_; // shown while the number of lamps is doubled
    PYX::Subscription ofLamps_, ofValues_, ofMoney_;
    pane::Weak<IconValueCtl> ingots_, count_;
    pane::Weak<CTTFLabel> turns_, blowPrice_, doublePrice_;
    pane::Weak<CMenuTTFLabel> blow_, double_;
    std::array<pane::Weak<CMenuTTFLabel>, kCards> flips_;
    std::array<pane::Weak<CTTFLabel>, kCards> values_;
    std::array<pane::Weak<CommonSprite>, kCards> lanterns_, faces_;
    std::array<pane::Weak<pane::Node>, kCards> gains_; // above the lanterns
};

} // namespace Hollowmere
