// People, as scripts see them: characters, the player's avatar, NPCs and their agents.   {$MyAvatar.NameInDialog}
// Whoever is gone has only null values.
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

// A row of the table Npc. One without a row makes others: $NpcRef.New(1000).BuildingID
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
    Result npcRefVar, npcDataVar; // none for an agent that is no NPC
};

// The state that an agent is in now:   {$State.ID}
class AgentStateVariable final : public BlackboardVariableBase {
public:
    explicit AgentStateVariable(Ptr<AgentData> agent);
    Result GetProperty(std::string property) override; // GroupID, ID, FrameCount

private:
    const Ptr<AgentData> agentData;
};

class NpcManagerVariable final : public BlackboardVariableBase {
public:
    NpcManagerVariable() : BlackboardVariableBase(BComplexType::NpcManager) {}

protected:
    Result Answer(const std::string& method, const MethodArguments& args) override; // Exists
};

class PerceptionVariable final : public BlackboardVariableBase { // knows nothing but its type
public:
    PerceptionVariable() : BlackboardVariableBase(BComplexType::Perception) {}
};
