// Models of the things in the town.
#pragma once
#include "core/assets/bundle_type.h"
#include "core/resources/object_pool_manager.h"

// Creates an object from the template with this name, at the scene's root. If the template doesn't exist, logs an error
// and shows a simple model instead: the one of this name, or one of its kind in a colour that depends on the name.
// Returns null if there is none either. Holders, such as "+Building", become empty objects without their template.
Ptr<SceneObject> MakeTownModel(
    E_POOL_TYPE poolType, E_BUNDLE_TYPE bundleType, int bundleNumber, const std::string& resName);
