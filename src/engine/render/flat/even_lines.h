// Improves the line breaks of a text without changing the number of lines.
#pragma once
#include "engine/render/flat/layout.h"

namespace gfx {
// For centred texts: breaks the text again into the same number of lines, but with similar lengths instead of full
// lines and a short last one. Texts that contain line breaks, or that lost lines for lack of room, don't change.
void BreakEvenly(Layout& text, float boxWidth);

// If the last line begins within a word, moves the whole word to that line. For texts that aren't centred.
void KeepLastWordWhole(Layout& text);
}
