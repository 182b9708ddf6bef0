/*
 * Checks typed text against a list of words, charges penalty points and measures the length of
 * text. The list is read from an asset bundle when RefusedWords is constructed, and IsDecent goes
 * through it until a word matches.
 */
#include "services/rules/people/refused_words.h"
#include "engine/assets/asset_bundle.h"
#include "engine/assets/asset_kind.h"
#include "engine/device/letters.h"
#include "engine/object/per_game.h"
#include "engine/render/flat/layout.h"
#include "protocol/message.h"
#include "protocol/town.h"
#include "services/rules/player.h"
#include <algorithm>

namespace Rules {
namespace {
struct RefusedWords final : Obj {
    Ref<CData::WordFilter> filter = Read();

    static Ref<CData::WordFilter> Read() {
        auto bundle = AssetBundle::Open(STARTER_DATA "/download/A3/v1/game_data.fwrs");
        auto file = bundle->Load<TextAsset>("Presets/ChatFilter.bytes");
        return As<CData::WordFilter>(ReadMessage(New<CData::WordFilter>()->type(), file->text));
    }
};
PerGame<RefusedWords> refused;
}

bool IsDecent(const std::string& typed) {
    return std::ranges::none_of(
        refused->filter->Words, [&](auto& word) { return Letters::ContainsIgnoringCase(typed, word); });
}

void AddPenaltyIf(bool penalty) {
    constexpr int price = 10;
    // The addition happens first, so the message has the new total: with 20 points before, it says
    // 30.
    if (penalty) Tell(Make<PenaltyChangePoint>(Me().PenaltyPoint += price));
}

// A character beyond U+FFFF, such as most emoji, counts as two.
int CountTextCharacters(const std::string& typed) { return gfx::Utf16Length(gfx::Characters(typed)); }
}
