/*
 * Fills one row of the contest's ranking, either with a player or as an empty place. SetupSlot
 * first switches the parts of the row on or off, then fills in the player's details and leaves the
 * catches, total and rank to ShowCatches.
 */
#include "features/fishing/pond_contest/pond_fishing_rank_slot.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "protocol/avatar.h"
#include "state/data_manager.h"
#include "state/games/pond_fishing_data.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/items/fish_facts.h"

COMPONENT(PondFishingRankSlot, Component)

void PondFishingRankSlot::SetupSlot(Ref<PondFishingPlayerData> player, int rank) {
    // A null player stands for an empty place, which shows the noReward part like a player without
    // fame.
    bool isPaid = player && player->RewardFame != 0;
    profile->SetActive(bool(player));
    noProfile->SetActive(!player);
    record->SetActive(bool(player));
    rankLabel->SetActive(bool(player));
    mine->SetActive(player && IsMe(player->PlayerID));
    reward->SetActive(isPaid);
    noReward->SetActive(!isPaid);
    GUIUtil::SetCrown(crown, rank);
    // Everything below reads from the player, while the switches above have to run for an empty
    // place too.
    if (!player) return;
    name->text = player->Nickname;
    picture->SetHead(player->PlayerID, player->PlayerInfo.Get()->Head);
    fame->text = ToNumberString(player->RewardFame.Get());
    ShowCatches(*player);
}

void PondFishingRankSlot::ShowCatches(const PondFishingPlayerData& player) {
    constexpr size_t places = 3;
    for (size_t place = 0; place < places; ++place) {
        // A player with fewer than three catches gets 0 for the remaining places, which is shown
        // as a dash.
        int grams = place < player.FishSizeList.size() ? player.FishSizeList[place] : 0;
        record->Find(Format("Grid/{0}/Value", int(place)))->Get<TextLabel>()->text = FishFacts::WeightOrDash(grams);
    }
    int total = player.CalcTotalWeight();
    size->text = total > 0 ? StringUtil::GetUIString("PondFishing_TotalWeight", FishFacts::Weight(total))
                           : FishFacts::WeightOrDash(0);
    // Without a catch the rank stays a dash, even if the player's record has a number.
    rankLabel->text = total > 0 ? std::to_string(player.Rank.Get()) : "-";
}
