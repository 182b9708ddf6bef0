#pragma once
#include "protocol/names.h"
#include "ui/framework/popups/popup_base_type1.h"

// The player's achievements.
class AchieveWidget final : public PopupBaseType1 { // TODO the screen
public:
    static constexpr char Id[] = "Achieve Widget";
    void SetupView(Ref<Orvo::Achievement> /*changed*/) {}
};
