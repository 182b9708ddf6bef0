// The simulated players: three neighbours, whose towns exist from the beginning, and thirty townsfolk, whose towns are
// created when somebody first enters them, or when their owner first visits a player. Rules that need other people take
// them from here.
#pragma once
#include "services/rules/rule.h"
#include <span>

namespace Rules {
struct Person {
    int64_t id;                         // the ID of both the avatar and the town
    const char *name, *town, *greeting; // in both languages, for Translated
    int presetRef;                      // a row of PcPreset
    int level, fame;
    // The guild that they founded, from 1 to 6; 0: none. Each was founded by four people, and the first is its master.
    int foundedGuild;
};
std::span<const Person> SimulatedPlayers();    // the neighbours first
const Person* FindSimulatedPlayer(int64_t id); // null: a real player, or there is no such ID
inline bool IsSimulated(int64_t player) { return FindSimulatedPlayer(player); }
constexpr int PersonNumber(int64_t person) { return int(person / 10000); } // from 1, in the order of SimulatedPlayers()

// Returns what players see of this player: from their AvatarBag, or from SimulatedPlayers() if there is none.
// Doesn't create their town.
Ref<AvatarBaseInfo> InfoOf(int64_t player);
Ref<AvatarPreview> PreviewOf(int64_t player); // null: there is no such player
Ref<AvatarOutfit> OutfitOf(const Person& person);
Ref<AvatarHead> HeadOf(const Person& person);   // a portrait of the person
constexpr char ShardName[] = "Server 1 | 一区"; // the server that all towns are on
std::string GreetingOf(int64_t player);         // simulated players greet in the language of MyId()
int FameRefOf(int points);
bool IsNameTaken(const std::string& name); // by another player

// Translates the names of simulated players in the message into the language of MyId(). They are saved in the language
// of whoever was playing at the time. The service does this with everything that it sends, so rules don't have to.
void TranslateSimulatedNames(Record& message);
}
