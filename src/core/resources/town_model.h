// Models of the things in the town.
#pragma once
#include "core/assets/bundle_type.h"
#include "core/resources/object_pool_manager.h"

// A new object of the template with this name, at the scene's root. What has no template is an error in the log, and shown by
// a simple model: the one of its name, or one of its kind, in a colour of its own; null when there is none either. A holder
// ("+Building") shows nothing itself: without its template it is an empty object.
Ptr<SceneObject> MakeTownModel(
    E_POOL_TYPE poolType, E_BUNDLE_TYPE bundleType, int bundleNumber, const std::string& resName);
