// What the world event's screen opens over itself.
#pragma once
#include "protocol/names.h"
#include "ui/framework/items/t_item_grid.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

// Rewards that the player is about to get. However it closes, its handler asks for them.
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

// What each place of the ranking brings.
class GlobalEventRankingRewardWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Global Event Ranking Reward Widget";
    List<Ref<Orvo::WorldActionEventRanking>> globalEventRewards; // may be absent

protected:
    void OnSetupView() override { UseBackscreen(); }
    void OnUpdateView() override;

private:
    Child<ScrollGrid> places{"Child/Places"};
};

// Of a step or a place: any record with lists of rewards, hearts first.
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
