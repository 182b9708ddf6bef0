// A stream that reports when an object becomes active (true) or inactive. It ends when the object is destroyed. Use
// this to watch other objects: components have hooks for their own object.
//   ActivityOf(element).Subscribe(this, [this](bool) { dirty = true; });
#pragma once
#include "engine/rx/stream.h"

class SceneObject;

Stream<bool> ActivityOf(Ptr<SceneObject> o); // if `o` is null, the stream ends immediately
