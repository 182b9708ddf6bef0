/*
 * Checks the containers, the seeded shuffle and the log distribution, mostly in the cases where
 * order matters: equal keys, equal priorities, full buffers and changes during a loop.
 */
#include "foundation/collections.h"
#include "foundation/kv_list.h"
#include "foundation/log/console_buffer.h"
#include "foundation/log_lines.h"
#include "foundation/priority_queue.h"
#include "world/grid/map_tool.h"
#include <algorithm>
#include <map>

namespace {
struct CollectionsTest : GameTest {};

TEST_F(CollectionsTest, TheFirstOfEqualKeysIsFound) {
    KVList<int, std::string> list;
    for (auto [k, v] : {std::pair(1, "a"), {2, "b"}, {1, "c"}, {3, "d"}}) list.Add(k, v);
    // Changes the first entry with key 1 and leaves the second alone, so "c" appears once the
    // first is removed.
    list.Set(1, "e");
    EXPECT_EQ(list.Find(1), "e");
    EXPECT_TRUE(list.Remove(1));
    EXPECT_EQ(list.Find(1), "c");
    EXPECT_EQ(list.FindIndex(3), 2);
    // The key exists, so nothing is created and the result is an empty string.
    EXPECT_EQ(list.AddOrNull(3, [](int) { return "never"; }), "");
    EXPECT_EQ(list.GetOrAdd(4, [](int k) { return std::to_string(k); }), "4");
    EXPECT_THROW(list.RemoveAt(9), std::out_of_range);
    std::string walked;
    // The loop goes by position. Removing key 2 at position 0 moves "c" there, and the next step
    // reads position 1, which is "d". So "c" is skipped, while the entry added at the end is still
    // visited.
    for (auto [key, value] : list) { // the list changes during the loop
        walked += value;
        if (key == 2) list.Remove(2);
        if (key == 4) list.Add(5, "5");
    }
    EXPECT_EQ(walked, "bd45");
}

TEST_F(CollectionsTest, EntriesAreCreatedOnDemand) {
    std::map<int, int> map{{1, 10}};
    int made = 0;
    auto make = [&](int key) { return ++made, key * 10; };
    // 10 is found, 20 is made once and then found: 10 + 20 + 20. Key 3 below is the second and
    // last one made.
    EXPECT_EQ(GetOrAdd(map, 1, make) + GetOrAdd(map, 2, make) + GetOrAdd(map, 2, make), 50);
    EXPECT_EQ(AddOrNull(map, 2, make), 0);
    EXPECT_EQ(AddOrNull(map, 3, make), 30);
    EXPECT_EQ(made, 2);
}

TEST_F(CollectionsTest, ASeedAlwaysGivesTheSameOrder) {
    std::vector<int> a{1, 2, 3, 4, 5, 6}, b = a, sorted = a;
    EXPECT_EQ(Shuffle(a, 7), Shuffle(b, 7));
    EXPECT_EQ(a, (std::vector{6, 2, 4, 3, 5, 1})) << "the same on every device";
    for (auto* list : {&a, &b}) {
        // Both lists start from the same state of the game's generator, so their orders must
        // agree.
        Random::generator->bits.seed(1);
        Shuffle(*list);
    }
    EXPECT_EQ(a, b) << "without a seed, the game's random numbers are used";
    EXPECT_NE(Shuffle(a), Shuffle(b)) << "another order each time";
    std::ranges::sort(a);
    EXPECT_EQ(a, sorted);
}

TEST_F(CollectionsTest, EqualPrioritiesKeepTheirOrder) {
    PriorityQueue<int, char> queue;
    for (auto [p, v] : {std::pair(2, 'a'), {1, 'b'}, {2, 'c'}, {1, 'd'}}) queue.Enqueue(p, v);
    std::string order;
    while (!queue.IsEmpty()) order += queue.Dequeue();
    // The lower number leaves first, and within one number the earlier entry does.
    EXPECT_EQ(order, "bdac");
    EXPECT_THROW(queue.Dequeue(), std::out_of_range);
}

TEST_F(CollectionsTest, AConsoleKeepsItsNewestLines) {
    // Room for three lines, and "-" is the answer where there is none. The fourth line pushes out
    // "a"; position 0 is the newest.
    ConsoleBuffer<std::string> console(3, "-");
    for (auto* line : {"a", "b", "c", "d"}) console.Add(line);
    EXPECT_EQ(console.GetCount(), 3);
    EXPECT_EQ(console.Peek(0) + console.Peek(2) + console.Peek(3), "db-");
    std::string popped;
    for (int i = 0; i < 4; ++i) popped += console.Pop();
    EXPECT_EQ(popped, "dcb-");
    console.Add("e");
    EXPECT_EQ(console.Peek(0), "e");
    EXPECT_EQ(console.GetCount(), 1);
    for (int i = 0; i < 5; ++i) MapToolLogger->LogError(std::to_string(i));
    EXPECT_EQ(MapToolLogger->Buffer.Peek(2).text, "[FF0000]2[-]");
}

TEST_F(CollectionsTest, EveryLoggerReceivesEveryLineOnce) {
    // There is no argument for `{5}`, so formatting this line would go wrong.
    Debug::Log(11, "{5}", "nobody listens, and nothing is formatted");
    auto first = LogLines::Listen(), second = LogLines::Listen();
    // `Listen` has already added this logger. Adding it again must not make it receive lines
    // twice.
    Debug::AddLogger(first);
    Debug::Log(11, "{0}!", "a");
    Debug::LogWarning("b");
    Debug::LogError(1, "c");
    EXPECT_EQ(first->lines, (Texts{"log 11 a!", "warning b", "error 1 c"}));
    EXPECT_EQ(second->lines, first->lines);
}
}
