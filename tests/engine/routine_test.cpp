// Runs every way to write a routine and checks that it leaves no objects behind. This also finds compiler bugs, which
// are common in coroutines.
#include "engine/object/fn.h"
#include "engine/routine/routine.h"
#include <gtest/gtest.h>
#include <map>
#include <memory>
#include <stdexcept>
#include <string>
#include <vector>

namespace routine_tests {
namespace {
// Counts the Text objects that exist now: each constructor adds one and the destructor takes one
// away. The tests compare it before and after a routine to find objects that were leaked or
// destroyed twice.
int live = 0;

struct Text { // too long for a string's internal buffer
    std::string s;

    Text(std::string s = "a text that lives on the heap") : s(std::move(s)) { ++live; }

    Text(const Text& o) : s(o.s) { ++live; }

    // The source still counts after the move, because its destructor runs too.
    Text(Text&& o) noexcept : s(std::move(o.s)) { ++live; }

    Text& operator=(const Text&) = default;

    ~Text() { --live; }

    bool Sound() const { return !s.empty(); }
};

struct Pair {
    Text a, b;
    int n;
};

// Carries a Text, so that a wait object which a routine fails to release also shows in live.
struct Waiting final : Wait {
    explicit Waiting(int n) : n(n) {}

    bool Done() override { return true; }

    Text t;
    int n;
};

Ref<Waiting> For(int n) { return New<Waiting>(n); }

Ref<Waiting> ForText(const Text&) { return For(1); }

Ref<Waiting> ForPair(Pair p) { return For(p.n); }

Ref<Waiting> ForPairRef(const Pair& p) { return For(p.n); }

Ref<Waiting> ForList(std::vector<Text> v) { return For(int(v.size())); }

Ref<Waiting> ForString(const std::string& s) { return For(int(s.size())); }

Ref<Waiting> Calling(Action<> f) {
    f();
    return For(1);
}

std::map<int, Text> MakeMap() {
    std::map<int, Text> m;
    m[1];
    m[2];
    return m;
}

// Throws instead of using a test macro: the exception leaves the routine through Step, as the last
// test shows, and so reaches Drive's caller.
void Need(bool b) {
    if (!b) throw std::runtime_error("broken");
}

Routine Simple(int n) {
    for (int i = 0; i < n; ++i) YIELD();
}

Routine ByValue(Text t, std::string s) {
    YIELD();
    Need(t.Sound() && !s.empty());
    YIELD();
}

Routine Temporary() {
    YIELD(ForText(Text("a temporary text beyond the small buffer")));
    YIELD();
}

Routine Aggregate() {
    YIELD(ForPair(Pair{Text(), Text(), 3}));
    YIELD();
}

Routine AggregateRef() {
    YIELD(ForPairRef(Pair{Text(), Text(), 3}));
    YIELD();
}

Routine InitializerList() {
    YIELD(ForList({Text(), Text(), Text()}));
    YIELD();
}

Routine Joined(std::string s) {
    YIELD(ForString(s + " and a long suffix to force allocation"));
    YIELD();
}

// With false the first YIELD gets a null Ref. It still costs one step, so both values of b give 2.
Routine Ternary(bool b) {
    YIELD(b ? For(1) : Ref<Waiting>());
    YIELD(b ? For(2) : For(3));
}

// The lambda copies t, so the Action holds a Text of its own. Calling runs it before the routine
// suspends, hence got is already k on the next step.
Routine LambdaInYield(int k) {
    Text t;
    int got = 0;
    YIELD(Calling([&got, t, k] { got = k; }));
    Need(got == k);
}

Routine LocalLambda() {
    Text t;
    auto f = [&t](int i) { return int(t.s.size()) + i; };
    YIELD();
    Need(f(1) == int(t.s.size()) + 1);
}

// The loop's vector is a temporary without a name; it has to survive each suspension, and be freed
// when Drive stops after one step.
Routine RangeFor() {
    for (auto& t : std::vector<Text>{Text(), Text()}) {
        YIELD();
        Need(t.Sound());
    }
}

Routine Bindings() {
    for (auto& [k, v] : MakeMap()) {
        YIELD();
        Need(k && v.Sound());
    }
}

Routine PairBindings() {
    auto [a, b] = std::pair<Text, Text>();
    YIELD();
    Need(a.Sound() && b.Sound());
}

Routine Throws(int at) {
    Text t;
    YIELD();
    if (at == 1) throw std::runtime_error("inside");
    YIELD();
}

// C++ forbids suspending in a catch block, so the handler only sets a flag and the second YIELD
// follows it.
Routine TryInside() {
    bool caught = false;
    try {
        YIELD();
        Text u;
        throw std::runtime_error("x");
    } catch (std::exception&) {
        caught = true;
    }
    if (caught) YIELD();
}

// Rounds 0 and 2 yield twice, while round 1 throws after its first YIELD: 2 + 1 + 2 = 5 steps.
Routine TryAcross() {
    for (int i = 0; i < 3; ++i) try {
            Text t;
            YIELD(For(i));
            if (i == 1) throw std::runtime_error("x");
            YIELD();
        } catch (std::runtime_error&) {}
}

// Drive counts 2 here, one for each YIELD in this body; the three steps of Simple aren't added.
Routine Nested() {
    Text t;
    YIELD(Simple(3));
    YIELD(Throws(0));
}

Routine Switch(int k) {
    switch (k) {
    case 1: {
        Text t;
        YIELD();
        break;
    }
    case 2: YIELD(For(1)); [[fallthrough]];
    default: YIELD();
    }
}

Routine IfInit() {
    if (Text t; t.Sound())
        YIELD(ForText(t));
    else
        YIELD();
}

Routine WhileDeclares() {
    int n = 0;
    while (auto w = For(n)) {
        YIELD(w);
        if (++n == 3) co_return;
    }
}

Routine EarlyReturn(bool b) {
    Text t;
    if (b) co_return;
    YIELD();
}

Routine Moved(std::unique_ptr<Text> p) {
    auto q = std::move(p);
    YIELD();
    Need(bool(q));
}

Routine PairParameter(Pair p) {
    YIELD();
    Need(p.a.Sound() && p.n == 7);
}

Routine Default(Text t = Text("a default argument beyond the small buffer")) {
    YIELD();
    Need(t.Sound());
}

Routine LocalArray() {
    Text a[3];
    YIELD();
    Need(a[2].Sound());
}

template<class T> Routine Templated(T x, Action<T> f) {
    YIELD();
    f(x);
    YIELD();
}

struct Screen : Obj {
    Text t;
    int n = 0;

    Routine Run(int k) {
        n = k;
        YIELD();
        n += int(t.s.size());
        YIELD(Inner());
        n = 1;
    }

    Routine Inner() const {
        YIELD();
        Need(t.Sound());
    }

    virtual Routine Virtual(Text p) {
        YIELD();
        Need(p.Sound());
    }
};

struct OtherScreen : Screen {
    Routine Virtual(Text p) override {
        // The qualified name bypasses virtual dispatch; a plain Virtual(p) would yield this same
        // override again.
        YIELD(Screen::Virtual(p));
        YIELD();
    }
};

Routine self;

// The second step clears self, which owns the running routine. The frame must last until that step
// suspends, since t is still read afterwards.
Routine DropsItself() {
    Text t;
    YIELD();
    self = nullptr;
    Need(t.Sound());
    YIELD();
}

// Counts the steps that leave the routine unfinished: Simple(3) yields three times and its fourth
// Step returns false, so the result is 3. With a small max, r is destroyed while suspended when
// the function returns, which must free the locals and temporaries of the frame.
int Drive(Routine r, int max = 1000) {
    int n = 0;
    while (n < max && r.Step()) ++n;
    return n;
}

TEST(Routines, EveryFormRunsAndFreesItsObjects) {
// The routine and its arguments are temporaries of the checked expression, so they are gone when
// live is compared with before. Text objects that exist outside the expression cancel out.
#define CHECK(expected, ...)                                                                                           \
    do {                                                                                                               \
        int before = live;                                                                                             \
        EXPECT_EQ(expected, (__VA_ARGS__)) << #__VA_ARGS__;                                                            \
        EXPECT_EQ(live, before) << #__VA_ARGS__;                                                                       \
    } while (0)
    std::string name(50, 'x');
    CHECK(3, Drive(Simple(3)));
    CHECK(2, Drive(ByValue(Text(), name)));
    CHECK(true, !ByValue(Text(), name).Done()); // never started
    CHECK(1, Drive(ByValue(Text(), name), 1));  // dropped while running, like some below
    CHECK(2, Drive(Temporary()));
    CHECK(1, Drive(Temporary(), 1));
    CHECK(2, Drive(Aggregate()));
    CHECK(1, Drive(Aggregate(), 1));
    CHECK(2, Drive(AggregateRef()));
    CHECK(2, Drive(InitializerList()));
    CHECK(1, Drive(InitializerList(), 1));
    CHECK(2, Drive(Joined(name)));
    CHECK(2, Drive(Ternary(true)));
    CHECK(2, Drive(Ternary(false)));
    CHECK(1, Drive(LambdaInYield(5)));
    CHECK(1, Drive(LocalLambda()));
    CHECK(2, Drive(RangeFor()));
    CHECK(1, Drive(RangeFor(), 1));
    CHECK(2, Drive(Bindings()));
    CHECK(1, Drive(PairBindings()));
    CHECK(2, Drive(TryInside()));
    CHECK(5, Drive(TryAcross()));
    CHECK(2, Drive(Nested()));
    CHECK(1, Drive(Switch(1)));
    CHECK(2, Drive(Switch(2)));
    CHECK(1, Drive(IfInit()));
    CHECK(3, Drive(WhileDeclares()));
    CHECK(0, Drive(EarlyReturn(true)));
    CHECK(1, Drive(Moved(std::make_unique<Text>())));
    CHECK(1, Drive(PairParameter(Pair{Text(), Text(), 7})));
    CHECK(1, Drive(Default()));
    CHECK(1, Drive(LocalArray()));
    int got = 0;
    CHECK(2, Drive(Templated<int>(5, [&](int x) { got = x; })));
    EXPECT_EQ(got, 5);
    CHECK(2, Drive(New<OtherScreen>()->Virtual(Text())));
    CHECK(1, Drive(New<Screen>()->Inner())); // the routine keeps its owner's memory
    CHECK(2, Drive(New<Screen>()->Run(1)));
    // The first Step stops at the first YIELD, the second clears self; the comma expression then
    // checks that self stayed empty.
    CHECK(true, (self = DropsItself(), self.Step(), self.Step(), !self));
}

TEST(Routines, AnExceptionReachesTheCallerOfStep) {
    Routine r = Throws(1);
    r.Step();
    EXPECT_THROW(r.Step(), std::runtime_error);
    // A routine that has thrown counts as done, and a further Step returns false instead of
    // throwing again.
    EXPECT_TRUE(r.Done() && !r.Step());
}
}
}
