#pragma once

#include <cstddef>
#include <memory>

namespace Hollowmere {

class QVBuddyUnit;
struct BuddyAttribute;
struct ItemAttribute;

// Marks of the main screen that show the player's state. Without a main screen nothing happens.

/** Marks of running events, by their tags in the main screen's layout. */
enum EventMark : int {
    Mark_DailyMissions = 5150,
    Mark_RobSoul = 5350,
    Mark_GlobalBoss = 5351,
    Mark_Match1V1 = 5352,
    Mark_GuildWar = 5353,
};

/** Returns false without a main screen, or when its layout lacks the mark. */
bool ShowEventMark(EventMark mark, bool shown);

/** Writes on the buttons of all other events when they begin. */
void ShowNextEvents();

/** For an event that the player can join: shows its mark and highlights the button that leads to
 *  all events. */
void ShowEventState(EventMark mark, bool running);

/** Highlights the button of the activity bag while a buddy in it can be hired. */
void ShowHireInActivityBag(bool offered);

/** Effects for good news; indices in the list ImgPath of ui_data.xml. */
enum NewsEffect : size_t {
    News_Cooked = 5,
    News_MissionAccepted = 7,
    News_MissionCompleted = 8,
};

void ShowNewsEffect(NewsEffect effect);
/** Presents a buddy that has just been hired, at that level. */
void ShowHiredBuddy(const BuddyAttribute& buddy, int level);
/** The goods that the hero receives next come out of this box. */
void ShowOpenedBox(ItemAttribute& box);
/** The server has answered: if nothing has come out of the box by now, it is still closed. */
void EndOpenedBox();
/** Celebrates what the heir is about to take over. */
void ShowInheritance(const std::shared_ptr<QVBuddyUnit>& heir, const QVBuddyUnit& giver);

} // namespace Hollowmere
