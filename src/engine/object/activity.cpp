#include "engine/object/activity.h"
#include "engine/object/component.h"
#include "engine/rx/subject.h"

namespace {
struct ActivityTrigger final : Component {
    Subject<bool> changes;

    void OnEnable() override { changes.OnNext(true); }

    void OnDisable() override { changes.OnNext(false); }

    // Ends the stream here instead of in OnDestroy, because that isn't called for an object that has never been active.
    ActivityTrigger() {
        Own(OnDispose([changes = changes] { changes.OnCompleted(); }));
    }
};
}

Stream<bool> ActivityOf(Ptr<SceneObject> o) {
    return o ? o->GetOrAdd<ActivityTrigger>()->changes.AsStream() : Stream<bool>();
}
