#pragma once
#include "engine/ui/text_input.h"
#include "state/session/account_info.h"
#include "ui/framework/popups/popup_base_type1.h"

// The account that the player has just linked has a game of its own: which of the two goes on? Who leaves the game of this
// device has to write a word that confirms it.
class AccountSelectWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Account Select Widget";
    void SetAccountData(
        Ref<AccountInfo> external, bool isBaseExternal, Action<> onSelectCurrent, Action<> onSelectExternal);

    void OnClickDevice(); // goes on with this device's game
    void OnClickExternal() { ShowConfirmation(true); }
    void OnClickOK();
    void OnClickCancel() { ShowConfirmation(false); }
    void OnNavigateBack() override;

protected:
    void OnSetupView() override { UseBackscreen(); }
    void OnUpdateView() override;

private:
    void ShowConfirmation(bool on);

    Ref<AccountInfo> externalAccountInfo;
    bool isBaseExternal = false; // the account of the device's store, not of a social network
    Action<> onSelectCurrent, onSelectExternal;

    Child<SceneObject> selectView{"Child/Select"}, confirmView{"Child/Confirm"};
    Child<TextLabel> deviceName{"Child/Select/Device/Nickname"}, deviceLevel{"Child/Select/Device/Level/Value"};
    Child<TextLabel> externalName{"Child/Select/External/Nickname"}, externalLevel{"Child/Select/External/Level/Value"},
        loginTime{"Child/Select/External/LoginTime"};
    Child<TextLabel> chosenName{"Child/Confirm/Nickname"};
    Child<TextInput> inputCode{"Child/Confirm/Input/Field"};
};
