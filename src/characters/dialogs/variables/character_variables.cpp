/*
 * Answers what scripts ask about characters, the player's avatar, NPCs and agents by comparing the
 * asked name with the known ones. GetProperty gives Null() for a property it doesn't know. Answer
 * gives nullptr for a method it doesn't have, which keeps Null() free as a real answer. The
 * variables lead on to one another, for example from an agent to its character, from there to the
 * NPC's data and then to its NpcRef row.
 */
#include "characters/dialogs/variables/character_variables.h"
#include "characters/agents/agent_data.h"
#include "characters/agents/agent_manager.h"
#include "characters/dialogs/variables/place_variables.h"
#include "characters/npcs/npc_manager.h"
#include "characters/players/friend_character.h"
#include "characters/players/player_character.h"
#include "characters/presence/avatar_manager.h"
#include "core/game/server_clock.h"
#include "core/game/world_scene_data.h"
#include "features/quests/quest_manager.h"
#include "foundation/log/debug.h"
#include "foundation/math/subtractive_random.h"
#include "foundation/time/time_util.h"
#include "protocol/constant.h"
#include "protocol/dweller.h"
#include "protocol/town.h"
#include "state/avatar/character_appearence_data.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/quests/quest_data.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/house_data.h"
#include "world/objects/identity.h"

// ---- any character

static InstanceID IdOfCharacter(Ptr<CharacterBase> character) {
    // Both a missing character and one without an identity give InvalidID, so callers needn't tell
    // these cases apart.
    auto identity = character ? character->identity() : nullptr;
    return identity ? identity->ID() : InstanceID::InvalidID;
}

CharacterVariable::CharacterVariable(Ptr<CharacterBase> character)
    : BlackboardVariableBase(BComplexType::Character), Character(character) {}

CharacterVariable::Result CharacterVariable::GetProperty(std::string property) {
    if (!Character) return Null();
    auto identity = Character->identity();
    auto id = IdOfCharacter(Character);
    bool isAvatar = id.Type == IdentifierType::Avatar;
    // ID is set only for avatars and RefID only for NPCs; the other one is 0. Reading
    // identity->refID relies on InvalidID not being of type Npc, since identity may be null
    // otherwise.
    if (property == "ID") return Long(isAvatar ? id.No : 0);
    if (property == "RefID") return Int(id.Type == IdentifierType::Npc ? identity->refID : 0);
    if (property == "SceneObject") return New<SceneObjectVariable>(Character->object);
    // Object and character names can hold text that a player typed, so they are escaped before a
    // script gets them.
    if (property == "ObjectName") return EscapePlayerText(Character->object->name);
    if (property == "Name") return EscapePlayerText(identity ? identity->GetUIName() : "");
    if (property == "Gender") return Text(::Name(Character->Gender()));
    if (property == "State") return Text(::Name(Character->GetCurrentCharacterState()));
    if (property == "CurrentGrid") return New<GridVariable>(Character->CurrentGridPos());
    if (property == "CurrentPos") return New<PosVariable>(Character->currentPosition, Character->currentHeight);
    if (property == "DistanceToTarget") return Float(Character->DistanceToTarget());
    if (property == "Level") {
        // NPCs, and avatars that the manager doesn't find, have level 0.
        auto avatar = isAvatar ? AvatarManager::Instance().GetAvatar(id.No) : nullptr;
        return Int(avatar ? avatar->Level : 0);
    }
    // For a character that isn't an NPC, Data is Null() like an unknown property.
    if (auto npc = As<NPC>(Character); npc && property == "Data") return New<NpcDataVariable>(npc->GetNpcData());
    return Null();
}

CharacterVariable::Result CharacterVariable::Answer(const std::string& method, const MethodArguments&) {
    if (method == "IsFollowPlayer")
        return Truth(As<FriendCharacter>(Character) && Character->moveType == CharacterBase::MoveType::Follow);
    if (method != "GetAgentState") return nullptr;
    auto agent = AgentManager::Instance().GetAgent(IdOfCharacter(Character));
    // The method exists even if the character has no agent, so the answer is Null() and not
    // nullptr.
    return agent ? New<AgentStateVariable>(agent) : Null();
}

// ---- the player's avatar

static Ptr<NPC> FollowerOfPlayer() {
    Ptr<PhysicalObject> player = AvatarManager::Instance().GetPlayerCharacter();
    // If several active NPCs follow the player, the first one in the list is returned.
    for (auto& npc : NPCManager::Instance().GetNPCList())
        if (npc->object->Active() && npc->moveType == CharacterBase::MoveType::Follow && npc->followTarget == player)
            return npc;
    return nullptr;
}

// Throws Unfit when the name isn't a known action or no permit exists for the parameter, so that a
// mistake in a script isn't taken for a level.
static int LevelThatPermits(const MethodArguments& args) { // arguments: an action's name, and optionally its parameter
    Blueprint::PermitActionType action;
    if (!Parse(args.GetText(0), action)) throw MethodArguments::Unfit();
    if (args.Count() == 1) return BlueprintStorage::GetActionPermitLevel(action);
    if (auto permit = BlueprintStorage::GetActionPermit(action, args.GetInt(1))) return permit->Level;
    throw MethodArguments::Unfit();
}

AvatarDataVariable::AvatarDataVariable(Ptr<MyAvatarData> avatar)
    : BlackboardVariableBase(BComplexType::AvatarData), avatarData(avatar) {}

AvatarDataVariable::Result AvatarDataVariable::GetProperty(std::string property) {
    if (!avatarData) return Null();
    auto house = DataManager::Instance().MyHouse; // null in another player's town
    if (property == "ID") return Long(avatarData->ID);
    if (property == "Name") return EscapePlayerText(avatarData->Nickname.Get());
    // The tags go around the name after it has been escaped, so that they aren't escaped
    // themselves.
    if (property == "NameInDialog") return Text("[00B080]" + GetProperty("Name")->ToString() + "[-]");
    if (property == "Gender") return Text(::Name(avatarData->Appearence->Gender));
    if (property == "Level") return Int(avatarData->Level);
    if (property == "Exp") return Int(avatarData->Stat->Exp());
    if (property == "MaxExp") return Int(avatarData->Stat->MaxExp);
    // Without a house, this and HouseID fall through to Null().
    if (property == "HouseInteriorID" && house) return Long(house->InteriorId.No);
    if (property == "HouseID" && house) return Long(house->BuildingId.No);
    return Null();
}

AvatarDataVariable::Result AvatarDataVariable::Answer(const std::string& method, const MethodArguments& args) {
    // LevelThatPermits reads one or two arguments, hence the limit. The level itself is enough: if
    // 12 is required, an avatar of level 12 gets true.
    if (method == "HasActionPermission") return Truth(avatarData->Level >= LevelThatPermits(args.Between(1, 2)));
    if (method == "GetFollower") {
        auto follower = FollowerOfPlayer();
        // Without a follower, the answer is false and not Null().
        return follower ? New<CharacterVariable>(follower) : Truth(false);
    }
    if (method == "HasStuffItem") {
        int32_t goods = args.Exactly(2).GetInt(0), count = args.GetInt(1);
        // The whole count must be in one of the two storages, as they aren't added up. If 3 are
        // asked for, 2 in Stuff and 1 in Seed give false.
        return Truth(avatarData->Stuff->HasItem(goods, count) || avatarData->Seed->HasItem(goods, count));
    }
    if (method == "MainQuest") { // whether the player has already passed the given main quest
        int32_t asked = args.Exactly(1).GetInt(0);
        auto current = QuestManager::Instance().MainQuestData;
        // Relies on main quests having rising refIds. If the current one is 105, then 104 has been
        // passed, but 105 hasn't, because the player is still on it. Without a current main quest,
        // the answer is false.
        return Truth(current && current->refId > asked);
    }
    return nullptr;
}

// ---- NPCs

NpcRefVariable::NpcRefVariable(Ptr<Blueprint::Npc> row) : BlackboardVariableBase(BComplexType::NpcRef), npcRef(row) {}

NpcRefVariable::Result NpcRefVariable::GetProperty(std::string property) {
    // A variable without a row serves only to call New, so reading a property from it is a mistake
    // in the script and is logged.
    if (!npcRef) {
        Debug::LogWarning("[Dialog] Current NpcRef is not instance: Property=" + property);
        return Null();
    }
    if (property == "ID") return Int(npcRef->ID);
    if (property == "BuildingID") return Int(npcRef->BuildingID);
    // An NPC without an indoor position gets the default Vec2, not Null().
    if (auto& pos = npcRef->IndoorPos; property == "IndoorPos")
        return New<PosVariable>(pos ? Vec2{pos->X, pos->Y} : Vec2(), /*height=*/0.f);
    return Null();
}

NpcRefVariable::Result NpcRefVariable::Answer(const std::string& method, const MethodArguments& args) {
    // New works only on the variable without a row. On one that already stands for an NPC, it
    // counts as an unknown method.
    if (method != "New" || npcRef) return nullptr;
    return New<NpcRefVariable>(Row<Blueprint::Npc>(args.Exactly(1).GetInt(0)));
}

NpcDataVariable::NpcDataVariable(Ptr<NpcData> data) : BlackboardVariableBase(BComplexType::NpcData), npcData(data) {}

NpcDataVariable::Result NpcDataVariable::GetProperty(std::string property) {
    if (!npcData) return Null();
    if (property == "ID") return Long(npcData->id.No);
    // Not escaped, unlike a character's name, because it comes from the localized tables and not
    // from a player.
    if (property == "Name") return Text(L10N(npcData->npcRef)->ExtName);
    if (property == "Gender") return Text(::Name(npcData->npcRef->Gender));
    if (property == "NpcRef") return New<NpcRefVariable>(npcData->npcRef);
    return Null();
}

NpcDataVariable::Result NpcDataVariable::Answer(const std::string& method, const MethodArguments&) {
    return method == "HasOrder" || method == "HasDeliverableBoardOrder" ? Truth(false) : nullptr;
}

NpcManagerVariable::Result NpcManagerVariable::Answer(const std::string& method, const MethodArguments& args) {
    if (method != "Exists") return nullptr;
    auto data = NPCManager::Instance().GetData({IdentifierType::Npc, args.Exactly(1).GetInt(0)});
    // Having data isn't enough: the NPC must also have a place to spawn.
    return Truth(data && data->SpawnLoc());
}

// ---- agents

// Returns the same number for all players in a town within the same hour.
static int32_t SelectIndoorSequence(int32_t lowest, int32_t highest) {
    // A reversed range has no valid choice. For 3 and 1 the divisor below would be -1, and for 3
    // and 2 it would be 0.
    if (highest < lowest) return lowest;
    DateTime now = ServerClock->Now();
    // Cuts the time of day off, so that the value stays the same until the date changes.
    int64_t midnight = now.ticks - now.ticks % Days(1).ticks;
    uint32_t town = uint32_t(DataManager::Instance().GetWorldScene()->TownID);
    // Adds up as unsigned, where an overflow just wraps around. At 14:00 in town 100, the seed is
    // the low 32 bits of midnight plus 114. The agent isn't part of it, so all agents in the town
    // that ask for the same range in this hour get the same number.
    SubtractiveRandom dice(int32_t(uint32_t(Calendar::Of(now).hour) + uint32_t(midnight) + town));
    // Both ends are included. For 3 to 5, a draw of 7 gives 3 + 7 % 3 = 4. The 64-bit span keeps
    // the subtraction from overflowing for very wide ranges.
    return int32_t(lowest + dice.Next(INT32_MAX) % (int64_t(highest) - lowest + 1));
}

AgentVariable::AgentVariable(Ptr<AgentData> agent) : BlackboardVariableBase(BComplexType::Agent), agentData(agent) {
    // For other agents, such as avatars, npcRefVar and npcDataVar stay unset, and GetProperty
    // returns them that way.
    if (agent->agentID.Type != IdentifierType::Npc) return;
    npcRefVar = New<NpcRefVariable>(Row<Blueprint::Npc>(int32_t(agent->agentID.No)));
    // Looked up once, so Data keeps giving what was found when this variable was made.
    npcDataVar = New<NpcDataVariable>(NPCManager::Instance().GetData(agent->agentID));
}

AgentVariable::Result AgentVariable::GetProperty(std::string property) {
    if (!agentData) return Null();
    if (property == "InstanceID") return New<InstanceIDVariable>(agentData->agentID);
    if (property == "NpcRef") return npcRefVar;
    if (property == "Data") return npcDataVar;
    if (property == "Exists") return Truth(agentData->isTargetExists);
    // An agent without a character at the moment falls through to Null() at the end.
    if (property == "Character" && agentData->character) return New<CharacterVariable>(agentData->character);

    auto npc = NPCManager::Instance().GetNPC(agentData->agentID);
    auto player = AvatarManager::Instance().GetPlayerCharacter();
    // A distance of 0 can also mean that the NPC or the player isn't there.
    if (property == "DistanceFromPlayer") return Float(npc && player ? npc->DistanceTo(*player) : 0);
    if (property == "IsVisible") return Truth(npc && npc->IsVisible());
    return Null();
}

AgentVariable::Result AgentVariable::Answer(const std::string& method, const MethodArguments& args) {
    if (method != "SelectIndoorSequence") return nullptr;
    return Int(SelectIndoorSequence(args.Exactly(2).GetInt(0), args.GetInt(1)));
}

AgentStateVariable::AgentStateVariable(Ptr<AgentData> agent)
    : BlackboardVariableBase(BComplexType::AgentState), agentData(agent) {}

AgentStateVariable::Result AgentStateVariable::GetProperty(std::string property) {
    auto& exec = *agentData->currentExec;
    if (property == "GroupID") return Text(exec.currentState->GroupID());
    if (property == "ID") return Text(exec.currentState->ID());
    if (property == "FrameCount") return Int(exec.frameCount);
    return Null();
}
