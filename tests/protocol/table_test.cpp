#include "game_test.h"
#include "protocol/event.h"
#include "protocol/factory.h"
#include "protocol/shop.h"
#include "protocol/table.h"
#include "protocol/text.h"

namespace {
class TableTest : public GameTest {};

template<class R> Ref<R> Keyed(auto R::* field, const auto& key) {
    auto row = New<R>();
    (*row).*field = key;
    return row;
}

// The texts under `key` belong to the row with that key, and to no other.
template<class R> void ExpectFindsItsTexts(auto R::* field, auto key, auto other) {
    using Texts = typename TextsOf<R>::type;
    SCOPED_TRACE(New<R>()->type().name);
    auto texts = New<Texts>();
    Table<Texts>().insert_or_assign(key, texts);
    EXPECT_EQ(L10N(Keyed(field, key)), texts);
    EXPECT_NE(L10N(Keyed(field, other)), texts);
}
}

TEST_F(TableTest, RowsFindTheirTextsByTheirKey) {
    using namespace Blueprint;
    ExpectFindsItsTexts(&Stuff::ID, 7, 8);
    ExpectFindsItsTexts(&BingoMission::No, 7, 8);
    ExpectFindsItsTexts(&ChanceShop::ChanceShopID, 7, 8);
    ExpectFindsItsTexts(&LevelChanceShop::LevelChanceShopLv, 7, 8);
    ExpectFindsItsTexts(&TargetAction::ID, std::string("AvatarChat"), std::string("avatarchat"));
}

TEST_F(TableTest, TextsAreEmptyIfTheRowOrItsTextsAreMissing) {
    for (auto row : {Ref<Blueprint::Stuff>(), New<Blueprint::Stuff>()}) {
        auto texts = L10N(row);
        EXPECT_EQ(texts->ID, 0);
        EXPECT_EQ(texts->ExtName, "");
        EXPECT_NE(L10N(row), texts) << "each caller has its own";
    }
}

TEST_F(TableTest, ALoadedTableReplacesTheRows) {
    auto file = New<Blueprint::StuffTable>();
    std::string_view threeRows("\x1b\x03\x5c\x3c\x00\x14\x00\x28\x00\x00", 10); // 30, 10, 20: all without a field
    ASSERT_TRUE(Decode(threeRows, *file));
    SetTable(file->Records);
    std::vector<int> keys;
    for (auto [id, stuff] : Table<Blueprint::Stuff>()) keys.push_back(id);
    EXPECT_EQ(keys, (std::vector{30, 10, 20})) << "in the order of the file";
    auto held = Row<Blueprint::Stuff>(10);
    EXPECT_TRUE(held);
    EXPECT_FALSE(Row<Blueprint::Stuff>(11));

    SetTable(New<Blueprint::StuffTable>()->Records); // a file without rows holds no map
    EXPECT_FALSE(Row<Blueprint::Stuff>(10));
    EXPECT_EQ(Table<Blueprint::Stuff>().size(), 0u);
}
