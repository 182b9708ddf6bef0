#pragma once
#include "engine/ui/element.h"
#include "features/shops/prop_store/theme_draw.h"
#include "ui/framework/items/price_view.h"

class GridLayout;
class PropStoreWidget;

// A themed set: what can be drawn from it, what the two draws cost, and how long it is on offer.
class PropPickSetSlot final : public Component {
public:
    void Show(const StoreThemeSetData& set);
    void OnClickPickBtn(Ptr<SceneObject> button); // the button is named after the grade of the draw
    void OnClickDetail();
    void IgnoreClicksUntilCalm(); // makes the draw buttons ignore taps meant to skip the animation
    void Update() override;

private:
    ThemeDraw DrawOf(int grade) const;
    bool IsLocked() const; // the player's level is too low
    void ShowDraw(int grade, Ptr<PriceView> price, Ptr<TextLabel> quantity);
    void ShowContents();
    void ShowTime();
    Ptr<PropStoreWidget> Store() const;

    StoreThemeSetData pickData;
    Child<TextureView> setTexture{"Picture"};
    Child<TextLabel> name{"Name"}, desc{"Desc"}, timeText{"Time/Label"}, lockLevel{"Lock/Label"};
    Child<SceneObject> complete{"Complete"}, newTag{"New"}, bonus{"Bonus"}, sale{"Sale"}, time{"Time"}, lock{"Lock"};
    Child<PriceView> price1{"SelectPick/1"}, price2{"SelectPick/2"};
    Child<TextLabel> quantity1{"SelectPick/Quantity1"}, quantity2{"SelectPick/Quantity2"};
    Child<GridLayout> npcs{"NpcTag"}, specialties{"Specialty"};
};
