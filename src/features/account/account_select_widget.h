#pragma once
#include "engine/ui/text_input.h"
#include "state/session/account_info.h"
#include "ui/framework/popups/popup_base_type1.h"

// Shown when the player wants to link an account that already has a game. They choose which game to continue.
// To give up this device's game, they have to type a confirmation word.
class AccountSelectWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Account Select Widget";
    void SetAccountData(
        Ref<AccountInfo> external, bool isBaseExternal, Action<> onSelectCurrent, Action<> onSelectExternal);

    void OnClickDevice(); // continues with this device's game
    void OnClickExternal() { SetConfirmationVisible(true); }
    void OnClickOK();
    void OnClickCancel() { SetConfirmationVisible(false); }
    void OnNavigateBack() override;

protected:
    void OnSetupView() override { UseBackscreen(); }
    void OnUpdateView() override;

private:
    void SetConfirmationVisible(bool on);

    Ref<AccountInfo> externalAccountInfo;
    bool isBaseExternal = false; // the linked account belongs to the app store, not to a social network
    Action<> onSelectCurrent, onSelectExternal;

    Child<SceneObject> selectView{"Child/Select"}, confirmView{"Child/Confirm"};
    Child<TextLabel> deviceName{"Child/Select/Device/Nickname"}, deviceLevel{"Child/Select/Device/Level/Value"};
    Child<TextLabel> externalName{"Child/Select/External/Nickname"}, externalLevel{"Child/Select/External/Level/Value"},
        loginTime{"Child/Select/External/LoginTime"};
    Child<TextLabel> chosenName{"Child/Confirm/Nickname"};
    Child<TextInput> inputCode{"Child/Confirm/Input/Field"};
};
