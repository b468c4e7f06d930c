/*
 * Runs the page on which the player gathers allies for a battle against one opponent.
 * DungeonFriendMap fills it through SetDungeonInfo and ShowOpponent before it pushes the page;
 * showing it then asks for friends. The answer comes back as FriendBattleChanged, and showFriends
 * spreads it over the faces, the labels and every formation page. The start buttons end in
 * SendAttack, which reads the slots from the chosen page. The number of fighters and the
 * recommended power change at different moments, so both paths end in showPower.
 */
#include "Classes/UI/Dialog/friend_battles/dungeon_friend.h"

#include "Classes/UI/Controller/common_buttons.h"
#include "Classes/UI/Controller/common_grid.h"
#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/friend_battles/self_edit_formation.h"
#include "Classes/UI/Dialog/main_screen/leave_for.h"
#include "Classes/UI/GameControls/face.h"
#include "Classes/UI/GameControls/fight_preview.h"
#include "Classes/UI/GameControls/text_colors.h"
#include "Classes/UI/GameControls/value_names.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/hold_player.h"
#include "Classes/application/lead_hero.h"
#include "Classes/application/messages.h"
#include "Classes/application/payment.h"
#include "Classes/att/populace_functions.h"
#include "Classes/att/role_attributes.h"
#include "Classes/netpkt/event_records.h"
#include "Classes/netpkt/requests.h"
#include "Classes/rules/names.h"
#include "Classes/subject/formations_subject.h"
#include "Classes/subject/friend_battles_subject.h"
#include "Classes/subject/guild_subject.h"
#include "Classes/unit/player_unit.h"
#include "framework/path.h"
#include "framework/translation.h"

#include <algorithm>

namespace Hollowmere {

using pyx_singlebyte::XString;

// The twelve labels are used in rows of three, one row for each ally, so their order in the layout
// must match the index computed in showFriends.
const LayoutNeeds DungeonFriend::kNeeds =
    NeedsOf<DungeonFriend>("ui/config/ui_config_dungeon_friend.xml")
        .part(80702, &DungeonFriend::labels_)
        .part(80714, &DungeonFriend::pages_)
        .part(80715, &DungeonFriend::picture_)
        .part(80716, &DungeonFriend::ground_)
        .part(80717, &DungeonFriend::recommended_)
        .part(80718, &DungeonFriend::double_)
        .part(80719, &DungeonFriend::prize_)
        .part(80720, &DungeonFriend::invite_)
        .part(80721, &DungeonFriend::faces_)
        .callback("InviteCallback", &DungeonFriend::InviteCallback)
        .callback("StartCallback", &DungeonFriend::StartCallback)
        .callback("DoubleStartCallback", &DungeonFriend::DoubleStartCallback);

bool DungeonFriend::initAfterCreate() {
    if (const auto battles = heroSubject<QVFriendBattle>())
        ofBattles_ = battles->FriendBattleChanged.subscribe({this, &DungeonFriend::FreshFriends});
    if (const auto guild = heroSubject<QVGuildSubject>())
        ofGuild_ =
            guild->GuildChanged.subscribe([this](GuildEvent event, int, const XString& name) {
                // On a page that is already open this is a refresh: setVisible renews the text of
                // the invite button and asks for friends again.
                if (visible() && endsTeam(event, name)) setVisible(true);
            });
    return true;
}

/** Whether other allies are needed. Members who don't help may go without a change of the team that
 *  the player has chosen. */
bool DungeonFriend::endsTeam(GuildEvent event, const XString& name) {
    // Joining, leaving or dismissal touches the whole team, so the kind of event is enough. A
    // single member's departure counts only if the name is among the present allies, which is
    // checked below.
    if (event != Guild_MemberLeft)
        return event == Guild_Joined || event == Guild_Left || event == Guild_Dismissed;
    const auto battles = heroSubject<QVFriendBattle>();
    return battles && std::ranges::any_of(battles->Friends, [&name](const auto& ally) {
               return IsSameName(ally.Name, name);
           });
}

void DungeonFriend::SetDungeonInfo(const XString& scene, uint32_t unitId, const XString& picture,
                                   int doublePrice) {
    // SendAttack sends this path, so it is stored relative to the scene folder, the same form in
    // which DungeonFriendMap asks about beaten units.
    scene_ = _pyxFileGetRelativePathA("scene/", scene);
    unitId_ = unitId;
    doublePrice_ = doublePrice;
    // A price of 20 gives "奖励翻倍 20元宝", a price of 0 the bare words. The button stays in both
    // cases; DoubleStartCallback turns the player away when there is no price.
    if (double_)
        double_->setString(doublePrice > 0 ? PYX::FormatTranslated("奖励翻倍 %d元宝", doublePrice)
                                           : XString(TR("奖励翻倍")));
    const auto battles = heroSubject<QVFriendBattle>();
    if (!battles) return;
    arriving_.loadInto(picture_.get(), picture, "DungeonFriend: there is no picture of the battle");
    const auto formations = leadHero()->get_Formation();
    if (!pages_ || !formations) return;
    // The page object serves one battle after another, so the formations of the last one must go
    // before new ones are added.
    pages_->clear();
    for (const auto& formation : formations->get_Formations()) {
        auto* page = makeFromLayout<SelfEditFormation>(nullptr);
        if (!page) continue;
        page->SetFormation(formation);
        // The count before the addition numbers the pages 0, 1, 2 in the order of get_Formations.
        // SendAttack sends the chosen index as the formation, so this order matters.
        const unsigned index = pages_->getPageCounts();
        pages_->addPage(page, index, int(index), false);
    }
    pages_->placePages(true, false, 0);
    // New pages have no units yet. Allies known from an earlier answer fill them at once, before
    // the next answer arrives.
    showFriends(*battles);
}

void DungeonFriend::ShowOpponent(const XString& actFile,
                                 const PopulaceFunction_Battle_Effector& fight) {
    constexpr pane::Vec2 kFoot{75, 66};
    constexpr float kScale = 1;
    if (ground_) opponent_.show(*ground_, actFile, "待机", kFoot, kScale, true);
    showFightPrize(prize_.get(), this, fight.Money, fight.Exp, fight);
    // Kept in a field because showPower needs it again whenever the team changes, long after this
    // call.
    recommendedPower_ = fight.Recommend;
    showPower();
}

/** The companions, who count for the hero's power, don't fight here. */
void DungeonFriend::showPower() {
    if (!recommended_ || !recommendedPower_) return;
    showPowerToBeat(recommended_, recommendedPower_);
    // This comes after showPowerToBeat so that the warning colour is the one that stays. With four
    // faces, three fighters or fewer mark the fight as too hard whatever their power.
    if (fighters_ < std::ssize(faces_)) recommended_->setColor(text_colors::kBad);
}

void DungeonFriend::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    const auto battles = heroSubject<QVFriendBattle>();
    if (!visible || !battles) return;
    const auto guild = leadHero()->get_Guild();
    // The button has two meanings, and InviteCallback makes the same distinction by HasGuild;
    // change them together.
    if (invite_) invite_->setString(guild && !guild->HasGuild() ? TR("找个鬼盟") : TR("换一批人"));
    if (guild && guild->HasGuild() && guild->GetGuild()->Members.empty()) guild->AskMemberList();
    // Asked on every showing, even if friends are known, so that each opening gets a new answer.
    battles->QueryFriends();
}

void DungeonFriend::FreshFriends(QVFriendBattle* battles, int event) {
    if (event != QVFriendBattle::kFriendsCame) return;
    showFriends(*battles);
    // The count includes the hero, so 1 means that nobody came to help.
    if (fighters_ <= 1) refuse(TR("此副本只能邀请相同鬼盟的成员协助"));
}

void DungeonFriend::showFriends(const QVFriendBattle& battles) {
    std::vector<std::shared_ptr<QVEquipableUnit>> allies;
    for (size_t i = 0; i < battles.Friends.size(); ++i) {
        const auto& ally = battles.Friends[i];
        // Null units are kept in the list, so that entry i still belongs to Friends[i] and lineUp
        // leaves a gap for it.
        allies.push_back(ally.Unit.lock());
        const bool there = allies.back() && ally.Hero;
        if (i < faces_.size()) {
            SetShown(faces_[i].get(), there);
            if (there)
                showFace(faces_[i].get(), {ally.Hero->Profession, ally.Hero->Sex, ally.Name});
        }
        // An absent ally still gets all three texts, or the words of the one shown before would
        // remain. The level of ally 2 goes to label 2 * 3 + 1 = 7.
        const XString texts[] = {there ? ally.Name : XString(TR("还没有人")),
                                 there ? PYX::FormatTranslated("lv%d", int(ally.Level)) : XString(),
                                 XString(there ? ProfessionName(ally.Hero->Profession) : "")};
        for (size_t part = 0; part < std::size(texts); ++part)
            if (const auto& label = labels_[i * std::size(texts) + part])
                label->setText(texts[part]);
    }
    // Every page gets the same allies, so the player can turn to another formation without a new
    // request. This also discards the exchanges made on the pages.
    for (unsigned page = 0; pages_ && page < pages_->getPageCounts(); ++page)
        if (auto* formation = dynamic_cast<SelfEditFormation*>(pages_->getPage(page)))
            formation->lineUp(allies);
    // Must be counted before showPower, which compares it with the number of faces.
    fighters_ = std::ranges::count_if(allies, [](const auto& ally) { return bool(ally); });
    showPower();
}

// Battle

void DungeonFriend::InviteCallback(pane::Object*) {
    const auto guild = heroSubject<QVGuildSubject>();
    // Without a guild there is nobody to ask, so the button leads to the guild feature instead of
    // sending a query.
    if (guild && !guild->HasGuild())
        return leaveFor(this, [](CMainGameLayer& display) { display.openFeature(Feature::Guild); });
    if (const auto battles = heroSubject<QVFriendBattle>()) battles->QueryFriends();
}

void DungeonFriend::StartCallback(pane::Object*) {
    SendAttack(false);
}

void DungeonFriend::DoubleStartCallback(pane::Object*) {
    const auto hero = leadHero();
    if (!hero) return;
    if (doublePrice_ < 1) {
        refuse(TR("此副本不开启奖励翻倍"));
        return;
    }
    // Exactly the price is enough: with a price of 20, 19 ingots lead to the offer to charge and
    // 20 to the question below.
    if (hero->get_Currency(Money_Ingots) < doublePrice_)
        return GamePayment::shared()->notifyChargeGold(
            PYX::FormatTranslated("奖励翻倍需要%d元宝,当前元宝不足,是否前往充值", doublePrice_));
    // The battle is sent from the callback, thus not before the player has agreed to the price.
    askToPay(
        this, PYX::FormatTranslated("要花费%d元宝进行奖励翻倍战斗吗?", doublePrice_),
        unsigned(doublePrice_), {"DungeonFriend/double"}, [this] { SendAttack(true); },
        {.yes = TR("确 定"), .title = TR("奖励翻倍"), .picture = "ui/image/icon/item/chest3.png"});
}

void DungeonFriend::SendAttack(bool doubled) {
    const auto battles = heroSubject<QVFriendBattle>();
    const auto* page =
        battles && pages_
            ? dynamic_cast<SelfEditFormation*>(pages_->getPage(pages_->getChoosedPageIndex()))
            : nullptr;
    if (!page) return;
    if (battles->Friends[0].Unit.expired()) { // the hero would fight alone
        refuse(TR("操作请求中，请稍后..."));
        return;
    }
    NetPacket_FriendBattle_StartBattle battle;
    battle.scene = scene_;
    battle.unit = unitId_;
    battle.formation = pages_->getChoosedPageIndex();
    battle.doubled = doubled;
    // The array follows the order of Friends, not of the slots: if Friends[1] stands in slot 4,
    // slots[1] is 4. A unit that is not on the page gives -1, which becomes 0 here; the cast alone
    // would turn it into 255.
    for (size_t i = 0; i < battles->Friends.size(); ++i)
        if (const auto unit = battles->Friends[i].Unit.lock())
            battle.slots[i] = uint8_t(std::max(page->slotOf(*unit), 0));
    // The page closes only if holdPlayer returns true; otherwise it stays open with the
    // arrangement intact.
    if (holdPlayer(Request::FriendBattle(battle))) GameDialogs::shared()->popTopmostUI(this);
}

} // namespace Hollowmere
