/*
 * Checks that guide words keep clear of weighted areas on the screen.
 */
#include "Classes/UI/Dialog/guide/guide_words_place.h"

#include <gtest/gtest.h>

using namespace Hollowmere;

TEST(GuideWordsPlace, WordsHideTheLeast) {
    constexpr pane::Size kWords{600, 196}, kScreen{1280, 720};
    const pane::Rect usual = PlaceWords(kWords, kScreen, {});
    // Centred, as (1280 - 600) / 2 = 340, and 10 above the lower edge.
    EXPECT_EQ(usual.origin, (pane::Vec2{340, 10}));

    const pane::Rect button{600, 40, 120, 60}, lowerHalf{0, 0, 1280, 360};
    const pane::Rect beside = PlaceWords(kWords, kScreen, {{button, 4}});
    EXPECT_TRUE(beside.intersection(button).empty());

    // The button lies within the lower half, so staying above 360 avoids both areas at once.
    const pane::Rect above = PlaceWords(kWords, kScreen, {{button, 4}, {lowerHalf, 1}});
    EXPECT_GE(above.bottom(), lowerHalf.top()) << "texts are spared, too";

    // On a full page, the explained control is worth more than texts.
    const pane::Rect page{{}, kScreen};
    EXPECT_TRUE(PlaceWords(kWords, kScreen, {{button, 4}, {page, 1}}).intersection(button).empty());
}
