// Players: how they are created, what they do, and their level. Rule files include this header.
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
// The first three simulated players, from the lowest level to the highest. Their towns exist from the beginning.
constexpr int64_t Neighbours[] = {10001, 20001, 30001};
constexpr int64_t NpcTownId = -1; // Its owner isn't a player and must not appear in lists of players.

// ---- events
// Others are in the headers of their subjects, such as Meanwhile and Departure in people/presence.h.

// During NewPlayer, GrownPlayer, Renewal and Arrival, Tell does nothing, because Me() and Town() are sent as a whole
// afterwards.

// Me() and MyTown() have just been created. Listeners add what every player begins with.
struct NewPlayer {
    bool isSimulated;
};

// Follows NewPlayer for simulated players, and for the player of `./run --grown`, who has the highest level. Listeners
// add one of everything that MyLevel() allows.
struct GrownPlayer {
    LandAllocator& land; // where to place what is added
};

// Me() is about to enter a simulated player's town, and nobody else is there. Listeners prepare the town for guests.
// Arrival follows. While others are in the town it isn't renewed, because they would keep seeing the old state.
struct Renewal {};

// Me() and Town() are about to be sent to the player who arrives. Listeners update what depends on the time or is
// stored elsewhere. Others may already be in the town, so notify them of what changes there.
struct Arrival {};

// The player has opened another area, a row of the Town table. Listeners add what stands there from the beginning.
struct AreaOpened {
    int townRef;
};

// The player has collected the reward for a new level, or for a main quest. Some quests and offers begin only then.
struct LevelRewarded {
    int level;
};
struct MainQuestClosed {};

// Something that the player has done. Quests, achievements, missions and events count it.
struct Deed {
    std::string action;
    int ref, count;
    template<NamedEnum Action> bool Is(Action wanted) const { return Name(wanted) == action; }
};
// Announces a Deed. `action` may be from any enum of actions, because listeners compare only its name.
template<NamedEnum Action> void AnnounceDeed(Action action, int ref = 0, int count = 1) {
    AnnounceToEach(Deed{Name(action), ref, count});
}

// ---- creating players, and entering a town
void CreatePlayer();      // does nothing if they already exist
void CreateGrownPlayer(); // creates a player at the highest level, with one of everything
void FinishTutorials();   // marks all tutorials as completed
void Arrive(AvatarTownLoginVisitAck& ack, bool isAnybodyThere);
bool WantsNotifications();                 // whether to report what others do while the player is away
bool HasRedeemed(const std::string& code); // the code of a coupon or a gift, in lower case

// ---- level and fame
int MyLevel();
void NeedLevel(int level);
template<class R> Ref<R> HighestRowForLevel() { // the highest row that the player's level allows; null: none
    Ref<R> best;
    for (auto [id, row] : Table<R>())
        if (row->LevLimit <= MyLevel()) best = row;
    return best;
}
void NeedPermit(Blueprint::PermitActionType action);
void AddExp(int exp);     // the rewards of new levels wait until the client requests them
void AddFame(int points); // a new grade and its reward are given when the player next arrives home

// ---- mail

// Puts the mail into the player's mailbox. The client gets it when it next requests the mail, or with the current
// response if that has a list for it. The mail's row is the first of `kind`, unless the mail already names one. The row
// determines when it expires. Does nothing if the player is simulated or has deleted their account.
void SendMail(int64_t player, Blueprint::MailType kind, Ref<Mail> mail);
void SendMail(int64_t player, Blueprint::SocialMailType kind, Ref<SocialMail> mail, int64_t sender = MyId());
}
