/*
 * Creates a button for each row of the town table once, in Awake, and afterwards only switches
 * them on and off. Each button is named after its town's ID, and UpdateSlotActivation and
 * GetTarget find it by that name. UpdateView closes the row, places it and updates its buttons
 * before it may open the row again.
 */
#include "features/main_hud/main_hud_multi_town_menu.h"
#include "core/game/world_scene_data.h"
#include "engine/object/component_type.h"
#include "engine/object/template.h"
#include "engine/ui/controls.h"
#include "features/main_hud/main_hud_widget.h"
#include "protocol/table.h"
#include "protocol/town.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_helper.h"
#include "state/data_manager.h"
#include "state/town/town_data.h"

COMPONENT(MainHUDMultiTownMenu, HUDPopUpMenu)

static void ShowTownOn(Ptr<SceneObject> button, const Blueprint::Town& town) {
    button->Find("Icon")->Get<SpriteView>()->spriteName = town.Name;
}

void MainHUDMultiTownMenu::Awake() {
    HUDPopUpMenu::Awake();
    std::vector<Ref<Blueprint::Town>> towns;
    for (auto [id, town] : Table<Blueprint::Town>()) towns.push_back(town);
    std::ranges::stable_sort(towns, {}, [](auto& town) { return town->SortingOrder; });

    for (auto& town : towns) {
        // value_or makes the first such town its own minimum: limits of 20, 12 and 15 give 20, 12
        // and 12. If no town has a Shop above 0, the value stays empty and `plus` stays hidden.
        if (town->Shop > 0)
            minLevelToAddTown = std::min<int>(minLevelToAddTown.value_or(town->LevLimit), town->LevLimit);
        std::string name = std::to_string(town->ID);
        // The template itself serves the town whose ID it has as its name, so that town doesn't
        // get a second button.
        Ptr<SceneObject> button = name == firstTown->name ? firstTown : Clone(firstTown, subMenu);
        button->name = name;
        ShowTownOn(button, *town);
        button->Find("BG")->Get<PushButton>()->onClick = [button] { MainHUDWidget::OnClickMultiTown(button); };
    }
    plus->SetSiblingIndex(subMenu->Children().size());
}

void MainHUDMultiTownMenu::UpdateSlotActivation() {
    auto& data = DataManager::Instance();
    for (auto& button : subMenu->Children()) button->SetActive(false);
    for (auto& town : data.Town->OpenedTownRefs) {
        // The area on show gets no button in the row, because `menu` has its picture.
        if (town->ID == data.Town->TownRefID) continue;
        auto button = subMenu->Find(std::to_string(town->ID));
        button->SetActive(true);
        button->Find("Label")->Get<TextLabel>()->text = DataHelper::NameOfArea(town->ID);
    }
    plus->SetActive(data.IsInMyTown() && minLevelToAddTown && data.MyAvatar->Level >= *minLevelToAddTown);

    // Has to follow the lines above, since it reads which buttons they left on. Without one, there
    // is nothing to open.
    menu->SetActive(std::ranges::any_of(subMenu->Children(), &SceneObject::ActiveSelf));
    if (auto shown = Row<Blueprint::Town>(data.Town->TownRefID)) ShowTownOn(menu, *shown);
}

void MainHUDMultiTownMenu::UpdateView(bool lbActive) {
    Hide();
    auto& data = DataManager::Instance();
    bool isCornerTaken = // by the button for decorating, or the one that leads home
        !data.IsInMyTown() || data.IsOutdoor() || data.SceneInfo->InteriorID.Type == IdentifierType::HouseInterior;
    menu->position.x = isCornerTaken ? 165 : 55;
    // The row keeps its distance from the menu button: 165 puts it at 288, and 55 at 178.
    subMenu->position.x = menu->position.x + 123;
    UpdateViewInPosition();
    if (lbActive && subMenuToggle) ShowMenu(true);
}

void MainHUDMultiTownMenu::UpdateViewInPosition() {
    UpdateSlotActivation();
    Rearrange();
}

Ptr<SceneObject> MainHUDMultiTownMenu::GetTarget(const std::string& townRefID) const {
    auto button = IsActive() ? subMenu->Find(townRefID) : nullptr;
    return button && button->ActiveSelf() ? button : menu;
}
