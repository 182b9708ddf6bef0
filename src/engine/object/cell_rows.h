#pragma once
#include <string>
#include <string_view>
#include <vector>

struct Loader;

// A small map in a template, with one character per cell. The first row has y = 0. All rows have the same length.
//   cells=##.,###            cells=#..#,####*3            *3: three such rows
struct CellRows {
    std::vector<std::string> rows;

    int Width() const { return rows.empty() ? 0 : int(rows[0].size()); }
    int Height() const { return int(rows.size()); }
    char At(int x, int y) const; // '.' outside the map
    bool IsSet(int x, int y) const { return At(x, y) != '.'; }
};
void ReadField(CellRows& v, std::string_view s, Loader& l);
