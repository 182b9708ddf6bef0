// What the actions of all kinds of quests ask for, and how far the player has come with one.
#pragma once
#include "services/rules/player.h"

namespace Rules {
struct QuestGoal {
    std::string action; // the name of its type, which is also that of the deeds that count for it
    int ref = 0;        // what it is about; 0: anything
    int count = 0;
    int npc = 0; // who takes the goods

    template<NamedEnum Action> bool Is(Action type) const { return Name(type) == action; }
    bool Exists() const { return action != "Undefined"; }

    // Brings `value` up to date, never beyond the goal: with what the player owns when the goal is about that, and else
    // with the deed, which may be null. True: it has changed.
    bool Count(int32_t& value, const Deed* deed) const;
};
}
