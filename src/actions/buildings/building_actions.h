// The steps that the actions of buildings share; shop_actions.cpp shows them in use. A Tap is the action's Context().
#pragma once
#include "ui/states/target_actions/target_action.h"

class NetMessageContext;

namespace BuildingActions {
using Tap = UIContextActionButton;

void PlayTouchVFX(const Tap& tap); // deselects the target and makes it flash and hop

// ---- entering
// Returns true if the building has a room, and is open, finished and unlocked. Always returns false in the NPC town.
bool CanBeEntered(const InputTarget& tap);
void WalkInAndVisit(const Tap& tap); // works for any building except the house

// ---- upgrading
// Returns true if the building is the player's own, open, finished and unlocked, and has a next grade.
bool CanBeUpgraded(const InputTarget& tap);
void OpenUpgradeScreen(const Tap& tap);

// ---- repairing a shop or beauty shop
// If the player's level is high enough and no quest is required, offers a button for the action. Otherwise, a tap runs
// the action directly, so that it can show what the player still lacks.
void DecideRepair(TargetActionBase& action, const InputTarget& tap);
void ShowRepairScreen(const Tap& tap); // if a repair isn't possible yet, shows what the player still lacks

// ---- construction
// Shows how long the construction still takes, and offers to finish it now.
void ShowConstructionScreen(const Tap& tap, DateTime buildAt);
// Handles a tap on a building that no other action applies to. If it is the player's own and unfinished, shows the time
// left. Once that time is over, locks the building and calls `sendComplete`, which sends the request:
//   BuildingActions::Select(*Context(), NetworkHelper::SendAquariumComplete);
void Select(const Tap& tap, Fn<Ref<NetMessageContext>()> sendComplete);
}

// ---- actions for any kind of building that can be entered, upgraded or repaired:
//   using ShopActionEnter = BuildingActionEnter<IdentifierType::Shop>;
//   TARGET_ACTION(ShopActionEnter, 23)

template<IdentifierType kind>
class BuildingActionEnter final : public TargetActionBaseWithNew<BuildingActionEnter<kind>> {
public:
    BuildingActionEnter() : TargetActionBaseWithNew<BuildingActionEnter>(ActionButtonID::BuildingEnter) {}
    void Run() override { BuildingActions::WalkInAndVisit(*this->Context()); }

protected:
    void Decide(const InputTarget& tap) override {
        if (tap.idType() == kind && BuildingActions::CanBeEntered(tap)) this->SetActionActive();
    }
};

template<IdentifierType kind>
class BuildingActionUpgrade final : public TargetActionBaseWithNew<BuildingActionUpgrade<kind>> {
public:
    BuildingActionUpgrade() : TargetActionBaseWithNew<BuildingActionUpgrade>(ActionButtonID::BuildingUpgrade) {}
    void Run() override { BuildingActions::OpenUpgradeScreen(*this->Context()); }

protected:
    void Decide(const InputTarget& tap) override {
        if (tap.idType() == kind && BuildingActions::CanBeUpgraded(tap)) this->SetActionActive();
    }
};

template<IdentifierType kind>
class BuildingActionRepair final : public TargetActionBaseWithNew<BuildingActionRepair<kind>> {
public:
    BuildingActionRepair() : TargetActionBaseWithNew<BuildingActionRepair>(ActionButtonID::BuildingRepair) {}
    void Run() override { BuildingActions::ShowRepairScreen(*this->Context()); }

protected:
    void Decide(const InputTarget& tap) override {
        if (tap.idType() == kind) BuildingActions::DecideRepair(*this, tap);
    }
};
