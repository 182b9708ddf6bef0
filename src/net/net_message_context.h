#pragma once
#include "engine/object/component.h"
#include "protocol/record.h"
#include "state/lockable_base.h"

class NetMessageContext;
class UIStateBase;
using NetMessageHandler = Action<Ref<Record>, Ref<NetMessageContext>>;

// What happens when the answer to one request arrives. Whoever waits for it holds this, and says so in a chain:
//   if (requests->TryLock())
//       NetworkHelper::SendFarmCropFinishNow(farmNo, cropRef, cost)
//           ->Unlock(requests)->OnUnderflowCrystal([] { OpenCrystalShop(); })->Then(object, [SELF] { Refresh(); });
// Every handler but the answer handler is a job. They run in this order: the jobs of the answer, the locks, OnSuccess or
// OnCatch or else the failure's warning, OnFailure, Then. When the answer gets lost with its connection only the locks are
// freed, and a routine that waits goes on.
class NetMessageContext final : public Disposable {
    using Context = Ref<NetMessageContext>;

public:
    // For a request that finds nothing to send: it is over, frees what it is to unlock at once, and calls no handler.
    static Context NothingSent();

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
            return expected ? getter(*expected) : ""; // an answer of another type is no success
        };
        alertFailure = true;
        return this;
    }

    // These add to what happens. A handler takes nothing, the result's name, or the answer:
    //   ->Then(object, [SELF](Ref<Orvo::LetterAddAck> ack) { ... })
    // With an object it runs only as long as that exists.
    Context Unlock(Ref<LockableBase> lockable);
    template<class... A> Context OnSuccess(A... a) { return Add(handlers.success, Taking(std::move(a)...)); }
    template<class... A> Context OnFailure(A... a) { return Add(handlers.failure, Taking(std::move(a)...)); }
    template<class... A> Context Then(A... a) { return Add(handlers.then, Taking(std::move(a)...)); }
    template<class... A> Context OnCatch(std::string result, A... a) { // replaces the warning
        return Add(handlers.caught, {std::move(result), Taking(std::move(a)...)});
    }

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

    // For a routine:  YIELD(request->ToRoutine());  if (!request->HasSucceeded()) co_return;
    Routine ToRoutine(); // until the handlers have run, or the answer got lost; not within a job: they wait for its end
    bool HasSucceeded() const { return result == "Success"; }
    const std::string& Result() const { return result; } // its name; "": there is no answer, or it got lost

    void Run(Ref<Record> payload); // the answer has arrived
    void Dispose() override;

private:
    using Handler = Action<const std::string&, Ref<Record>>; // the result's name, and the answer
    struct CatchHandler {
        std::string result;
        Handler action;
    };
    struct AnyAnswer { // fits the type that a handler names; null when something else has come
        Ref<Record> answer;
        template<class T> operator Ref<T>() const { return As<T>(answer); }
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
        std::vector<CatchHandler> caught;
        std::vector<Handler> success, failure, then;
    };

    template<class F> static Handler Taking(F handler) {
        if constexpr (std::is_base_of_v<FnBase, F>)
            if (!handler) return nullptr;
        return [handler](const std::string& result, Ref<Record> answer) {
            if constexpr (std::invocable<F>)
                handler();
            else if constexpr (std::invocable<F, std::string>)
                handler(result);
            else
                handler(AnyAnswer{answer});
        };
    }
    template<class F> static Handler Taking(Ptr<SceneObject> target, F handler) {
        return [target, handler = Taking(std::move(handler))](const std::string& result, Ref<Record> answer) {
            if (target) Call(handler, result, answer);
        };
    }
    template<class T> Context Add(std::vector<T>& to, std::type_identity_t<T> handler) {
        if (!IsDisposed) to.push_back(std::move(handler));
        return this;
    }

    bool ackAsJob = false, alertFailure = false;
    bool delayOneFrame = false; // the jobs of the answer have run: ToRoutine ends
    std::string result;
    Ref<Locks> locks = New<Locks>();
    Fn<std::string(Ref<Record>)> resultGetter;
    Handlers handlers;
};
