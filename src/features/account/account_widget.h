#pragma once
#include "engine/ui/element.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/labels/t_widget_title.h"
#include "ui/framework/popups/popup_base_type1.h"

// A few words about the account or the avatar's look, with a button that goes on. No message makes or checks the code of an
// account, so there are no pages for codes. Its opener says on which page:
//   AccountWidget::Open(AccountWidget::AccountWidgetState::Reset);
class AccountWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Account Widget";
    enum class AccountWidgetState {
        Reset = 4,    // what a new look is; goes on to the Avatar Change Widget
        ResetConfirm, // whether the look chosen there shall stay
        Connect,      // loads the game of an account that was linked before
    };
    static void Open(AccountWidgetState state);
    static void Confirm(int crystals, Action<> onConfirmed); // the page ResetConfirm, with the price of the look

    void OnClickSubmit();
    void OnClickGoogle();
    void OnClickClose() override; // on the page ResetConfirm it also brings the old look back

protected:
    void OnSetupView() override;
    void OnUpdateView() override;

private:
    bool AsksAboutLook() const;

    Child<TWidgetTitle> title{"Child/Title"};
    Child<TextLabel> uiDesc{"Child/Desc"};
    Child<PriceView> cost{"Child/Cost"}; // of a new look, when it is no longer free
    Child<SceneObject> buttons{"Child/Buttons"};
    Child<SceneObject> btnGoogle{"Child/Google"};
    AccountWidgetState state = AccountWidgetState::Reset;
    int price = 0; // in crystals
    Action<> onConfirmed;
};
