// Puts parts and items on the skeleton of a character, or of a model that only displays an outfit.
#pragma once
#include "characters/looks/equipment_item.h"
#include "engine/object/scene_object.h"
#include <map>

namespace Skeleton {
using Sockets = std::map<EquipmentSocket, Ptr<SceneObject>>;
Sockets FindSockets(Ptr<SceneObject> skeleton); // the bones that items are attached to

// Binds every skinned mesh of the part to the skeleton's bones with the same names. For missing bones, logs a warning
// that names `owner`.
void ShareBones(Ptr<SceneObject> part, Ptr<SceneObject> skeleton, const std::string& owner);

// Moves `holder` from the wrist into the palm, unless the model has its own clips, which position it.
void FitIntoHand(EquipmentSocket hand, Ptr<SceneObject> holder, Ptr<SceneObject> model);
// Attaches an accessory to the bone that its model specifies, if any.
void AttachToSpecifiedBone(Ptr<SceneObject> holder, Ptr<SceneObject> model, const Sockets& sockets);
// Adjusts an accessory to the body. For example, a wide coat can move a bag outwards.
void FitOntoBody(Ptr<SceneObject> holder, Ptr<SceneObject> bodyModel);

Ptr<SceneObject> SpawnGradeEffect(Blueprint::EquipmentGrade grade); // null: plain clothes have no effect
}
