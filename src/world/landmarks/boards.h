// The two boards of the town's ground. Each has a CueBirdNest beside it, the bird's place "NestSocket" below it, and a
// curtain, which falls at the level that opens the board.
#pragma once
#include "world/landmarks/watchful_prop.h"

class MeshCombiner;

// The player's bingo card: nine papers, of which those with a mission left are blank. It fetches a new card when the
// present one runs out. On others' boards all are blank.
class BingoBoard final : public WatchfulProp {
public:
    void TryOpen(); // a new card; nothing while a request of the card is under way
    bool IsEnoughLevel() const;
    void Start() override;

private:
    void Watch() override;
    void Refresh() override;
    void WatchExpiry(DateTime expireAt);
    void ShowPapers();
    bool HasWaitingReward() const;

    Child<SceneObject> curtain{"Curtain"};
    Child<MeshCombiner> papers{"Papers"}; // drawn as one
};

// The guild's puzzle: a bird tells that it is complete.
class PuzzleBoard final : public WatchfulProp {
public:
    void UpdateNest(); // after a change of the player's GuildPuzzle
    void Start() override;

private:
    void Refresh() override;

    Child<SceneObject> curtain{"Curtain"};
};
