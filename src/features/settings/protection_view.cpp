/*
 * Lets a parent edit a set of locks, held as bits, and leads one button through three states. The
 * page starts from the mode and PIN in the avatar's data. Tapping rows edits only a local copy,
 * which is handed to the PIN popup. ChangeParentControl reads the avatar's data again, so that
 * data must be up to date before the call.
 */
#include "features/settings/protection_view.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/ui/ui_touches.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/popups/password_widget.h"
#include "ui/framework/widget_manager.h"

COMPONENT(ProtectionView, Component, (), (OnClickProtectDetail, OnClickProtectBtn))

using Orvo::ParentControlMode;

void ProtectionView::UpdateView() {
    auto& me = *DataManager::Instance().MyAvatar;
    // The PIN alone decides whether a lock counts as active; the mode only tells which rows are
    // chosen.
    protectBtnState =
        me.ParentControlPassward.empty() ? ProtectButtonState::NoProtect : ProtectButtonState::EditProtect;
    currentParentControl = me.ParentControlMode;
    Draw();
}

void ProtectionView::Draw() {
    struct Look {
        const char *sprite, *text;
    };
    // Indexed by ProtectButtonState, so the order must match that enum.
    constexpr Look looks[] = {{"BtGray", "Setting_ProtectionBtn_Set"}, {"BtGreen", "Setting_ProtectionBtn_Confirm"},
        {"BtBlue", "Setting_ProtectionBtn_Edit"}};
    auto& look = looks[int(protectBtnState)];
    button->spriteName = look.sprite;
    buttonLabel->text = StringUtil::GetUIString(look.text);
    for (size_t row = 0; row < protectListGrid->Children().size(); ++row) UpdateRow(int(row));
}

void ProtectionView::UpdateRow(int row) {
    auto view = protectListGrid->Children().at(size_t(row));
    // Only the chosen rows of an active lock show the padlock. The others keep an empty check box,
    // drawn half transparent because it can't be tapped then.
    bool isLocked = IsChosen(row) && protectBtnState == ProtectButtonState::EditProtect;
    view->Find("Protected")->SetActive(isLocked);
    view->Find("CheckBox")->SetActive(!isLocked);
    view->Find("CheckBox/Check")->SetActive(IsChosen(row));
    view->Find("CheckBox")->Get<SpriteView>()->color.a = protectBtnState == ProtectButtonState::EditProtect ? 0.5f : 1;
}

void ProtectionView::OnClickProtectDetail(Ptr<SceneObject> row) {
    // While the lock is active, the button must be used first to start editing.
    if (protectBtnState == ProtectButtonState::EditProtect) return;
    protectBtnState = ProtectButtonState::ConfirmProtect;
    auto& rows = protectListGrid->Children();
    // A row's position is its bit. The third row gives 1 << 2 = 4, which turns a mode of 5 into 1,
    // and a further tap turns it back into 5.
    int bit = 1 << (std::ranges::find(rows, row) - rows.begin());
    currentParentControl = ParentControlMode(int(currentParentControl) ^ bit);
    UITouches->IgnoreSecondTap(row);
    Draw();
}

void ProtectionView::OnClickProtectBtn() {
    // If there is a PIN, the popup is needed even when no row is chosen, because that asks to
    // unlock. Without a PIN, an empty choice just returns to the initial state.
    bool hasPassword = !DataManager::Instance().MyAvatar->ParentControlPassward.empty();
    bool locks = currentParentControl != ParentControlMode::None;
    if (protectBtnState == ProtectButtonState::EditProtect) {
        protectBtnState = ProtectButtonState::ConfirmProtect;
        // The same button confirms from now on, so a double tap would otherwise open the PIN popup
        // at once.
        UITouches->IgnoreSecondTap(button->object);
    } else if (protectBtnState == ProtectButtonState::ConfirmProtect && (locks || hasPassword))
        WidgetManager::Instance().Show<PasswordWidget>([=, mode = currentParentControl](auto popup) {
            popup->isLockMode = locks;
            popup->parentControlMode = mode;
        });
    else
        protectBtnState = ProtectButtonState::NoProtect;
    Draw();
}

void ProtectionView::ChangeParentControl() {
    UpdateView();
    bool locks = protectBtnState == ProtectButtonState::EditProtect;
    WidgetManager::Instance().Alert(
        AlertMessageType::Info, locks ? "Setting_Protection_Activate" : "Setting_Protection_Deactivate");
}
