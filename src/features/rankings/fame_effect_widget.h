#pragma once
#include "ui/framework/popups/popup_base_type1.h"

// Shows that the player's rank of fame has changed.
class FameEffectWidget final : public PopupBaseType1 { // TODO the two ranks
public:
    static constexpr char Id[] = "Fame Effect Widget";
    int32_t oldFameRef = 0;
};
