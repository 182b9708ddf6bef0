#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"

// The settings page on which parents lock parts of the game with a PIN. The PasswordWidget asks for the PIN.
class ProtectionView final : public Component {
public:
    void UpdateView();          // shows the current lock
    void ChangeParentControl(); // called when the lock changes

    void OnClickProtectDetail(Ptr<SceneObject> row);
    void OnClickProtectBtn();

private:
    enum class ProtectButtonState {
        NoProtect,      // there is no lock
        ConfirmProtect, // the lock is being edited
        EditProtect     // the lock is active
    };
    void Draw();
    void UpdateRow(int row);
    bool IsChosen(int row) const { return int(currentParentControl) >> row & 1; } // each row represents a bit

    Child<SceneObject> protectListGrid{"Grid"};
    Child<SpriteView> button{"Protect"};
    Child<TextLabel> buttonLabel{"Protect/Label"};
    ProtectButtonState protectBtnState = ProtectButtonState::NoProtect;
    Orvo::ParentControlMode currentParentControl{}; // the choice being edited
};
