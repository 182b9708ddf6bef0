// Script variables for characters, the player's avatar, NPCs and their agents.   {$MyAvatar.NameInDialog}
// If a character no longer exists, its properties are null.
#pragma once
#include "protocol/names.h"
#include "scripting/variables/blackboard_variable_base.h"

class AgentData;
class CharacterBase;
class MyAvatarData;
class NpcData;

class CharacterVariable final : public BlackboardVariableBase {
public:
    explicit CharacterVariable(Ptr<CharacterBase> character);
    const Ptr<CharacterBase> Character;
    Result GetProperty(std::string property) override;

protected:
    Result Answer(const std::string& method, const MethodArguments& args) override;
};

class AvatarDataVariable final : public BlackboardVariableBase {
public:
    explicit AvatarDataVariable(Ptr<MyAvatarData> avatar);
    Result GetProperty(std::string property) override;

protected:
    Result Answer(const std::string& method, const MethodArguments& args) override;

private:
    const Ptr<MyAvatarData> avatarData;
};

// A row of the Npc table. A variable without a row creates others: $NpcRef.New(1000).BuildingID
class NpcRefVariable final : public BlackboardVariableBase {
public:
    explicit NpcRefVariable(Ptr<Blueprint::Npc> row);
    Result GetProperty(std::string property) override;

protected:
    Result Answer(const std::string& method, const MethodArguments& args) override;

private:
    const Ptr<Blueprint::Npc> npcRef;
};

class NpcDataVariable final : public BlackboardVariableBase {
public:
    explicit NpcDataVariable(Ptr<NpcData> data);
    Result GetProperty(std::string property) override;

protected:
    Result Answer(const std::string& method, const MethodArguments& args) override;

private:
    const Ptr<NpcData> npcData;
};

class AgentVariable final : public BlackboardVariableBase {
public:
    explicit AgentVariable(Ptr<AgentData> agent);
    Result GetProperty(std::string property) override;

protected:
    Result Answer(const std::string& method, const MethodArguments& args) override;

private:
    const Ptr<AgentData> agentData;
    Result npcRefVar, npcDataVar; // null if the agent isn't an NPC
};

// An agent's current state:   {$State.ID}
class AgentStateVariable final : public BlackboardVariableBase {
public:
    explicit AgentStateVariable(Ptr<AgentData> agent);
    Result GetProperty(std::string property) override; // properties: GroupID, ID, FrameCount

private:
    const Ptr<AgentData> agentData;
};

class NpcManagerVariable final : public BlackboardVariableBase {
public:
    NpcManagerVariable() : BlackboardVariableBase(BComplexType::NpcManager) {}

protected:
    Result Answer(const std::string& method, const MethodArguments& args) override; // method: Exists
};

class PerceptionVariable final : public BlackboardVariableBase { // has no properties
public:
    PerceptionVariable() : BlackboardVariableBase(BComplexType::Perception) {}
};
