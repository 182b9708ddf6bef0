// The words in which agents' states, tutorials and cutscenes tell NPCs what to do:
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
Agent GetAgent(int32_t npcRefID); // these two give null when there is none
Ptr<NPC> GetNpc(int32_t npcRefID);
Vec3 GetPosNearPlayer(float distance); // a free point of the world, about so far from the player's character
void ChangeState(Agent agent, const std::string& stateID);
void ChangeState(InstanceID agentID, const std::string& stateID);
// Also of an agent that still waits for its first state, as all do while a town is built around the player: then after that.
void ChangeStateOnceItHasOne(Agent agent, const std::string& stateID);

// These three take effect in the agents' next frame. A sequence begins once its NPC is shown, and ends with its state.
void StartSequence(Agent agent, Routine sequence);
void StopAllSequence(Agent agent);
void Despawn(Agent agent);

// At once; whatever of the three above still waits is dropped. The NPC is shown whenever the player is on that side.
void SpawnAtOutdoor(Agent agent, Target target, bool immediatePartsLoading);
void SpawnAtIndoor(Agent agent, InstanceID interiorID, Target target, bool immediatePartsLoading);
void SetPosition(Agent agent, Vec2 position); // it stands there from now on, and watches the player
void OffTrain(Agent agent);                   // a train brings its character

// Orders, which are given again after a talk. Nothing happens while the NPC has no character.
void Stand(Agent agent, bool lookAtPlayer, bool stepAwayFromPlayer, float range);
void LookAt(Agent agent, bool step, Target target); // with `step` it turns on the spot
void Follow(Agent agent, bool run, Target target);
void MoveTo(Agent agent, bool run, bool lookAtPlayer, Target target);
void MoveAlong(Agent agent, CharacterBase::WaypointPlayMode playMode, bool connectStartPos, Target target);
// A state object serves one visit, so this takes a way to make one.
void ChangeCharacterState(Agent agent, Fn<Ref<CharacterState>()> newState);

void Speak(Agent agent, std::string tag);               // the dialogue scripts that wait for the tag say the words
void ChangeOutfit(Agent agent, int32_t equipmentRefID); // until ResetOutfit
void ResetOutfit(Agent agent);

// ---- waits: nt_agent_waits.cpp. Each runs beside its caller, until it ends, is stopped, or the town is left
using Condition = Fn<bool()>;
Ptr<Running> PlayAndWait(Routine routine);
void StopRoutine(Ptr<Running> routine);
Ptr<Running> WaitUntil(Condition condition);
Ptr<Running> DoUntil(Action<> action, Condition condition); // once a frame
Ptr<Running> WaitUntilBasicUIState();
Ptr<Running> WaitUntilArrive(Agent agent, bool tolerant); // these two also end when the character is gone
Ptr<Running> WaitUntilCharacterIdle(Ptr<CharacterBase> character);
Ptr<Running> WaitUntilActionButtonClick(Ptr<SceneObject> target, ActionButtonID buttonID);
// The camera goes to the object. After `waitTime` an arrow points at it, and until the end nothing else can be touched.
Ptr<Running> ShowArrowBackAndWait(Ptr<SceneObject> target, Condition condition, float height, float waitTime);

// A tag is a key of the table Dialog, or else one that a dialogue script waits for. With `move` the player walks up to
// the NPC and the UI enters its dialog state; without, the window opens over whatever is shown.
Ptr<Running> SpeakAndWait(Agent agent, std::string tag = ""); // until a speech bubble closes
Ptr<Running> TalkAndWait(Agent agent, std::string tag, bool move, bool hideArrow);
Ptr<Running> TalkAndWaitTalker(Ptr<Talk> talker, std::string tag, bool move, bool hideArrow); // the player stays
Ptr<Running> PhoneAndWait(Agent agent, std::string tag);
void TalkCallback(Agent agent, std::string tag, bool move); // these two only open the talk
void TalkCallbackTalker(Ptr<Talk> talker, std::string tag, bool move);
}
