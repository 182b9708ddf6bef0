// Players: their coming into being, what they do, and how far they have come. A file of rules includes this one.
#pragma once
#include "services/rules/belongings.h"
#include "services/rules/construction.h"
#include "services/rules/land.h"
#include "services/rules/people/cast.h"
#include "services/rules/people/presence.h"
#include "services/rules/prices.h"
#include "services/rules/rule.h"
#include "services/rules/tokens.h"

namespace Rules {
// The first of the cast, whose towns stand from the beginning; from the lowest level up.
constexpr int64_t Neighbours[] = {10001, 20001, 30001};
constexpr int64_t NpcTownId = -1; // its owner is no player: leave it out of lists of them
inline bool IsNeighbour(int64_t player) { return PersonOf(player); } // also one of the townsfolk

// ---- events. Those of time and leaving: people/presence.h. In the first four nothing is told to Me(): the bags bring it all.

// Me() and MyTown() have just been made: each subject puts in what every player begins with.
struct NewPlayer {
    bool neighbour;
};

// After NewPlayer, for the cast and for the player of ./run --grown, whose level is the highest: each subject adds one of
// everything that MyLevel() allows.
struct Grown {
    Land& land; // where to put it
};

// Town() is a neighbour's, and has been empty until now: each subject makes it ready for guests. It comes before the
// Arrival, and only to an empty town: who is there already would go on seeing the old one.
struct Renewal {};

// Me() and Town() are about to be sent: for what depends on the time, or lies outside the bags. Others may be in the town
// already: Show them what changes there.
struct Arrival {};

// The player has opened a further town, a row of the table Town: for what stands there from the beginning.
struct AreaOpened {
    int townRef;
};

// The player has collected the reward of a new level; and that of a main quest. For quests that have waited for it.
struct LevelRewarded {
    int level;
};
struct MainQuestClosed {};

// For all that counts what players do: quests, achievements, missions, events.
struct Deed {
    std::string action;
    int ref, count;
    template<NamedEnum Action> bool Is(Action wanted) const { return Name(wanted) == action; }
};
// By a value of any enumeration of actions. It counts for all that have one of the same name.
template<NamedEnum Action> void Did(Action action, int ref = 0, int count = 1) {
    Announce(Deed{Name(action), ref, count});
}

// ---- coming into being, and into a town
void Settle();          // makes the player, unless there is one
void SettleGrown();     // makes the player at the highest level, with everything
void FinishTutorials(); // he has had all lessons
void Arrive(AvatarTownLoginVisitAck& ack, bool isAnybodyThere);
bool WantsNotifications();                 // of what others do while he is away
bool HasRedeemed(const std::string& code); // of a coupon or a gift, in lower case

// ---- level and fame
int MyLevel();
void NeedLevel(int level);
template<class R> Ref<R> BestRow() { // the highest that the level allows; null: none
    Ref<R> best;
    for (auto [id, row] : Table<R>())
        if (row->LevLimit <= MyLevel()) best = row;
    return best;
}
void NeedPermit(Blueprint::PermitActionType action);
void AddExp(int exp);     // the rewards of new levels wait until the client asks for them
void AddFame(int points); // a new grade, with its reward, comes at the next arrival at home

// ---- mail. It gets its number and, by its kind, the moment when it expires. The client finds it when it next asks.
// One that names its row, of several of its kind, keeps it. Nothing is sent to a player who has deleted his account.
void SendMail(int64_t player, Blueprint::MailType kind, Ref<Mail> mail);
void SendMail(int64_t player, Blueprint::SocialMailType kind, Ref<SocialMail> mail, int64_t sender = MyId());
}
