#pragma once
#include "engine/object/template.h"
#include "engine/ui/element.h"
#include "engine/ui/grid_layout.h"
#include "ui/framework/buttons/t_button_enabler.h"

struct CatalogueChoice;

// Filters the catalogue's list: a button with the current category or theme, and a sheet for choosing another one. Only
// the tabs of the storage and the artifact shop have it.
class CatalogueChooser final : public Component {
public:
    Ref<Template> optionTemplate;

    // When the player chooses a filter, stores it in `choice`, which must outlive this object, and calls `onChosen`.
    void Attach(CatalogueChoice& choice, Action<> onChosen);
    void UpdateCategorySelect(); // closes the sheet and shows the choice on the button
    bool IsOpen() const { return sheet->ActiveSelf(); }

    void OnClickCategorySelect();
    void OnClickTooltipEmpty() { sheet->SetActive(false); }
    void OnClickFilterChange();
    void OnClickThemeTooltipLeft() { TurnThemePage(-1); }
    void OnClickThemeTooltipRight() { TurnThemePage(1); }

private:
    struct Option;
    bool ShowsThemes() const;
    Option CurrentOption() const;
    std::vector<Option> Options() const;
    static void ShowOption(Ptr<SceneObject> button, const Option& option);
    void FitCardToOptions(bool hasFooter);
    void Choose(int32_t value);
    void TurnThemePage(int by);

    Child<SceneObject> selected{"Selected"}, sheet{"Sheet"};
    Child<SpriteView> card{"Sheet/Card"};
    Child<GridLayout> optionGrid{"Sheet/Card/Options"};
    Child<TextLabel> otherMode{"Sheet/Card/Mode/Label"}, page{"Sheet/Card/Page/Label"};
    Child<TButtonEnabler> arrowLeft{"Sheet/Card/Page/ArrowL"}, arrowRight{"Sheet/Card/Page/ArrowR"};
    Child<SceneObject> facilityCapacity{"Sheet/Card/FacilityCapacity"};
    CatalogueChoice* choice = nullptr;
    Action<> onChosen;
};
