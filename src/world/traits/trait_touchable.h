#pragma once
#include "engine/object/component.h"

// What the player can touch; its colliders may lie on objects below.
class TraitTouchable : public Component {}; // TODO what a touch does
