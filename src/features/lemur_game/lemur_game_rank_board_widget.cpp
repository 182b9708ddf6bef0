/*
 * Lists the leading players at setup, and again when a gem effect fires while changes of the top
 * ranks are pending. Showing the list clears those changes, so later landings don't rebuild it
 * until the game data holds new ones.
 */
#include "features/lemur_game/lemur_game_rank_board_widget.h"
#include "engine/object/component_type.h"
#include "foundation/text/format.h"
#include "state/data_manager.h"
#include "state/games/lemur_game_data.h"
#include "state/town/town_data.h"

COMPONENT(LemurGameRankBoardWidget, TopThreeBoard)

void LemurGameRankBoardWidget::OnSetupView() {
    TopThreeBoard::OnSetupView();
    ShowBestPlayers();
    DataManager::Instance().Town->LemurGame->AnyGemFxFire().Subscribe(this, [this](Unit) { FetchTopChanges(); });
}

void LemurGameRankBoardWidget::FetchTopChanges() {
    if (!DataManager::Instance().Town->LemurGame->TopRankChanges.empty()) ShowBestPlayers();
}

void LemurGameRankBoardWidget::ShowBestPlayers() {
    auto game = DataManager::Instance().Town->LemurGame;
    std::vector<Leader> leaders;
    for (auto& player : game->Players) {
        int rank = player->Rank, score = player->TotalScore;
        // Players without points are left out, so the board can have fewer entries than places.
        if (score > 0 && rank >= 1 && rank <= Places)
            leaders.push_back({player->PlayerID, rank, player->Nickname, Format("({0})", score)});
    }
    ShowLeaders(leaders);
    game->TopRankChanges.clear();
}
