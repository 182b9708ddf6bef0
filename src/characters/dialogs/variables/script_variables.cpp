/*
 * Fills blackboards with the variables through which scripts reach the game. Small helpers each
 * bind one group (functions, table rows, scene, town), and the public functions combine these
 * groups for texts, talks, agents and the console. Each binding creates new variable objects, so
 * blackboards don't share them, although they may refer to the same game data.
 */
#include "characters/dialogs/variables/script_variables.h"
#include "characters/agents/agent_data.h"
#include "characters/dialogs/variables/character_variables.h"
#include "characters/dialogs/variables/helper_variables.h"
#include "characters/dialogs/variables/place_variables.h"
#include "characters/players/player_character.h"
#include "characters/presence/avatar_manager.h"
#include "core/game/game_manager.h"
#include "protocol/dweller.h"
#include "protocol/shop.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"

namespace ScriptVariables {
using BehaviorTree::Blackboard;

static void BindFunctions(Blackboard& blackboard) {
    blackboard.SetStaticVar("String", New<StringDictionaryVariable>());
    blackboard.SetStaticVar("Logic", New<LogicVariable>());
    blackboard.SetStaticVar("Math", New<MathVariable>());
    blackboard.SetStaticVar("DateTime", New<DateTimeVariable>());
}

static void BindRows(Blackboard& blackboard, Ptr<Blueprint::Npc> ownRow) {
    blackboard.SetStaticVar("NpcRef", New<NpcRefVariable>(ownRow));
    blackboard.SetStaticVar("BuildingRef", New<BuildingRefVariable>(nullptr));
}

static void BindScene(Blackboard& blackboard) {
    blackboard.SetStaticVar("World", New<WorldSceneVariable>());
    blackboard.SetStaticVar("MyAvatar", New<AvatarDataVariable>(DataManager::Instance().MyAvatar));
}

static void BindTown(Blackboard& blackboard) {
    BindScene(blackboard);
    blackboard.SetStaticVar("Town", New<TownVariable>());
    // The player character is looked up here, once, so the variable gets the one that exists at
    // the time of binding.
    blackboard.SetStaticVar("Player", New<CharacterVariable>(AvatarManager::Instance().GetPlayerCharacter()));
}

void BindForTexts(Blackboard& shared) {
    BindFunctions(shared);
    shared.SetStaticVar("GameConfig", New<GameConfigVariable>());
}

void BindSceneForTexts(Blackboard& shared) {
    BindScene(shared);
    shared.SetStaticVar("NpcMgr", New<NpcManagerVariable>());
}

void BindForTalk(Blackboard& blackboard) {
    BindForTexts(blackboard);
    BindRows(blackboard, /*ownRow=*/nullptr);
    BindTown(blackboard);
    blackboard.SetStaticVar("Perception", New<PerceptionVariable>());
    blackboard.SetStaticVar("NpcMgr", New<NpcManagerVariable>());
}

// The agent's number is also used as the ID of its Npc row, so NpcRef starts from the agent's own
// row. In a talk or in the console it starts from null.
void BindForAgent(Ptr<AgentData> agent) {
    auto& blackboard = *agent->blackboard;
    BindForTexts(blackboard);
    BindRows(blackboard, Row<Blueprint::Npc>(int32_t(agent->agentID.No)));
    BindTown(blackboard);
    blackboard.SetStaticVar("Agent", New<AgentVariable>(agent));
}

void BindForConsole(Blackboard& blackboard) {
    BindFunctions(blackboard);
    BindRows(blackboard, /*ownRow=*/nullptr);
    // BindTown includes BindScene, so outside an active town the console lacks World and MyAvatar
    // as well as Town and Player.
    if (GameManager->IsTownScene() && GameManager->IsTownActive()) BindTown(blackboard);
}
}
