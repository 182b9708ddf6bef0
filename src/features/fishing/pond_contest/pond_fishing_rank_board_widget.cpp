/*
 * Feeds the top three board from the contest's player list, on opening and whenever the contest
 * has noted rank changes.
 */
#include "features/fishing/pond_contest/pond_fishing_rank_board_widget.h"
#include "engine/object/component_type.h"
#include "state/data_manager.h"
#include "state/games/pond_fishing_data.h"
#include "state/town/town_data.h"
#include "ui/framework/items/fish_facts.h"

COMPONENT(PondFishingRankBoardWidget, TopThreeBoard)

void PondFishingRankBoardWidget::OnUpdateState() {
    TopThreeBoard::OnUpdateState();
    auto contest = DataManager::Instance().Town->PondFishing->Contest.Get();
    // ShowBestAnglers clears the noted changes, so each batch causes one redraw instead of one per
    // update.
    if (contest && !contest->topRankChanges.empty()) ShowBestAnglers();
}

void PondFishingRankBoardWidget::ShowBestAnglers() {
    std::vector<Leader> leaders;
    auto contest = DataManager::Instance().Town->PondFishing->Contest.Get();
    // Passing no leaders empties the board when there is no contest.
    if (!contest) return ShowLeaders(leaders);
    for (auto& player : contest->PlayerList) {
        int rank = player->Rank, weight = player->CalcTotalWeight();
        // Leaves out players who have a rank but no catch yet.
        if (weight > 0 && rank >= 1 && rank <= Places)
            leaders.push_back({player->PlayerID, rank, player->Nickname, FishFacts::Weight(weight)});
    }
    ShowLeaders(leaders);
    contest->topRankChanges.clear();
}
