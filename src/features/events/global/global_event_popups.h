// Popups of the world event's screen.
#pragma once
#include "protocol/names.h"
#include "ui/framework/items/t_item_grid.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

// Shows the rewards that the player is about to get. `closeHandler` requests them, no matter how the popup is closed.
class GlobalEventRewardWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Global Event Reward Widget";
    TItems rewards;
    Action<> closeHandler;
    void OnClose();
    void OnNavigateBack() override { OnClose(); }

protected:
    void OnSetupView() override { UseBackscreen(); }
    void OnUpdateView() override { grid->SetItems(rewards); }

private:
    Child<TItemGrid> grid{"Child/Reward"};
};

class GlobalEventRankingRewardWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Global Event Ranking Reward Widget";
    List<Ref<Orvo::WorldActionEventRanking>> globalEventRewards; // may be null

protected:
    void OnSetupView() override { UseBackscreen(); }
    void OnUpdateView() override;

private:
    Child<ScrollGrid> places{"Child/Places"};
};

// Returns the rewards for a step or a rank, hearts first. `rewards` can be any record with these fields.
template<class Rewards> TItems WorldEventRewards(const Rewards& rewards) {
    return TItems()
        .Add(TItem::Hearts(rewards.Heart))
        .Add(TItem::Coins(rewards.Coin))
        .Add(TItem::Crystals(rewards.Crystal))
        .Add(TItemType::Artifact, rewards.Artifact)
        .Add(TItemType::Ticket, rewards.Ticket)
        .Add(TItemType::Furniture, rewards.Furniture)
        .Add(TItemType::Stuff, rewards.Stuff)
        .Add(TItemType::Equipment, rewards.Equipment)
        .Add(TItemType::HeadImageFrame, rewards.HeadImageFrame);
}
