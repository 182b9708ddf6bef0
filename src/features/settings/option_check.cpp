/*
 * Keeps a toggle and a DeviceOption in step: the subscription brings the option's value to the
 * toggle, and OnToggle passes the player's choice back.
 */
#include "features/settings/option_check.h"
#include "core/config/game_config.h"
#include "engine/object/component_type.h"
#include "engine/ui/controls.h"

COMPONENT(OptionCheck, Component, (option), (OnToggle))

DeviceOption& OptionCheck::Option() const {
    for (auto* known : GameConfig::CurrentSetting->Options)
        if (known->Key == option) return *known;
    // Start looks up the option first, so a wrong key already fails there.
    throw std::runtime_error("there is no option " + option);
}

void OptionCheck::Start() {
    Component::Start();
    Option().Subscribe(this, [this](bool on) { Get<Toggle>()->value = on; });
}

void OptionCheck::OnToggle() { Option().Choose(Get<Toggle>()->value); }
