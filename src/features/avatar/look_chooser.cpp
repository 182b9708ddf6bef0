/*
 * Shows the styles and colours on offer and applies the player's choices to a look. Show takes the
 * look and the offer, previews the look and lays out the current tab. A tap on a slot writes the
 * choice into the look and ends in OnLookChosen, which notifies the owner, previews again and
 * refills the grids. The look is the shared state: the marks on slots, the shades and the colour
 * price are all derived from it at each layout.
 */
#include "features/avatar/look_chooser.h"
#include "characters/players/own_look.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "foundation/math/protocol_extensions.h"
#include "protocol/avatar.h"
#include "protocol/lookup.h"
#include "protocol/outfit.h"
#include "state/avatar/character_appearence_data.h"
#include <algorithm>

COMPONENT(LookChooser, Component, (onChange), (OnTabChanged))
COMPONENT(LookSlot, Component, (), (OnClickSlot))
COMPONENT(GenderTabs, Component)

namespace {
// These values are compared with tabs->Current(), so their order must match that of the tabs.
enum LookTab { HairTab, FaceTab, ClothesTab };
enum GenderTab { WomanTab, ManTab };
}

// ---- what is offered

void LookChooser::Offer::Add(Ref<Blueprint::Equipment> style) {
    // Styles for any other socket are dropped.
    if (style->Socket == Blueprint::Socket::Hair) hairs.push_back(style);
    if (style->Socket == Blueprint::Socket::Face) faces.push_back(style);
    if (style->Socket == Blueprint::Socket::Body) clothes.push_back(style);
}

std::vector<Ref<Blueprint::HairColor>> LookChooser::HairColorsWith(bool Blueprint::HairColor::* flag) {
    std::vector<Ref<Blueprint::HairColor>> found;
    for (auto [id, row] : Table<Blueprint::HairColor>())
        if ((*row).*flag) found.push_back(row);
    // Puts the highest HueSortKey first and keeps table order among equal keys.
    std::ranges::stable_sort(found, std::greater(), [](auto& row) { return row->HueSortKey; });
    return found;
}

std::vector<Ref<Blueprint::SkinColor>> LookChooser::SkinColors() {
    std::vector<Ref<Blueprint::SkinColor>> found;
    for (auto [id, row] : Table<Blueprint::SkinColor>())
        if (row->Shop) found.push_back(row);
    return found;
}

static int32_t HueOfHair(int32_t hairColorRef) { return OrNew(Row<Blueprint::HairColor>(hairColorRef))->HueGroup; }

static std::vector<Ref<Blueprint::HairColor>> ShadesOfHue(int32_t hue) {
    std::vector<Ref<Blueprint::HairColor>> found;
    // Takes every shade of the hue, whether or not its row is flagged for an offer.
    for (auto [id, row] : Table<Blueprint::HairColor>())
        if (row->HueGroup == hue) found.push_back(row);
    std::ranges::stable_sort(found, std::greater(), [](auto& row) { return row->SortKey; });
    return found;
}

static Ref<gfx::Image> IconOfStyle(const Blueprint::Equipment& style) {
    switch (style.Socket) {
    case Blueprint::Socket::Hair: return ResourceHelper::GetHairTexture(style.BundleNumber, style.Name);
    case Blueprint::Socket::Face: return ResourceHelper::GetFaceTexture(style.BundleNumber, style.Name);
    default: return ResourceHelper::GetEquipmentIconTextureByName(style.BundleNumber, style.Name);
    }
}

// ---- the view

void LookChooser::Show(Ref<CharacterAppearenceData> shown, Offer offered) {
    // Keeps the caller's object instead of a copy, so later choices change the very look that was
    // passed in.
    look = shown;
    offer = std::move(offered);
    Preview();
    OnTabChanged();
}

void LookChooser::OpenFirstTab() {
    tabs->Select(HairTab);
    OnTabChanged();
}

bool LookChooser::IsClothesTab() const { return tabs->Current() == ClothesTab; }

void LookChooser::OnTabChanged() {
    ResetLayout();
    // Scrolls back only here. OnLookChosen calls ResetLayout alone, so choosing a style does not
    // send the player back to the start of the list.
    styles->ScrollToStart();
}

void LookChooser::ResetLayout() {
    int tab = tabs->Current();
    ResetLayoutStyles(tab == HairTab ? offer.hairs : tab == FaceTab ? offer.faces : offer.clothes);
    colors->SetActive(tab != ClothesTab);
    if (shades) shades->SetActive(tab == HairTab);
    if (tab == HairTab) ResetLayoutHairColors();
    if (tab == FaceTab)
        ResetLayoutColors(colors, SkinColors(), look->SkinColorRefID, &CharacterAppearenceData::SkinColorRefID);
    if (colorPrice) UpdateColorPrice();
}

void LookChooser::ResetLayoutStyles(const Styles& offered) {
    styles->Fill(offered, [&](Ptr<SceneObject> cell, Ref<Blueprint::Equipment> style) {
        cell->Find("Icon")->Get<TextureView>()->texture = IconOfStyle(*style);
        cell->Find("Paid")->SetActive(std::ranges::count(offer.paidFor, style->ID) > 0);
        const auto price = offer.prices.find(style->ID);
        cell->Find("Price")->SetActive(price != offer.prices.end());
        if (price != offer.prices.end()) cell->Find("Price")->Get<PriceView>()->Set(price->second);
        // The slot keeps this action after the fill, so the action captures its style by value.
        cell->Get<LookSlot>()->Set(
            look->IsEquipped(style->ID), [self = Ptr(this), style] { self->ChooseStyle(style); });
    });
}

void LookChooser::ResetLayoutHairColors() {
    auto choice = &CharacterAppearenceData::HairColorRefID;
    int32_t color = look->HairColorRefID, marked = color;
    if (shades) {
        int32_t hue = HueOfHair(color);
        ResetLayoutColors(shades, ShadesOfHue(hue), color, choice);
        // With a row of shades, the main row stands for hues. If the look has colour 23 of hue 2
        // and the offer holds colour 20 of hue 2, the shades mark 23 and the main row marks 20. If
        // no offered colour has that hue, marked becomes 0.
        auto pure = std::ranges::find(offer.hairColors, hue, [](auto& row) { return row->HueGroup; });
        marked = pure == offer.hairColors.end() ? 0 : (*pure)->ID;
    }
    ResetLayoutColors(colors, offer.hairColors, marked, choice);
}

template<class R> static TItem PriceOf(Ref<R> color) {
    // Crystals win if both prices are set: 5 crystals and 20 hearts give 5 crystals, while 0 and
    // 20 give 20 hearts.
    return color->PriceCrystal > 0 ? TItem::Crystals(color->PriceCrystal) : TItem::Hearts(color->PriceHeart);
}

void LookChooser::UpdateColorPrice() {
    colorPrice->Set(tabs->Current() == HairTab ? PriceOf(OrNew(Row<Blueprint::HairColor>(look->HairColorRefID)))
                                               : PriceOf(OrNew(Row<Blueprint::SkinColor>(look->SkinColorRefID))));
}

template<class R>
void LookChooser::ResetLayoutColors(
    Ptr<ScrollGrid> row, std::vector<Ref<R>> offered, int32_t marked, int32_t CharacterAppearenceData::* choice) {
    // The member pointer choice says which field a tap writes, so one method serves both hair and
    // skin colours.
    row->Fill(offered, [&](Ptr<SceneObject> cell, Ref<R> color) {
        cell->Find("Swatch")->Get<SpriteView>()->color = ToEngineRGB(color->GUIColor);
        cell->Get<LookSlot>()->Set(color->ID == marked, [self = Ptr(this), choice, id = color->ID] {
            (*self->look).*choice = id;
            self->OnLookChosen();
        });
    });
}

// ---- choosing

void LookChooser::ChooseStyle(Ref<Blueprint::Equipment> style) {
    look->SetEquipment(style);
    OnLookChosen();
}

void LookChooser::OnLookChosen() {
    // The owner is told first because it may change the look again, as BeautyShopWidget does when
    // it takes off a hat. The preview and the layout then show the final look.
    onChange();
    Preview();
    ResetLayout();
}

void LookChooser::Preview() const {
    // Works on a copy, so the hat is missing only from the preview and stays part of the look.
    auto bareheaded = New<CharacterAppearenceData>();
    bareheaded->CopyFrom(*look);
    bareheaded->UnsetEquipment(Blueprint::Socket::HeadAcc);
    OwnLook::Preview(bareheaded);
}

Blueprint::Gender GenderTabs::Current() const {
    return tabs->Current() == WomanTab ? Blueprint::Gender::Female : Blueprint::Gender::Male;
}

void GenderTabs::Select(Blueprint::Gender gender) {
    // Anything but Female, Undefined included, selects ManTab.
    tabs->Select(gender == Blueprint::Gender::Female ? WomanTab : ManTab);
}

void LookSlot::Set(bool isSelected, Action<> choose) {
    // The mark doubles as state: OnClickSlot ignores a tap while it is on.
    selected->SetActive(isSelected);
    onChosen = choose;
}

void LookSlot::OnClickSlot() {
    if (Action<> choose = onChosen; !selected->Active()) choose(); // calls a copy, because choosing refills the slot
}
