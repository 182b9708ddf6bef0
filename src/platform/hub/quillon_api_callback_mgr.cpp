#include "platform/hub/quillon_api_callback_mgr.h"
#include "engine/object/per_game.h"
#include <vector>

namespace {
struct CallbackStack final : Obj {
    std::vector<Ref<QuillonAPIInterface>> listeners;
};
PerGame<CallbackStack> stack;
}

namespace QuillonAPICallbackMgr {
void PushListener(Ref<QuillonAPIInterface> listener) { stack->listeners.push_back(std::move(listener)); }

void PopListener() { stack->listeners.pop_back(); }

void Receive(QuillonCallback callback, const std::string& msg) {
    if (stack->listeners.empty()) return;
    Ref<QuillonAPIInterface> listener = stack->listeners.back(); // it may pop itself
    listener->On(callback, msg);
}
}
