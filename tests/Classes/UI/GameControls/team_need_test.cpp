/*
 * Asks TeamNeedOf about five pieces for a hero created through the server, and compares who lacks
 * each one and whether the need is met or promised.
 */
#include "Classes/UI/GameControls/goods_actions.h"
#include "server/records.h"
#include "tests/Classes/application/server_stage.h"

using namespace Hollowmere;

/** The hero starts with a blade, his companion with everything but her fan. */
TEST_F(ServerStage, AShopKnowsWhoLacksAPiece) {
    create();
    order("companion 阿灯");
    const auto check = [this](const char* item, const char* wearer, bool isMet, bool isPromised) {
        ASSERT_TRUE(agree());
        const TeamNeed need = TeamNeedOf(*peers::record<ItemAttribute>(item));
        EXPECT_STREQ(need.wearer ? need.wearer->get_Name().c_str() : "", wearer) << item;
        EXPECT_EQ(need.isMet, isMet) << item;
        EXPECT_EQ(need.isPromised, isPromised) << item;
    };
    check("竹灯刀", "", true, false);
    check("竹影刺", "", false, false); // nobody can wear it
    check("竹腰带", "无名", false, false);
    check("竹斗笠", "", true, true);
    check("竹焰扇", "阿灯", false, false);
    // The fan only has to arrive among the goods: no order puts it on, yet the need counts as met.
    order("goods 竹焰扇");
    check("竹焰扇", "", true, false);
}
