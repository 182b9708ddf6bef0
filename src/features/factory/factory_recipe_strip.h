#pragma once
#include "engine/object/template.h"
#include "engine/ui/element.h"
#include "engine/ui/grid_layout.h"
#include "engine/ui/scroll_view.h"
#include "ui/framework/buttons/t_button_enabler.h"

// A row with the recipes of one kind of factory. If there are many, it scrolls and has arrows.
class FactoryRecipeStrip final : public Component {
public:
    Ref<Template> recipeSlot;

    void Show(int32_t factoryRefID);                 // shows the recipes up to the player's level, and the next one
    Ptr<SceneObject> SlotOf(int32_t recipeID) const; // null: the recipe isn't shown

    void OnClickLeftArrow() { TurnPage(-1); }
    void OnClickRightArrow() { TurnPage(1); }
    void Update() override;

private:
    void FitBetweenHudButtons();
    float MaxOffset() const; // how far the strip can be scrolled
    void TurnPage(float direction);

    Child<Element> background{"Background"};
    Child<ScrollView> scrollView{"View"};
    Child<GridLayout> recipesGrid{"View/Grid"};
    Child<SceneObject> arrows{"Arrow"};
    Child<TButtonEnabler> leftArrow{"Arrow/L"};
    Child<TButtonEnabler> rightArrow{"Arrow/R"};
    int recipeCount = 0;
    int tweenPosID = 0;
};
