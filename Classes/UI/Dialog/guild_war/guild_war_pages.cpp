/*
 * Fills the pages of the guild war's dialog: backing a guild, looking at a fight, the hero's own
 * fights and backings, the rules, and the members of one guild. Most pages leave the work to their
 * base classes and add only the guild's crest and name where a side is shown. The page with
 * members is filled twice, first by expect with what the match already knows, then by show with
 * the server's detail. Its rows are built from the packet's members by GuildWarMemberUnit.
 */
#include "Classes/UI/Dialog/guild_war/guild_war_pages.h"

#include "Classes/UI/Controller/common_label.h"
#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Controller/list_cell.h"
#include "Classes/UI/Controller/optional_part.h"
#include "Classes/UI/Dialog/guild/guild_popup.h"
#include "Classes/UI/GameControls/crest.h"
#include "Classes/UI/GameControls/face.h"
#include "Classes/UI/GameControls/value_names.h"
#include "Classes/application/lead_hero.h"
#include "Classes/att/attribute_content.h"
#include "Classes/subject/guild_war_subject.h"
#include "engine/sprite.h"
#include "framework/translation.h"

namespace Hollowmere {

// Backing

const LayoutNeeds GuildWarSupportLayer::kNeeds =
    NeedsOf<GuildWarSupportLayer>("ui/config/ui_config_guild_war_support.xml")
        .part(601, &GuildWarSupportLayer::first_)
        .part(606, &GuildWarSupportLayer::mark1_)
        .part(607, &GuildWarSupportLayer::crest1_)
        .part(701, &GuildWarSupportLayer::second_)
        .part(706, &GuildWarSupportLayer::mark2_)
        .part(707, &GuildWarSupportLayer::crest2_)
        .with(kSupport);

std::shared_ptr<QVMatchSubject> GuildWarSupportLayer::subject() const {
    return heroSubject<QVGuildWarSubject>();
}

// The two sides of the watched fight go to separate sets of labels, the first to those from tag
// 601 and the second to those from 701.
void GuildWarSupportLayer::SetData(const QVMatchSubject& match) {
    show(first_, crest1_.get(), match.Watched.sides[0]);
    show(second_, crest2_.get(), match.Watched.sides[1]);
}

void GuildWarSupportLayer::show(const Labels& labels, pane::Sprite* crest,
                                const QVMatchSubject::Unit& unit) {
    // A null unit gives a null guild here, and so does a unit of another type. In both cases the
    // labels and the crest of this side are hidden.
    const auto* guild = dynamic_cast<const QVGuildWarUnit*>(unit.get());
    for (const auto& label : labels) SetShown(label.get(), guild);
    SetShown(crest, guild);
    if (!guild) return;
    showCrest(crest, guild->Guild);
    SetText(labels[0], guild->Guild);
    SetText(labels[1], guild->Server);
    // The packet carries only the number of members; the limit comes from the table of guild
    // levels. With 12 members and a limit of 30 the label reads "12/30", and without a row "12/0".
    const GuildLevelAtt* level = RowOrLast(theAtt.GuildLevels, guild->Level);
    XString members;
    members.Format("%u/%d", guild->MemberCount, level ? level->MaxMembers : 0);
    SetText(labels[2], members);
    SetText(labels[3], guild->Level);
}

// Fights and texts

const LayoutNeeds GuildWarLookLayer::kNeeds =
    NeedsOf<GuildWarLookLayer>("ui/config/ui_config_guild_war_look.xml").with(kLook);
const LayoutNeeds GuildWarSelfFightLayer::kNeeds =
    NeedsOf<GuildWarSelfFightLayer>("ui/config/ui_config_guild_war_selffight.xml").with(kFights);
const LayoutNeeds GuildWarSelfSupportLayer::kNeeds =
    NeedsOf<GuildWarSelfSupportLayer>("ui/config/ui_config_guild_war_selfsupport.xml")
        .with(kBackings);
const LayoutNeeds GuildWarRuleLayer::kNeeds =
    NeedsOf<GuildWarRuleLayer>("ui/config/ui_config_guild_war_rule.xml").with(kRules);

// The cast is unchecked, so the fights shown on this page must consist of guild war units.
void GuildWarLookLayer::showSide(pane::Sprite* picture, CTTFLabel* name, const QVMatchUnit& unit) {
    const auto& guild = static_cast<const QVGuildWarUnit&>(unit);
    showCrest(picture, guild.Guild);
    SetText(name, guild.Guild);
}

// The first picture isn't used, since a guild is shown by its crest. The crest is made visible
// explicitly, as it may have been hidden before.
void GuildWarSelfSupportLayer::showBacked(pane::Sprite*, pane::Sprite* crest,
                                          const QVMatchUnit& unit) {
    showCrest(crest, static_cast<const QVGuildWarUnit&>(unit).Guild);
    SetShown(crest, true);
}

void GuildWarSelfFightLayer::SetData(const QVMatchSubject& match) {
    // The local pointer keeps the guild alive while showFights reads the characters of its name.
    const auto guild = guildOfHero();
    showFights(match.OwnFights, guild ? guild->Name.c_str() : "");
}

// Members

namespace {

using Member = NetPacket_GuildWar_TeamDetail::HeroNetDefine;

// A row for one member of a guild in the tournament. It is filled from the server's packet, whose
// profession and sex are cut to their low bits before they are used.
class GuildWarMemberUnit : public ListCell {
public:
    static const LayoutNeeds kNeeds;

    const LayoutNeeds* needs() const override { return &kNeeds; }
    void initData(const Member& member) {
        constexpr int kProfessions = 5;
        // The index is masked with 3 and so fits these four texts: 5 & 3 is 1 and gives "女".
        constexpr const char* kSexes[] = {"无", "女", "男", " "};
        constexpr pane::Rgb kInk{62, 42, 28};
        // Only the low four bits count: 35 is 2 * 16 + 3 and gives 3. The mask still lets 5 to 15
        // through, and for those the label stays blank.
        const int profession = member.profession & 15;
        SetText(labels_[0], member.name);
        SetText(labels_[1], member.level);
        SetText(labels_[2], profession < kProfessions ? ProfessionName(profession) : " ");
        SetText(labels_[3], TR(kSexes[member.sex & 3]));
        for (const auto& label : labels_)
            if (label) label->setColor(kInk);
        showFace(face_.get(),
                 {ProfessionClassify(profession), SexualityClassify(member.sex & 3), member.name});
    }

private:
    // In the order of the layout: name, level, profession and sex.
    std::array<pane::Weak<CTTFLabel>, 4> labels_;
    pane::Weak<pane::Sprite> face_;
};

const LayoutNeeds GuildWarMemberUnit::kNeeds = NeedsOf<GuildWarMemberUnit>("guild_war_mem_unit")
                                                   .part(100, &GuildWarMemberUnit::labels_)
                                                   .part(105, &GuildWarMemberUnit::face_);

} // namespace

const LayoutNeeds GuildWarInfoLayer::kNeeds =
    NeedsOf<GuildWarInfoLayer>("ui/config/ui_config_guild_war_member_list.xml")
        .part(26102, &GuildWarInfoLayer::members_)
        .part(26103, &GuildWarInfoLayer::name_)
        .part(26104, &GuildWarInfoLayer::level_)
        .part(26105, &GuildWarInfoLayer::count_)
        .part(26106, &GuildWarInfoLayer::server_)
        .part(26107, &GuildWarInfoLayer::ante_)
        .callback("btnClose", &GuildWarInfoLayer::btnClose);

// Bridges the time until the detail arrives. The empty list removes the members of a guild viewed
// earlier, which would otherwise stand under the new name.
void GuildWarInfoLayer::expect(const QVGuildWarUnit& guild) {
    updateList({});
    updateGuildName(guild.Guild);
    updateServerName(guild.Server);
    updateMemberCount(guild.MemberCount);
    updateLevel(guild.Level);
    // Whether the player has backed this guild is known only from the detail, so the label is
    // blank until then.
    SetText(ante_, " ");
}

// Overwrites all that expect has set, including the name and the numbers, with the values in the
// answer.
void GuildWarInfoLayer::show(const NetPacket_GuildWar_TeamDetail& detail) {
    updateList(detail.members);
    updateGuildName(detail.guild);
    updateServerName(detail.server);
    updateMemberCount(detail.memberCount);
    updateLevel(detail.level);
    updateAnte(detail.supported);
}

// Also clears the page: expect passes an empty list.
void GuildWarInfoLayer::updateList(const std::vector<Member>& members) {
    fillList<GuildWarMemberUnit>(
        members_.get(), members,
        [](GuildWarMemberUnit& row, const Member& member) { row.initData(member); }, 0);
}

void GuildWarInfoLayer::updateGuildName(const XString& name) {
    SetText(name_, name);
}

void GuildWarInfoLayer::updateServerName(const XString& name) {
    SetText(server_, name);
}

void GuildWarInfoLayer::updateMemberCount(unsigned count) {
    SetText(count_, count);
}

void GuildWarInfoLayer::updateLevel(unsigned level) {
    SetText(level_, level);
}

void GuildWarInfoLayer::updateAnte(unsigned backed) {
    // Zero reads as no and one as yes; other values leave the label blank.
    SetText(ante_, backed == 0 ? TR("否") : backed == 1 ? TR("是") : " ");
}

} // namespace Hollowmere
