#pragma once
#include "engine/object/template.h"
#include "engine/ui/grid_layout.h"
#include "protocol/names.h"
#include <vector>

// The picture itself: its cells count from 1, line by line. Those that have been filled show their colour.
class PuzzleBoardView final : public Component {
public:
    Ref<Template> unitTemplate;

    void Show(Ref<Orvo::GuildPuzzle> puzzle, Ref<Blueprint::GuildPuzzle> row); // both null: an empty board
    Vec3 PlaceOf(int cell) const;                                              // in the world of the UI
    bool IsEmpty(int cell) const;
    // Where a block lands that is dropped there: on the first empty cell at or behind that point. 0: there is none.
    int CellFor(Vec3 drop) const;

private:
    Child<GridLayout> cells{"Cells"};
};
