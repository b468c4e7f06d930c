/*
 * Lets two loader threads and the test's own thread ask for the same attribute lists at once, and
 * shows by the count of file requests that each file is read a single time.
 */
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_attribute.h"
#include "tests/support/data_files.h"

#include <gtest/gtest.h>
#include <thread>

using namespace Hollowmere;

/** Several connections may start their loaders while the game already uses a list. */
TEST(AttributeContent, SeveralThreadsLoadEachListOnce) {
    DataFiles files;
    files.texts["db/global.xml"] = "<any><Samsara>one two</Samsara></any>";
    std::string& items = files.texts["db/itemattribute.xml"];
    items = "<L>";
    for (int i = 1; i <= 200; ++i) {
        const std::string id = std::to_string(i);
        // Pads the number to eight digits, so 7 gives 00000007-0000-… and every item has its own
        // GUID; a repeated one would end the reading.
        items += "<item ID='" + id + "' Guid='" + std::string(8 - id.size(), '0') + id +
                 "-0000-0000-0000-000000000000'><BD Speed='1'/></item>";
    }
    items += "</L>";

    std::thread loaders[2];
    for (std::thread& loader : loaders)
        loader = std::thread([] {
            theAtt.initGlobalDatabase();
            EXPECT_EQ(theAtt.Samsara.size(), 2u) << "every caller finds the complete data";
            theAtt.LoadAllAttribute();
        });
    // Runs while the loaders may still be at work, and must see complete records all the same.
    for (const auto& item : theAtt.List<ItemAttribute>().Records())
        EXPECT_EQ(item->getValidValueIndex(), BattleData_Speed);
    EXPECT_EQ(theAtt.List<ItemAttribute>().Records().size(), 200u);
    // The request counts are compared only after both threads have ended.
    for (std::thread& loader : loaders) loader.join();
    EXPECT_EQ(files.asked["db/itemattribute.xml"], 1);
    EXPECT_EQ(files.asked["db/global.xml"], 1);
}
