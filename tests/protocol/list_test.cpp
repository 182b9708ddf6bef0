/*
 * Exercises the shared List and Map, whose copies refer to the same elements, and the index with
 * which a map finds its keys. The map tests mix insertion, replacement and removal to check that
 * the order survives. The last test works on MapBody directly, to limit how long a search may
 * take.
 */
#include "game_test.h"
#include "protocol/list.h"
#include <algorithm>

using ListTest = GameTest;

TEST_F(ListTest, CopiesShareTheirElements) {
    List<int32_t> list = {3, 1, 2}, same = list;
    std::sort(list.begin(), list.end());
    list.insert(list.begin(), 0);
    // The list goes from 0, 1, 2, 3 to 0, 2, 3, and the erase_if below then leaves just the 0.
    list.erase(list.begin() + 1);
    EXPECT_EQ(same, list);
    EXPECT_EQ(std::vector(same.begin(), same.end()), (std::vector{0, 2, 3}));
    EXPECT_EQ(erase_if(list, [](int i) { return i > 1; }), 2);
    EXPECT_EQ(same.size(), 1);
    EXPECT_THROW(same[1], std::out_of_range);
    // A default List is null, not empty, so even asking for its size throws.
    EXPECT_THROW(List<int32_t>().size(), NullReference);
}

TEST_F(ListTest, MapsKeepTheOrderOfInsertion) {
    auto map = New<Map<std::string, std::string>>();
    // 7 and 1000 have no common factor, so the 1,000 keys are all different but not in ascending
    // order: key(1) is "7" and key(143) is "1".
    auto key = [](int i) { return std::to_string(i * 7 % 1000); };
    for (int i = 0; i < 1000; ++i) map.insert_or_assign(key(i), "first");
    // Replacing a value must not move its key to the end.
    for (int i = 0; i < 1000; ++i) map.insert_or_assign(key(i), std::to_string(i));
    for (int i = 0; i < 1000; i += 2) EXPECT_TRUE(map.erase(key(i)));
    EXPECT_FALSE(map.erase(key(0)));
    ASSERT_EQ(map.size(), 500);
    // The even numbers were erased, so the keys of 1, 3, 5 and so on remain.
    int next = 1;
    for (auto [k, v] : map) {
        EXPECT_EQ(k, key(next));
        EXPECT_EQ(map[k], std::to_string(next));
        next += 2;
    }
    EXPECT_THROW(map["0"], std::out_of_range);
    EXPECT_EQ(At(map, "0"), "");
}

// Returns how many of 2,000 keys can be added if no search may take more than `longestSearch` steps.
static uint32_t Placed(int step, uint32_t longestSearch) {
    // This body has no owner that would free it, hence the Release at the end.
    MapBody* map = MapBody::New(Kind::I32, Kind::I32);
    for (int i = 0; i < 2000; ++i) {
        *static_cast<int32_t*>(map->keys->AddEmpty()) = i * step;
        map->values->AddEmpty();
        // The key and its value must both be in place before this call, which removes them again
        // if the search takes too long.
        map->IndexLast(longestSearch);
    }
    uint32_t placed = map->keys->size;
    EXPECT_EQ(map->values->size, placed);
    map->Release();
    return placed;
}

TEST_F(ListTest, OnlyKeysThatAreMadeToCollideAreSlowToFind) {
    // Regular distances between keys are a hard test for a hash, yet no key may need more than 64
    // steps.
    for (int step : {1, 64, 1 << 16, 6765, -1000000}) EXPECT_EQ(Placed(step, 64), 2000) << step;
    EXPECT_LT(Placed(1, 1), 2000) << "keys without a place are removed again";
}
