// Tells when an object goes on (true) or off, and ends with it. For those that watch others; a component has its own hooks.
//   ActivityOf(element).Subscribe(this, [this](bool) { dirty = true; });
#pragma once
#include "engine/rx/stream.h"

class SceneObject;

Stream<bool> ActivityOf(Ptr<SceneObject> o); // of nothing: ends at once
