// The simulated players: three neighbours, whose towns stand from the beginning, and thirty townsfolk, whose towns are
// settled when somebody first enters them. Whatever needs other people takes them from here.
#pragma once
#include "services/rules/rule.h"
#include <span>

namespace Rules {
struct Person {
    int64_t id;                         // of the avatar and of the town
    const char *name, *town, *greeting; // for Translated
    int look;                           // a row of PcPreset
    int level, fame;
    int foundsGuild; // 1 to 6: one of the four with whom it begins, the first of them as its master; 0: he is in none
};
std::span<const Person> Cast();                                          // the neighbours first
const Person* PersonOf(int64_t id);                                      // null: a real player, or nobody
constexpr int CastNumber(int64_t person) { return int(person / 10000); } // from 1, in the order of Cast()

// As players see him, from his bag or else from Cast(). Nobody is settled by being looked at.
Ref<AvatarBaseInfo> InfoOf(int64_t player);
Ref<AvatarPreview> PreviewOf(int64_t player); // null: there is no such player
Ref<AvatarOutfit> OutfitOf(const Person& person);
Ref<AvatarHead> HeadOf(const Person& person);   // the picture that he has chosen: of himself
constexpr char ShardName[] = "Server 1 | 一区"; // on which all towns lie
std::string GreetingOf(int64_t player);         // as MyId() reads it
int FameRefOf(int points);
bool IsNameTaken(const std::string& name);

// Calls simulated players in that message as MyId() reads them: their names were kept in the language of who was there
// first. It is done with all that leaves the service, so rules needn't care.
void NameCastAsRead(Record& message);
}
