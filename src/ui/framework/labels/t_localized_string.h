#pragma once
#include "engine/ui/element.h"
#include "foundation/go_action.h"

// An ID from the text tables. An unknown ID in a template is reported when the template is loaded.
struct StringID : std::string {
    using std::string::string;
    using std::string::operator=;
};
void ReadField(StringID& v, std::string_view s, Loader& l);

// Refers to a field of a component on an object, as in [Child/Count,text]. It must be a field that templates can set.
struct ValueReference {
    Ptr<SceneObject> target;
    std::string field;
    std::string Text() const; // the value of a string, a number or a bool; empty if there is no such field
};

// Fills a label with text in the player's language.
class TLocalizedString : public Component {
public:
    Ptr<TextLabel> target; // null: the label on this object
    StringID stringID;
    bool appBlueprint = false;        // uses the application's own strings, available before the game's data is loaded
    std::vector<ValueReference> args; // for {$0} to {$2} in the text; with more args, the label doesn't change
    Ref<GOAction<>> onUpdateText;

    // Shows a text without `args` as soon as the label is activated, without waiting for Start.
    void Awake() override;
    void Start() override { Begin(); }
    void UpdateString();
    void SetLabelText(std::string text);
    void SetDefault();

private:
    void Begin(); // shows the text, unless the screen has already set one; without a stringID, clears the label
    Ptr<TextLabel> Label() const { return target ? target : Get<TextLabel>(); }

    std::string written; // the text that this component has set
};
