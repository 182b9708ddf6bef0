/*
 * Draws the puzzle as a grid with one unit per colour in the picture, and tells where cells are
 * and which are free. Show has to run first, because the other methods read the units that it
 * leaves. A cell counts as empty while its image is inactive.
 */
#include "features/guild/puzzle/puzzle_board_view.h"
#include "engine/object/component_type.h"
#include "engine/ui/element.h"
#include "features/guild/puzzle/puzzle_colors.h"
#include "foundation/text/format.h"
#include "protocol/guild_puzzle.h"
#include "protocol/list_search.h"

COMPONENT(PuzzleBoardView, Component, (unitTemplate))

// Returns the cell's image, which is inactive while the cell is empty.
static Ptr<SceneObject> PictureOf(Ptr<SceneObject> cell) { return cell->Children().at(0); }

void PuzzleBoardView::Show(Ref<Orvo::GuildPuzzle> puzzle, Ref<Blueprint::GuildPuzzle> row) {
    auto colors = row ? PuzzleColors::Of(*row) : std::vector<int>();
    auto units = cells->object;
    while (units->Children().size() > colors.size()) DestroyNow(units->Children().back());
    while (units->Children().size() < colors.size())
        Instantiate(unitTemplate, units)->name = Format("{0:D3}", units->Children().size());
    cells->perLine = row ? row->NumHor : 1;
    cells->Reposition();
    bool isComplete = puzzle && puzzle->PuzzleState == Orvo::GuildPuzzleState::Completed;
    for (size_t i = 0; i < colors.size(); ++i) {
        auto picture = PictureOf(units->Children()[i]);
        picture->SetActive(isComplete || (puzzle && std::ranges::count(OrEmpty(puzzle->BlockNoList), int16_t(i + 1))));
        picture->Get<SpriteView>()->spriteName = PuzzleColors::SpriteOf(colors[i]);
    }
}

Vec3 PuzzleBoardView::PlaceOf(int cell) const {
    return cells->object->Children().at(size_t(cell - 1))->WorldPosition();
}

bool PuzzleBoardView::IsEmpty(int cell) const {
    auto& all = cells->object->Children();
    // Numbers beyond the last cell count as not empty, and the size check keeps them away from
    // at(). The cell must be at least 1.
    return size_t(cell) <= all.size() && !PictureOf(all.at(size_t(cell - 1)))->ActiveSelf();
}

// Takes the first empty cell whose right edge isn't left of the drop and whose lower edge isn't
// above it. With cells 40 wide centred at x 0, 40 and 80, a drop at x 25 passes the first (25 >
// 20) and takes the second (25 <= 60), or the third if the second is filled.
int PuzzleBoardView::CellFor(Vec3 drop) const {
    Vec3 half = cells->cell * 0.5f;
    for (int number = 1; auto& cell : cells->object->Children()) {
        Vec3 place = cell->WorldPosition();
        bool isEmpty = !PictureOf(cell)->ActiveSelf();
        if (isEmpty && drop.x <= place.x + half.x && drop.y >= place.y - half.y) return number;
        ++number;
    }
    return 0;
}
