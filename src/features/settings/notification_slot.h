#pragma once
#include "engine/ui/controls.h"
#include "engine/ui/element.h"
#include "protocol/names.h"

// A row of the settings' notifications: one kind, with its switch.
class NotificationSlot final : public Component {
public:
    enum class PushType {
        None,
        Local,
        Server,
        System,
        Mutually
    }; // reminders, what others do, the game's news, all of them
    struct PushKind {
        PushType type = PushType::None;
        std::string textKey;
        std::string localName = "";                      // of a Local one: the key of its switch
        Blueprint::AvatarPreferenceType serverType = {}; // of a Server one
    };
    void Show(const PushKind& shown, bool value, bool pushAll); // pushAll: else it is grey
    const PushKind& Shown() const { return kind; }
    void OnClickCheckBox();

private:
    PushKind kind;
    Child<Toggle> box{"Box"};
    Child<TextLabel> label{"Box/Label"}, disabledLabel{"Disable/Label"};
    Child<SceneObject> disabled{"Disable"};
};
