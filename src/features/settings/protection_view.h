#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"

// The settings' page on which parents lock parts of the game. A PIN stands behind the lock: the Password Widget asks for it.
class ProtectionView final : public Component {
public:
    void UpdateView();          // as the lock is now
    void ChangeParentControl(); // the lock has changed

    void OnClickProtectDetail(Ptr<SceneObject> row);
    void OnClickProtectBtn();

private:
    enum class ProtectButtonState {
        NoProtect,
        ConfirmProtect,
        EditProtect
    }; // there is no lock; it is being set; it holds
    void Draw();
    void DrawRow(int row);
    bool IsChosen(int row) const { return int(currentParentControl) >> row & 1; } // a row for each bit

    Child<SceneObject> protectListGrid{"Grid"};
    Child<SpriteView> button{"Protect"};
    Child<TextLabel> buttonLabel{"Protect/Label"};
    ProtectButtonState protectBtnState = ProtectButtonState::NoProtect;
    Orvo::ParentControlMode currentParentControl{}; // as it is being set
};
