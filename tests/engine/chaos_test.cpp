// Whatever hooks, routines and subscribers do to the scene, the program keeps running and leaves nothing behind.
#include "engine/object/component_type.h"
#include "engine/object/template.h"
#include "engine/rx/value.h"
#include "game_test.h"
#include <random>
#include <stdexcept>

namespace {
struct Chaos;

// The state that all Chaos components share. Their choices are drawn from random, so the seed that
// the test sets decides them.
struct World : Obj {
    std::minstd_rand random;
    // The latest 200 components at most, oldest first. Destruction removes nothing here, so an
    // entry may refer to a component that is gone.
    std::vector<Ptr<Chaos>> all;
    Value<int> signal;
    Ref<Template> breed = ParseTemplate("Bred @Chaos\n  Child @Chaos\n  Off off @Chaos");
    // made counts the calls of Awake and limits breeding; done counts the calls of Act and ends
    // all activity after 200,000.
    int made = 0, done = 0;

    // Gives 0 to n - 1. n must not be 0, which holds for Any because Awake adds its component
    // before it calls Act.
    size_t Upto(size_t n) { return random() % n; }
};

PerGame<World> world;

struct Chaos : Component {
    Ptr<Running> run;
    Action<> callback;

    Ptr<Chaos> Any() { return world->all[world->Upto(world->all.size())]; }

    void Act() { // mostly does nothing, otherwise no object would live long
        // Counts before drawing, so past the limit no random number is used up. Below it, Upto(4)
        // is 0 for about one call in four, and just those go on.
        if (++world->done > 200'000 || world->Upto(4)) return;
        auto other = Any(); // often already destroyed, which throws, as in a game
        // Upto(3) is 1 or 2 in two of three draws and leads to cases 4 to 19; 0 leads to cases 0
        // to 3. For example, 2 followed by 15 gives case 19.
        switch (world->Upto(3) ? 4 + world->Upto(16) : world->Upto(4)) { // destroys something in one of three cases
        case 0: return Destroy(other->object);
        // In a third of the draws the object dies while one of its own methods is still running.
        case 1: return DestroyNow(world->Upto(3) ? other->object : object);
        case 2: return DestroyNow(object->Parent());
        case 3: return DestroyNow(Ptr<Component>(other));
        case 4: return object->SetParent(other->object); // sometimes a child of its own
        case 5: return other->object->SetParentInPlace(nullptr);
        case 6: return other->SetActive(!other->object->ActiveSelf());
        case 7: return other->SetEnabled(!other->Enabled());
        case 8: return world->signal.Set(int(world->Upto(1000)));
        case 9: throw std::runtime_error("chaos");
        case 10: return other->StopAllRoutines();
        case 11: other->StartUnlessRunning(other->run, other->Wander(int(world->Upto(5)))); return;
        // Finds Act by its name, which is why the COMPONENT line below has to list it.
        case 12: return other->object->Broadcast("Act");
        case 13: return Call(other->callback);
        // Only stores the call. It runs when case 13 picks this component, perhaps from deep
        // within another Act.
        case 14: callback = [SELF] { Act(); }; return;
        case 15: return other->After(0.1f, [SELF] { Act(); });
        case 16: world->signal.Subscribe(WhileOn(), [this](int) { Act(); }); return;
        case 17: world->signal.AsStream().OncePerFrame().Subscribe(other.get(), [SELF](int) { Act(); }); return;
        case 18:
            // made rises in Awake, so the condition also sees what nested calls have bred. It is
            // tested before a whole instance with several components is made, so made can end a
            // little above 1000.
            for (int i = 0; i < 5 && world->made < 1000; ++i)
                Instantiate(world->breed, world->Upto(2) ? object : nullptr);
            return;
        case 19: object->SetSiblingIndex(0); return;
        }
    }

    void Awake() override {
        ++world->made;
        world->all.push_back(this);
        if (world->all.size() > 200) world->all.erase(world->all.begin());
        Act();
    }

    void OnEnable() override { Act(); }

    void Start() override { Act(); }

    void FixedUpdate() override { Act(); }

    void Update() override { Act(); }

    void AfterUpdate() override { Act(); }

    void OnDisable() override { Act(); }

    void OnDestroy() override { Act(); }

    // A round that draws 3 waits for a nested Wander with a depth one lower, so the nesting ends
    // at 0. There, such a round goes on without waiting.
    Routine Wander(int depth) {
        for (int i = 0; i < 4; ++i) {
            Act();
            switch (world->Upto(4)) {
            case 0: YIELD(); break;
            case 1: YIELD(WaitForSeconds(0.1f)); break;
            case 2: YIELD(WaitForEndOfFrame()); break;
            default:
                if (depth) YIELD(Wander(depth - 1));
            }
        }
    }
};
COMPONENT(Chaos, Component, (), (Act))
}

// Each seed plays a game of its own, with five new instances in every tenth frame. Errors are
// collected over all four games and taken once at the end.
TEST_F(GameTest, TheSceneSurvivesChaos) {
    for (unsigned seed = 1; seed <= 4; ++seed) {
        SCOPED_TRACE(seed);
        world->random.seed(seed);
        for (int frame = 0; frame < 60; ++frame) {
            if (world->all.empty() || frame % 10 == 0)
                for (int i = 0; i < 5; ++i) Instantiate(world->breed);
            RunFrames(1, 0.03f);
        }
        EndGame();
    }
    // Exceptions from the hooks must end up as reported errors. The lower bound also makes sure
    // that the chaos took place: a test in which Act did nothing would fail here.
    EXPECT_GT(TakeErrors().size(), 100u);
}

namespace {
// Each hook undoes the change that has caused it and thereby causes the other one. Say sends its
// own message again. Both would go on forever.
struct Echo : Component {
    void OnEnable() override { SetActive(false); }

    void OnDisable() override { SetActive(true); }

    void Say() { object->Send("Say"); }
};

// Like Echo, but switches the component instead of the object. Restart starts its successor before
// it ends itself.
struct Flicker : Component {
    void OnEnable() override { SetEnabled(false); }

    void OnDisable() override { SetEnabled(true); }

    Routine Restart() {
        StartRoutine(Restart());
        co_return;
    }
};

// Each new component adds another one from its Awake, so the calls nest without end.
struct Twin : Component {
    void Awake() override { object->Add<Twin>(); }
};

struct Breeder : Component {
    void Awake() override { Instantiate(ParseTemplate("X @Breeder")); }
};

struct Phoenix : Component { // creates its successor while it is being destroyed
    void Start() override { Destroy(object); }

    void OnDestroy() override { SceneObject::Create("next")->Add<Phoenix>(); }
};

// The initializer of n throws std::invalid_argument after lid has been constructed, so a
// half-built component has to be taken apart.
struct Broken : Component {
    Child<SceneObject> lid{"Lid"};
    int n = std::stoi("x");
};
// Send finds Say by this entry, and templates name Breeder and Broken. The other components here
// are only added from code.
COMPONENT(Echo, Component, (), (Say))
COMPONENT(Breeder, Component)
COMPONENT(Broken, Component)
}

// An endless chain must be cut off and reported once, not once per call. TakeErrors also empties
// the list, so each count covers only what came after the previous one.
TEST_F(GameTest, EndlessCallbacksAreStopped) {
    auto a = SceneObject::Create("a");
    a->Add<Echo>();
    EXPECT_EQ(TakeErrors().size(), 1u);
    a->Send("Say");
    EXPECT_EQ(TakeErrors().size(), 1u);
    auto b = SceneObject::Create("b");
    auto flicker = b->Add<Flicker>();
    flicker->StartRoutine(flicker->Restart());
    b->Add<Twin>();
    // One error each for Flicker's hooks, for Restart and for Twin.
    EXPECT_EQ(TakeErrors().size(), 3u);
    Value<int> v(0);
    // Setting 1 makes the subscriber set 2, which makes it set 3, and so on.
    auto sub = v.Changes().Subscribe(nullptr, [&](int n) { v = n + 1; });
    v = 1;
    EXPECT_EQ(TakeErrors(), Texts{"stream: callbacks call each other endlessly"});
    SceneObject::Create("c")->Add<Breeder>();
    EXPECT_EQ(TakeErrors().size(), 1u);
    SceneObject::Create("d")->Add<Phoenix>();
    // While the game runs, a Phoenix may follow another without an error. At the end of the game
    // the chain has to be broken, which gives the one error below.
    RunFrames(2);
    EXPECT_EQ(TakeErrors(), Texts());
    EndGame();
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(GameTest, AComponentWhoseConstructorThrowsIsNotAdded) {
    auto o = SceneObject::Create("a");
    // The second attempt must fail in the same way, so the first may leave nothing behind that
    // changes it.
    for (int i = 0; i < 2; ++i) EXPECT_THROW(o->Add<Broken>(), std::invalid_argument);
    EXPECT_TRUE(o->Components().empty());
    // Broken stands in the second line of the template, hence the 2 in the message. The message
    // ends with the text of the exception.
    Scene::Load(ParseTemplate("Next\n  Part @Broken", "next.txt"));
    RunFrames(1);
    EXPECT_EQ(TakeErrors(), Texts{"next.txt:2: Broken: stoi"});
    EXPECT_EQ(Scene::Roots().size(), 1u) << "the old scene is kept, and nothing of the new one is left";
}

namespace {
struct Impatient;
PerGame<Impatient> impatient;

struct Impatient : Obj {
    // Reads the object that is just being constructed. This must throw instead of constructing
    // another one, and so on.
    int n = impatient->n;
};
}

TEST_F(GameTest, APerGameObjectCannotUseItselfDuringItsConstruction) { EXPECT_THROW(impatient->n, std::logic_error); }

// The copy becomes a descendant of its own source. It must contain A and B as they were before,
// without the copy itself, so the path ends at A/B/A/B.
TEST_F(GameTest, AnObjectCanBeCopiedIntoItself) {
    auto o = Instantiate(ParseTemplate("A\n  B"));
    EXPECT_EQ(Clone(o, o->Find("B"))->Path(), "A/B/A");
    EXPECT_FALSE(o->Find("B/A/B/A"));
}
