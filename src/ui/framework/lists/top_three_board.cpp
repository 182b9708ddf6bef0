/*
 * Keeps each row either in freeRows or assigned to a player in rowOfPlayer. ShowLeaders first
 * frees the rows of players who dropped out, then gives rows to newcomers and slides each row to
 * the height of its rank.
 */
#include "ui/framework/lists/top_three_board.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "engine/ui/element.h"
#include "foundation/text/format.h"
#include <algorithm>

COMPONENT(TopThreeBoard, PopupBaseType0)

void TopThreeBoard::OnSetupView() {
    for (auto& row : viewTransform->Children()) ReleaseRow(row);
}

void TopThreeBoard::ShowLeaders(const std::vector<Leader>& leaders) {
    constexpr float pitch = 35, slideSeconds = 0.2f;
    // Loops over a copy, because the body erases from the map.
    for (auto& [playerID, row] : std::map(rowOfPlayer)) {
        if (std::ranges::count(leaders, playerID, &Leader::playerID) > 0) continue;
        ReleaseRow(row);
        rowOfPlayer.erase(playerID);
    }
    for (auto& leader : leaders) {
        // Ranks 1, 2 and 3 give heights 0, -35 and -70.
        float height = pitch - pitch * float(leader.rank);
        auto& row = rowOfPlayer[leader.playerID];
        if (!row) {
            row = TakeRow();
            // A newcomer's row appears in place instead of sliding from where its last player left
            // it.
            row->position.y = height;
        }
        Fill(row, leader);
        // Must follow Fill, which cancels the row's tweens.
        Tween::MoveY(row, height, slideSeconds);
    }
}

void TopThreeBoard::Fill(Ptr<SceneObject> row, const Leader& leader) {
    Tween::CancelAll(row);
    row->Find("Icon")->Get<SpriteView>()->spriteName = Format("CrownNo{0}S", leader.rank);
    row->Find("Name")->Get<TextLabel>()->text = leader.name;
    row->Find("Score")->Get<TextLabel>()->text = leader.score;
    row->SetActive(true);
}

void TopThreeBoard::ReleaseRow(Ptr<SceneObject> row) {
    Tween::CancelAll(row);
    row->SetActive(false);
    freeRows.push_back(row);
}

Ptr<SceneObject> TopThreeBoard::TakeRow() {
    auto row = freeRows.at(0);
    freeRows.erase(freeRows.begin());
    return row;
}
