// Actions for the aquarium, and for the objects and characters in its room.
#include "actions/buildings/building_actions.h"
#include "characters/attachments/character_widget_holder.h"
#include "characters/npcs/npc.h"
#include "characters/states/character_state_idle.h"
#include "core/events/world_event_manager.h"
#include "engine/animation/clip_player.h"
#include "features/aquarium/aquarium_widget.h"
#include "protocol/dweller.h"
#include "protocol/fish.h"
#include "protocol/table.h"
#include "requests/town/aquarium_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/town/aquarium_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/views/moment_states.h"
#include "world/interiors/aquarium_interior_controller.h"
#include "world/interiors/indoor_aquarium.h"
#include "world/interiors/interior_manager.h"
#include "world/objects/identity.h"

// Returns null in another player's town, while the aquarium is being built, and while a request for it is pending.
static Ref<AquariumData> OwnIdleAquarium() {
    auto aquarium =
        DataManager::Instance().IsInMyTown() ? DataManager::Instance().GetBuilding<AquariumData>() : nullptr;
    return aquarium && !aquarium->IsLocked() && aquarium->BuildingState == Orvo::AquariumState::Normal ? aquarium
                                                                                                       : nullptr;
}

// ---- outside

// Collects the coins when the aquarium's till is full. A tap does this directly, without a menu.
class AquariumActionReward final : public TargetActionBaseWithNew<AquariumActionReward> {
public:
    AquariumActionReward() : TargetActionBaseWithNew(ActionButtonID::AquariumReward) {}
    void Run() override {
        // Sends the amount that Decide stored, so Run depends on Decide having accepted the tap.
        NetworkHelper::SendAquariumFishRewardCollect(rewardCoin, Context()->target());
        BuildingActions::PlayTouchVFX(*Context());
    }

private:
    void Decide(const InputTarget& tap) override {
        auto aquarium = tap.idType() == IdentifierType::Aquarium ? OwnIdleAquarium() : nullptr;
        // Until the till is full, this action stays out of the way, and the tap is left to the
        // other actions for the aquarium.
        if (!aquarium || !aquarium->InteriorData->IsCoinLimitReached()) return;
        rewardCoin = aquarium->InteriorData->CoinsEarned();
        SetActionRunAsDefault();
    }

    int32_t rewardCoin = 0;
};
TARGET_ACTION(AquariumActionReward, 27)

class AquariumActionEnter final : public TargetActionBaseWithNew<AquariumActionEnter> {
public:
    AquariumActionEnter() : TargetActionBaseWithNew(ActionButtonID::BuildingEnter) {}
    void Run() override { BuildingActions::WalkInAndVisit(*Context()); }

private:
    void Decide(const InputTarget& tap) override {
        if (tap.idType() != IdentifierType::Aquarium || !BuildingActions::CanBeEntered(tap)) return;
        // SetActionActive offers the button instead of running the action on the tap. Aquariums of
        // grade 0 don't get it.
        if (Row<Blueprint::Aquarium>(tap.identity->refID)->Grade > 0) SetActionActive();
    }
};
TARGET_ACTION(AquariumActionEnter, 28)

using AquariumActionUpgrade = BuildingActionUpgrade<IdentifierType::Aquarium>;
TARGET_ACTION(AquariumActionUpgrade, 29)

class AquariumActionSelect final : public TargetActionBaseWithNew<AquariumActionSelect> {
public:
    AquariumActionSelect() : TargetActionBaseWithNew(ActionButtonID::AquariumSelect) {}
    void Run() override { BuildingActions::Select(*Context(), NetworkHelper::SendAquariumComplete); }

private:
    // Has no condition on the owner or the building's state, so it also takes taps in other towns
    // and during construction.
    void Decide(const InputTarget& tap) override {
        if (tap.idType() == IdentifierType::Aquarium) SetActionRunAsDefault();
    }
};
TARGET_ACTION(AquariumActionSelect, 30)

// ---- inside

static Ref<AquariumInteriorController> AquariumRoom() { // null: the player isn't in the aquarium
    return InteriorManager::Instance().Find<AquariumInteriorController>();
}

// The player must be in the aquarium, because the room isn't checked for null. A feeder counts as
// part of its tank. Whatever isn't the sea tank or its feeder is taken for River, so callers must
// pass nothing but tanks and feeders.
static Blueprint::FishHabitat HabitatOfTank(Ptr<SceneObject> tankOrFeed) {
    using enum Blueprint::FishHabitat;
    auto seaTank = AquariumRoom()->GetIndoorAquarium()->CurrentTank(Sea);
    return tankOrFeed == seaTank->object || tankOrFeed == seaTank->feedObj ? Sea : River;
}

// Feeds the fish in another player's aquarium. The checks in Run go in order: having no feed left
// brings an alert, a tank that needs none opens its view, and a pending request ends the tap
// silently. The request is sent after all three have passed.
class AquariumTankActionFeed final : public TargetActionBaseWithNew<AquariumTankActionFeed> {
public:
    AquariumTankActionFeed() : TargetActionBaseWithNew(ActionButtonID::AquariumTankFeed) {}
    void Run() override {
        auto& ui = UIManager::Instance();
        ui.DeselectObject();
        if (DataManager::Instance().MyAvatar->UpdateAquariumFeed()->AquariumFishFeedCount == 0)
            return WidgetManager::Instance().Alert(AlertMessageType::Prohibition, "Alert_FishFeedCountMax");
        auto habitat = HabitatOfTank(Context()->target());
        auto tank = AquariumRoom()->GetIndoorAquarium()->CurrentTank(habitat);
        if (!AquariumRoom()->lData->NeedsFeed(habitat)) return ui.ChangeState(New<UIStateWaterTank>(habitat));
        // Ignores the tap while the request from an earlier tap is pending.
        if (DataManager::Instance().GetBuilding<AquariumData>()->IsLocked()) return;
        // Plays at once, without waiting for the server's answer.
        tank->feedAnim->Play();
        NetworkHelper::SendAquariumFishFeed(habitat);
    }

private:
    void Decide(const InputTarget& tap) override {
        // In the player's own town, this action leaves the feeder alone; friends do the feeding.
        if (tap.idType() == IdentifierType::AquariumFeed && !DataManager::Instance().IsInMyTown())
            SetActionRunAsDefault();
    }
};
TARGET_ACTION(AquariumTankActionFeed, 31)

class AquariumTankActionSelect final : public TargetActionBaseWithNew<AquariumTankActionSelect> {
public:
    AquariumTankActionSelect() : TargetActionBaseWithNew(ActionButtonID::AquariumTankSelect) {}
    void Run() override {
        auto& ui = UIManager::Instance();
        ui.DeselectObject();
        // Tapping a tank while the view is open closes it, whichever tank it is.
        if (ui.GetCurrentState() == UIState::WaterTank) return ui.ChangeToBasicState();
        auto habitat = HabitatOfTank(Context()->target());
        // HelperOf is asked in the player's own town only: a guest gets the tank view, and the
        // reward for a helper's feeding is left to the owner.
        bool hasFriendFed = DataManager::Instance().IsInMyTown() && AquariumRoom()->lData->HelperOf(habitat);
        if (!hasFriendFed) return ui.ChangeState(New<UIStateWaterTank>(habitat));
        BuildingActions::PlayTouchVFX(*Context());
        NetworkHelper::SendAquariumFishFeedRewardCollect(habitat);
    }

private:
    void Decide(const InputTarget& tap) override {
        if (tap.idType() == IdentifierType::AquariumTank) SetActionRunAsDefault();
    }
};
TARGET_ACTION(AquariumTankActionSelect, 32)

class AquariumToolActionSelect final : public TargetActionBaseWithNew<AquariumToolActionSelect> {
public:
    AquariumToolActionSelect() : TargetActionBaseWithNew(ActionButtonID::AquariumToolSelect) {}
    void Run() override {
        BuildingActions::PlayTouchVFX(*Context());
        AquariumWidget::Open(Blueprint::FishHabitat::River);
    }

private:
    void Decide(const InputTarget& tap) override {
        // Checks the kind and the town at once, so the tool doesn't react to guests.
        if (tap.IsOfKindInOwnTown(IdentifierType::AquariumTool)) SetActionRunAsDefault();
    }
};
TARGET_ACTION(AquariumToolActionSelect, 33)

// Collects the coins that a visitor carries. If there are too few, the visitor chats with the player instead.
class NpcActionVisitorActionReward final : public TargetActionBaseWithNew<NpcActionVisitorActionReward> {
public:
    NpcActionVisitorActionReward() : TargetActionBaseWithNew(ActionButtonID::VisitorReward) {}
    void Run() override {
        UIManager::Instance().DeselectObject();
        auto npc = Context()->target();
        // Not checked for null, because Decide accepts a tap only with the player in the room.
        auto room = AquariumRoom()->lData;
        // Visitors are matched by NPC ID. If the list held the same NPC twice, the coins of the
        // second entry couldn't be reached.
        auto visitor = std::ranges::find(
            room->VisitorList, Context()->identity()->refID, [](auto& visitor) { return visitor->NpcRef->ID; });
        if (visitor == room->VisitorList.end() || (*visitor)->Coin < VisitorData::FewestCoins) return Chat(npc);
        // The coins are set to 0 before the server answers, so that a second tap leads to a chat
        // instead of another request, as long as FewestCoins is above 0. CoinLimit caps the
        // reward: with 120 coins and a limit of 100, 100 are collected and the other 20 are
        // dropped.
        int32_t reward = std::min(std::exchange((*visitor)->Coin, 0), room->BuildingInteriorRef->CoinLimit);
        NetworkHelper::SendAquariumFishRewardCollect(reward, npc);
        // The cue goes together with the coins. A character without a widget holder has none to
        // remove.
        if (auto marks = npc->Get<CharacterWidgetHolder>()) marks->Despawn(CharacterUI3D::RewardCue);
    }

private:
    void Decide(const InputTarget& tap) override {
        // Characters of other kinds are turned away before the row lookup below. Requiring an idle
        // aquarium also blocks the tap while an earlier request is pending.
        if (tap.idType() != IdentifierType::Npc || !AquariumRoom() || !OwnIdleAquarium()) return;
        // Tells the aquarium's visitors from other characters by the default state in their row.
        if (Row<Blueprint::Npc>(tap.identity->refID)->DefaultAgentState == VisitorData::AgentStateWhileAway)
            SetActionRunAsDefault();
    }

    static void Chat(Ptr<SceneObject> npc) {
        auto visitor = npc->Get<CharacterBase>();
        if (visitor->IsInState({E_CHARACTER_STATE::PLAY_ANIM})) // visitors can't speak while they look around
            visitor->ChangeState(New<CharacterStateIdle>());
        // Sent after the state change, because a visitor still playing the animation couldn't
        // speak.
        WorldEventManager::Instance().SendEvent(
            E_WORLD_EVENT::CHARACTER_SPEAK, {visitor, std::string("aquarium_visitor_click")});
    }
};
TARGET_ACTION(NpcActionVisitorActionReward, 9)
