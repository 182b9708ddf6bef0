// The steps that the actions of buildings share; shop_actions.cpp shows them in use. `tap` is the action's Context().
#pragma once
#include "ui/states/target_actions/target_action.h"

class NetMessageContext;

namespace BuildingActions {
using Tap = UIContextActionButton;

void PlayTouchVFX(const Tap& tap); // deselects it, and lets it flash and hop

// ---- going in
bool CanBeEntered(const InputTarget& tap); // it has a room and is open, finished and unlocked; never in the NPC town
void WalkInAndVisit(const Tap& tap);       // any building but the house

// ---- the next grade
bool CanBeUpgraded(const InputTarget& tap); // it is the player's own, open, finished and unlocked, and has a next grade
void OpenUpgradeScreen(const Tap& tap);

// ---- a broken shop or beauty shop
void DecideRepair(TargetActionBase& action, const InputTarget& tap); // a button only when it can be opened at once
void OfferOpening(const Tap& tap); // the screen that opens it, or else what the player still lacks

// ---- what takes time to build
// For anything in a scaffold whose time runs, also a ranch, a factory or a facility: the time left, and finishing now.
void ShowConstruction(const Tap& tap, DateTime buildAt);
// A tap on a building that offers nothing else. The player's own, while it is unfinished, shows its time left; when that is
// over it is locked and `sendComplete` asks the server:
//   BuildingActions::Select(*Context(), NetworkHelper::SendAquariumComplete);
void Select(const Tap& tap, Fn<Ref<NetMessageContext>()> sendComplete);
}

// ---- the actions of any kind of building that can be entered, upgraded or repaired:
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
    void Run() override { BuildingActions::OfferOpening(*this->Context()); }

protected:
    void Decide(const InputTarget& tap) override {
        if (tap.idType() == kind) BuildingActions::DecideRepair(*this, tap);
    }
};
