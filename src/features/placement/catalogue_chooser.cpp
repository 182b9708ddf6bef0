/*
 * Shows the current filter on a button and fills a sheet with the options for another one. The
 * state lives in the shared CatalogueChoice: CurrentOption and Options read it, Choose stores the
 * new filter and calls onChosen, and the buttons for mode and page change it and rebuild the
 * sheet. Attach must come first, because the pointer to the choice is null until then. Choose
 * leaves the sheet open; UpdateCategorySelect closes it.
 */
#include "features/placement/catalogue_chooser.h"
#include "core/locale/string_util.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "engine/ui/controls.h"
#include "engine/ui/ui_touches.h"
#include "features/placement/catalogue_choice.h"
#include "foundation/text/format.h"
#include "protocol/shop.h"
#include "state/tables/blueprint_storage.h"

COMPONENT(CatalogueChooser, Component, (optionTemplate),
    (OnClickCategorySelect, OnClickTooltipEmpty, OnClickFilterChange, OnClickThemeTooltipLeft,
        OnClickThemeTooltipRight))

struct CatalogueChooser::Option {
    int32_t value = 0; // a CatalogueCategory, or a row of ThemeFilter; 0: all
    std::string text = StringUtil::GetUIString("Prop_Category_All");
    std::string sprite = {};
    Ref<gfx::Image> themeIcon = {};

    static Option OfCategory(CatalogueCategory category) {
        // The order of the rows must follow the values of CatalogueCategory, starting at 1.
        static constexpr std::pair<const char*, const char*> looks[] = {
            {"Prop_Category_Have", "BtBg_07_LockBg002_8ic"},
            {"Prop_Category_Floor", "BtBg_06_LockBg002_3ic"},
            {"Prop_Category_Prop", "BtBg_06_LockBg002_4ic"},
            {"Prop_Category_Fence", "BtBg_06_LockBg002_5ic"},
            {"Prop_Category_Deco", "BtBg_06_LockBg002_6ic"},
            {"Prop_Category_Plant", "BtBg_06_LockBg002_7ic"},
            {"Prop_Category_Building", "BtBg_06_LockBg002_8ic"},
            {"Prop_Category_NamePlate", "BtBg_06_LockBg002_9ic"},
            {"Prop_Category_Facility", "Fillter_Facility"},
        };
        // Category 1 uses row 0. For category 0 the subtraction wraps round to the largest size_t,
        // so the range check below catches it and returns the default option, which stands for
        // all.
        size_t row = size_t(category) - 1;
        if (row >= std::size(looks)) return {};
        return {
            .value = int32_t(category), .text = StringUtil::GetUIString(looks[row].first), .sprite = looks[row].second};
    }

    static Option OfTheme(Ref<Blueprint::ThemeFilter> theme) {
        // Without a row there is no particular theme, so this too gives the option for all.
        if (!theme) return {};
        return {.value = theme->ID,
            .text = L10N(theme)->ExtName,
            .themeIcon = ResourceHelper::GetPropThemeIconTexture(theme->Name)};
    }
};

// Pages count from 1 in the table, so the highest one is also the number of pages. Without themes
// it is 0.
static int MaxThemePage() {
    int pages = 0;
    for (auto [id, theme] : Table<Blueprint::ThemeFilter>()) pages = std::max(pages, theme->Page);
    return pages;
}

static bool MayStoreFacilities() {
    return BlueprintStorage::CheckActionPermitLevel(Blueprint::PermitActionType::FacilityStorageTap);
}

void CatalogueChooser::Attach(CatalogueChoice& catalogues, Action<> chosen) {
    choice = &catalogues;
    onChosen = std::move(chosen);
}

bool CatalogueChooser::ShowsThemes() const {
    // The theme filter stays set while the player visits other tabs, where it must have no effect.
    return choice->currentTabIndex == CatalogueTab::Deco && choice->isThemeFilter;
}

CatalogueChooser::Option CatalogueChooser::CurrentOption() const {
    if (ShowsThemes()) return Option::OfTheme(Row<Blueprint::ThemeFilter>(choice->currentTheme));
    bool isStorage = choice->currentTabIndex == CatalogueTab::Deco;
    return Option::OfCategory(isStorage ? choice->currentCategory : choice->currentArtifactType);
}

std::vector<CatalogueChooser::Option> CatalogueChooser::Options() const {
    using enum CatalogueCategory;
    std::vector<Option> options;
    if (ShowsThemes()) {
        // Only the first page begins with the option for all themes.
        if (choice->currentThemePage == 0) options.emplace_back();
        // The choice counts pages from 0 and the table from 1, so page 0 shows the themes whose
        // Page is 1.
        for (auto [id, theme] : Table<Blueprint::ThemeFilter>())
            if (theme->Page == choice->currentThemePage + 1) options.push_back(Option::OfTheme(theme));
        return options;
    }
    bool isStorage = choice->currentTabIndex == CatalogueTab::Deco;
    for (auto category : {All, Floor, Fence, Plant, Prop, Deco, Building, NamePlate})
        options.push_back(Option::OfCategory(category));
    if (isStorage) options.push_back(Option::OfCategory(Specialty));
    if (isStorage && MayStoreFacilities()) options.push_back(Option::OfCategory(Facility));
    return options;
}

void CatalogueChooser::ShowOption(Ptr<SceneObject> button, const Option& option) {
    constexpr float RoomForIcon = 22;
    button->Find("Icon")->Get<SpriteView>()->spriteName = option.sprite;
    button->Find("ThemeIcon")->Get<TextureView>()->texture = option.themeIcon;
    auto label = button->Find("Text");
    label->Get<TextLabel>()->text = option.text;
    // The option for all has no icon, so its text needs no room for one.
    label->position.x = option.value == 0 ? 0 : RoomForIcon;
}

void CatalogueChooser::UpdateCategorySelect() {
    sheet->SetActive(false);
    auto tab = choice->currentTabIndex;
    selected->SetActive(tab == CatalogueTab::Deco || tab == CatalogueTab::ArtifactShop);
    ShowOption(selected, CurrentOption());
}

void CatalogueChooser::OnClickCategorySelect() {
    sheet->SetActive(true);
    // The old buttons must be gone at once, because the grid's cells are arranged and counted
    // below.
    for (auto old : optionGrid->Cells()) DestroyNow(old);
    // If the current theme is on another page, no button is marked.
    int32_t current = CurrentOption().value;
    for (auto& option : Options()) {
        auto button = Instantiate(optionTemplate, optionGrid->object);
        ShowOption(button, option);
        button->Get<SpriteView>()->spriteName = option.value == current ? "BtBgH60Red" : "BtBgH60Green";
        // The value is copied because the options exist only during this loop.
        button->Get<PushButton>()->onClick = [SELF, value = option.value] { Choose(value); };
    }
    optionGrid->Reposition();

    bool isStorage = choice->currentTabIndex == CatalogueTab::Deco;
    // The switch is shown if there are themes to change to, and also in theme mode, so that the
    // player can get back to the categories.
    otherMode->object->Parent()->SetActive(isStorage && (ShowsThemes() || MaxThemePage() > 0));
    otherMode->text = StringUtil::GetUIString(ShowsThemes() ? "Prop_ByCategory" : "Prop_ByTheme");
    facilityCapacity->SetActive(isStorage && !ShowsThemes() && MayStoreFacilities());
    page->object->Parent()->SetActive(ShowsThemes());
    page->text = Format("{0}/{1}", choice->currentThemePage + 1, MaxThemePage());
    arrowLeft->enableButton = choice->currentThemePage > 0;
    // With three pages the right arrow works at 0 and 1 and stops at 2, where the label reads 3/3.
    arrowRight->enableButton = choice->currentThemePage < MaxThemePage() - 1;
    FitCardToOptions(/*hasFooter=*/facilityCapacity->ActiveSelf() || otherMode->object->Parent()->ActiveSelf());
}

void CatalogueChooser::FitCardToOptions(bool hasFooter) {
    constexpr float Margin = 18;
    // Rounds up and adds a line for the footer: 10 options at 3 per line give (10 + 2) / 3 = 4
    // lines, or 5 with the footer.
    int lines = (int(optionGrid->Cells().size()) + optionGrid->perLine - 1) / optionGrid->perLine + hasFooter;
    card->size.y = float(lines) * optionGrid->cell.y + 2 * Margin;
    // The options hang from the top edge, so they move with the card's height. Five lines of 60
    // make it 336 high, and the position becomes 336 - 18 - 30 = 288.
    optionGrid->object->position.y = card->size.y - Margin - optionGrid->cell.y / 2;
}

void CatalogueChooser::Choose(int32_t value) {
    // Theme mode must be tested first: it is also on the storage tab, but there the value is a
    // theme's row and not a category.
    if (ShowsThemes())
        choice->currentTheme = value;
    else if (choice->currentTabIndex == CatalogueTab::Deco)
        choice->currentCategory = CatalogueCategory(value);
    else
        choice->currentArtifactType = CatalogueCategory(value);
    // Called last, so that the callback already finds the new filter in the choice.
    onChosen();
}

void CatalogueChooser::OnClickFilterChange() {
    choice->isThemeFilter = !choice->isThemeFilter;
    // The sheet is rebuilt with this button still on it, so a quick second tap would switch
    // straight back.
    UITouches->IgnoreSecondTap(otherMode->object->Parent());
    OnClickCategorySelect();
}

void CatalogueChooser::TurnThemePage(int by) {
    int wanted = choice->currentThemePage + by;
    if (wanted < 0 || wanted >= MaxThemePage()) return;
    choice->currentThemePage = wanted;
    // Also serves to rebuild a sheet that is already open.
    OnClickCategorySelect();
}
