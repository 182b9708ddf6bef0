#include "services/rules/people/presence.h"
#include "services/turn.h"

namespace Rules {
int64_t WhereIs(int64_t player) {
    auto& players = Turn::Current().players;
    auto found = players.find(player);
    return found == players.end() ? 0 : found->second.town;
}

std::vector<int64_t> Connected() {
    std::vector<int64_t> connected;
    for (auto& [id, player] : Turn::Current().players)
        if (player.town) connected.push_back(id);
    return connected;
}

void Later(double seconds, Action<> work, If condition) {
    Turn::Current().promises.push_back({Now() + Seconds(seconds), condition == If::StillHere, std::move(work)});
}

std::mt19937 DiceOf(int64_t who, DateTime dueAt) {
    std::seed_seq seed{who, who >> 32, dueAt.ticks, dueAt.ticks >> 32};
    return std::mt19937(seed);
}

std::string Translated(std::string_view inBothLanguages, int64_t reader) {
    constexpr std::string_view between = " | ";
    auto& players = Turn::Current().players;
    auto player = players.find(reader);
    bool isChinese = player != players.end() && player->second.language.starts_with("zh");
    size_t end = inBothLanguages.find(between);
    if (end == std::string_view::npos) throw std::logic_error("only one language: " + std::string(inBothLanguages));
    return std::string(isChinese ? inBothLanguages.substr(end + between.size()) : inBothLanguages.substr(0, end));
}

std::string AddressOfPicture(const std::string& texture) {
    return Turn::Current().site + "/pictures/" + texture + ".png";
}

std::string AddressOfOwnPicture(int64_t player) {
    return Turn::Current().site + "/ProfileImage/" + std::to_string(player) + ".jpg";
}
}
