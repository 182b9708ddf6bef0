// How parts and items are put on a skeleton, be it a character's or that of a figure which only shows a look.
#pragma once
#include "characters/looks/equipment_item.h"
#include "engine/object/scene_object.h"
#include <map>

namespace Skeleton {
using Sockets = std::map<EquipmentSocket, Ptr<SceneObject>>;
Sockets FindSockets(Ptr<SceneObject> skeleton); // the bones that items hang on

// Lets every skinned mesh of the part follow the bones of the same names. Missing ones are warned of, with `owner`.
void ShareBones(Ptr<SceneObject> part, Ptr<SceneObject> skeleton, const std::string& owner);

// Moves `holder` from the wrist into the palm, unless the model places itself with clips of its own.
void FitIntoHand(EquipmentSocket hand, Ptr<SceneObject> holder, Ptr<SceneObject> model);
// Hangs an accessory on the bone that its model asks for, if any.
void HangWhereItBelongs(Ptr<SceneObject> holder, Ptr<SceneObject> model, const Sockets& sockets);
void FitOntoBody(Ptr<SceneObject> holder, Ptr<SceneObject> bodyModel); // a wide coat moves a bag outwards

Ptr<SceneObject> SpawnGradeEffect(Blueprint::EquipmentGrade grade); // of precious clothes; null for plain ones
}
