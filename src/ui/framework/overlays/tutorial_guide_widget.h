#pragma once
#include "ui/framework/popups/popup_base_type1.h"

// The button that lets the player skip a tutorial.
class TutorialGuideWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Tutorial Guide Widget";

    void OnClickSkip();
};
