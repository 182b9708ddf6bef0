#pragma once
#include "engine/object/component.h"
#include "protocol/record.h"
#include "state/lockable_base.h"

class NetMessageContext;
class UIStateBase;
using NetMessageHandler = Action<Ref<Record>, Ref<NetMessageContext>>;

// Defines what happens when the response to one request arrives. The sender adds its handlers in a chain:
//   if (requests->TryLock())
//       NetworkHelper::SendFarmCropFinishNow(farmNo, cropRef, cost)
//           ->Unlock(requests)->OnUnderflowCrystal([] { OpenCrystalShop(); })->Then(object, [SELF] { Refresh(); });
// All handlers except that of Ack are jobs. They run in this order: the jobs that the Ack handler pushed, releasing the
// locks, OnSuccess or OnCatch (or a warning, if no OnCatch handles the failure), OnFailure, Then. If the response is
// lost with its connection, only the locks are released, and a waiting routine continues.
class NetMessageContext final : public Disposable {
    using Context = Ref<NetMessageContext>;

public:
    // Returns a context for a request that wasn't sent. It is already finished: Unlock releases its lock immediately,
    // and no handler is called.
    static Context NothingSent();

    bool IsDisposed = false;
    Ref<Record> Payload; // the response
    Ref<Obj> UserData;
    Ptr<UIStateBase> SentInState; // the UI state in which the request was sent

    void Ack(NetMessageHandler handler) {
        handlers.ack = std::move(handler);
        ackAsJob = false;
    }
    void AckAsJob(NetMessageHandler handler) {
        handlers.ack = std::move(handler);
        ackAsJob = true;
    }
    template<class T, class F> void Ack(F handler) {
        Ack([handler](Ref<Record> response, Context context) { handler(As<T>(response), context); });
    }
    // `getter` returns the name of the response's result, as ResultName does. With a getter, a failure that no OnCatch
    // handles shows a warning.
    template<class T, class G, class F> Context Ack(G getter, F handler) {
        Ack<T>(std::move(handler));
        resultGetter = [getter](Ref<Record> response) -> std::string {
            auto expected = As<T>(response);
            return expected ? getter(*expected) : ""; // a response of a different type is a failure
        };
        alertFailure = true;
        return this;
    }

    // Unlock releases the lock after the response. The other functions add a handler, which takes no argument, the
    // result's name, or the response:
    //   ->Then(object, [SELF](Ref<Orvo::LetterAddAck> ack) { ... })
    // With an object, the handler only runs if the object still exists.
    Context Unlock(Ref<LockableBase> lockable);
    template<class... A> Context OnSuccess(A... a) { return Add(handlers.success, ToHandler(std::move(a)...)); }
    template<class... A> Context OnFailure(A... a) { return Add(handlers.failure, ToHandler(std::move(a)...)); }
    template<class... A> Context Then(A... a) { return Add(handlers.then, ToHandler(std::move(a)...)); }
    // Adds a handler for the failure `result`. It is called instead of showing a warning.
    template<class... A> Context OnCatch(std::string result, A... a) {
        return Add(handlers.caught, {std::move(result), ToHandler(std::move(a)...)});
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
    // Waits until the handlers have run or the response is lost. Don't use this in a job: the handlers are jobs, and
    // would wait for that job to end.
    Routine ToRoutine();
    bool HasSucceeded() const { return result == "Success"; }
    // Returns the name of the response's result, or "" if there was no response or Ack was called without a getter.
    const std::string& Result() const { return result; }

    void Run(Ref<Record> payload); // called when the response has arrived
    void Dispose() override;

private:
    using Handler = Action<const std::string&, Ref<Record>>; // the result's name, and the response
    struct CatchHandler {
        std::string result;
        Handler action;
    };
    struct AnyResponse { // converts to the type that a handler takes; null if the response has a different type
        Ref<Record> response;
        template<class T> operator Ref<T>() const { return As<T>(response); }
    };
    class Locks : public Obj { // released after the Ack handler's jobs, or when they are cleared
    public:
        ~Locks() override { Release(); }
        void Release() {
            for (auto& lockable : std::exchange(all, {})) lockable->Unlock();
        }
        std::vector<Ref<LockableBase>> all;
    };
    struct Handlers { // cleared after the response, because they keep the sender's screens alive
        NetMessageHandler ack;
        std::vector<CatchHandler> caught;
        std::vector<Handler> success, failure, then;
    };

    template<class F> static Handler ToHandler(F handler) {
        if constexpr (std::is_base_of_v<FnBase, F>)
            if (!handler) return nullptr;
        return [handler](const std::string& result, Ref<Record> response) {
            if constexpr (std::invocable<F>)
                handler();
            else if constexpr (std::invocable<F, std::string>)
                handler(result);
            else
                handler(AnyResponse{response});
        };
    }
    template<class F> static Handler ToHandler(Ptr<SceneObject> target, F handler) {
        return [target, handler = ToHandler(std::move(handler))](const std::string& result, Ref<Record> response) {
            if (target) Call(handler, result, response);
        };
    }
    template<class T> Context Add(std::vector<T>& to, std::type_identity_t<T> handler) {
        if (!IsDisposed) to.push_back(std::move(handler));
        return this;
    }

    bool ackAsJob = false, alertFailure = false;
    bool delayOneFrame = false; // true: the jobs of the response have run, so ToRoutine can end
    std::string result;
    Ref<Locks> locks = New<Locks>();
    Fn<std::string(Ref<Record>)> resultGetter;
    Handlers handlers;
};
