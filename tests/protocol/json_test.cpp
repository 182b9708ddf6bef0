/*
 * Turns records into JSON and back, with the type's name as the outer key and field names inside.
 * Random records are compared by their encoded bytes after the round trip, while fixed texts pin
 * down the layout and the error messages. A response may be followed by a second record, its
 * trailer, but other records must stand alone.
 */
#include "game_test.h"
#include "protocol/json.h"
#include "protocol/login.h"
#include "protocol/random_records.h"
#include "protocol/road_shop.h"

using JsonTest = GameTest;

// Returns the message of the FormatError, or "accepted" if the text could be read. Other
// exceptions pass through and fail the test.
static std::string JsonRefusal(std::string_view json) {
    try {
        FromJson(json);
    } catch (const FormatError& e) {
        return e.what();
    }
    return "accepted";
}

TEST_F(JsonTest, EveryRecordSurvivesARoundTrip) {
    RandomRecords random(false);
    for (auto type : AllRecords()) {
        // Three items are asked for in the outer lists and maps, which keeps the texts short.
        auto record = random.Make(*type, 3);
        auto json = ToJson(*record);
        ASSERT_EQ(Encode(*FromJson(json)), Encode(*record)) << json;
    }
}

TEST_F(JsonTest, JsonUsesTheNamesOfTheSchema) {
    auto shop = New<Orvo::RoadShop>();
    auto item = New<Orvo::RoadShopItem>();
    // A new record's plain fields count as present, so without this they would be written too, as
    // Capacity is for the shop, which is left as it was created.
    for (auto& field : item->type().Fields()) item->setMissing(field);
    item->SellingState = Orvo::RoadShopItemState::SoldOut;
    item->Nickname = "\"Ann\" 安";
    shop->RoadShopItemList = {item};
    // A tick is 100 nanoseconds, so 12,500,000 ticks are the 1.25 seconds in the expected text.
    // The larger number is midnight on the first day of 2026.
    shop->CanAdvertAt = {639028224000000000 + 12'500'000};
    EXPECT_EQ(ToJson(*shop), R"({
 "Orvo.RoadShop": {
  "Capacity": 0,
  "RoadShopItemList": [{"SellingState": "SoldOut", "Nickname": "\"Ann\" 安"}],
  "CanAdvertAt": "2026-01-01 00:00:01.2500000"
 }
}
)");
}

TEST_F(JsonTest, TrailersFollowResponses) {
    // The second record isn't a field of the response in the text, but it ends up in the
    // response's GlobalAchievement, and ToJson has to write it where FromJson finds it again.
    auto response = As<Orvo::AckBase>(
        FromJson(R"({"Orvo.TownLoadFinishedAck": {}, "Orvo.GlobalAchievement": {"AvatarHeadUnlockChanges": [{}]}})"));
    EXPECT_EQ(response->GlobalAchievement->AvatarHeadUnlockChanges.size(), 1);
    EXPECT_EQ(Encode(*FromJson(ToJson(*response))), Encode(*response));
}

TEST_F(JsonTest, MistakesAreReportedWithTheirLine) {
    const struct {
        const char *json, *refusal;
    } cases[] = {
        {R"({"Orvo.Shopp": {}})", "line 1: there is no record Orvo.Shopp"},
        {"{\"Orvo.RoadShop\": {\n\"Capacity\": 1,\n\"Size\": 2}}", "line 3: Orvo.RoadShop has no field Size"},
        {"{\"Orvo.RoadShop\": {\"Capacity\": 1,\n\"Capacity\": 2}}", "line 2: Capacity is given twice"},
        {R"({"Orvo.RoadShop": {"Capacity": 1.5}})", "line 1: Capacity takes a whole number from -32768 to 32767"},
        {R"({"Orvo.RoadShop": {"Capacity": [1]}})", "line 1: Capacity takes no [...]"},
        {R"({"Orvo.RoadShop": {"Capacity": {}}})", "line 1: Capacity takes no {...}"},
        {R"({"Orvo.RoadShop": {"Notice": null}})", "line 1: null isn't allowed: leave out fields without a value"},
        {R"({"Orvo.RoadShop": {"CanAdvertAt": "2026-02-30"}})",
            "line 1: CanAdvertAt takes a date and time, such as \"2026-01-01 12:30:00\""},
        {R"({"Orvo.Blueprint.CropTable": {"Records": {"7": {}, "7": {}}}})", "line 1: 7 is given twice"},
        {R"({"Orvo.Blueprint.CropTable": {"Records": {"x": {}}}})",
            "line 1: Records takes a whole number from -2147483648 to 2147483647"},
        {R"({"Orvo.RoadShop": {}, "Orvo.GlobalAchievement": {}})", "line 1: there must be only one record"},
        {R"({"Orvo.RoadShop": 3})", "line 1: a record must be {...}"},
        {"[]", "line 1: a record must be {...}"},
        {"{}", "it contains no record"},
    };
    for (auto& [json, refusal] : cases) EXPECT_EQ(JsonRefusal(json), refusal) << json;
    // Just the line is compared, since the text breaks off inside a string and the wording after
    // it isn't fixed here.
    EXPECT_TRUE(JsonRefusal("{\"Orvo.RoadShop\": {\n\"Notice\": \"a}").starts_with("line 2: ")) << "incomplete";
}
