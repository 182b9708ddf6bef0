// The goals of main, side and term quests, and the player's progress towards them.
#pragma once
#include "services/rules/player.h"

namespace Rules {
struct QuestGoal {
    std::string action; // the name of the quest's action; deeds with the same name count
    int ref = 0;        // the row that the action must concern; 0: any
    int count = 0;
    int npc = 0; // the NPC who receives the goods

    template<NamedEnum Action> bool Is(Action type) const { return Name(type) == action; }
    bool Exists() const { return action != "Undefined"; }

    // Updates `value`, but never beyond the goal. If the goal is to own something, `value` is what the player owns now.
    // Otherwise `deed`, which may be null, is added if it counts. Returns true if `value` has changed.
    bool UpdateProgress(int32_t& value, const Deed* deed) const;
};
}
