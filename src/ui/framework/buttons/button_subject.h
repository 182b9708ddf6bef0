#pragma once
#include "engine/object/scene_object.h"
#include <initializer_list>

// Whom or what buttons are about, where another one may take its place under the finger: as in a list, whose rows move up.
namespace ButtonSubject {
// To be called whenever they are filled, with the ids of what they were about and of what they are about now; 0: nothing.
// Whoever is still tapping, or on his way, means the last one: for a moment, no tap on them counts.
//   ButtonSubject::Change(memberID, applicant->MemberId, {accept, deny});
void Change(int64_t last, int64_t next, std::initializer_list<Ptr<SceneObject>> buttons);
}
