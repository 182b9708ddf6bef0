/*
 * Applies the same random changes to the map and to a plain list, and compares content and order
 * after each step. The fixed seed repeats the same steps in each run.
 */
#include "foundation/ordered_map.h"
#include <algorithm>
#include <gtest/gtest.h>
#include <random>

TEST(OrderedMapTest, BehavesLikeAPlainListDuringAnyChanges) {
    OrderedMap<int, int> map;
    std::vector<std::pair<int, int>> list;
    std::mt19937 dice(7);
    for (int step = 0; step < 2000; ++step) {
        // With just 20 keys, both known and unknown ones come up often, so inserting, overwriting,
        // erasing and failed erasing are all exercised.
        int key = int(dice() % 20);
        auto listed = std::ranges::find(list, key, &std::pair<int, int>::first);
        bool isKnown = listed != list.end();
        ASSERT_EQ(map.contains(key), isKnown);
        if (dice() % 3 == 0) {
            ASSERT_EQ(map.erase(key), isKnown);
            if (isKnown) list.erase(listed);
        } else {
            map.insert_or_assign(key, step);
            (isKnown ? *listed : list.emplace_back()) = {key, step};
        }
        ASSERT_TRUE(std::ranges::equal(map, list));
        for (auto [known, value] : list) ASSERT_EQ(map.find(known)->second, value);
    }
}
