#pragma once
#include "engine/ui/element.h"
#include "foundation/go_action.h"

struct StringID : std::string {
    using std::string::string;
    using std::string::operator=;
}; // in a template: checked against the tables
void ReadField(StringID& v, std::string_view s, Loader& l);

// A field that templates can set, of one of the components of an object: [Child/Count,text]
struct ValueReference {
    Ptr<SceneObject> target;
    std::string field;
    std::string Text() const; // of a text, a number or a truth; empty when there is no such field
};

// Fills a label with a text of the player's language.
class TLocalizedString : public Component {
public:
    Ptr<TextLabel> target; // none: the one beside it
    StringID stringID;
    bool appBlueprint = false; // a text of the application's own, for what is shown before the game's data is there
    std::vector<ValueReference> args; // for the text's places {$0} to {$2}; with more of them the label stays as it is
    Ref<GOAction<>> onUpdateText;

    void Awake() override; // what is switched on late in a frame is drawn before it starts
    void Start() override { Begin(); }
    void UpdateString();
    void SetLabelText(std::string text);
    void SetDefault();

private:
    void Begin(); // a text that a screen has written by then stays
    Ptr<TextLabel> Label() const { return target ? target : Get<TextLabel>(); }

    std::string written; // by this component
};
