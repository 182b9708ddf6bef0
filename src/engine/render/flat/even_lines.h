// How lines are broken with an eye to words, once it is known how many they are.
#pragma once
#include "engine/render/flat/layout.h"

namespace gfx {
// Breaks the text anew into as many lines of like length, rather than full ones and a rest: for centred texts. Leaves alone
// what has line breaks of its own, and what has lost lines that found no room.
void BreakEvenly(Layout& text, float boxWidth);

// For all other texts, whose lines are full: the last one begins with a whole word.
void KeepLastWordWhole(Layout& text);
}
