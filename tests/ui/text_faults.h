#pragma once
#include <string>
#include <vector>

// Lists the faults of all texts that are visible now, one line for each: a text is cut off by the edge of its panel or
// of the screen, covers another text, has become too small to read, has too little contrast, or contains a "{$0}" that
// hasn't been replaced. Text that is scrolled out of view is no fault. Everything else is drawn, too, so that missing
// pictures cause errors in the log.
std::vector<std::string> TextFaults();
