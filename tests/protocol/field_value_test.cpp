/*
 * Reads and writes record fields by name through FieldValue, which can hold any kind of value or
 * none. SetField checks the value against the field's declared type and range and throws
 * FieldError if it doesn't fit. Lists travel as AnyList, which is created for one particular field
 * and checks its elements as they are added.
 */
#include "game_test.h"
#include "protocol/field_value.h"
#include "protocol/road_shop.h"

using FieldValueTest = GameTest;

// Other exceptions than FieldError aren't caught, so they fail the test instead of passing as a
// refusal.
static std::string Refusal(auto work) {
    try {
        work();
    } catch (const FieldError& e) {
        return e.what();
    }
    return "accepted";
}

TEST_F(FieldValueTest, FieldsAreReadAndWrittenByName) {
    auto item = New<Orvo::RoadShopItem>();
    SetField(*item, "SlotNo", int64_t(7));
    SetField(*item, "Nickname", std::string("Ann"));
    SetField(*item, "SellingState", std::string("SoldOut"));
    EXPECT_EQ(item->SlotNo, 7);
    EXPECT_EQ(item->Nickname, "Ann");
    EXPECT_EQ(Name(item->SellingState), "SoldOut");
    // An enum can be set by its name, but it is read back as a number.
    EXPECT_EQ(std::get<int64_t>(GetField(*item, "SellingState")), int64_t(item->SellingState));

    auto shop = New<Orvo::RoadShop>();
    // A list that was never set reads as no value, which differs from an empty list.
    EXPECT_TRUE(std::holds_alternative<std::monostate>(GetField(*shop, "RoadShopItemList")));
    // The field tells the list which elements it may take.
    AnyList items(FieldOf(*shop, "RoadShopItemList"));
    items.Add(Ref<Record>(item));
    SetField(*shop, "RoadShopItemList", items);
    EXPECT_EQ(shop->RoadShopItemList[0], item);
    shop->RoadShopItemList.push_back(New<Orvo::RoadShopItem>());
    EXPECT_EQ(std::get<AnyList>(GetField(*shop, "RoadShopItemList")).size(), 2) << "the shop's own list";
    // An empty FieldValue removes the list, so the field is null afterwards.
    SetField(*shop, "RoadShopItemList", {});
    EXPECT_FALSE(shop->RoadShopItemList);
}

TEST_F(FieldValueTest, WrongNamesTypesAndRangesAreRejected) {
    auto shop = New<Orvo::RoadShop>();
    // A number field refuses an empty value, although the list field above accepts one. 40000 is
    // refused because Capacity has 16 bits, and the text "4" isn't converted.
    const struct {
        const char* field;
        FieldValue value;
        const char* refusal;
    } cases[] = {
        {"Size", int64_t(1), "Orvo.RoadShop has no field Size"},
        {"Capacity", int64_t(40000), "Capacity takes a whole number from -32768 to 32767"},
        {"Capacity", std::string("4"), "Capacity takes a whole number from -32768 to 32767"},
        {"Capacity", {}, "Capacity takes a value"},
        {"Notice", true, "Notice takes a text"},
        {"CanAdvertAt", int64_t(-1), "CanAdvertAt takes a whole number from 0 to 3155378975999999999"},
        {"RoadShopItemList", Ref<Record>(shop), "RoadShopItemList takes a list or map of its own type"},
    };
    for (auto& [field, value, refusal] : cases) EXPECT_EQ(Refusal([&] { SetField(*shop, field, value); }), refusal);
    AnyList items(FieldOf(*shop, "RoadShopItemList"));
    EXPECT_EQ(Refusal([&] { items.Add(Ref<Record>(shop)); }), "RoadShopItemList takes Orvo.RoadShopItem");
    // The refused element must not have been added before the check.
    EXPECT_EQ(items.size(), 0);
    EXPECT_EQ(Refusal([&] { SetField(*New<Orvo::RoadShopItem>(), "SellingState", std::string("Gone")); }),
        "SellingState takes a value of Orvo.RoadShopItemState, not Gone");
}
