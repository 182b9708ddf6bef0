#include "net/net_message_context.h"
#include "core/jobs/job_helper.h"
#include "jobs/warning_jobs.h"

namespace {
template<class... A> Action<A...> While(Ptr<SceneObject> target, Action<A...> action) {
    return [target, action](A... a) {
        if (target) Call(action, a...);
    };
}
}

Ref<NetMessageContext> NetMessageContext::Unlock(Ref<LockableBase> lockable) {
    locks->all.push_back(std::move(lockable));
    return this;
}

Ref<NetMessageContext> NetMessageContext::OnSuccess(Action<> action) {
    handlers.success.push_back(std::move(action));
    return this;
}

Ref<NetMessageContext> NetMessageContext::OnSuccess(Ptr<SceneObject> target, Action<> action) {
    return OnSuccess(While(target, action));
}

Ref<NetMessageContext> NetMessageContext::OnCatch(std::string result, Action<> action) {
    handlers.caught.push_back({std::move(result), std::move(action)});
    return this;
}

Ref<NetMessageContext> NetMessageContext::OnCatch(std::string result, Ptr<SceneObject> target, Action<> action) {
    return OnCatch(std::move(result), While(target, action));
}

Ref<NetMessageContext> NetMessageContext::OnFailure(Action<std::string> action) {
    handlers.failure.push_back(std::move(action));
    return this;
}

Ref<NetMessageContext> NetMessageContext::OnFailure(Ptr<SceneObject> target, Action<std::string> action) {
    return OnFailure(While(target, action));
}

Ref<NetMessageContext> NetMessageContext::Then(Action<std::string> action) {
    handlers.then.push_back(std::move(action));
    return this;
}

Ref<NetMessageContext> NetMessageContext::Then(Ptr<SceneObject> target, Action<std::string> action) {
    return Then(While(target, action));
}

void NetMessageContext::Run(Ref<Record> payload) {
    Payload = payload;
    auto h = std::exchange(handlers, {});
    std::string result = resultGetter ? resultGetter(payload) : "";
    if (h.ack) {
        Action<> handle = [SELF, payload, ack = h.ack] { ack(payload, this); };
        if (ackAsJob)
            JobHelper::Push(handle);
        else
            Guard("answer", handle); // whatever it throws, the locks are released and the sender is told
    }
    JobHelper::Push([held = std::exchange(locks, New<Locks>())] { held->Release(); });

    auto push = [&](const Action<std::string>& f) {
        if (f) JobHelper::Push([f, result] { f(result); });
    };
    bool handled = result == "Success";
    if (handled) {
        for (auto& f : h.success) JobHelper::Push(f);
    } else {
        for (auto& c : h.caught)
            if (c.Result == result) {
                handled = true;
                JobHelper::Push(c.action);
            }
        for (auto& f : h.failure) push(f);
    }
    for (auto& f : h.then) push(f);
    if (alertFailure && !handled) JobHelper::Push(Jobs::WarningMessage(result, payload));
    Dispose();
}

void NetMessageContext::Dispose() {
    if (IsDisposed) return;
    locks->Release();
    handlers = {};
    resultGetter = nullptr; // which may hold the sender's screens as well
    IsDisposed = true;
}

Routine NetMessageContext::ToRoutine() {
    while (!delayOneFrame) {
        if (IsDisposed) JobHelper::Push([SELF] { delayOneFrame = true; }); // behind every job of the answer
        YIELD();
    }
}
