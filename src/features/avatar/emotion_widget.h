#pragma once
#include "ui/framework/widget_base_ex.h"

// The emotions that the player's avatar can show.
class EmotionWidget final : public WidgetBaseEx { // TODO
public:
    static constexpr char Id[] = "Emotion Widget";
    void OnNavigateBack() { Hide(); }
};
