#pragma once
#include "engine/object/obj.h"

// A conversation under way, or one that waits for its turn.
struct DialogBase : Obj {}; // TODO its lines, and how it goes on
