/*
 * Builds the gates anew whenever the list is shown and drops them when it is hidden. openZones()
 * decides which zones the lead hero may enter, and fill() makes a cell for each and tops up the
 * last page with announced ones. Cells are found again by scene path, which announced ones lack,
 * so choose() passes over them. A wish in the static sought_ outlasts closing and is used up by
 * the next showing. A tap on a gate fetches its pack, then swaps the list for the dungeon.
 */
#include "Classes/UI/Dialog/dungeons/dungeon_select_layer.h"

#include "Classes/UI/Controller/common_page_scroll.h"
#include "Classes/UI/Controller/layout_needs.h"
#include "Classes/UI/Controller/ui_xml_mgr.h"
#include "Classes/UI/Dialog/dungeons/dungeon_zones.h"
#include "Classes/UI/Dialog/main_screen/main_game_layer.h"
#include "Classes/UI/GameControls/text_colors.h"
#include "Classes/application/content.h"
#include "Classes/application/dialogs.h"
#include "Classes/application/lead_hero.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/subject/dungeons_subject.h"
#include "Classes/unit/hero_unit.h"
#include "engine/texture.h"
#include "framework/path.h"
#include "framework/translation.h"

#include <algorithm>
#include <climits>
#include <utility>

namespace Hollowmere {

const LayoutNeeds DungeonSelectLayer::kNeeds =
    NeedsOf<DungeonSelectLayer>("ui/config/ui_config_dungeon_select.xml")
        .part(80202, &DungeonSelectLayer::zones_)
        .callback("closeCallback", &DungeonSelectLayer::closeCallback);

void DungeonSelectLayer::setVisible(bool visible) {
    CommonLayer::setVisible(visible);
    // Showing again must not append to the old cells, and since mark() has no counterpart, an old
    // mark goes away with its cell.
    if (zones_) zones_->clear();
    if (!visible) return;
    fill();
    // The exchange resets sought_, so a wish counts for one showing. fill() must have run, because
    // choose() searches the cells.
    SetChoose(theAtt.Find<PopulaceAttribute>(std::exchange(sought_, {})));
}

/** After a closed dungeon, the others of the same ten levels are hidden. */
std::vector<const ZoneAttribute*> DungeonSelectLayer::openZones(const QVHeroUnit& hero) const {
    std::vector<const ZoneAttribute*> open;
    int band = -1, next = 0;
    // Relies on zones that come in ascending Sort, numbered from 1 within each ten. With 31 and 32
    // open, 33 closed and 34 open, next goes 31, 32, 33, then INT_MAX, so 34 is left out; 41
    // starts afresh.
    for (const ZoneAttribute* zone : DungeonZones(hero.get_Level(), false)) {
        if (zone->Sort / 10 != band) {
            band = zone->Sort / 10;
            next = band * 10 + 1;
        }
        if (zone->Sort < next) continue;
        // A gap ends the band just as a closed zone does: without a 32, a 33 is above next and is
        // not listed.
        if (zone->Sort > next || !IsZoneOpen(*zone, hero)) {
            next = INT_MAX;
            continue;
        }
        ++next;
        open.push_back(zone);
    }
    return open;
}

DungeonSelectUnitLayer* DungeonSelectLayer::addCell() {
    auto* cell = makeFromLayout<DungeonSelectUnitLayer>(nullptr);
    if (cell) zones_->addUnit(cell, CommonPageScroll::kAppend, false, false);
    return cell;
}

/** The rest of the last page announces the dungeons that come next. */
void DungeonSelectLayer::fill() {
    constexpr int kPreviewLevels = 20;
    const auto hero = leadHero();
    if (!zones_ || !hero) return;
    const auto open = openZones(*hero);
    for (const ZoneAttribute* zone : open)
        if (auto* cell = addCell()) cell->show(*zone);
    for (const ZoneAttribute* zone : DungeonZones(hero->get_Level() + kPreviewLevels, false)) {
        const unsigned onPage = zones_->getUnitCountsPerGridPage();
        // Tested before each cell: with 6 to a page and 4 open zones, two are announced and the
        // loop ends. A full last page, or a list without open zones, gets no announcements.
        if (!onPage || zones_->getUnitCounts() % onPage == 0) break;
        if (std::ranges::find(open, zone) != open.end()) continue;
        if (auto* cell = addCell()) cell->announce(*zone);
    }
    zones_->placePages(true, false, CommonPageScroll::kShowLast);
}

XString DungeonSelectLayer::getSceneFile(unsigned index) const {
    const auto* cell =
        zones_ ? dynamic_cast<DungeonSelectUnitLayer*>(zones_->getUnit(index)) : nullptr;
    return cell ? cell->get_SceneFile() : XString();
}

void DungeonSelectLayer::SetChoose(const PopulaceAttribute* record) {
    if (!record) return;
    // Tries the places in the order of the record and stops at the first one with a gate in the
    // list, so at most one dungeon is marked.
    for (const PopulaceNavigate& place : record->Navigate)
        if (choose(XString("scene/") + place.Scene)) return;
}

bool DungeonSelectLayer::choose(const XString& sceneFile) {
    for (unsigned index = 0; zones_ && index < zones_->getUnitCounts(); ++index) {
        if (getSceneFile(index) != sceneFile) continue;
        // Units are numbered across the pages: with 6 to a page, index 7 lies on page 1, the
        // second.
        zones_->setChoosedPageIndex(index / zones_->getUnitCountsPerGridPage(), true, true);
        static_cast<DungeonSelectUnitLayer*>(zones_->getUnit(index))->mark();
        return true;
    }
    return false;
}

void DungeonSelectLayer::closeCallback(pane::Object*) {
    GameDialogs::shared()->popTopmostUI(this);
}

// Entry of the list

const LayoutNeeds DungeonSelectUnitLayer::kNeeds =
    NeedsOf<DungeonSelectUnitLayer>("ui/config/ui_config_dungeon_select_unit.xml")
        .part(1, &DungeonSelectUnitLayer::picture_)
        .part(2, &DungeonSelectUnitLayer::name_)
        .part(4, &DungeonSelectUnitLayer::mark_)
        .part(5, &DungeonSelectUnitLayer::open_)
        .part(6, &DungeonSelectUnitLayer::closed_)
        .part(7, &DungeonSelectUnitLayer::level_)
        .part(8, &DungeonSelectUnitLayer::power_)
        .callback("enterCallback", &DungeonSelectUnitLayer::enterCallback);

void DungeonSelectUnitLayer::show(const ZoneAttribute& zone) {
    scene_ = zone.Scene;
    pack_ = zone.Assemble;
    SetText(name_, zone.CopyName.Translate());
    showPicture(zone);
    showPower(zone);
}

/** What the first fight needs, and the lord. Green for a hero who beats both with ease, red for one
 *  who is too weak for any. */
void DungeonSelectUnitLayer::showPower(const ZoneAttribute& zone) {
    constexpr pane::Rgb kAlmost{255, 231, 173};
    const auto hero = leadHero();
    const auto fights = heroSubject<QVBattleSchedule>();
    if (!power_ || !hero) return;
    const auto [least, most] = RecommendedPowersOf(zone.Scene);
    const int power = int(hero->GetFormationFightPower());
    constexpr unsigned kBeforeLeader = 3;
    const XString scene = _pyxFileGetRelativePathA("scene/", zone.Scene);
    const bool won = fights && fights->BattleCopyFinished(scene);
    const bool isLeaderLeft = fights && fights->FindSweepable(scene, kBeforeLeader);
    // Compared in tenths to stay with whole numbers. With least 600 and most 1000, mayTry holds
    // from 540, isEqual from 900, leads from 1100 and wins from 1500.
    const bool mayTry = power * 10 >= least * 9, isEqual = power * 10 >= most * 9,
               leads = power * 10 >= most * 11, wins = power * 10 >= most * 15;
    // The first condition that holds gives the text, so the higher thresholds must come first: a
    // power of 1600 meets all four.
    SetText(power_, won            ? XString(TR("已通关"))
                    : wins         ? PYX::FormatTranslated("十拿九稳，首领战力%d", most)
                    : leads        ? PYX::FormatTranslated("稍占上风，首领战力%d", most)
                    : isEqual      ? PYX::FormatTranslated("旗鼓相当，首领战力%d", most)
                    : isLeaderLeft ? PYX::FormatTranslated("只剩首领，战力%d", most)
                    : mayTry       ? PYX::FormatTranslated("小妖能打，首领战力%d", most)
                                   : PYX::FormatTranslated("战力%d起，首领%d", least, most));
    power_->setColor(won || wins ? text_colors::kGood : mayTry ? kAlmost : text_colors::kBad);
}

void DungeonSelectUnitLayer::showPicture(const ZoneAttribute& zone) {
    arriving_.load(zone.CopyImage, [this](pane::Texture* texture) {
        constexpr float kSide = 220;
        if (!picture_ || !texture) return;
        const float width = float(texture->width()), height = float(texture->height());
        picture_->setTexture(texture);
        // Cuts the middle square out of a wide picture: at 400 by 200 it starts at x 100 with side
        // 200, and the scale 220 / 200 = 1.1 brings it to kSide.
        picture_->setTextureRect({(width - height) / 2, 0, height, height});
        picture_->setScale(kSide / height);
        picture_->setVisible(true);
    });
}

void DungeonSelectUnitLayer::announce(const ZoneAttribute& zone) {
    const auto hero = leadHero();
    SetText(name_, "? ? ?");
    if (hero) SetText(level_, WhatOpens(zone, *hero));
    if (open_) open_->setVisible(false);
    if (closed_) closed_->setVisible(true);
    showPicture(zone);
}

void DungeonSelectUnitLayer::mark() {
    if (mark_) mark_->setVisible(true);
}

void DungeonSelectUnitLayer::enterCallback(pane::Object*) {
    CMainGameLayer* display = mainScreen();
    // The answer may come after this entry has gone, so the callback holds a copy of the path
    // instead of the entry. After a failed download, or when the player no longer waits, the list
    // stays as it is.
    GameContent::shared()->CheckAndDownloadAssemble(
        pack_, [display, scene = scene_, player = WaitingPlayer(display)](const XString&, bool ok) {
            if (!ok || !player.waits()) return;
            display->openOrCloseDungeonSelect(false);
            display->openOrCloseDungeon(true, scene);
        });
}

} // namespace Hollowmere
