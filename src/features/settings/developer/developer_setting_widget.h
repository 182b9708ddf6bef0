#pragma once
#include "engine/ui/controls.h"
#include "engine/ui/text_input.h"
#include "ui/framework/popups/popup_base_type1.h"

// Options for developers. The screen size changes at the next start of the game.
class DeveloperSettingWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Developer Setting Widget";

    void OnClickSave();

protected:
    void OnUpdateView() override;

private:
    Child<TextLabel> screenSize{"Child/Size"};
    Child<Toggle> deviceSize{"Child/Modes/0"}, standardSize{"Child/Modes/1"}, ownSize{"Child/Modes/2"};
    Child<TextInput> width{"Child/Width/Field"};
    Child<Toggle> loadAsync{"Child/LoadAsync"}, keepAlive{"Child/KeepAlive"};
};
