// Where players are, and what happens without a request.
//   static void RipenUntilNow() { ... }    // for example, brings the fruit in Town() up to date
//   ON(Meanwhile) { RipenUntilNow(); }     // while the player is there to see it
//   ON(Arrival) { RipenUntilNow(); }       // for the time that the player was away
#pragma once
#include "engine/object/fn.h"
#include "services/rules/rule.h"
#include <random>

namespace Rules {
int64_t CurrentTownOf(int64_t player);   // the town that the player is in; 0: none
std::vector<int64_t> ConnectedPlayers(); // including simulated players on a visit
bool IsAnybodyIn(int64_t town);          // whether a connected player is in the town

// Announced every 10 seconds for each connected real player. Me() is in Town(), which may be another player's. Changes
// that listeners report are sent as notifications, even to Me(). Each listener runs in its own turn, so that a failure
// doesn't affect the others. A listener must not change records if nothing is due, because each change writes the file.
struct Meanwhile {};

// Me() has left `town`, perhaps for another one, or has lost the connection. A lost connection is noticed up to 30
// seconds later, or never if the service is stopped first. So Arrival must do the same cleanup.
struct Departure {
    int64_t town;
};

// Runs `work` after a few seconds, in a turn of MyId(), in the town that they are in by then. Use this for what takes
// time, such as an answer in a chat. By default, `work` is dropped if the player has left the town. It is lost when the
// service stops, so nothing important may depend on it.
enum class If { StillHere, Connected };
void RunLater(double seconds, Action<> work, If condition = If::StillHere);

// Returns random numbers that depend only on the arguments. So events that happen without a request have the same
// outcome for everybody, regardless of when they are calculated.
std::mt19937 DiceOf(int64_t who, DateTime dueAt);

// Returns a random element. Throws if there is none, because a division by 0 would end the service, not only the turn.
auto PickOne(const auto& things, std::mt19937& dice) {
    if (std::size(things) == 0) throw std::logic_error("there is nothing to draw from");
    return things[dice() % std::size(things)];
}

// Returns the language of `reader`, such as zh_s. Simulated players use the language of the player they visit.
std::string LanguageOf(int64_t reader);

// Returns the part of "English | 中文" in the language of `reader`. Use this for the names and lines of simulated
// players. A simulated `reader` uses the language of the player they visit.
std::string Translated(std::string_view inBothLanguages, int64_t reader = MyId());
bool MatchesEitherLanguage(std::string_view inBothLanguages, std::string_view words);

// Returns the address of a texture drawn in art/, for records that contain the address of a picture. Table rows can't
// contain it, because it can change with each start of the service.
std::string PictureUrl(const std::string& texture);
std::string UploadedPictureUrl(int64_t player);
}
