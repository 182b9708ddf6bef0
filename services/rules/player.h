// Players: their coming into being, what they do, and what they own.
#pragma once
#include "services/rules/rule.h"

namespace Rules {
constexpr int64_t Neighbours[] = {10001, 20001, 30001}; // players without a client

// ---- events. During the first two nothing is told: the bags bring it all.
struct NewPlayer { // Me() and MyTown() have just been made: each subject puts in what a player begins with
    bool neighbour;
};
struct Arrival {}; // Me() and Town() are about to be sent: for what depends on the time, or lies outside the bags
struct Deed {      // for all that counts what players do: quests, achievements, missions, events
    std::string action;
    int ref, count;
    template<NamedEnum Action> bool Is(Action wanted) const { return Name(wanted) == action; }
};
// By a value of any enumeration of actions. It counts for all that have one of the same name.
template<NamedEnum Action> void Did(Action action, int ref = 0, int count = 1) {
    Announce(Deed{Name(action), ref, count});
}

void Settle(); // makes the player, unless there is one
void Arrive(AvatarTownLoginVisitAck& ack);
Ref<AvatarBaseInfo> InfoOf(int64_t player);

// ---- each checks, changes and tells
enum Money { Coin, Crystal, Heart };
void Pay(Money money, int amount);
void Earn(Money money, int amount);
void Spend(int stuffRef, int count);
void Spend(Ref<MaterialItem> material); // none is nothing
void Gain(int stuffRef, int count); // into barn or silo; beyond their capacity only when the answer cannot say "full"
void AddExp(int exp);
void NeedLevel(int level);

// Of what comes back with time, one in each period. False: none is left.
bool TakeToken(int16_t& count, DateTime& updatedAt, int most, TimeSpan period);
}
