// The list of towns that the player can open or go to.
#pragma once
#include "protocol/names.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

class TextureView;

// A town in the list: what the player still lacks for it, its price, or the button to go there.
class TownSlot final : public Component {
public:
    void Show(Ref<Blueprint::Town> town); // null: a town that isn't available yet

    void OnClickTownAdd();
    void OnClickSwitch();

private:
    std::string MissingRequirementText() const; // what the player still lacks to open the town; empty: nothing
    TItem Price() const;

    Child<TextureView> preview{"preview"};
    Child<TextLabel> title{"title"}, description{"desc"};
    Child<SceneObject> reserved{"reserved"};
    Child<TextLabel> level{"lv/value"};
    Child<TextLabel> prerequisite{"prerequisite"};
    Child<SceneObject> switchButton{"switch"};
    Child<PriceView> addButton{"add"};
    Ref<Blueprint::Town> townRef;
};

class TownWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "TownWidget";

    void ShowTownAddedView(Ref<Blueprint::Town> townRef); // a panel about the new town slides down in front of the list
    void HideTownAddedView();
    void OnClickVisitAddedTown();
    void OnNavigateBack() override;

protected:
    void OnSetupView() override;
    void OnUpdateView() override;

private:
    Child<ScrollGrid> slots{"Child/Slots"};
    Child<SceneObject> addedView{"view_for_add"};
    Child<SceneObject> addedPanel{"view_for_add/DRT"};
    Child<TextureView> addedPicture{"view_for_add/DRT/texture"};
    Child<TextLabel> addedName{"view_for_add/DRT/label"};
    Child<TextLabel> addedDescription{"view_for_add/DRT/desc"};
    int32_t addedTownRef = 0;
};
