#pragma once
#include "ui/framework/popups/popup_base_type1.h"

// The button with which the player skips a tutorial.
class TutorialGuideWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Tutorial Guide Widget";

    void OnClickSkip();
};
