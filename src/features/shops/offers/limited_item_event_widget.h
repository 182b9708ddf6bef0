#pragma once
#include "ui/framework/popups/popup_base_type1.h"

// An offer of which there are only so many.
class LimitedItemEventWidget final : public PopupBaseType1 { // TODO the screen
public:
    static constexpr char Id[] = "LimitedItemEvent Widget";
    void UpdateCount(bool /*closeWhenOver*/) {}
    void ChangeState() {}
};
