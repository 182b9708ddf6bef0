#pragma once
#include "engine/ui/controls.h"
#include "engine/ui/element.h"
#include "protocol/names.h"

// A row on the settings page for notifications: one kind with its check box.
class NotificationSlot final : public Component {
public:
    enum class PushType {
        None,
        Local,   // reminders from the game itself
        Server,  // one kind of action by other players
        System,  // news about the game
        Mutually // all actions by other players
    };
    struct PushKind {
        PushType type = PushType::None;
        std::string textKey;
        std::string localName = "";                      // for Local: the key of the saved choice
        Blueprint::AvatarPreferenceType serverType = {}; // for Server: what kind of preference it is
    };
    void Show(const PushKind& shown, bool value, bool pushAll); // if `pushAll` is false, the row is grey
    const PushKind& Shown() const { return kind; }
    void OnClickCheckBox();

private:
    PushKind kind;
    Child<Toggle> box{"Box"};
    Child<TextLabel> label{"Box/Label"}, disabledLabel{"Disable/Label"};
    Child<SceneObject> disabled{"Disable"};
};
