#pragma once
#include "engine/object/template.h"
#include "engine/ui/grid_layout.h"
#include "protocol/names.h"
#include <vector>

// The puzzle's picture. Its cells are numbered from 1, row by row. Only the filled ones show their colour.
class PuzzleBoardView final : public Component {
public:
    Ref<Template> unitTemplate;

    void Show(Ref<Orvo::GuildPuzzle> puzzle, Ref<Blueprint::GuildPuzzle> row); // both null: an empty board
    Vec3 PlaceOf(int cell) const;                                              // in the UI's world coordinates
    bool IsEmpty(int cell) const;
    // Returns the cell for a block dropped at that point: the first empty cell there, to its right or below it. Returns
    // 0 if there is none.
    int CellFor(Vec3 drop) const;

private:
    Child<GridLayout> cells{"Cells"};
};
