/*
 * Checks what a NetMessageContext does when its response arrives or can no longer arrive: which
 * handlers run and in what order, which warning appears and when locks are released. Handlers
 * append to `ran`, so one comparison covers both their choice and their order. Apart from
 * NothingSent, the contexts come from NewContext, whose response handler pushes a job. The other
 * handlers have to wait for that job, so tests run some frames after Run before they compare.
 */
#include "core/jobs/job_helper.h"
#include "net/net_message_context.h"
#include "protocol/achievement.h"
#include "protocol/login.h"
#include "screen_test.h"

namespace {
class NetMessageContextTest : public ScreenTest {
protected:
    Texts ran;

    Action<> Note(std::string what) {
        return [this, what] { ran.push_back(what); };
    }
    Action<std::string> NoteResult(std::string what) {
        return [this, what](std::string result) { ran.push_back(what + " " + result); };
    }
    // The response's handler pushes a job, as most handlers do.
    Ref<NetMessageContext> NewContext() {
        return New<NetMessageContext>()->Ack<Orvo::MailReadAck>(
            ResultName, [this](auto, auto) { JobHelper::Push(Note("changes")); });
    }
    static Ref<Record> Reply(const char* result) {
        auto ack = New<Orvo::MailReadAck>();
        // A misspelled result name fails here instead of silently testing the default result.
        EXPECT_TRUE(Parse(result, ack->Result));
        return ack;
    }
    static std::string TakeAlert() { return std::exchange(WidgetManager::Instance().lastWarningMessage, ""); }
};
}

// The last case answers with another type than the MailReadAck that the context expects. Its
// result is empty and counts as a failure.
TEST_F(NetMessageContextTest, TheResultDecidesWhichHandlersRunAfterTheChanges) {
    struct {
        Ref<Record> response;
        Texts ran;
        const char* alert;
    } cases[] = {
        {Reply("Success"), {"changes", "unlocked", "success", "then Success"}, ""},
        {Reply("OverflowStuff"),
            {"changes", "unlocked", "full", "full too", "failure OverflowStuff", "then OverflowStuff"}, ""},
        {Reply("BadTownId"), {"changes", "unlocked", "failure BadTownId", "then BadTownId"}, "HudDailyGift_Limit"},
        {New<Orvo::DSTownBookingAck>(), {"changes", "unlocked", "failure ", "then "}, "Alert_TryAgain"},
    };
    for (auto& c : cases) {
        auto model = New<LockableBase>();
        model->TryLock();
        // Only the release is noted, so its place in `ran` shows that the lock is given back after
        // the changes and before the handlers of the result.
        auto watch = model->Lock.Subscribe(nullptr, [this](bool locked) {
            if (!locked) ran.push_back("unlocked");
        });
        // The handlers are deliberately added in another order than they run: Then comes first
        // here but runs last, and Unlock comes last but takes effect before the others.
        auto context = NewContext()->Then(NoteResult("then"))->OnFailure(NoteResult("failure"));
        // Having a handler for this very result replaces the warning, while OnFailure is still
        // called.
        context->OnOverflowStuff(Note("full"))->OnCatch("OverflowStuff", Note("full too"));
        context->OnCatch("Success", Note("never"))->OnSuccess(Note("success"))->Unlock(model);
        context->OnFailure([this, alert = c.alert] { // called after the warning, which closes screens
            EXPECT_EQ(WidgetManager::Instance().lastWarningMessage, alert);
        });
        context->Run(c.response);
        RunFrames(3);
        EXPECT_EQ(std::exchange(ran, {}), c.ran);
        EXPECT_EQ(TakeAlert(), c.alert);
        watch->Dispose();
    }
    EXPECT_EQ(TakeErrors().size(), 1u) << "the result that has no alert of its own";
}

TEST_F(NetMessageContextTest, HandlersOfDestroyedObjectsAreNotCalledButPreventTheWarning) {
    auto screen = SceneObject::Create("Screen");
    auto context = NewContext()->OnOverflowStuff(screen, Note("full"))->Then(screen, NoteResult("then"));
    context->Run(Reply("OverflowStuff"));
    // Run has only queued the handlers at this point, so the screen is gone by the time they are
    // due.
    DestroyNow(screen);
    NewContext()->NoAutoWarning()->Run(Reply("BadTownId"));
    RunFrames(3);
    EXPECT_EQ(ran, (Texts{"changes", "changes"}));
    EXPECT_EQ(TakeAlert(), "");
}

TEST_F(NetMessageContextTest, ARoutineContinuesOnceAllHandlersHaveRun) {
    auto context = NewContext()->OnSuccess(Note("success"));
    auto waiting = SceneObject::Create("Waiter")->Add<Component>()->StartRoutine(context->ToRoutine());
    // While jobs are paused, the pushed "changes" can't run. The success handler and the routine
    // must both wait behind it.
    JobHelper::Pause();
    context->Run(Reply("Success"));
    RunFrames(5);
    EXPECT_TRUE(waiting);
    JobHelper::Resume();
    RunFrames(5);
    EXPECT_FALSE(waiting);
    EXPECT_EQ(ran, (Texts{"changes", "success"}));
}

TEST_F(NetMessageContextTest, HandlersReceiveTheResponseAndTheContextKnowsTheResult) {
    std::string taken;
    auto context = NewContext()->Then([&](Ref<Orvo::MailReadAck> response) { taken = Name(response->Result); });
    EXPECT_FALSE(context->HasSucceeded());
    context->Run(Reply("Success"));
    RunFrames(3);
    EXPECT_EQ(taken, "Success");
    EXPECT_TRUE(context->HasSucceeded());
}

TEST_F(NetMessageContextTest, AnUnsentOrLostRequestReleasesItsLocksAndCallsNoHandler) {
    auto lost = NewContext();
    // The first context is over before anything is added to it, the second is disposed of after
    // its lock and handler were added. Both must release the lock and let a routine that starts
    // afterwards finish.
    for (auto& context : {NetMessageContext::NothingSent(), lost}) {
        auto screen = New<LockableBase>();
        screen->TryLock();
        context->Unlock(screen)->Then(Note("never"));
        if (context == lost) lost->Dispose();
        auto waiting = SceneObject::Create("Waiter")->Add<Component>()->StartRoutine(context->ToRoutine());
        RunFrames(3);
        EXPECT_FALSE(screen->IsLocked());
        EXPECT_FALSE(waiting);
        EXPECT_FALSE(context->HasSucceeded());
    }
    EXPECT_EQ(ran, Texts());
}
