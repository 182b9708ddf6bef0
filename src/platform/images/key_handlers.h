#pragma once
#include "engine/object/guard.h"
#include "foundation/go_action.h"
#include <map>

// The actions that wait for a result, grouped by key. Each scene object has only one action for each key: a new action
// replaces the old one.
template<class... A> class KeyHandlers {
public:
    using Handler = Ref<GOAction<A...>>;

    bool Add(int64_t key, Handler action) { // true: it is the key's first action, so the caller must start the work
        auto& waiting = handlers[key];
        for (auto& earlier : waiting) {
            if (earlier->Target() != action->Target()) continue;
            earlier = action;
            return false;
        }
        waiting.push_back(action);
        return waiting.size() == 1;
    }
    bool Has(int64_t key) const { return handlers.contains(key); }
    void Remove(int64_t key, Ptr<SceneObject> target) {
        if (Has(key)) std::erase_if(handlers[key], [&](auto& action) { return action->Target() == target; });
    }
    void Remove(Ptr<SceneObject> target) {
        for (auto& [key, waiting] : handlers) Remove(key, target);
    }
    void CallAndClear(int64_t key, A... result) { // a handler may request the key again, or throw
        auto waiting = std::move(handlers[key]);
        handlers.erase(key);
        for (auto& action : waiting) Guard("picture handler", [&] { action->Do(result...); });
    }

private:
    std::map<int64_t, std::vector<Handler>> handlers;
};
