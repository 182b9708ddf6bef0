#pragma once
#include "features/settings/language_select_view.h"
#include "ui/framework/popups/popup_base_type1.h"

// Lets a player who has no town yet choose the language. Later it can be changed in the settings.
class LanguageWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "Language Widget";
    void OnClickSubmit();

protected:
    void OnSetupView() override { UseBackscreen(); }

private:
    Child<LanguageSelectView> languageView{"Child/Languages"};
};
