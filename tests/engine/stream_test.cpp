/*
 * Feeds streams by hand or through simulated frames and compares the values, errors and ends that
 * subscribers record. A Subject passes on what it is given at that moment, while a Value also
 * hands its current value to a new subscriber. The first argument of Subscribe is an owner that
 * limits how long the subscription lasts: a component, a scene object, a Bag or a struct with an
 * Own method. Whatever depends on time, such as Delay or OncePerFrame, needs RunFrames before its
 * result can be seen.
 */
#include "engine/object/activity.h"
#include "engine/rx/main_thread.h"
#include "engine/rx/value.h"
#include "engine/time/local_clock.h"
#include "game_test.h"
#include <memory>
#include <stdexcept>

namespace {
// Subscribing delivers the current 5 at once. The second assignment of 6 changes nothing and stays
// silent, and 7 comes after the component's object is gone.
TEST_F(GameTest, AValueReportsItsChangesWhileTheSubscriberExists) {
    Value<int> coins(5);
    auto c = SceneObject::Create("a")->Add<Component>();
    std::vector<int> got;
    coins.Subscribe(c.get(), [&](int v) { got.push_back(v); });
    coins = 6;
    coins = 6;
    DestroyNow(c->object);
    coins = 7;
    EXPECT_EQ(got, (std::vector<int>{5, 6}));

    // Subscribe hands the subscription to Own, so it lives in the bag and ends with the Owner. The
    // callback below holds a raw pointer to avoid keeping the Owner alive, which is why the
    // subscription must not outlast it.
    struct Owner : Obj {
        Bag bag;
        int n = 0;

        void Own(Ref<Disposable> d) { bag.Add(std::move(d)); }
    };

    auto forgotten = New<Owner>();
    coins.Subscribe(forgotten.get(), [p = forgotten.get()](int v) { p->n += v; });
    forgotten = nullptr;
    coins = 8; // if this used the destroyed owner, the address sanitizer would report it
}

// Several changes before a frame collapse into the latest value: 1, 2 and 2 arrive as one 2, and
// not before frames run.
TEST_F(GameTest, ChangesArriveOncePerFrame) {
    Value<int> v;
    std::vector<int> seen;
    auto sub = v.Changes().OncePerFrame().Subscribe(nullptr, [&](int x) { seen.push_back(x); });
    v = 1;
    v = 2;
    v.SetAndNotify(2);
    EXPECT_TRUE(seen.empty());
    RunFrames(2);
    EXPECT_EQ(seen, std::vector<int>{2});
    v = 3;
    // Disposing also drops the 3 that was still waiting for its frame.
    sub->Dispose();
    RunFrames(1);
    EXPECT_EQ(seen.size(), 1u);
}

// Guards against an OncePerFrame that starts waiting again after each change: with a new value in
// every frame it would then deliver nothing.
TEST_F(GameTest, ValuesThatChangeInEveryFrameStillArrive) {
    auto owner = New<Bag>();
    Value<int> v;
    int seen = 0;
    Interval(0.01f).Subscribe(owner, [&](int n) { v = n + 1; });
    v.Changes().OncePerFrame().Subscribe(owner, [&](int) { ++seen; });
    RunFrames(10);
    EXPECT_GE(seen, 4);
}

// Assignment copies the number, not the link: the observer of before hears 2, and the later change
// of rank doesn't reach it.
TEST_F(GameTest, AssigningOneValueToAnotherKeepsItsObservers) {
    auto owner = New<Bag>();
    Value<int> rank(2), before(5);
    std::vector<int> got;
    before.Subscribe(owner, [&](int v) { got.push_back(v); });
    before = rank;
    rank = 1;
    EXPECT_EQ(got, (std::vector<int>{5, 2}));
    EXPECT_EQ(before, 2);
}

// An inactive object still owns its subscriptions: 1 arrives, then destroying the object ends its
// activity stream and cuts off the 2.
TEST_F(GameTest, StreamsEndWithAnObjectEvenIfItWasNeverActive) {
    auto o = SceneObject::Create("a");
    o->SetActive(false);
    Subject<int> s;
    Texts got;
    s.Subscribe(o, [&](int) { got.push_back("value"); });
    ActivityOf(o).Subscribe(nullptr, nullptr, nullptr, [&] { got.push_back("end"); });
    s.OnNext(1);
    DestroyNow(o);
    s.OnNext(2);
    EXPECT_EQ(got, (Texts{"value", "end"}));
}

// Shows that an owner needs no base class, just an Own method that keeps the subscription.
struct StreamOwner {
    Bag bag;

    void Own(rx::Sub s) { bag.Add(std::move(s)); }
};

TEST_F(GameTest, StreamsCanBeFilteredConvertedLimitedAndJoined) {
    StreamOwner owner;
    Subject<int> s, a, b;
    Texts got;
    int done = 0;
    // Of the input, 2, 2, 4, 4, 6, 8 are even; without repeats that is 2, 4, 6, 8. Skip drops the
    // 2, and Take completes after 4 and 6, so done is 1 although s itself goes on.
    s.AsStream()
        .Where([](int v) { return v % 2 == 0; })
        .Select([](int v) { return std::to_string(v); })
        .DistinctUntilChanged()
        .Skip(1)
        .Take(2)
        .Subscribe(&owner, [&](const std::string& v) { got.push_back(v); }, nullptr, [&] { ++done; });
    for (int v : {1, 2, 2, 4, 4, 5, 6, 8}) s.OnNext(v);
    EXPECT_EQ(got, (Texts{"4", "6"}));
    EXPECT_EQ(done, 1);

    std::vector<int> order;
    // The second stream is subscribed to when the first completes. The 9 is therefore lost,
    // because a Subject doesn't keep values for later subscribers.
    ConcatAll<int>({a.AsStream(), b.AsStream()})
        .Subscribe(&owner, [&](int v) { order.push_back(v); }, nullptr, [&] { ++done; });
    b.OnNext(9);
    a.OnNext(1);
    a.OnCompleted();
    b.OnNext(2);
    b.OnCompleted();
    EXPECT_EQ(order, (std::vector<int>{1, 2}));
    EXPECT_EQ(done, 2);

    int caught = 0;
    // Fails while it is being subscribed to, so there is nothing to dispose. Merge passes the
    // error on at once, though its other source is still open.
    auto fails = Stream<int>::Create([](Observer<int> o) -> rx::Sub {
        o.OnError(std::make_exception_ptr(std::runtime_error("x")));
        return nullptr;
    });
    fails.Merge(s.AsStream()).Subscribe(&owner, [](int) {}, [&](rx::Error) { ++caught; });
    EXPECT_EQ(caught, 1);
}

// The value arrives while Create's function is still running, so the owner is cleared before the
// disposer exists. The disposer returned afterwards must still run, or open would stay 1.
TEST_F(GameTest, UnsubscribingDuringTheFirstValueAlsoEndsTheSource) {
    Bag owner;
    int open = 0;
    Subject<int> before;
    auto begins = Stream<int>::Create([&](Observer<int> o) {
        ++open;
        o.OnNext(1);
        return OnDispose([&] { --open; });
    });
    ConcatAll<int>({before.AsStream(), begins}).Subscribe(&owner, [&](int) { owner.Clear(); });
    before.OnCompleted();
    EXPECT_EQ(open, 0);
}

// Reset destroys the waiting lambda and with it the last Farewell, whose destructor posts again
// while the queue is being emptied. The test passes if that neither crashes nor hangs.
TEST_F(GameTest, PostedWorkThatIsDroppedAtTheGamesEndCanPostMore) {
    struct Farewell {
        ~Farewell() {
            MainThread::Post([] {});
        }
    };
    MainThread::Post([held = std::make_shared<Farewell>()] {});
    MainThread::Reset();
}

// Delay holds back the end as well as the values, so "end" can't overtake them: nothing has
// arrived after 2 x 0.25 s, everything after 8 x 0.25 s. The timer's second spans four such
// frames, of which three count as ticks.
TEST_F(GameTest, StreamsCanBeDelayedAndEndedByATimer) {
    StreamOwner owner;
    Texts got;
    int ticks = 0;
    Subject<std::string> s;
    s.AsStream().Delay(1).Subscribe(&owner, [&](auto& v) { got.push_back(v); }, nullptr, [&] { got.push_back("end"); });
    EveryFrame().TakeUntil(Timer(1)).Subscribe(&owner, [&](int) { ++ticks; });
    s.OnNext("a");
    s.OnNext("b");
    s.OnCompleted();
    RunFrames(2, 0.25f);
    EXPECT_EQ(got, Texts());
    RunFrames(6, 0.25f);
    EXPECT_EQ(got, (Texts{"a", "b", "end"}));
    EXPECT_EQ(ticks, 3);
}

TEST_F(GameTest, OperatorsCombineTwoStreams) {
    Ref<Bag> owner = New<Bag>();
    Value<int> phase(0), gems(10);
    Subject<int> model[2];
    Texts got;
    // Copies what, because the returned callback outlives this call, but refers to the shared got.
    auto say = [&](std::string what) { return [&, what](int v) { got.push_back(what + std::to_string(v)); }; };
    phase.AsStream().Switch([&](int n) { return model[n].AsStream(); }).Subscribe(owner, say("model "));
    model[0].OnNext(1);
    phase = 1;
    model[0].OnNext(2); // no longer followed
    model[1].OnNext(3);
    // The exchange empties got, so that the next part starts with a clean list.
    EXPECT_EQ(std::exchange(got, {}), (Texts{"model 1", "model 3"}));

    // Both values exist already, so the first pair, 1/10, arrives on subscribing. After that a
    // change on either side sends a new pair.
    phase.AsStream().CombineLatest(gems.AsStream()).Subscribe(owner, [&](auto& both) {
        got.push_back(std::to_string(both.first) + "/" + std::to_string(both.second));
    });
    gems = 11;
    gems.AsStream().Sample(model[0].AsStream()).Subscribe(owner, say("sample "));
    gems = 12;
    model[0].OnNext(0);
    model[0].OnNext(0); // no new value to sample
    EXPECT_EQ(std::exchange(got, {}), (Texts{"1/10", "1/11", "1/12", "sample 12"}));

    // First ends the outer stream after one value, yet Switch stays open until model[1] completes.
    // The subscription made through phase still follows model[1] too, hence "model 5" before
    // "inner 5".
    int ended = 0; // the stream ends once the inner one has ended
    model[0]
        .AsStream()
        .First()
        .Switch([&](int) { return model[1].AsStream(); })
        .Subscribe(owner, say("inner "), nullptr, [&] { ++ended; });
    model[0].OnNext(0);
    model[1].OnNext(5);
    model[1].OnCompleted();
    EXPECT_EQ(std::exchange(got, {}), (Texts{"model 5", "inner 5"}));
    EXPECT_EQ(ended, 1);
    owner->Clear();
    gems = 13;
    EXPECT_EQ(got, Texts());
}

// Changes() leaves out the current value, so v = 1 is the first call. The first subscriber's
// exception is logged under its owner's type, the second one counts, and the third destroys the
// owner, which silences the fourth within the same round. Nothing is left to hear v = 2.
TEST_F(GameTest, AFailingSubscriberAffectsNeitherOthersNorTheSetter) {
    Value<int> v(0);
    auto c = SceneObject::Create("a")->Add<Component>();
    int heard = 0;
    v.Changes().Subscribe(c.get(), [](int) { throw std::runtime_error("bad view"); });
    v.Changes().Subscribe(c.get(), [&](int) { ++heard; });
    v.Changes().Subscribe(c.get(), [&](int) { DestroyNow(c->object); }); // also ends the next subscription
    v.Changes().Subscribe(c.get(), [&](int) { ++heard; });
    v = 1;
    v = 2;
    EXPECT_EQ(heard, 1);
    EXPECT_EQ(TakeErrors(), Texts{"Component: bad view"});
}

TEST_F(GameTest, StreamsCanRepeatAndFollowATimer) {
    Ref<Bag> owner = New<Bag>();
    std::vector<int> ticks, rounds;
    Interval(0.5f).TakeWhile([](int n) { return n < 3; }).Subscribe(owner, [&](int n) { ticks.push_back(n); });
    // Repeat subscribes again once per frame, not in a loop, which would never end with a source
    // that completes immediately: one round on subscribing plus 15 frames makes 16.
    Stream<int>::Create([&](Observer<int> out) -> rx::Sub { // completes immediately
        out.OnNext(int(rounds.size()));
        out.OnCompleted();
        return nullptr;
    })
        .Repeat()
        .Subscribe(owner, [&](int n) { rounds.push_back(n); });
    RunFrames(15, 0.1f);
    EXPECT_EQ(ticks, (std::vector<int>{0, 1, 2}));
    EXPECT_EQ(rounds.size(), 16u);

    LocalClock::Set(DateTime() + Minutes(60));
    int past = 0, future = 0;
    // A timer for a moment already past fires on subscribing. The other is a minute ahead: still
    // silent after 59 s, fired after 61 s.
    Timer(DateTime() + Minutes(59)).Subscribe(owner, [&](int) { ++past; });
    Timer(DateTime() + Minutes(61)).Subscribe(owner, [&](int) { ++future; });
    EXPECT_EQ(past, 1);
    RunFrames(59, 1);
    EXPECT_EQ(future, 0);
    RunFrames(2, 1);
    EXPECT_EQ(future, 1);
}

// The count is a field, so a test can see from outside whether the routine has run at all.
struct Dancer : Component {
    int steps = 0;

    Routine Dance(Observer<bool> out) {
        for (; steps < 3; ++steps) YIELD();
        out.OnNext(true);
        out.OnCompleted();
    }
};

TEST_F(GameTest, ARoutineFeedsAStreamWhileItHasSubscribers) {
    auto dancer = SceneObject::Create("a")->Add<Dancer>();
    auto dance = Stream<bool>::FromRoutine(dancer.get(), [=](Observer<bool> out) { return dancer->Dance(out); });
    int danced = 0;
    // Disposed before a frame runs, so the routine takes no step. The later subscription starts
    // it, and its three yields fit into five frames.
    dance.Subscribe(nullptr, [&](bool) { ++danced; })->Dispose();
    RunFrames(5);
    EXPECT_EQ(dancer->steps, 0);
    dance.Subscribe(dancer.get(), [&](bool) { ++danced; });
    RunFrames(5);
    EXPECT_EQ(danced, 1);
}

// WhileOn ends the subscription when the component is disabled, so each enabling has to subscribe
// again and receives the current value.
struct Watcher : Component {
    Value<int>* value;
    std::vector<int> seen;

    void OnEnable() override {
        value->Subscribe(WhileOn(), [this](int v) { seen.push_back(v); });
    }
};

TEST_F(GameTest, SubscriptionsCanPauseWhileAComponentIsDisabled) {
    Value<int> v(1);
    // The pointer is set by the function given to Add, because OnEnable already uses it.
    auto w = SceneObject::Create("a")->Add<Watcher>([&](auto& w) { w.value = &v; });
    w->SetEnabled(false);
    v = 2;
    w->SetEnabled(true);
    v = 3;
    // The 2 was set while the component was off and arrives on enabling. A subscription that
    // survived the pause would add duplicates.
    EXPECT_EQ(w->seen, (std::vector<int>{1, 2, 3}));
}
}
