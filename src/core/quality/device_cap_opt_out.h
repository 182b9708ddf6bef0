#pragma once
#include "engine/object/per_game.h"
#include "protocol/names.h"

// Capabilities that aren't used on this device, because the game's data says that the device handles them badly.
struct DeviceCapOptOuts final : Obj {
    bool VertexTextureFetch = false; // once true, it stays true, even if the tables are loaded again

    void Initialize(); // call this as soon as the tables are loaded
    void Print() const {}
    static bool IsMatched(Blueprint::MatchTarget target, std::string value, Blueprint::MatchOperation op);
    static bool IsMatchedNumber(std::string_view device, std::string_view value, Blueprint::MatchOperation op);
};
inline PerGame<DeviceCapOptOuts> DeviceCapOptOut;
