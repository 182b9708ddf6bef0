#include "engine/rx/value.h"
#include "game_test.h"
#include <stdexcept>

namespace {
TEST_F(GameTest, AValueTellsItsChangesWhileItsOwnerLives) {
    Value<int> coins(5);
    auto c = SceneObject::Create("a")->Add<Component>();
    std::vector<int> got;
    coins.Subscribe(c.get(), [&](int v) { got.push_back(v); });
    coins = 6;
    coins = 6;
    DestroyNow(c->object);
    coins = 7;
    EXPECT_EQ(got, (std::vector<int>{5, 6}));

    struct Owner : Obj {
        Bag bag;
        int n = 0;

        void Own(Ref<Disposable> d) { bag.Add(std::move(d)); }
    };

    auto forgotten = New<Owner>();
    coins.Subscribe(forgotten.get(), [p = forgotten.get()](int v) { p->n += v; });
    forgotten = nullptr;
    coins = 8; // the address sanitizer watches
}

TEST_F(GameTest, ChangesArriveOncePerFrame) {
    Value<int> v;
    std::vector<int> seen;
    auto sub = v.Changes().OncePerFrame().Subscribe(nullptr, [&](int x) { seen.push_back(x); });
    v = 1;
    v = 2;
    v.Renew(2);
    EXPECT_TRUE(seen.empty());
    Frames(2);
    EXPECT_EQ(seen, std::vector<int>{2});
    v = 3;
    sub->Dispose();
    Frames(1);
    EXPECT_EQ(seen.size(), 1u);
}

struct StreamOwner {
    Bag bag;

    void Own(rx::Sub s) { bag.Add(std::move(s)); }
};

TEST_F(GameTest, StreamOperators) {
    StreamOwner owner;
    Subject<int> s, a, b;
    Texts got;
    int done = 0;
    s.AsStream()
        .Where([](int v) { return v % 2 == 0; })
        .Select([](int v) { return std::to_string(v); })
        .Distinct()
        .Skip(1)
        .Take(2)
        .Subscribe(
            &owner, [&](const std::string& v) { got.push_back(v); }, nullptr, [&] { ++done; });
    for (int v : {1, 2, 2, 4, 4, 5, 6, 8}) s.OnNext(v);
    EXPECT_EQ(got, (Texts{"4", "6"}));
    EXPECT_EQ(done, 1);

    std::vector<int> order;
    ConcatAll<int>({a.AsStream(), b.AsStream()})
        .Subscribe(
            &owner, [&](int v) { order.push_back(v); }, nullptr, [&] { ++done; });
    b.OnNext(9);
    a.OnNext(1);
    a.OnCompleted();
    b.OnNext(2);
    b.OnCompleted();
    EXPECT_EQ(order, (std::vector<int>{1, 2}));
    EXPECT_EQ(done, 2);

    int caught = 0;
    auto fails = Stream<int>::Create([](Observer<int> o) -> rx::Sub {
        o.OnError(std::make_exception_ptr(std::runtime_error("x")));
        return nullptr;
    });
    fails.Merge(s.AsStream())
        .Subscribe(
            &owner, [](int) {}, [&](rx::Error) { ++caught; });
    EXPECT_EQ(caught, 1);
}

TEST_F(GameTest, StreamsOfTime) {
    StreamOwner owner;
    int last = 0, ticks = 0;
    Subject<int> s;
    s.AsStream().Throttle(1).Subscribe(&owner, [&](int v) { last = v; });
    EveryFrame().TakeUntil(Timer(1)).Subscribe(&owner, [&](int) { ++ticks; });
    s.OnNext(1);
    s.OnNext(2);
    Frames(2, 0.25f);
    EXPECT_EQ(last, 0);
    Frames(6, 0.25f);
    EXPECT_EQ(last, 2);
    EXPECT_EQ(ticks, 3);
}
}
