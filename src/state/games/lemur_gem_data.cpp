// The gems and their layout. All clients must calculate the same layout. Otherwise the players in a game would see
// different fields.
#include "state/games/lemur_gem_data.h"
#include "core/game/server_clock.h"
#include "foundation/collections.h"
#include "protocol/dweller.h"
#include "protocol/lookup.h"
#include "protocol/town.h"
#include "state/games/lemur_game_data.h"
#include "state/tables/expected_row.h"
#include <deque>

// Members are initialised in the order of their declaration, so LemurGemRef and SpawnAt must stay
// declared before DespawnAt, which is calculated from both. An offset of 10 seconds and a duration
// of 5 give a gem that is there from second 10 to second 15.
LemurGemData::LemurGemData(int16_t gemNo, int32_t gemRefID, ::GridPos pos, int32_t slotIndex, DateTime gameStartAt,
    TimeSpan spawnOffset, bool isBroken)
    : InstanceID(IdOf(gemNo)), LemurGemRef(Row<Blueprint::LemurGem>(gemRefID)), GridPos(pos), SlotIndex(slotIndex),
      SpawnAt(gameStartAt + spawnOffset), DespawnAt(SpawnAt + Seconds(LemurGemRef->DurationSec)), IsBroken(isBroken) {}

Ref<Orvo::GrSize> LemurGemData::Area() const {
    auto oneCell = New<Orvo::GrSize>();
    oneCell->Width = 1;
    oneCell->Height = 1;
    return oneCell;
}

Ref<Orvo::Vector2f> LemurGemData::PivotOffset() const { return New<Orvo::Vector2f>(); }

bool LemurGemData::HasEnoughTimeToSpawn() const { return ServerClock->Now() < DespawnAt - Seconds(1); }

namespace {
struct GemField {
    GridPos centre = LemurGameData::GemFieldPos();
    GridPos size = LemurGameData::GemFieldSize();

    // Slots run row by row from the corner with the lowest coordinates. In a field of 6 by 4 cells
    // around (10, 10), slot 0 is (7, 8) and slot 8 is (9, 9).
    GridPos CellOf(int32_t slot) const {
        return {centre.gridX - size.gridX / 2 + slot % size.gridX, centre.gridY - size.gridY / 2 + slot / size.gridX};
    }

    std::deque<int32_t> FreeSlots() const {
        GridPos clover = LemurGameData::CloverPos();
        std::deque<int32_t> slots;
        // The clover's cell is left out, but the other slots keep their numbers, so CellOf still
        // fits them.
        for (int32_t slot = 0; slot < size.gridX * size.gridY; ++slot)
            if (CellOf(slot) != clover) slots.push_back(slot);
        return slots;
    }
};

struct GemMoment {
    int32_t second; // since the start of the game
    Ref<Orvo::LemurGem> gem;
    bool appears; // false: it disappears
};

// Returns when the gems appear and disappear. Within the same second, gems that appeared earlier come first.
std::vector<GemMoment> GemMomentsOf(List<Ref<Orvo::LemurGem>> schedule) {
    // Sorts a copy, so the schedule itself keeps its order.
    std::vector<Ref<Orvo::LemurGem>> gems(schedule.begin(), schedule.end());
    std::ranges::stable_sort(gems, {}, [](auto& gem) { return gem->CreateOffset; });
    std::vector<GemMoment> moments;
    for (auto& gem : gems) {
        auto row = ExpectedRow<Blueprint::LemurGem>(gem->GemRef, "LemurGemRef is null: ");
        // A gem without a table row has no duration, and LemurGemData couldn't be built for it.
        if (!row) continue;
        moments.push_back({gem->CreateOffset, gem, /*appears=*/true});
        moments.push_back({gem->CreateOffset + row->DurationSec, gem, /*appears=*/false});
    }
    // Stability matters here: if gem A lasts from second 0 to 5 and gem B appears at 5, A's end
    // stays ahead of B's start, and its cell is free in time for B.
    std::ranges::stable_sort(moments, {}, &GemMoment::second);
    return moments;
}
}

// Plays the whole schedule through in advance. NewGame must have set the times and emptied Gems,
// and the local player's broken gems must be known, since IsBroken is fixed here.
void LemurGameData::GenerateGems() {
    GemField field;
    auto freeSlots = field.FreeSlots();
    // The start time is the shared seed. The list must also have the same order and length on all
    // clients before the shuffle, or the layouts differ.
    Shuffle(freeSlots, int32_t(PlayStartAt.Get().ticks));
    auto me = MyPlayer();
    for (auto& [second, gem, appears] : GemMomentsOf(OrEmpty(ScheduledGems))) {
        auto id = LemurGemData::IdOf(gem->GemNo);
        if (!appears) {
            // Freed cells go to the back of the queue, so they are reused as late as possible. A
            // gem that found no cell isn't in Gems and returns none.
            if (auto placed = At(Gems, id)) freeSlots.push_back(placed->SlotIndex);
        } else if (!freeSlots.empty()) {
            int32_t slot = freeSlots.front();
            freeSlots.pop_front();
            Gems[id] = New<LemurGemData>(gem->GemNo, gem->GemRef, field.CellOf(slot), slot, PlayStartAt.Get(),
                Seconds(second), IsBrokenGem(gem->GemNo, me));
        }
    }
}
