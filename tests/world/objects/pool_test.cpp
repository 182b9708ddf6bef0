// Pooled objects, their routine queue and their timed callbacks.
#include "core/resources/resource_helper.h"
#include "engine/time/local_clock.h"
#include "game_test.h"
#include "world/traits/trait_routine_q.h"
#include "world/traits/trait_time_trigger.h"
#include <stdexcept>

namespace {
// Global because the routines below are free functions without access to the fixture. It outlives
// a test, so the fixture's constructor clears it.
Texts taken;

struct Pooled : PoolableComponent {
    Texts log;

    void OnLoadPool() override { log.push_back("load"); }

    void OnEnablePool() override { log.push_back("enable"); }

    void OnFreePool() override { log.push_back("free"); }
};

struct PoolTest : GameTest {
    Texts log;
    Ptr<SceneObject> o;

    PoolTest() {
        taken.clear();
        LocalClock::Set({});
        ResourceHelper::Initialize();
        o = SceneObject::Create("Thing");
    }

    static void ForAll(Ptr<SceneObject> o, void (PoolableComponent::*event)()) {
        for (auto& c : o->Components())
            if (auto p = As<PoolableComponent>(c)) (p.get()->*event)();
    }

    // The free event is sent while the object is still active. TakeOut reverses this: it activates
    // the object first and then sends the load event.
    static void PutBack(Ptr<SceneObject> o) {
        ForAll(o, &PoolableComponent::SendResourceFreeEvent);
        o->SetActive(false);
    }

    static void TakeOut(Ptr<SceneObject> o) {
        o->SetActive(true);
        ForAll(o, &PoolableComponent::SendResourceLoadEvent);
    }

    Action<> Say(std::string word) {
        return [this, word] { log.push_back(word); };
    }

    static void Frames(int n) {
        for (; n > 0; --n) Scene::RunFrame(0.1f);
    }
};

// Leaves one mark before the wait and one after it, so that taken shows how far the queue has
// come. The body doesn't start on the call: a queued routine that is dropped before its turn
// leaves no mark.
Routine Steps(std::string name, float wait) {
    taken.push_back(name + "1");
    YIELD(WaitForSeconds(wait));
    taken.push_back(name + "2");
}

Routine Nested() {
    YIELD(Steps("n", 1));
    taken.push_back("out");
}

// Yields once, so that the exception comes from a resumed step and not from the start of the
// routine.
Routine Fails() {
    YIELD();
    throw std::runtime_error("broken step");
}

TEST_F(PoolTest, HooksAreCalledForEveryUse) {
    auto p = o->Add<Pooled>();
    EXPECT_EQ(p->log, Texts{"enable"});
    // The enable hook has run at once, but the load hook needs some frames to pass.
    Frames(3);
    EXPECT_EQ(p->log, (Texts{"enable", "load"}));
    PutBack(o);
    Frames(2);
    TakeOut(o);
    EXPECT_EQ(p->log, (Texts{"enable", "load", "free", "enable"}));
    o->SetActive(false);
    o->SetActive(true); // within one frame, so it is loaded only once
    Frames(2);
    EXPECT_EQ(p->log, (Texts{"enable", "load", "free", "enable", "load"}));
    // The extra reference keeps the component's log readable after its object has been destroyed.
    Ref<Pooled> keep(p.get());
    DestroyNow(o);
    EXPECT_EQ(keep->log.back(), "free");
}

TEST_F(PoolTest, QueueRunsInOrderAndSurvivesFailuresAndBeingSwitchedOff) {
    auto q = o->Add<TraitRoutineQ>();
    q->Enqueue(Fails());
    q->Enqueue(Steps("a", 1));
    q->Enqueue([] { taken.push_back("b"); });
    Frames(2);
    EXPECT_EQ(TakeErrors().size(), 1u);
    EXPECT_EQ(taken, Texts{"a1"});
    // Half of the wait of 1 s passes here. The 2 s while the object is off don't count, and
    // neither does this first half: after 9 more frames, 0.9 s, the routine is still waiting, and
    // 2 more finish it.
    Frames(5);
    o->SetActive(false);
    Frames(20);
    o->SetActive(true); // the wait restarts
    Frames(9);
    EXPECT_EQ(taken, Texts{"a1"});
    Frames(2);
    EXPECT_EQ(taken, (Texts{"a1", "a2", "b"}));
    EXPECT_FALSE(q->HasRoutines());
}

TEST_F(PoolTest, AnInterruptedNestedRoutineContinuesWhereItWaited) {
    auto q = o->Add<TraitRoutineQ>();
    q->Enqueue(Nested());
    Frames(5);
    o->SetActive(false);
    Frames(5);
    o->SetActive(true);
    Frames(9);
    // A single "n1" shows that the inner routine wasn't started from its beginning again; just its
    // wait was repeated.
    EXPECT_EQ(taken, Texts{"n1"});
    Frames(3);
    EXPECT_EQ(taken, (Texts{"n1", "n2", "out"}));
}

TEST_F(PoolTest, AQueueCanPauseWaitAndBeClearedByItsOwnWork) {
    auto q = o->Add<TraitRoutineQ>();
    q->Enqueue(Steps("a", 0.5f));
    q->Pause();
    // Two seconds pass, but the paused wait of 0.5 s makes no progress. After Resume, 4 frames
    // aren't enough and 6 are.
    Frames(20);
    EXPECT_EQ(taken, Texts{"a1"});
    q->Resume();
    Frames(4);
    EXPECT_EQ(taken, Texts{"a1"});
    Frames(2);
    q->EnqueueFrameDelay(1);
    // StopAll runs inside an entry of the queue that it clears. It drops the entry queued behind
    // this one, while the work added after the call must still run.
    q->Enqueue([=] {
        q->StopAll();
        q->Enqueue(Steps("c", 0));
        q->Enqueue([] { taken.push_back("d"); });
    });
    q->Enqueue([] { taken.push_back("never"); });
    Frames(2);
    EXPECT_EQ(taken, (Texts{"a1", "a2", "c1", "c2", "d"}));
    q->EnqueueFrameDelay(2);
    q->Enqueue([] { taken.push_back("e"); });
    Frames(1);
    EXPECT_EQ(taken.back(), "d");
    Frames(1);
    EXPECT_EQ(taken.back(), "e");
}

TEST_F(PoolTest, QueuedWorkEndsWhenTheObjectReturnsToThePool) {
    auto q = o->Add<TraitRoutineQ>();
    q->Enqueue(Steps("a", 1));
    q->Enqueue(Steps("b", 1));
    PutBack(o);
    Frames(20);
    TakeOut(o);
    Frames(20);
    // Returning to the pool drops both the waiting routine and the one that hasn't started. The
    // queue itself stays usable, as "c" shows.
    EXPECT_EQ(taken, Texts{"a1"});
    q->Enqueue(Steps("c", 1));
    Frames(12);
    EXPECT_EQ(taken.back(), "c2");
}

TEST_F(PoolTest, TimeTriggerFollowsTheServersClock) {
    auto t = o->Add<TraitTimeTrigger>();
    // Turns seconds into ticks of 100 ns, 10,000,000 to the second.
    auto at = [](double s) { return DateTime{int64_t(s * 1e7)}; };
    auto say = [&](std::string w) { return GOAction<>::New(o)->OnLive(Say(w)); };
    t->Run(at(0), say("now"));
    t->Run(at(10.5), say("late"));
    t->Run(at(3), GOAction<>::New(o)->OnLive([] { throw std::runtime_error("x"); }));
    t->Run(at(2.2), say("early"));
    EXPECT_EQ(log, Texts{"now"});
    Frames(25);
    EXPECT_EQ(log.back(), "early");
    // At 2.5 s the object is switched off, and the 90 frames take the clock to 11.5 s. The
    // callbacks due at 3 s and 10.5 s wait until SetActive(true) and run within that call; the
    // exception of the first must not hold back the second.
    o->SetActive(false);
    Frames(90);
    EXPECT_EQ(log.size(), 2u);
    o->SetActive(true);
    EXPECT_EQ(log, (Texts{"now", "early", "late"}));
    EXPECT_EQ(TakeErrors().size(), 1u);
    t->Run(at(30), say("never"));
    PutBack(o);
    TakeOut(o);
    // The clock passes 30 s, but the callback was dropped when the object went back to the pool.
    Frames(300);
    EXPECT_EQ(log.size(), 3u);
}
}
