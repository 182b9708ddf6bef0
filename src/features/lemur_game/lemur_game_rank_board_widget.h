/*
 * Keeps a top-three board of the lemur game's leaders in step with pending rank changes.
 */
#pragma once
#include "ui/framework/lists/top_three_board.h"

class LemurGameRankBoardWidget final : public TopThreeBoard {
public:
    static constexpr char Id[] = "Lemur Game Rank Board Widget";
    void FetchTopChanges();

protected:
    void OnSetupView() override;

private:
    void ShowBestPlayers();
};
