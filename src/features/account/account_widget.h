#pragma once
#include "engine/ui/element.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/labels/t_widget_title.h"
#include "ui/framework/popups/popup_base_type1.h"

// Short pages about the account or the avatar's look, each with a button to continue. There is no page for account
// codes, because the server has no messages for them. To open one of the pages:
//   AccountWidget::Open(AccountWidget::AccountWidgetState::Reset);
class AccountWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Account Widget";
    enum class AccountWidgetState {
        Reset = 4,    // explains the change of look and opens the Avatar Change Widget
        ResetConfirm, // asks whether to keep the look chosen there
        Connect,      // loads the game of a previously linked account
    };
    static void Open(AccountWidgetState state);
    static void Confirm(int crystals, Action<> onConfirmed); // opens the ResetConfirm page with the price of the look

    void OnClickSubmit();
    void OnClickGoogle();
    void OnClickClose() override; // on the ResetConfirm page, also restores the old look

protected:
    void OnSetupView() override;
    void OnUpdateView() override;

private:
    bool IsResetConfirmPage() const;

    Child<TWidgetTitle> title{"Child/Title"};
    Child<TextLabel> uiDesc{"Child/Desc"};
    Child<PriceView> cost{"Child/Cost"}; // the price of a new look; hidden if it is free
    Child<SceneObject> buttons{"Child/Buttons"};
    Child<SceneObject> btnGoogle{"Child/Google"};
    AccountWidgetState state = AccountWidgetState::Reset;
    int price = 0; // in crystals
    Action<> onConfirmed;
};
