/*
 * Shows an item in a slot, with its name, count, grade and tooltip where the slot has parts for
 * them. SetItem stores the item in fields before it calls ShowIcon and ShowGrade, because these
 * work from the stored item. The longer overload picks a single item from a reward of many kinds.
 */
#include "ui/framework/items/t_item_view.h"
#include "core/locale/number_extensions.h"
#include "engine/object/component_type.h"
#include "protocol/mail.h"
#include "ui/framework/tooltips/t_item_tooltip.h"

COMPONENT(TItemView, Component,
    (uiTexture, nameLabel, uiCount, uiGrade, showsGrade, iconSize, ItemType, ItemRefID, ItemCount))

void TItemView::SetItem(TItem item) {
    ItemType = item.type;
    ItemRefID = item.itemRef;
    ItemCount = item.count;
    ShowIcon();
    ShowGrade();
    if (uiCount) uiCount->text = item.count < 2 ? "" : ToNumberString(item.count);
    if (nameLabel) nameLabel->text = item.Name();
    if (auto tooltip = Get<TItemTooltip>()) tooltip->SetItem(item.type, item.itemRef);
}

void TItemView::SetItem(int Coin, int Crystal, int Heart, Reward Stuff, Reward Equipment, Reward Furniture,
    Reward Artifact, Reward Ticket, Reward HeadImageFrame, Reward Specialty) {
    // The order of these calls is the priority, since only the first item is shown: with 0 coins,
    // 5 crystals and some goods, the slot shows the crystals.
    TItems all;
    all.Add({TItemType::Coin, ItemRefID, Coin});
    all.Add({TItemType::Crystal, ItemRefID, Crystal});
    all.Add({TItemType::Heart, ItemRefID, Heart});
    all.Add(TItemType::Stuff, Stuff);
    all.Add(TItemType::Equipment, Equipment);
    all.Add(TItemType::Furniture, Furniture);
    all.Add(TItemType::Artifact, Artifact);
    all.Add(TItemType::Ticket, Ticket);
    all.Add(TItemType::Specialty, Specialty);
    all.Add(TItemType::HeadImageFrame, HeadImageFrame);
    // If the reward is empty, the slot keeps its present item.
    SetItem(all.empty() ? Item() : all.front());
}

void TItemView::ShowIcon() {
    constexpr float FrameScale = 140.f / 82;
    auto icon = Item().Icon();
    // A frame whose icon is missing doesn't count, so the slot's own sprite stays visible.
    bool isFrame = icon && ItemType == TItemType::HeadImageFrame; // a portrait's frame, shown instead of the slot
    // Setting this both ways brings the sprite back when a reused slot changes from a frame to
    // another item.
    if (auto slot = Get<SpriteView>()) slot->SetEnabled(!isFrame);
    if (!uiTexture) uiTexture = Get<TextureView>();
    if (!uiTexture) return;
    float side = isFrame ? iconSize * FrameScale : iconSize;
    uiTexture->size = {side, side, 0};
    uiTexture->texture = icon;
    uiTexture->picture.clear();
}

void TItemView::ShowGrade() {
    if (!uiGrade) return;
    std::string sprite = showsGrade ? Item().GradeSprite() : "";
    // An empty name hides the grade that an earlier item may have left.
    uiGrade->SetActive(!sprite.empty());
    if (!sprite.empty()) uiGrade->spriteName = sprite;
}
