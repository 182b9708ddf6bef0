// Reports when an object becomes active (true) or inactive, and ends when it is destroyed. This is for watching other
// objects: components have hooks for their own object.
//   ActivityOf(element).Subscribe(this, [this](bool) { dirty = true; });
#pragma once
#include "engine/rx/stream.h"

class SceneObject;

Stream<bool> ActivityOf(Ptr<SceneObject> o); // null: the stream ends immediately
