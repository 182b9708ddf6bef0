// The order of component hooks, messages, and the life of routines.
#include "engine/object/component_type.h"
#include "engine/object/template.h"
#include "engine/tween/tween.h"
#include "game_test.h"
#include <algorithm>
#include <stdexcept>

namespace {
// Shared by the components below as one log, so its order shows which hook ran when. The fixture
// clears it before each test.
Texts seen;

struct Hooked : Component {
    std::string name;
    Ptr<SceneObject> other;
    // Set by templates or tests: hide deactivates the object and off disables just the component,
    // both within Awake; wake activates other on each Update, and spawn creates an object in
    // Start.
    bool hide = false, off = false, wake = false, spawn = false;

    void Say(const std::string& hook) { seen.push_back(name + "." + hook); }

    void Awake() override {
        Say("Awake");
        if (hide) SetActive(false);
        if (off) SetEnabled(false);
    }

    void OnEnable() override { Say("OnEnable"); }

    void OnDisable() override { Say("OnDisable"); }

    void Start() override {
        Say("Start");
        if (spawn) SceneObject::Create("new")->Add<Hooked>()->name = "new";
    }

    void Update() override {
        Say("Update");
        if (wake) other->SetActive(true);
    }

    void OnDestroy() override {
        Say("OnDestroy");
        if (other) object->SetParent(other);
    }

    void OnHit(int n) { Say("hit " + std::to_string(n)); }

    Routine Count(std::string what) {
        for (;;) {
            Say(what);
            YIELD();
        }
    }

    // Stops itself in the midst of its own step. The step still runs on to the YIELD, so stop is
    // logged, but after must not follow.
    Routine StopsItself() {
        StopAllRoutines();
        Say("stop");
        YIELD();
        Say("after");
    }

    Routine HidesItself() {
        SetActive(false);
        YIELD();
        Say("after");
    }
};

struct Scenes : GameTest {
    Scenes() { seen.clear(); }

    static Ptr<Hooked> Make(std::string name) {
        auto h = SceneObject::Create(name)->Add<Hooked>();
        h->name = name;
        return h;
    }

    static long Count(const std::string& s) { return std::ranges::count(seen, s); }

    // Gives the index of the first match, or the size of the log if there is none.
    static long Place(const std::string& s) { return std::ranges::find(seen, s) - seen.begin(); }
};
COMPONENT(Hooked, Component, (name, other, hide, off, wake, spawn), (OnHit))

TEST_F(Scenes, TemplateFieldsAreSetBeforeAwakeAndStartRunsInTheNextFrame) {
    auto o = Instantiate(ParseTemplate("a @Hooked name=a\n  b @Hooked name=b\n  c off @Hooked name=c\n"));
    EXPECT_EQ(seen, (Texts{"a.Awake", "a.OnEnable", "b.Awake", "b.OnEnable"}));
    o->Get<Hooked>()->name = "A";
    // c started inactive, so none of its hooks ran until now. The clear below removes what
    // SetActive logs, which leaves the frame's entries alone.
    o->Find("c")->SetActive(true);
    seen.clear();
    RunFrames(1);
    EXPECT_EQ(seen, (Texts{"A.Start", "b.Start", "c.Start", "A.Update", "b.Update", "c.Update"}));
}

TEST_F(Scenes, AComponentDisabledInAwakeCallsNoFurtherHooks) {
    Instantiate(ParseTemplate("a @Hooked name=a hide\n"));
    Instantiate(ParseTemplate("b @Hooked name=b off\n"));
    EXPECT_EQ(seen, (Texts{"a.Awake", "b.Awake"}));
}

TEST_F(Scenes, StartRunsBeforeUpdateHoweverTheComponentIsActivated) {
    auto a = Make("a"), z = Make("z");
    z->SetActive(false);
    a->other = z->object;
    a->wake = a->spawn = true;
    RunFrames(3);
    EXPECT_LT(Place("z.Start"), Place("z.Update"));
    EXPECT_LT(Place("new.Start"), Place("new.Update"));
    // a wakes z on each of its updates, but Start must run once for z and once for new: 1 + 1 = 2.
    EXPECT_EQ(Count("new.Start") + Count("z.Start"), 2);
}

TEST_F(Scenes, AnObjectBeingDestroyedCannotReturnToTheScene) {
    auto a = Make("a"), group = Make("group");
    a->other = group->object;
    DestroyNow(a->object);
    EXPECT_TRUE(group->object->Children().empty());
}

TEST_F(Scenes, AllPartsOfAnObjectStillExistInOnDestroy) {
    struct Part : Component {
        int n = 1;
    };

    struct Whole : Component {
        Ptr<Part> sibling, child;
        Ptr<SceneObject> rescued;
        int* found;

        // The sum 1 + 1 = 2 shows that sibling and child are both alive here. A child moved out in
        // this hook survives, whereas the dying object itself can't leave, as the test before
        // shows.
        void OnDestroy() override {
            *found = sibling->n + child->n;
            rescued->SetParent(nullptr);
        }
    };

    int found = 0;
    auto o = SceneObject::Create("o");
    auto sibling = o->Add<Part>();
    auto whole = o->Add<Whole>();
    auto child = SceneObject::Create("c", o)->Add<Part>(), rescued = SceneObject::Create("r", o)->Add<Part>();
    whole->found = &found;
    whole->sibling = sibling;
    whole->child = child;
    whole->rescued = rescued->object;
    DestroyNow(o);
    EXPECT_EQ(found, 2);
    EXPECT_FALSE(child);
    EXPECT_TRUE(rescued);
}

TEST_F(Scenes, AFailingHookDoesNotBlockOthers) {
    // Using a null Ptr is reported as an error and kept for TakeErrors. One error in each of two
    // frames makes 2, and the update of b must still run each time.
    struct Faulty : Component {
        void Update() override { Ptr<Hooked>()->Say("never"); }
    };

    SceneObject::Create("x")->Add<Faulty>();
    Make("b");
    RunFrames(2);
    EXPECT_EQ(TakeErrors().size(), 2u);
    EXPECT_EQ(Count("b.Update"), 2);
}

TEST_F(Scenes, MessagesCallMethodsByName) {
    auto a = Make("a");
    a->object->Send("OnHit", 3);
    // The unknown message is dropped silently; the next one, with the wrong argument type, never
    // reaches OnHit and is reported, so hit 3 stays the last entry.
    a->object->Send("Unknown");
    a->object->Send("OnHit", std::string("text"));
    EXPECT_EQ(seen.back(), "a.hit 3");
    EXPECT_EQ(TakeErrors(),
        Texts{"OnHit: the handler expects int, but the message has " + detail::Demangled(typeid(std::string))});
}

TEST_F(Scenes, RoutinesStopWhenTheirObjectIsDeactivated) {
    auto a = Make("a");
    // StartRoutine runs the first step itself, so one frame later there are 2 ticks. Activating
    // the object again doesn't revive a stopped routine: the count stays at 3.
    a->StartRoutine(a->Count("tick"));
    RunFrames(1);
    EXPECT_EQ(Count("a.tick"), 2);
    a->SetEnabled(false);
    RunFrames(1);
    EXPECT_EQ(Count("a.tick"), 3) << "disabling only the component doesn't stop it";
    a->SetActive(false);
    a->SetActive(true);
    RunFrames(1);
    EXPECT_EQ(Count("a.tick"), 3);
    a->StartRoutine(a->StopsItself());
    // HidesItself deactivates its object in this very call, so the object has to be activated
    // again before after could run at all.
    a->StartRoutine(a->HidesItself());
    RunFrames(1);
    a->SetActive(true);
    RunFrames(1);
    EXPECT_EQ(Count("a.stop"), 1);
    EXPECT_EQ(Count("a.after"), 0);
    a->SetActive(false);
    EXPECT_FALSE(a->StartRoutine(a->Count("never")));
    EXPECT_EQ(Count("a.never"), 0);
}

TEST_F(Scenes, ARoutineRunsOneStepPerFrame) {
    struct Starter : Component {
        int steps = 0;

        Routine Run() {
            for (;;) {
                ++steps;
                YIELD();
            }
        }

        // Starts the routine from a hook that runs earlier in the frame than routines do.
        // StartRoutine has taken the first step by then, so the frame mustn't add another.
        void Update() override {
            if (!steps) StartRoutine(Run());
        }
    };

    auto s = SceneObject::Create("s")->Add<Starter>();
    RunFrames(1);
    EXPECT_EQ(s->steps, 1);
    RunFrames(1);
    EXPECT_EQ(s->steps, 2);
}

struct Player : Component {
    Ptr<Running> music;
    int steps = 0;

    Routine Long() {
        for (int i = 0; i < 3; ++i) {
            ++steps;
            YIELD();
        }
    }

    // Yields the handle of a routine that already runs on its own, in contrast to Blink, which
    // yields Long itself.
    Routine Waits() {
        YIELD(StartRoutine(Long()));
        seen.push_back("after " + std::to_string(steps));
    }

    Routine Fails() {
        YIELD();
        throw std::runtime_error("x");
    }

    // Here the condition throws while it is polled, not the body of the routine; the result must
    // be the same, an ended routine and one error.
    Routine BadWait() {
        YIELD(WaitUntil([]() -> bool { throw std::runtime_error("y"); }));
    }

    Routine Outer() {
        YIELD(Fails());
        seen.push_back("never");
    }

    Routine Blink() {
        seen.push_back("on");
        YIELD(WaitForSeconds(1));
        seen.push_back("off");
        YIELD(Long());
        seen.push_back("end");
    }

    Routine End() {
        YIELD(WaitForEndOfFrame());
        seen.push_back("end");
        YIELD(WaitForEndOfFrame());
        seen.push_back("end2");
    }

    // Logs in each frame in which music isn't running, which marks the stage that
    // WaitForEndOfFrame has to come after.
    void AfterUpdate() override {
        if (!music) seen.push_back("late");
    }
};

TEST_F(Scenes, AHandleReportsWhetherItsRoutineIsRunning) {
    auto p = SceneObject::Create("p")->Add<Player>();
    p->music = p->StartRoutine(p->Long());
    // The second Long is made but not run while music is alive, so steps stays at 1 from the first
    // start.
    p->StartUnlessRunning(p->music, p->Long());
    EXPECT_EQ(p->steps, 1);
    RunFrames(3);
    EXPECT_FALSE(p->music);
    EXPECT_EQ(p->steps, 3);
    for (auto fails : {&Player::Outer, &Player::BadWait}) {
        p->music = p->StartRoutine((p.get()->*fails)());
        RunFrames(1);
        EXPECT_FALSE(p->music);
    }
    EXPECT_EQ(TakeErrors().size(), 2u);
    p->steps = 0;
    p->StartRoutine(p->Waits());
    RunFrames(5);
    EXPECT_EQ(Count("after 3"), 1) << "waiting for a started routine doesn't step it twice";
}

TEST_F(Scenes, RoutinesWaitForSecondsOtherRoutinesAndTheEndOfTheFrame) {
    auto p = SceneObject::Create("p")->Add<Player>();
    p->music = p->StartRoutine(p->Blink());
    // Ten frames make up the second of WaitForSeconds, so off is missing after nine.
    RunFrames(9);
    EXPECT_EQ(seen, Texts{"on"});
    RunFrames(1);
    EXPECT_EQ(seen, (Texts{"on", "off"}));
    RunFrames(3);
    // Only the third entry is compared, since AfterUpdate may add late as soon as music has ended.
    EXPECT_EQ(seen.at(2), "end");
    seen.clear();
    p->StartRoutine(p->End());
    RunFrames(2);
    EXPECT_EQ(seen, (Texts{"late", "end", "late", "end2"}));
}

struct Ordered : Component {
    void FixedUpdate() override { seen.push_back("fixed step"); }

    void Start() override { seen.push_back("Start"); }

    void Update() override { seen.push_back("Update"); }

    void AfterUpdate() override { seen.push_back("AfterUpdate"); }

    void OnDestroy() override { seen.push_back("OnDestroy"); }

    Routine Run() {
        YIELD();
        seen.push_back("routine");
        YIELD(WaitForEndOfFrame());
        seen.push_back("end of frame");
        SceneObject::Create("late")->Add<Ordered>();
    }
};

TEST_F(Scenes, TheStagesOfAFrameHaveAFixedOrder) {
    auto o = SceneObject::Create("o")->Add<Ordered>();
    o->StartRoutine(o->Run());
    Tween::Value(o->object, 0, 1, 10, {}, [](float) { seen.push_back("tween"); });
    o->After(0, [] { seen.push_back("timer"); });
    // Destruction is deferred: the object still passes through all stages, and OnDestroy comes
    // after the end-of-frame waits.
    Destroy(o->object);
    RunFrames(1, Time::fixedDelta);
    EXPECT_EQ(seen, (Texts{"Start", "fixed step", "timer", "Update", "routine", "tween", "AfterUpdate", "end of frame",
                        "OnDestroy", "Start"}))
        << "an object created late starts before it is drawn";
}

TEST_F(Scenes, DestroyedObjectsAreFoundUntilTheFrameEndsUnlessDetached) {
    auto parent = SceneObject::Create("parent"), a = SceneObject::Create("a", parent),
         b = SceneObject::Create("b", parent);
    Destroy(a);
    Destroy(b);
    b->SetParent(nullptr);
    EXPECT_EQ(parent->Find("a"), a);
    EXPECT_EQ(parent->Find("b"), nullptr);
    EXPECT_TRUE(b);
    RunFrames(1);
    EXPECT_FALSE(a || b);
    EXPECT_TRUE(parent);
}

struct Leaver : Component {
    // Takes the object out of its parent while the parent's children are having their hooks
    // called; c and e must not be skipped when the list shrinks. The roots are then a, b and d.
    void Awake() override { Scene::KeepThroughLoads(object); }
};
COMPONENT(Leaver, Component)

TEST_F(Scenes, LeavingTheParentInAHookDoesNotSkipTheSiblingsHooks) {
    Instantiate(ParseTemplate("a\n  b @Leaver\n  c @Hooked name=c\n  d @Leaver\n  e @Hooked name=e"));
    EXPECT_EQ(seen, (Texts{"c.Awake", "c.OnEnable", "e.Awake", "e.OnEnable"}));
    EXPECT_EQ(Scene::Roots().size(), 3u);
}
}
