// NPCs who run a shop.
#pragma once
#include "characters/agents/states/nt_agent_state_base.h"

// A keeper who is in their shop whenever the player enters it: at the room's object "SOCK/shopkeeper" if there is one,
// otherwise at the IndoorPos of the keeper's row.
class NTAgentStateKeeper : public NTAgentStateBase {
public:
    EventBits WaitEventMask() const override { return EventBits::WorldAction | EventBits::CharacterAction; }

protected:
    explicit NTAgentStateKeeper(IdentifierType roomType) : roomType(roomType) {}
    void OnEvent(E_WORLD_EVENT type) override;

private:
    void OnSpawned() final;
    Vec2 CounterPosition() const;

    const IdentifierType roomType;
};

class NTAgentStateIndoorShopkeeper_Default final : public NTAgentStateKeeper {
public:
    static constexpr char StateID[] = "IndoorShopkeeper_Default";
    NTAgentStateIndoorShopkeeper_Default() : NTAgentStateKeeper(IdentifierType::ShopInterior) {}
};

class NTAgentStateCraftShopKeeper_Default final : public NTAgentStateKeeper {
public:
    static constexpr char StateID[] = "CraftShopkeeper_Default";
    NTAgentStateCraftShopKeeper_Default() : NTAgentStateKeeper(IdentifierType::CraftShopInterior) {}
};

// A keeper who also works at the chair while the beauty shop's screen is open.
class NTAgentStateHairDesigner_Default final : public NTAgentStateKeeper {
public:
    static constexpr char StateID[] = "HairDesigner_Default";
    NTAgentStateHairDesigner_Default() : NTAgentStateKeeper(IdentifierType::BeautyShopInterior) {}
    EventBits WaitEventMask() const override { return NTAgentStateKeeper::WaitEventMask() | EventBits::UIAction; }

private:
    void OnEvent(E_WORLD_EVENT type) override;
    Routine MoveToMakeover();
    Routine BackToWelcomeStage();
};

// A keeper who stands outdoors, at their own place. The keeper of the season's shop is there only during a season.
class NTAgentStateEventShop_Default final : public NTAgentStateBase {
public:
    static constexpr char StateID[] = "EventShop_Default";
    void OnEnter() override;

private:
    void OnSpawned() override { StandAtOwnPlace(); }
};

// The keeper isn't in the town. Whenever the player reaches a new level, the condition in the keeper's row is checked
// again.
class NTAgentStateEventShop_NonExists final : public NTAgentStateBase {
public:
    static constexpr char StateID[] = "EventShop_NonExists";
    EventBits WaitEventMask() const override { return EventBits::PlayerAction; }
    void OnEnter() override;

private:
    void OnEvent(E_WORLD_EVENT type) override;
};
