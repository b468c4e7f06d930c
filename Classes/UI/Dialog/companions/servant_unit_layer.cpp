/*
 * Fills the card of one buddy and answers its button, which either dismisses a hired buddy or
 * hires a new one. checkOutData has to come first, because it stores the buddy and the mode that
 * the callbacks use. When the card is for hiring, showPrice puts the first unmet condition into
 * obstacle_, which disables the button and makes a tap on the card tell the reason. A hire goes
 * out as a request, and the hero is told of the new buddy once the answers are in. A second layer
 * explains the skill in a pop-up.
 */
#include "Classes/UI/Dialog/companions/servant_unit_layer.h"

#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Dialog/companions/hired_buddy.h"
#include "Classes/UI/GameControls/text_colors.h"
#include "Classes/UI/GameControls/value_names.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_effectors.h"
#include "Classes/att/mission_attributes.h"
#include "Classes/netpkt/keep_alive.h"
#include "Classes/netpkt/requests.h"
#include "Classes/rules/goods_rules.h"
#include "Classes/rules/opening_rules.h"
#include "Classes/unit/hero_unit.h"
#include "Classes/unit/hiring_wish.h"
#include "engine/sprite.h"
#include "framework/translation.h"

namespace Hollowmere {

const LayoutNeeds ServantUnitLayer::kNeeds =
    NeedsOf<ServantUnitLayer>("ui/config/ui_config_servant_exchange_grid_unit.xml")
        .part(1, &ServantUnitLayer::picture_)
        .part(2, &ServantUnitLayer::action_)
        .part(3, &ServantUnitLayer::name_)
        .part(4, &ServantUnitLayer::profession_)
        .part(12, &ServantUnitLayer::level_)
        .part(13, &ServantUnitLayer::statistics_)
        .part(17, &ServantUnitLayer::skill_)
        .part(18, &ServantUnitLayer::rank_)
        .part(19, &ServantUnitLayer::price_)
        .part(20, &ServantUnitLayer::captions_)
        .part(22, &ServantUnitLayer::dismissal_)
        .callback("HireOrFireCallback", &ServantUnitLayer::btnHireOrFireCallback)
        .callback("ShowSkillInfoCallback", &ServantUnitLayer::btnShowSkillInfoCallback);

void ServantUnitLayer::checkOutData(const REF<BuddyAttribute>& buddy, const QVHeroUnit& hero,
                                    bool fires) {
    buddy_ = buddy;
    fires_ = fires;
    const auto hired = hero.get_EquipableUnit(buddy->Guid);
    const auto known = hero.Buddy_FindFiredBuddy(buddy->Guid);
    // For a dismissal these are the values of the hired unit, otherwise those of a buddy that was
    // dismissed before. Null means that only the record in the table is known.
    const BattleAttribute* own = fires ? (hired ? hired->get_BattleAttribute() : nullptr)
                                       : (known ? known->get_BattleAttribute() : nullptr);

    arriving_.loadInto(picture_, buddy->MainHeadIcon, "ServantUnitLayer: cannot load");
    SetText(name_, buddy->Name);
    SetText(profession_, ProfessionName(buddy->Profession));
    const int level = own ? own->Level : buddy->Level;
    // Level 0 in the data is shown as 1, and the statistics below are computed for that same
    // level.
    SetText(level_, PYX::FormatTranslated("Lv %d", std::max(level, 1)));
    // Only a hired buddy shows its real statistics. For the others they are computed from record
    // and level with nothing added, even if the hero had the buddy before.
    showStatistics(own && fires ? own->BD : FighterStatistics(*buddy, std::max(level, 1), {}));
    const auto* skill = theAtt.Find<SkillAttribute>(buddy->SkillId);
    if (skill_ && skill) skill_->setString(skill->Name);
    if (action_) action_->setString(fires ? TR("解 雇") : known ? TR("召 回") : TR("雇 佣"));
    // Rank, price and their titles matter for hiring only.
    for (pane::Node* part : {captions_[0].get(), captions_[1].get(),
                             static_cast<pane::Node*>(rank_), static_cast<pane::Node*>(price_)})
        if (part) part->setVisible(!fires);
    SetShown(dismissal_.get(), fires);
    if (action_ && fires) action_->setColor(text_colors::kPlain);
    if (!fires) showPrice(hero);
}

void ServantUnitLayer::showStatistics(const BattleData& statistics) {
    constexpr std::array kShown = {BattleData_MaxLife, BattleData_Strenth, BattleData_Dexterity,
                                   BattleData_Intelligence};
    for (size_t i = 0; i < kShown.size(); ++i)
        SetText(statistics_[i], statistics.Get(kShown[i]).total());
}

// Tests the rank before the wish, as showPrice does, so that both name the same obstacle first.
// Money isn't mentioned here.
XString ServantUnitLayer::invitation(const QVHeroUnit& hero, const BuddyAttribute& buddy) {
    if (const auto* rank = MissingRank(buddy, hero))
        return PYX::FormatTranslated("先把鬼品升到%s", rank->Name.c_str());
    const HiringWish wish = OpenWish(buddy, hero);
    return wish.IsFulfilled() ? XString(TR("在「招募鬼仆」里等你")) : wish.GetTitle();
}

/** The button names the wish, because nothing else on the card does. */
void ServantUnitLayer::waitFor(const HiringWish& wish) {
    obstacle_ = wish.GetText();
    if (action_) action_->setString(wish.GetTitle());
}

/** A quest whose reward contains that much prestige, or null. */
static const MissionAttribute* questForPrestige(const QVHeroUnit& hero, int missing) {
    const auto gives = [missing](const auto& award) {
        const auto* item = theAtt.Find<ItemAttribute>(award.first);
        const auto* gain =
            item ? dynamic_cast<const Item_AddValue_Effector*>(item->Effector.get()) : nullptr;
        // One award has to cover the whole gap by itself: an item worth 50, given 4 times, makes
        // 200 and is enough for 180 missing. Several awards of a quest aren't added up.
        return gain && gain->Classify == Item_AddValue_Effector::kPrestige &&
               gain->Value * award.second >= missing;
    };
    // The first fitting quest in the order of the table wins, not the one with the largest reward.
    for (const auto& quest : theAtt.List<MissionAttribute>().Records())
        if (std::ranges::any_of(quest->AwardItems, gives) && !hero.IsMissionCompleted(quest->ID))
            return quest.get();
    return nullptr;
}

// Picks the most concrete advice: a quest that fills the gap, then the level at which ranks open,
// then the missing prestige, and at last the promotion itself. With 500 needed and 320 owned, 180
// are missing.
static XString wayToRank(const QVHeroUnit& hero, const BuddyRankAttribute& rank) {
    const int level = OpeningLevel(Feature::BuddyRank);
    const int missing = rank.Exp - hero.get_SingleValue(SingleValue_BuddyRankExp);
    const char* name = rank.Name.c_str();
    const MissionAttribute* quest = missing > 0 ? questForPrestige(hero, missing) : nullptr;
    if (quest)
        return PYX::FormatTranslated("先把鬼品升到%s。做完「%s」，声望就够了。", name,
                                     quest->Name.c_str());
    // Below the opening level the text names the full prestige of the rank, not the missing part.
    if (int(hero.get_Level()) < level)
        return PYX::FormatTranslated("先把鬼品升到%s：%d级、%d声望就能晋升。", name, level,
                                     rank.Exp);
    return missing > 0 ? PYX::FormatTranslated(
                             "先把鬼品升到%s，还差%d声望。点左上角的鬼品看怎么来。", name, missing)
                       : PYX::FormatTranslated("先把鬼品升到%s。点左上角的鬼品去晋升。", name);
}

void ServantUnitLayer::showPrice(const QVHeroUnit& hero) {
    const BuddyRankAttribute* missingRank = MissingRank(*buddy_, hero);
    const bool moneyTooLow = uint32_t(hero.get_Currency(Money_Paper)) < buddy_->Cost;
    if (const auto* rank = RowOrLast(theAtt.BuddyRanks, buddy_->Quality))
        SetText(rank_, rank->Name);
    // Only the first obstacle is told, in the order rank, wish, money. The colours below are set
    // independently, so the price can be marked as too high while the text speaks of the rank.
    if (missingRank)
        obstacle_ = wayToRank(hero, *missingRank);
    else if (const HiringWish wish = OpenWish(*buddy_, hero); !wish.IsFulfilled())
        waitFor(wish);
    else if (moneyTooLow)
        obstacle_ = TR("纸钱还不够。");
    SetText(price_, int(buddy_->Cost));
    if (rank_ && missingRank) rank_->setColor(text_colors::kBad);
    if (price_ && moneyTooLow) price_->setColor(text_colors::kBad);
    if (!action_) return;
    // An empty obstacle_ is what allows hiring, so each new condition has to write its reason
    // there.
    action_->setEnabled(obstacle_.IsEmpty());
    // A tap on the disabled button reaches the card, which tells the reason.
    if (!action_->enabled() && action_->parent()) action_->parent()->setTouchFlags(0);
}

unsigned ServantUnitLayer::qkOnNativeTouchEvent(pane::Vec2 point, unsigned event,
                                                pane::Touch* touch) {
    // Clicks are taken over only while there is an obstacle to tell; everything else goes the
    // usual way.
    if (event != kTouchClick || obstacle_.IsEmpty())
        return CommonLayer::qkOnNativeTouchEvent(point, event, touch);
    refuse(obstacle_);
    return event & touchFlags();
}

void ServantUnitLayer::btnHireOrFireCallback(pane::Object*) {
    const auto hero = leadHero();
    if (!hero) return;
    // The unit is looked up anew, because the request needs its present RankId. If the buddy is no
    // longer hired, nothing happens, and the test of fires_ below keeps that case from turning
    // into a hire.
    if (const auto hired = fires_ ? hero->get_EquipableUnit(buddy_->Guid) : nullptr)
        hero->Buddy_AskToFire(unsigned(hired->RankId));
    else if (!fires_)
        handleHire(*hero);
}

/** A card presents the buddy, unless the player has left the page before the answer. */
static void hire(const REF<BuddyAttribute>& buddy) {
    // If no request goes out, there is no answer to wait for. The lambda holds its own REF to the
    // record, so it doesn't depend on this layer.
    if (!Request::HireBuddy(buddy->Guid)) return;
    WhenAllIsAnswered([buddy] {
        const auto hero = leadHero();
        if (hero && !HiredBuddy::isShown()) hero->TellHired(*buddy);
    });
}

void ServantUnitLayer::handleHire(const QVHeroUnit& hero) {
    // The limit is tested before the payment, and a hero who has exactly kMostBuddies is already
    // refused.
    if (hero.get_Buddies().size() >= HeroBuddies::kMostBuddies)
        refuse(TR("鬼仆数量达到上限"));
    else if (hero.Buddy_TestPay(*buddy_))
        hire(buddy_);
}

void ServantUnitLayer::btnShowSkillInfoCallback(pane::Object* button) {
    const auto* skill = theAtt.Find<SkillAttribute>(buddy_->SkillId);
    auto* popup = skill ? PopupLayer::under<UniqueSkillInfoLayer>(this) : nullptr;
    if (!popup) return;
    // The text is set and stacked before the pop-up is placed beside the button.
    popup->setSkillInfo(skill->Name, skill->Desc.Translate());
    popup->showBeside(dynamic_cast<pane::Node*>(button));
}

// Pop-up of the skill

const LayoutNeeds UniqueSkillInfoLayer::kNeeds =
    NeedsOf<UniqueSkillInfoLayer>("ui/config/ui_config_unique_skill.xml")
        .part(1, &UniqueSkillInfoLayer::name_)
        .part(2, &UniqueSkillInfoLayer::text_)
        .part(4, &UniqueSkillInfoLayer::effect_)
        .callback("btnCallback", &UniqueSkillInfoLayer::btnCallback);

/** The first line of the text describes the skill, the others say what it does. */
void UniqueSkillInfoLayer::setSkillInfo(const char* name, std::string_view text) {
    constexpr float kFoot = 66, kMargin = 14; // height of the button area, and top margin
    // Without a line break, end is the size of the text and effect_ stays empty. For a text with
    // the break at index 2, the first part has 2 characters and the rest starts at 3. The second
    // min below keeps substr from starting behind the end, which would throw.
    const size_t end = std::min(text.find('\n'), text.size());
    SetText(name_, name);
    SetText(text_, std::string(text.substr(0, end)).c_str());
    SetText(effect_, std::string(text.substr(std::min(end + 1, text.size()))).c_str());
    stackLines({name_.get(), text_.get(), effect_.get()}, kFoot, kMargin);
}

} // namespace Hollowmere
