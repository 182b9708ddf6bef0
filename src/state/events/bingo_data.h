#pragma once
#include "protocol/names.h"
#include "state/lockable_base.h"

// The player's bingo board: boxes with missions, and lines of boxes with rewards.
class BingoData final : public LockableBase {
public:
    explicit BingoData(Ref<Orvo::Bingo> bingo);
    void SetData(Ref<Orvo::Bingo> bingo); // null: empties the board, but keeps ExpireAt

    List<Ref<Orvo::BingoBox>> Boxes;  // never null
    List<Ref<Orvo::BingoLine>> Lines; // never null
    Value<DateTime> ExpireAt;
    Value<DateTime> UpdatedAt; // must be updated by the code that changes the board
};
