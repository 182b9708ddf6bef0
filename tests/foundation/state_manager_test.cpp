/*
 * Follows a state manager through changes of state, including those made from inside Enter and
 * Leave, and checks the timing of routines and the release of subscriptions. The small states
 * below append to one shared list, whose order shows what ran. Routines advance when the manager
 * is updated, so tests call Update once for each part they expect.
 */
#include "foundation/go_action.h"
#include "foundation/states/state_manager.h"
#include "game_test.h"

namespace {
// Shared by all tests here, so the constructor of the fixture must empty it.
Texts steps;

struct Walk : StateBase {
    using StateBase::StateBase;

    void Enter() override { steps.push_back("enter"); }

    void Leave() override { steps.push_back("leave"); }
};

struct Act : StateBaseEx {
    using StateBaseEx::StateBaseEx;

    int GetTag() override { return 5; }

    Routine Run() override {
        steps.push_back("a");
        YIELD();
        steps.push_back("b");
        YIELD(StateWaitForSeconds(2));
        steps.push_back("c");
    }
};

struct Board : StateBase {
    Board() : StateBase(8) {}

    void Enter() override { manager->ChangeState(New<Act>(9)); }
};

struct Alight : StateBase {
    Alight() : StateBase(7) {}

    void Leave() override { manager->ChangeState(New<Walk>(1)); }
};

struct States : GameTest {
    States() { steps.clear(); }

    Ref<StateManager> m = New<StateManager>();
};

TEST_F(States, AChangeToTheSameStateIsRejectedUnlessReset) {
    EXPECT_TRUE(m->ChangeState(New<Walk>(1)));
    auto first = m->GetCurrentState();
    int released = 0;
    first->Own(OnDispose([&] { ++released; }));
    EXPECT_FALSE(m->ChangeState(New<Walk>(1)));
    EXPECT_TRUE(m->ChangeState(New<Walk>(1), true));
    EXPECT_TRUE(first->Invalid);
    EXPECT_EQ(released, 1);
    EXPECT_EQ(steps, (Texts{"enter", "leave", "enter"}));
    EXPECT_THROW(m->ChangeState(nullptr), NullReference);
}

TEST_F(States, ARoutineWaitsOnlyWhileItsOwnerIsEnabled) {
    m->ChangeState(New<Act>(1));
    // The tag comes from GetTag, not from the 1 passed to the constructor.
    EXPECT_EQ(m->GetCurrentStateTag(), 5);
    m->Update();
    m->Update();
    EXPECT_EQ(steps, (Texts{"a", "b"}));
    Time::now = 1;
    m->OnDisable();
    Time::now = 6;
    m->OnEnable();
    m->Update();
    // The wait of 2 seconds had 1 left when the manager was disabled at 1. The 5 seconds until 6
    // don't count, so it ends at 7.
    EXPECT_EQ(steps.size(), 2u);
    Time::now = 7;
    m->Update();
    m->Update();
    EXPECT_EQ(steps, (Texts{"a", "b", "c"}));
    EXPECT_TRUE(m->GetCurrentState()) << "the state stays after its routine has ended";
}

TEST_F(States, SubscriptionsOfAStateEndWithIt) {
    int ended = 0;
    auto subscription = [&] { return OnDispose([&] { ++ended; }); };
    auto state = New<StateBase>(1);
    m->ChangeState(state);
    AddTo(subscription(), state);
    EXPECT_EQ(ended, 0);
    m->ReleaseState();
    EXPECT_EQ(ended, 1);
    AddTo(subscription(), state);
    AddTo(subscription(), nullptr);
    EXPECT_EQ(ended, 3) << "added too late, or without a state";
}

TEST_F(States, EnterCanChangeTheStateAgain) {
    m->ChangeState(New<Board>());
    // The inner change wins: the outer call must not put back 8 after Enter returns.
    EXPECT_EQ(m->StateID.Get(), 9);
    m->Update();
    EXPECT_EQ(steps, Texts{"a"});
}

TEST_F(States, AStateThatIsEnteredInLeaveIsLeftAsWell) {
    m->ChangeState(New<Alight>());
    m->ChangeState(New<Act>(9));
    // Leaving Alight enters Walk, which must be left too before Act takes over. Act adds nothing
    // yet, because its routine waits for an update.
    EXPECT_EQ(steps, (Texts{"enter", "leave"}));
    EXPECT_EQ(m->StateID.Get(), 9);
    m->ChangeState(New<Alight>());
    m->ReleaseState();
    EXPECT_EQ(steps.size(), 4u);
    EXPECT_FALSE(m->GetCurrentState());
}

TEST_F(States, ACallbackBoundToAnObjectKnowsWhetherItStillExists) {
    auto o = SceneObject::Create("x");
    auto say = [](const char* s) { return [s](int) { steps.push_back(s); }; };
    auto a = GOAction<int>::New(o)->OnLive(say("live"))->OnDead(say("dead"))->OnAlways(say("always"));
    a->Do(4);
    DestroyNow(o);
    // The callback outlives its object: the dead branch replaces the live one, and the last
    // handler runs either way.
    a->Do(5);
    EXPECT_EQ(steps, (Texts{"live", "always", "dead", "always"}));
}
}
