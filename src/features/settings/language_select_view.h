#pragma once
#include "engine/object/template.h"
#include "engine/ui/grid_layout.h"

// A list of the languages that the game speaks, with the one in use on top. Stands in a template as +LanguageList.
class LanguageSelectView final : public Component {
public:
    Ref<Template> flagTemplate;   // a row: the piece FlagRow
    Action<> onClickLanguage;     // the player has tapped another than the one in use
    std::string selectedLang;     // the row that he has tapped last, by the name of its Language
    std::string orgLang;          // in use; an owner may set it before the view starts
    bool isShowLocalText = false; // each is called as it calls itself

    bool HasChosenAnother() const { return selectedLang != orgLang; }
    void UpdateLanguageView(); // marks the one in use, as if nothing had been tapped
    // Asks whether the game shall start anew in the chosen language. `onAnswer`, which may be absent, hears it first, and
    // may still send something.
    void AskToChange(Action<bool> onAnswer = nullptr);

    void Start() override;

private:
    void OnClickLanguage(const std::string& flag);

    Child<GridLayout> languageListGrid{"Grid"};
};
