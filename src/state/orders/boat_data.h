#pragma once
#include "engine/rx/value.h"
#include "protocol/names.h"

class MyAvatarData;

// A boat that takes goods in boxes, leaves with them, and brings back a reward.
struct BoatData final : Obj {
    explicit BoatData(Ref<Orvo::Boat> boat);
    void UpdateBoatBoxItem(Ref<Orvo::BoatChangeBoxState> change);

    static bool IsOpen(const Orvo::BoatBox& box); // nobody has filled the box yet
    static bool AsksForHelp(const Orvo::BoatBox& box);
    static bool CanFill(const Orvo::BoatBox& box, const MyAvatarData& player); // open, and the player has the goods
    // The level at which players get boats, and can help other players with theirs.
    static int RequiredLevel();

    // Returns true if the player can fill a box. Guests can only fill a box that asks for help.
    bool CanBeLoadedBy(const MyAvatarData& player, bool isOwner) const;
    bool WantsHelpOf(const MyAvatarData& guest) const; // a box asks for help, and the guest's level is high enough
    bool HasUnacceptedHelp() const;                    // a guest has filled a box, and the owner hasn't accepted it yet
    bool IsAway() const;
    bool HasReturned() const; // the boat is back, with its rewards

    Value<Orvo::BoatState> BoatState;
    DateTime DepartAt, RewardAt; // in server time
    List<Ref<Orvo::BoatBox>> BoxList;
    List<Ref<Orvo::RewardItem>> RewardList;
    int32_t TradingTimeMinute;
    bool CoolTimeSkipped = false;
    Value<DateTime> BoxUpdatedAt;
    bool IsTutorial = false; // the tutorial controls the boat
};
