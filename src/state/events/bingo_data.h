#pragma once
#include "protocol/names.h"
#include "state/lockable_base.h"

// The player's bingo board: boxes with missions, and lines of them with rewards.
class BingoData final : public LockableBase {
public:
    explicit BingoData(Ref<Orvo::Bingo> bingo);
    void SetData(Ref<Orvo::Bingo> bingo); // null empties the board and leaves ExpireAt

    List<Ref<Orvo::BingoBox>> Boxes;  // never absent
    List<Ref<Orvo::BingoLine>> Lines; // never absent
    Value<DateTime> ExpireAt;
    Value<DateTime> UpdatedAt; // renewed by whoever changes the board
};
