#pragma once
#include "engine/rx/value.h"
#include "protocol/names.h"

class MyAvatarData;

// A boat that collects goods in boxes, leaves with them, and brings a reward.
struct BoatData final : Obj {
    explicit BoatData(Ref<Orvo::Boat> boat);
    void UpdateBoatBoxItem(Ref<Orvo::BoatChangeBoxState> change);

    static bool IsOpen(const Orvo::BoatBox& box); // nobody has filled it yet
    static bool AsksForHelp(const Orvo::BoatBox& box);
    static bool CanFill(const Orvo::BoatBox& box, const MyAvatarData& player); // it is open, and he has the goods
    static int OpenLevel(); // from which on a player has boats, and may help with those of others

    bool CanBeLoadedBy(
        const MyAvatarData& player, bool isOwner) const; // with one box at least; others need to be asked
    bool WantsHelpOf(const MyAvatarData& guest) const;   // whether or not he has the goods
    bool HasHelp() const;                                // its owner has yet to accept some help
    bool IsAway() const;
    bool HasReturned() const; // with its rewards

    Value<Orvo::BoatState> BoatState;
    DateTime DepartAt, RewardAt; // the server's time
    List<Ref<Orvo::BoatBox>> BoxList;
    List<Ref<Orvo::RewardItem>> RewardList;
    int32_t TradingTimeMinute;
    bool CoolTimeSkipped = false;
    Value<DateTime> BoxUpdatedAt;
    bool IsTutorial = false; // the tutorial drives it
};
