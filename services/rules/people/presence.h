// Who is where, and what happens while nobody asks for anything.
//   static void RipenUntilNow() { ... }    // brings this subject's part of Town() up to Now()
//   ON(Meanwhile) { RipenUntilNow(); }     // the player stays, and sees it happen
//   ON(Arrival) { RipenUntilNow(); }       // he was away, and finds it so
#pragma once
#include "engine/object/fn.h"
#include "services/rules/rule.h"
#include <random>

namespace Rules {
int64_t WhereIs(int64_t player);  // the town in which he stands; 0: he is not connected
std::vector<int64_t> Connected(); // also simulated players who are on a visit

// Some seconds of the service's clock have passed: Me() stands in Town(), which need not be his own. What a listener tells
// travels as notifications, to him as well. Each listener is a turn of its own, which may fail without harm to the others.
// It comes every 10 seconds to each real player. With nothing due it must change no record: each change writes the file.
struct Meanwhile {};

// Me() has left that town, perhaps for another, or his connection is lost. That is noticed up to 30 seconds later, and not
// at all when the service ends: an Arrival has to clear up the same.
struct Departure {
    int64_t town;
};

// What takes somebody's time, like an answer in a chat. It becomes a turn of MyId() in the town where he then is, unless he
// has left. For words only: it is forgotten when the service ends.
enum class If { StillHere, Connected };
void Later(double seconds, Action<> work, If condition = If::StillHere);

// For all that no request asks for: the same draws for whoever asks, and whenever.
std::mt19937 DiceOf(int64_t who, DateTime dueAt);

// One of them. Throws when there is none: a rest of a division by 0 would end the service, and not only the turn.
auto OneOf(const auto& things, std::mt19937& dice) {
    if (std::size(things) == 0) throw std::logic_error("there is nothing to draw from");
    return things[dice() % std::size(things)];
}

// Of "English | 中文", what that player reads. For the names and the words of simulated players, who themselves read what
// their company does.
std::string Translated(std::string_view inBothLanguages, int64_t reader = MyId());
bool IsEither(std::string_view inBothLanguages, std::string_view words);

// Of a texture drawn in art/, for records that name a picture by its address. Rows can't: it changes with each start.
std::string AddressOfPicture(const std::string& texture);
std::string AddressOfOwnPicture(int64_t player); // the one that he has sent
}
