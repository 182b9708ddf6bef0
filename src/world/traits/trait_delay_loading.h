// Loads a model when its turn comes, showing a stand-in until then.
#pragma once
#include "engine/object/component.h"

namespace TraitDelayLoading { // TODO the component that asks the resource scheduler; this one loads at once
inline void Begin(Ptr<SceneObject> holder, Ptr<SceneObject> proxy, bool loaded) {
    if (proxy) Destroy(proxy);
    if (!loaded) holder->Send("OnLoadResource");
}
}
