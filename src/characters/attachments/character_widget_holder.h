#pragma once
#include "engine/object/component.h"

class WidgetBase;

// The widgets that belong to a character.
class CharacterWidgetHolder : public Component { // TODO its name, its marks
public:
    Ptr<WidgetBase> currentSpeak; // what it says now
};
