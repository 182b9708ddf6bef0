#pragma once
#include "engine/object/template.h"
#include "engine/ui/grid_layout.h"

// Lists the languages that the game supports, with the current one at the top. Templates use it as +LanguageList.
class LanguageSelectView final : public Component {
public:
    Ref<Template> flagTemplate;   // a row of the list: the FlagRow template
    Action<> onClickLanguage;     // called when the player taps a language other than the current one
    std::string selectedLang;     // name of the Language that the player tapped last
    std::string orgLang;          // the current language; can be set before the view starts
    bool isShowLocalText = false; // shows each language's name in that language

    bool HasChosenAnother() const { return selectedLang != orgLang; }
    void UpdateLanguageView(); // selects the current language again
    // Asks whether to restart the game in the selected language. `onAnswer` may be null. It is called before the
    // restart, and can still send requests.
    void AskToChange(Action<bool> onAnswer = nullptr);

    void Start() override;

private:
    void OnClickLanguage(const std::string& flag);

    Child<GridLayout> languageListGrid{"Grid"};
};
