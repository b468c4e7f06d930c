/*
 * Sends a row of coins along curves from the middle of the screen to the coin beside the hero's
 * money, which jumps when they arrive. flyWages creates the sprites and gives each one a sequence
 * that waits, shows, flies, calls the jump and removes the sprite, so nothing has to be cleaned up
 * afterwards.
 */
#include "Classes/UI/Dialog/main_screen/wages.h"

#include "Classes/UI/Controller/game_actions.h"
#include "Classes/UI/Controller/node_util.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "engine/motion_ease.h"
#include "engine/motion_flow.h"
#include "engine/motion_ready.h"
#include "engine/sprite.h"

namespace Hollowmere {

using pane::Vec2;

namespace {

constexpr int kPurse = 4119; // tag of the coin beside the hero's money
constexpr int kAboveAll = 40300;
constexpr int kJump = 1; // tag of a motion

pane::Motion* jump() {
    constexpr float kLarge = 1.35f, kHalf = 0.07f;
    // The second scaling undoes the first, 1.35 and then 1 / 1.35, so the purse has its old size
    // again after 0.14 seconds.
    pane::Motion* motion = pane::Sequence::create(
        {pane::scaleBy(kHalf, kLarge, kLarge), pane::scaleBy(kHalf, 1 / kLarge, 1 / kLarge)});
    motion->setTag(kJump);
    return motion;
}

} // namespace

void flyWages(CMainGameLayer& display) {
    constexpr int kCoins = 7;
    constexpr float kRead = 0.9f, kNext = 0.06f, kFlight = 0.55f; // seconds
    constexpr float kSign = 0.67f;                                // of the screen's height
    constexpr float kSize = 34, kBetween = 26;
    // Weak, because the coins land more than a second later, when the purse may be gone.
    const pane::Weak<pane::Node> purse = NodeUtil::getDeepChildByTag(&display, kPurse);
    if (!purse || !display.showsHeroPanel()) return;
    const pane::Size size = purse->contentSize();
    const Vec2 end = display.toLocal(purse->toWorld({size.width / 2, size.height / 2}));
    const Vec2 sign{display.contentSize().width / 2, display.contentSize().height * kSign};
    for (int i = 0; i < kCoins; ++i) {
        pane::Sprite* coin = pane::Sprite::create("ui/image/icon/value/paper_money.png");
        if (!coin) return;
        // The row is centred on the sign: coins 0 to 6 start at -78, -52 and so on up to 78.
        const Vec2 start = sign + Vec2{kBetween * float(i - kCoins / 2), 0};
        const Vec2 way = end - start;
        coin->setScale(kSize / coin->contentSize().width);
        coin->setPosition(start);
        coin->setVisible(false);
        display.addChild(coin, kAboveAll);
        const auto arrive = [purse] {
            // Coins land 0.06 seconds apart, but a jump lasts 0.14. A coin that lands during a
            // jump starts no second one.
            if (purse && !purse->motionByTag(kJump)) purse->run(jump());
        };
        // The first coin lands after 0.9 + 0.55 = 1.45 seconds, the last one 6 * 0.06 later, after
        // 1.81.
        coin->run(pane::Sequence::create(
            {pane::delay(kRead + kNext * float(i)), pane::show(),
             pane::Ease::create(pane::bezierTo(kFlight, start + Vec2{way.x * 0.2f, -90},
                                               start + way * 0.7f + Vec2{0, -60}, end),
                                pane::ease::sineIn),
             InvokeAction::create(arrive), pane::removeSelf()}));
    }
}

} // namespace Hollowmere
