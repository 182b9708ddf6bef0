#pragma once
#include "ui/framework/popups/popup_base_slide_h.h"

// The emotions that the player's avatar can show.
class EmotionWidget final : public PopupBaseSlideH { // TODO the emotions to choose from
public:
    static constexpr char Id[] = "Emotion Widget";
};
