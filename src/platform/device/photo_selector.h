#pragma once
#include "engine/object/component.h"

// Lets the player take a photo, or choose one of the album.
class PhotoSelector final : public Component {}; // TODO asking the device, and handing the picture over
