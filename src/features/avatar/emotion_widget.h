#pragma once
#include "protocol/names.h"
#include "ui/framework/popups/popup_base_slide_h.h"

// The emotions that the player's avatar can show.
class EmotionWidget final : public PopupBaseSlideH { // TODO the emotions to choose from
public:
    static constexpr char Id[] = "Emotion Widget";
};

// One of them.
class EmotionSlot final : public Component { // TODO its picture and its lock
public:
    Ref<Blueprint::Emotion> Emotion; // null: it is empty
};
