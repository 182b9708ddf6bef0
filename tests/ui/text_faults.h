#pragma once
#include <string>
#include <vector>

// Lists the faults of all visible text, one line for each: text that is cut off by the edge of its panel or of the
// screen, covers other text, has become too small to read, has too little contrast, or contains a "{$0}" that hasn't
// been replaced. Text scrolled out of view isn't a fault. Everything else is drawn, too, so that missing pictures cause
// errors in the log.
std::vector<std::string> TextFaults();
