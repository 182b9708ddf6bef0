// Shared by the wardrobe and the closet: the player's bags, and buying a larger bag.
#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "ui/framework/items/price_view.h"

namespace ClothBags {
using Type = Blueprint::ClothBagType;
Type TypeOfTab(int tab); // for the wardrobe and the closet, which have the same three tabs
Blueprint::Socket SocketOf(Type type);

TItems ItemsIn(Type type);
bool IsFull(Type type);
Ref<Blueprint::ClothBag> FindNextClothBag(Type type); // the next larger size, with one more slot; null: there is none
bool IsWorn(int32_t equipmentRef);
}

// Shows how full a bag is, and offers a larger one.
class ClothBagView final : public Component {
public:
    Action<> onAnswer; // called after the response to the request for a larger bag

    void Show(ClothBags::Type type);

    void OnClickExpand();
    void OnClickCloseExpand() { expandView->SetActive(false); }
    void OnClickExpandConfirm();

private:
    Child<TextLabel> usage{"Capacity"};
    Child<SceneObject> expandButton{"Grow"};
    Child<SceneObject> expandView{"Expand"};
    Child<TextLabel> before{"Expand/Before"};
    Child<TextLabel> after{"Expand/After"};
    Child<PriceView> cost{"Expand/Btn"};
    ClothBags::Type selectType = {};
    Ref<Blueprint::ClothBag> offered; // the larger bag that the latest offer shows
};

// A cell with clothes, or an empty one.
class ClothSlot : public Component {
public:
    void Show(TItem shown, bool isWorn, bool isNew); // shows an empty cell if the item's count is 0
    int32_t ItemRef() const { return item.itemRef; }
    void ShowTooltip();
    void HideTooltip();

private:
    Child<TextureView> iconTexture{"Icon"};
    Child<TextLabel> itemCount{"Frame/Count"};
    Child<SceneObject> check{"Frame/Check"};
    Child<SceneObject> newMark{"Frame/New"};
    TItem item;
};
