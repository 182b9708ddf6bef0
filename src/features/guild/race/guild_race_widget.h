#pragma once
#include "ui/framework/popups/popup_base_type1.h"

// The race between guilds.
class GuildRaceWidget final : public PopupBaseType1 { // TODO the screen
public:
    static constexpr char Id[] = "Guild Race Widget";
    void UpdateGuildRaceScore() {}
};
