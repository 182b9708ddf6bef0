#pragma once
#include "engine/object/per_game.h"
#include "protocol/names.h"

// What the game does without on this device, by the rules of its data: some devices handle a capability badly.
struct DeviceCapOptOuts final : Obj {
    bool VertexTextureFetch = false; // once true it stays so, also when the tables are loaded again

    void Initialize(); // as soon as the tables are loaded
    void Print() const {}
    static bool IsMatched(Blueprint::MatchTarget target, std::string value, Blueprint::MatchOperation op);
    static bool IsMatchedNumber(std::string_view device, std::string_view value, Blueprint::MatchOperation op);
};
inline PerGame<DeviceCapOptOuts> DeviceCapOptOut;
