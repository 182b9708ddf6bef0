#pragma once
#include "engine/object/scene_object.h"
#include <initializer_list>

// Prevents taps on the wrong subject if a button's subject changes under the finger, for example when list rows move.
namespace ButtonSubject {
// Call this whenever the buttons are updated, with the IDs of the previous and the new subject (0: none). If the
// subject has changed, the buttons ignore taps for a moment, because the player may still mean the previous one.
//   ButtonSubject::IgnoreTapsIfChanged(memberID, applicant->MemberId, {accept, deny});
void IgnoreTapsIfChanged(int64_t last, int64_t next, std::initializer_list<Ptr<SceneObject>> buttons);
}
