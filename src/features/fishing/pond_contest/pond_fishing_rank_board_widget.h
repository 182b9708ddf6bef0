#pragma once
#include "ui/framework/lists/top_three_board.h"

// The top three players in the pond's contest, shown while the player is fishing.
class PondFishingRankBoardWidget final : public TopThreeBoard {
public:
    static constexpr char Id[] = "Pond Fishing Rank Board Widget";

protected:
    void OnUpdateView() override { ShowBestAnglers(); }
    void OnUpdateState() override;

private:
    void ShowBestAnglers();
};
