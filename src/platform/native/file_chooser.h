#pragma once
#include "engine/object/scene_object.h"

// The desktop's own file dialog, in which the player chooses an image. The game keeps running in the meantime.
namespace FileChooser {
// The receiver is sent OnSuccess with the file, which may be of any type, or OnError if the player closes the dialog.
// If this desktop has no file dialog, the player is alerted and the receiver is sent OnError. The dialog closes if its
// receiver is destroyed, or if another one opens.
void Open(Ptr<SceneObject> receiver);
}
