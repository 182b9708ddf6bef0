/*
 * Carries one request from waiting to finished. Run takes the handlers and locks out of the
 * context, queues them as jobs, except for a direct Ack handler, and then disposes it. Afterwards
 * Unlock and ToRoutine go by IsDisposed.
 */
#include "net/net_message_context.h"
#include "core/jobs/job_helper.h"
#include "requests/warning_jobs.h"

Ref<NetMessageContext> NetMessageContext::NothingSent() {
    auto context = New<NetMessageContext>();
    context->Dispose();
    return context;
}

Ref<NetMessageContext> NetMessageContext::Unlock(Ref<LockableBase> lockable) {
    if (IsDisposed)
        lockable->Unlock();
    else
        locks->all.push_back(std::move(lockable));
    return this;
}

void NetMessageContext::Run(Ref<Record> payload) {
    Payload = payload;
    auto h = std::exchange(handlers, {});
    // Set before the Ack handler runs, so that it can already ask HasSucceeded. Without a getter
    // the result is empty, which counts as a failure: OnFailure runs and OnSuccess doesn't.
    result = resultGetter ? resultGetter(payload) : "";
    if (h.ack) {
        Action<> handle = [SELF, payload, ack = h.ack] { ack(payload, this); };
        if (ackAsJob)
            JobHelper::Push(handle);
        else
            Guard("response", handle); // even if it throws, the locks are released and the other handlers run
    }
    // The exchange leaves an empty Locks behind, so the Dispose below can't release these locks
    // ahead of the jobs already queued.
    JobHelper::Push([held = std::exchange(locks, New<Locks>())] { held->Release(); });

    auto push = [&](const Handler& handler) {
        if (handler) JobHelper::Push([handler, result = result, payload] { handler(result, payload); });
    };
    bool isHandled = HasSucceeded();
    if (isHandled)
        for (auto& handler : h.success) push(handler);
    else
        for (auto& expected : h.caught)
            if (expected.result == result) {
                // The loop goes on, so every OnCatch with this result runs.
                isHandled = true;
                push(expected.action);
            }
    if (alertFailure && !isHandled) JobHelper::Push(Jobs::WarningMessage(result, payload));
    if (!HasSucceeded())
        for (auto& handler : h.failure) push(handler);
    for (auto& handler : h.then) push(handler);
    Dispose();
}

void NetMessageContext::Dispose() {
    if (IsDisposed) return;
    locks->Release();
    handlers = {};
    resultGetter = nullptr; // like the handlers, the getter may keep the sender's screens alive
    IsDisposed = true;
}

Routine NetMessageContext::ToRoutine() {
    while (!delayOneFrame) {
        if (IsDisposed) JobHelper::Push([SELF] { delayOneFrame = true; }); // runs after the response's jobs
        YIELD();
    }
}
