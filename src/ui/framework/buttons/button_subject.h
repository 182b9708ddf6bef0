#pragma once
#include "engine/object/scene_object.h"
#include <initializer_list>

// For buttons whose subject can change under the player's finger, such as in a list whose rows move up.
namespace ButtonSubject {
// Call this whenever the buttons are filled, with the IDs of their previous and their new subject; 0: none. If the
// subject has changed, taps on the buttons are ignored for a moment, because the player still means the previous one.
//   ButtonSubject::Change(memberID, applicant->MemberId, {accept, deny});
void Change(int64_t last, int64_t next, std::initializer_list<Ptr<SceneObject>> buttons);
}
