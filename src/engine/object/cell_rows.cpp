/*
 * Reads a cell map row by row from template text and looks up single cells in it.
 */
#include "engine/object/cell_rows.h"
#include "engine/object/loader.h"

char CellRows::At(int x, int y) const {
    bool inside = x >= 0 && x < Width() && y >= 0 && y < Height();
    return inside ? rows[size_t(y)][size_t(x)] : '.';
}

void ReadField(CellRows& v, std::string_view s, Loader& l) {
    v.rows.clear();
    while (!s.empty()) {
        auto row = Loader::Next(s);
        uint8_t count = 1;
        if (size_t times = row.find('*'); times != row.npos) {
            ReadField(count, row.substr(times + 1), l);
            row = row.substr(0, times);
        }
        if (!v.rows.empty() && int(row.size()) != v.Width()) Loader::ThrowExpected(row, "row as long as the first");
        // For ####*3, `count` is 3 and `row` has been cut to ####, so three equal rows are added.
        v.rows.insert(v.rows.end(), count, std::string(row));
    }
}
