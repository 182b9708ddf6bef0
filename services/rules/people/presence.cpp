/*
 * Answers where players are and which language they read, queues delayed work, and builds picture
 * addresses, mostly from the state of the current turn. A player whose town is 0 counts as being
 * nowhere. Texts in two languages are split in one place, then chosen by the reader's language or
 * compared with given words.
 */
#include "services/rules/people/presence.h"
#include "services/turn.h"

namespace Rules {
int64_t CurrentTownOf(int64_t player) {
    auto& players = Turn::Current().players;
    auto found = players.find(player);
    return found == players.end() ? 0 : found->second.town;
}

std::vector<int64_t> ConnectedPlayers() {
    std::vector<int64_t> connected;
    for (auto& [id, player] : Turn::Current().players)
        if (player.town) connected.push_back(id);
    return connected;
}

// Pass a real town: 0 would match players who are in no town.
bool IsAnybodyIn(int64_t town) {
    return std::ranges::any_of(Turn::Current().players, [=](auto& entry) { return entry.second.town == town; });
}

void RunLater(double seconds, Action<> work, If condition) {
    Turn::Current().tasks.push_back({Now() + Seconds(seconds), condition == If::StillHere, std::move(work)});
}

std::mt19937 DiceOf(int64_t who, DateTime dueAt) {
    // seed_seq keeps only 32 bits of each value, so the upper halves are passed separately.
    // Otherwise IDs that differ only there would get the same numbers.
    std::seed_seq seed{who, who >> 32, dueAt.ticks, dueAt.ticks >> 32};
    return std::mt19937(seed);
}

static std::pair<std::string_view, std::string_view> Languages(std::string_view inBoth) {
    constexpr std::string_view between = " | ";
    size_t end = inBoth.find(between);
    if (end == std::string_view::npos) throw std::logic_error("a language is missing: " + std::string(inBoth));
    // For "Yes | 是", `end` is 3 and the second part starts at 6. Both parts point into the
    // caller's text, which must outlive them.
    return {inBoth.substr(0, end), inBoth.substr(end + between.size())};
}

std::string LanguageOf(int64_t reader) {
    auto& players = Turn::Current().players;
    for (int64_t company : {reader, CurrentTownOf(reader)}) // simulated visitors use the language of the town's owner
        if (auto found = players.find(company); found != players.end() && !found->second.language.empty())
            return found->second.language;
    // The last resort is the language of any player who has one. If nobody has, the result is
    // empty and Translated chooses English.
    for (auto& [id, player] : players)
        if (!player.language.empty()) return player.language;
    return "";
}

std::string Translated(std::string_view inBothLanguages, int64_t reader) {
    auto [english, chinese] = Languages(inBothLanguages);
    return std::string(LanguageOf(reader).starts_with("zh") ? chinese : english);
}

bool MatchesEitherLanguage(std::string_view inBothLanguages, std::string_view words) {
    auto [english, chinese] = Languages(inBothLanguages);
    return words == english || words == chinese;
}

std::string PictureUrl(const std::string& texture) {
    return Turn::Current().serviceUrl + "/pictures/" + texture + ".png";
}

std::string UploadedPictureUrl(int64_t player) {
    return Turn::Current().serviceUrl + "/ProfileImage/" + std::to_string(player) + ".jpg";
}
}
