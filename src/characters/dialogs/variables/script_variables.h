// Gives a blackboard the names by which scripts reach the game. They are static variables; docs/dialogues.md lists them.
#pragma once
#include "engine/object/obj.h"

namespace BehaviorTree {
class Blackboard;
}
class AgentData;

namespace ScriptVariables {
void BindForTexts(BehaviorTree::Blackboard& shared); // the helpers, which need no town
void BindSceneForTexts(BehaviorTree::Blackboard& shared);
void BindForTalk(BehaviorTree::Blackboard& blackboard);
void BindForAgent(Ptr<AgentData> agent);
void BindForConsole(BehaviorTree::Blackboard& blackboard); // those of the town only while there is an active one
}
