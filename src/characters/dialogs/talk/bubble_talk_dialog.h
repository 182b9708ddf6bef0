#pragma once
#include "characters/dialogs/dialog_base.h"

// Somebody says a line in a bubble over their head.
struct BubbleTalkDialog final : DialogBase {}; // TODO what is said, and by whom
