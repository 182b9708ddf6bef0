#pragma once
#include "engine/ui/element.h"

struct StringID : std::string {
    using std::string::string;
    using std::string::operator=;
}; // in a template: checked against the tables
void ReadField(StringID& v, std::string_view s, Loader& l);

// Fills the label beside it with a text of the player's language.
class TLocalizedString : public Component { // TODO values from other components
public:
    StringID stringID;
    bool appBlueprint = false; // a text of the application's own, for what is shown before the game's data is there
    void Start() override { UpdateString(); }
    void UpdateString();
};
