/*
 * Builds results for socket and HTTP operations and keeps one success object per game for reuse.
 */
#include "core/config/system_result.h"
#include "engine/object/per_game.h"

namespace {
struct SharedSuccess final : Obj {
    Ref<SystemResult> result = SystemResult::New(SystemResultCode::Success);
};
PerGame<SharedSuccess> shared;
}

// Callers share this object, so SetLog or SetException on it would show up for the others too.
Ref<SystemResult> SystemResult::Success() { return shared->result; }

Ref<SystemResultWithNetKit> SystemResult::New(std::string serverAddr, int32_t serverPort, SystemResultCode resultCode) {
    return ::New<SystemResultWithNetKit>(resultCode)->SetSocketAddr(std::move(serverAddr), serverPort);
}

Ref<SystemResultWithHttp> SystemResult::New(std::string url, SystemResultCode resultCode) {
    return ::New<SystemResultWithHttp>(resultCode)->SetUrl(std::move(url));
}
