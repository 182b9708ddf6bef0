// Sets a blackboard's static variables, which give scripts access to the game. docs/dialogues.md lists most of them.
#pragma once
#include "engine/object/obj.h"

namespace BehaviorTree {
class Blackboard;
}
class AgentData;

namespace ScriptVariables {
void BindForTexts(BehaviorTree::Blackboard& shared); // binds the helper functions, which don't need a town
void BindSceneForTexts(BehaviorTree::Blackboard& shared);
void BindForTalk(BehaviorTree::Blackboard& blackboard);
void BindForAgent(Ptr<AgentData> agent);
void BindForConsole(BehaviorTree::Blackboard& blackboard); // includes the town's variables only while a town is active
}
