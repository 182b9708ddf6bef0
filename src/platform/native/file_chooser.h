#pragma once
#include "engine/object/scene_object.h"

// The desktop's own window in which the player chooses a picture, while the game goes on.
namespace FileChooser {
// The receiver hears OnSuccess with the file, which may be any; or OnError when the player has closed the window, or when
// this desktop has none, of which a notice tells him. The window closes with its receiver, and when another one opens.
void Open(Ptr<SceneObject> receiver);
}
