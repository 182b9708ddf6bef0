// Models of the things in the town.
#pragma once
#include "core/assets/bundle_type.h"
#include "core/resources/object_pool_manager.h"

// Creates an object from the template with this name, at the scene's root. If the template doesn't exist, logs an error
// and uses a simple model instead: the one with this name or, if there is none, one for things of this kind. Returns
// null if there is no simple model either. If a holder, such as "+Building", has no template, the object is empty.
Ptr<SceneObject> MakeTownModel(
    E_POOL_TYPE poolType, E_BUNDLE_TYPE bundleType, int bundleNumber, const std::string& resName);
