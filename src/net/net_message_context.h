#pragma once
#include "engine/object/component.h"
#include "protocol/record.h"
#include "state/lockable_base.h"

class NetMessageContext;
class UIStateBase;
using NetMessageHandler = Action<Ref<Record>, Ref<NetMessageContext>>;

// What happens when the answer to one request arrives. The sender registers it in a chain:
//   NetworkHelper::SendFarmCropFinishNow(farmNo, cropRef, cost)
//       ->Unlock(farm)->OnUnderflowCrystal(object, [SELF] { OpenCrystalShop(); })->Then([SELF](std::string) { Close(); });
// Every handler but the answer handler runs as a job, after the jobs that the answer handler pushed.
class NetMessageContext final : public Disposable {
    using Context = Ref<NetMessageContext>;

public:
    bool IsDisposed = false;
    Ref<Record> Payload; // the answer
    Ref<Obj> UserData;
    Ptr<UIStateBase> AskedIn; // what the player was doing

    void Ack(NetMessageHandler handler) {
        handlers.ack = std::move(handler);
        ackAsJob = false;
    }
    void AckAsJob(NetMessageHandler handler) {
        handlers.ack = std::move(handler);
        ackAsJob = true;
    }
    template<class T, class F> void Ack(F handler) {
        Ack([handler](Ref<Record> answer, Context context) { handler(As<T>(answer), context); });
    }
    // With a getter (ResultName, or another function of a const T&), a failure that nobody catches shows its warning.
    template<class T, class G, class F> Context Ack(G getter, F handler) {
        Ack<T>(std::move(handler));
        resultGetter = [getter](Ref<Record> answer) -> std::string {
            auto expected = As<T>(answer);
            return expected ? getter(*expected) : ""; // the success of something else is none
        };
        alertFailure = true;
        return this;
    }

    Context Unlock(Ref<LockableBase> lockable);
    Context OnSuccess(Action<> action);
    Context OnSuccess(Ptr<SceneObject> target, Action<> action); // only while the target exists, as below
    Context OnCatch(std::string result, Action<> action);        // replaces the warning
    Context OnCatch(std::string result, Ptr<SceneObject> target, Action<> action);
    Context OnFailure(Action<std::string> action);
    Context OnFailure(Ptr<SceneObject> target, Action<std::string> action);
    Context Then(Action<std::string> action);
    Context Then(Ptr<SceneObject> target, Action<std::string> action);

    template<class... A> Context OnUnderflowMoney(A... a) { return OnCatch("UnderflowMoney", std::move(a)...); }
    template<class... A> Context OnUnderflowCrystal(A... a) { return OnCatch("UnderflowCrystal", std::move(a)...); }
    template<class... A> Context OnUnderflowToken(A... a) { return OnCatch("UnderflowToken", std::move(a)...); }
    template<class... A> Context OnUnderflowStuff(A... a) { return OnCatch("UnderflowStuff", std::move(a)...); }
    template<class... A> Context OnUnderflowTicket(A... a) { return OnCatch("UnderflowTicket", std::move(a)...); }
    template<class... A> Context OnOverflowClothBag(A... a) { return OnCatch("OverflowClothBag", std::move(a)...); }
    template<class... A> Context OnOverflowStorage(A... a) { return OnCatch("OverflowStorage", std::move(a)...); }
    template<class... A> Context OnOverflowStuff(A... a) { return OnCatch("OverflowStuff", std::move(a)...); }

    Context NoAutoWarning() {
        alertFailure = false;
        return this;
    }
    void SetUserData(Ref<Obj> data) { UserData = std::move(data); }
    Routine ToRoutine(); // waits until the handlers have run

    void Run(Ref<Record> payload); // the answer has arrived
    void Dispose() override;

private:
    struct CatchHandler {
        std::string Result;
        Action<> action;
    };
    class Locks : public Obj { // free again when the answer's jobs have run, or were cleared away
    public:
        ~Locks() override { Release(); }
        void Release() {
            for (auto& lockable : std::exchange(all, {})) lockable->Unlock();
        }
        std::vector<Ref<LockableBase>> all;
    };
    struct Handlers { // let go when the answer has been handled: they hold the sender's screens
        NetMessageHandler ack;
        std::vector<Action<>> success;
        std::vector<CatchHandler> caught;
        std::vector<Action<std::string>> failure, then;
    };

    bool ackAsJob = false, alertFailure = false;
    bool delayOneFrame = false; // the jobs of the answer have run: ToRoutine ends
    Ref<Locks> locks = New<Locks>();
    Fn<std::string(Ref<Record>)> resultGetter;
    Handlers handlers;
};
