/*
 * Fills the bingo board from the server's data, with empty lists in place of missing ones.
 */
#include "state/events/bingo_data.h"
#include "engine/time/local_clock.h"
#include "protocol/event.h"
#include "protocol/lookup.h"

BingoData::BingoData(Ref<Orvo::Bingo> bingo) : UpdatedAt(LocalClock::Now()) { SetData(bingo); }

void BingoData::SetData(Ref<Orvo::Bingo> bingo) {
    auto board = OrNew(bingo);
    Boxes = OrEmpty(board->BoxList);
    Lines = OrEmpty(board->LineList);
    if (bingo) ExpireAt = bingo->ExpireAt;
}
