#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "ui/framework/buttons/tab_bar.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/lists/scroll_grid.h"
#include <map>

class CharacterAppearenceData;

// Tabs for hair, face and clothes, with colours for hair and skin. Each choice changes Look(). Once Show has been
// called, the player's character wears that look, but no hat or glasses, which would hide what is offered.
// OwnLook::Restore ends this preview. AvatarMaker, AvatarChangeWidget and BeautyShopWidget each make their own Offer.
class LookChooser final : public Component {
public:
    using Styles = std::vector<Ref<Blueprint::Equipment>>;
    struct Offer {
        Styles hairs, faces, clothes;
        std::vector<Ref<Blueprint::HairColor>> hairColors; // a second row, "Bright", may add shades of the selected hue
        std::vector<int32_t> paidFor;                      // the styles marked as paid
        std::map<int32_t, TItem> prices;                   // keyed by style ID; styles without an entry show no price

        void Add(Ref<Blueprint::Equipment> style); // adds the style to the list for its socket; skips accessories
    };
    static std::vector<Ref<Blueprint::HairColor>> HairColorsWith(bool Blueprint::HairColor::* flag); // sorted by hue
    static std::vector<Ref<Blueprint::SkinColor>> SkinColors();

    Action<> onChange; // called when the player chooses something else

    void Show(Ref<CharacterAppearenceData> shown, Offer offered); // keeps the current tab
    void OpenFirstTab();
    Ref<CharacterAppearenceData> Look() const { return look; } // null before the first Show
    bool IsClothesTab() const;
    void OnTabChanged();

private:
    void ResetLayout();
    void ResetLayoutStyles(const Styles& offered);
    void ResetLayoutHairColors();
    void UpdateColorPrice();
    template<class R>
    void ResetLayoutColors(
        Ptr<ScrollGrid> row, std::vector<Ref<R>> offered, int32_t marked, int32_t CharacterAppearenceData::* choice);
    void ChooseStyle(Ref<Blueprint::Equipment> style);
    void OnLookChosen();
    void Preview() const;

    Child<TabBar> tabs{"Tab"};
    Child<ScrollGrid> styles{"Item"};
    Child<ScrollGrid> colors{"Color"};
    Child<ScrollGrid> shades{"Bright", optional};
    Child<PriceView> colorPrice{"ColorPrice/Price", optional};
    Ref<CharacterAppearenceData> look;
    Offer offer;
};

// Two tabs for choosing between a girl and a boy.
class GenderTabs final : public Component {
public:
    Blueprint::Gender Current() const;
    void Select(Blueprint::Gender gender);

private:
    Child<TabBar> tabs{"Tab"};
};

// A slot with a style or a colour.
class LookSlot final : public Component {
public:
    void Set(bool isSelected, Action<> choose); // a tap calls `choose`, unless the slot is already selected
    void OnClickSlot();

private:
    Child<SceneObject> selected{"Selected"};
    Action<> onChosen;
};
