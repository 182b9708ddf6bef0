// The bingo board and the puzzle board. Each needs a CueBirdNest on the same object, and the child "NestSocket" for the
// bird. A curtain covers the board until the town's owner reaches the level for it.
#pragma once
#include "world/landmarks/watchful_prop.h"

class MeshCombiner;

// The player's bingo card with nine papers. Those with an unfinished mission are blank. When the card expires, the
// board requests a new one. In other players' towns, all papers are blank.
class BingoBoard final : public WatchfulProp {
public:
    void TryOpen(); // requests a new card, unless a request for the card is pending
    bool IsEnoughLevel() const;
    void Start() override;

private:
    void Watch() override;
    void Refresh() override;
    void RenewCardAt(DateTime expireAt);
    void ShowPapers();
    bool HasWaitingReward() const;

    Child<SceneObject> curtain{"Curtain"};
    Child<MeshCombiner> papers{"Papers"}; // drawn as one mesh
};

// The guild's puzzle. A bird shows that the puzzle is complete.
class PuzzleBoard final : public WatchfulProp {
public:
    void UpdateNest(); // call this after a change to the player's GuildPuzzle
    void Start() override;

private:
    void Refresh() override;

    Child<SceneObject> curtain{"Curtain"};
};
