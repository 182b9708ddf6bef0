// The commands that agents' states, tutorials and cutscenes use to control NPCs:
//   auto guide = NTAgentHelper::GetAgent(2001);
//   NTAgentHelper::MoveTo(guide, /*run=*/false, /*lookAtPlayer=*/true, New<Reactive::TargetPos>(3, 4));
//   YIELD(NTAgentHelper::WaitUntilArrive(guide, /*tolerant=*/true));
// A target's expressions are evaluated on the agent's blackboard when the command is given.
#pragma once
#include "characters/agents/agent_data.h"
#include "characters/npcs/npc.h"

class Talk;
enum class ActionButtonID : int32_t;

namespace NTAgentHelper {
using Agent = Ref<AgentData>;
using Target = Ref<Reactive::TargetBase>;

// ---- agents: nt_agent_helper.cpp
// GetAgent returns null if the NPC has no agent, and GetNpc if it has no character.
Agent GetAgent(int32_t npcRefID);
Ptr<NPC> GetNpc(int32_t npcRefID);
Vec3 GetPosNearPlayer(float distance); // a free point in the world, about this far from the player's character
void ChangeState(Agent agent, const std::string& stateID);
void ChangeState(InstanceID agentID, const std::string& stateID);
// Changes the agent's state even if it has none yet, for example while the town is still loading. In that case, the
// agent enters its first state and then changes to this one.
void ChangeStateOnceInitialized(Agent agent, const std::string& stateID);

// These functions take effect in AgentManager's next update. A sequence begins once the NPC is shown, and is stopped
// when the agent leaves its current state.
void StartSequence(Agent agent, Routine sequence);
void StopAllSequence(Agent agent);
void Despawn(Agent agent);

// These two functions take effect immediately, and drop pending calls to the three functions above. SpawnAtOutdoor
// shows the NPC whenever the player is outdoors. SpawnAtIndoor shows it whenever the player is in a room of the same
// kind as `interiorID`. Houses, aquariums and craft shops count as one kind, and also show the NPCs of beauty shops.
void SpawnAtOutdoor(Agent agent, Target target, bool immediatePartsLoading);
void SpawnAtIndoor(Agent agent, InstanceID interiorID, Target target, bool immediatePartsLoading);
void SetPosition(Agent agent, Vec2 position); // the NPC stands there from now on and watches the player
void OffTrain(Agent agent);                   // the NPC arrives by train

// These functions give orders, which are repeated after a conversation. They do nothing if the NPC has no character.
void Stand(Agent agent, bool lookAtPlayer, bool stepAwayFromPlayer, float range);
void LookAt(Agent agent, bool step, Target target); // `step`: the NPC takes steps while it turns
void Follow(Agent agent, bool run, Target target);
void MoveTo(Agent agent, bool run, bool lookAtPlayer, Target target);
void MoveAlong(Agent agent, CharacterBase::WaypointPlayMode playMode, bool connectStartPos, Target target);
// Takes a function that creates the state, because a state object can be used only once.
void ChangeCharacterState(Agent agent, Fn<Ref<CharacterState>()> newState);

void Speak(Agent agent, std::string tag); // the text comes from the dialogue script that waits for this tag
void ChangeOutfit(Agent agent, int32_t equipmentRefID); // lasts until ResetOutfit, or until the character is destroyed
void ResetOutfit(Agent agent);

// ---- waiting: nt_agent_waits.cpp
// Each of these routines runs in parallel with its caller, until it ends, is stopped, or the player leaves the town.
using Condition = Fn<bool()>;
Ptr<Running> PlayAndWait(Routine routine);
void StopRoutine(Ptr<Running> routine);
Ptr<Running> WaitUntil(Condition condition);
Ptr<Running> DoUntil(Action<> action, Condition condition); // calls the action once per frame
Ptr<Running> WaitUntilBasicUIState();
// These two routines also end if the character no longer exists.
Ptr<Running> WaitUntilArrive(Agent agent, bool tolerant);
Ptr<Running> WaitUntilCharacterIdle(Ptr<CharacterBase> character);
Ptr<Running> WaitUntilActionButtonClick(Ptr<SceneObject> target, ActionButtonID buttonID);
// Moves the camera to the object. After `waitTime` seconds, an arrow points at it, and nothing else can be touched
// until the condition is true.
Ptr<Running> ShowArrowBackAndWait(Ptr<SceneObject> target, Condition condition, float height, float waitTime);

// `tag` is a tag that a dialogue script waits for. The Talk functions also accept a key of the Dialog table, and then
// show the key's text: with `move` in the UI's dialog state, otherwise in a window on top of the current screen. With
// `move`, TalkAndWait also lets the player walk up to the NPC first.
Ptr<Running> SpeakAndWait(Agent agent, std::string tag = ""); // waits until a speech bubble closes
Ptr<Running> TalkAndWait(Agent agent, std::string tag, bool move, bool hideArrow);
Ptr<Running> TalkAndWaitTalker(Ptr<Talk> talker, std::string tag, bool move, bool hideArrow); // the player doesn't walk
Ptr<Running> PhoneAndWait(Agent agent, std::string tag);
// These two functions don't wait for the conversation to end.
void TalkCallback(Agent agent, std::string tag, bool move);
void TalkCallbackTalker(Ptr<Talk> talker, std::string tag, bool move);
}
