/*
 * Fills a scrolling bar with seed buttons whose drag actions are aimed at the selected plot.
 * OnUpdateView builds the cells first, then fits the bar to their number, and finally applies a
 * scroll position. That position lives in seedBarMemory, outside the widget: OnBeginShrink saves
 * it, and SetStartSeed can leave a seed there that overrides it at the next opening. The arrows
 * move the bar by one page through a routine that is stopped when the bar closes.
 */
#include "features/fields/crop_seed_widget.h"
#include "actions/production/farm_actions.h"
#include "core/game/game_manager.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween_curve.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/table.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "ui/framework/layout/t_follow_object.h"
#include "ui/framework/overlays/arrow_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/storage_item_choose_button.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include <algorithm>
#include <utility>

COMPONENT(CropSeedWidget, PopupBaseType0, (), (OnClickLeftArrow, OnClickRightArrow))

namespace {
constexpr size_t MinCountForArrow = 5;
constexpr float AutoDragX = 540; // the width of a page

// Scroll positions here are positive distances from the first seed. A wantedCrop of 0 means that
// no shortcut has asked for a seed.
struct SeedBarMemory final : Obj {
    float lastScrollPos = 0;
    int32_t wantedCrop = 0;
};
PerGame<SeedBarMemory> seedBarMemory;

// Returns the seeds for the bar, sorted by their levels.
std::vector<Ref<Blueprint::Stuff>> OfferedSeeds() {
    std::vector<Ref<Blueprint::Stuff>> seeds;
    for (auto [id, crop] : Table<Blueprint::Crop>()) seeds.push_back(Row<Blueprint::Stuff>(id));
    // The sort is stable, so seeds with the same level keep the order of the table.
    std::ranges::stable_sort(seeds, {}, [](auto& seed) { return seed->LevLimit; });

    int level = DataManager::Instance().MyAvatar->Level;
    auto firstLocked = std::ranges::find_if(seeds, [=](auto& seed) { return seed->LevLimit > level; });
    // With levels 1, 3, 5, 5 and 8 and a player at level 3, the first locked level is 5, so both
    // seeds of level 5 stay and the one of level 8 goes. The limit is copied into the lambda
    // because erasing moves the elements. If nothing is locked, the whole list stays.
    if (firstLocked != seeds.end())
        std::erase_if(seeds, [next = (*firstLocked)->LevLimit](auto& seed) { return seed->LevLimit > next; });
    return seeds;
}
}

void CropSeedWidget::OnUpdateView() {
    PopupBaseType0::OnUpdateView();
    auto plot = Get<TFollowObject>()->Target;
    if (!plot) return Hide(); // the plot was removed before the bar could open
    if (auto camera = GameManager->Scene->CameraController) camera->SetLookAtTarget(plot);

    buttons->Fill(OfferedSeeds(), [=](Ptr<SceneObject> cell, auto& seed) {
        auto button = cell->Get<StorageItemChooseButton>();
        button->action = New<FarmActionSeedCropDrag>(InputTarget::Of(plot), seed);
        button->target = plot;
        button->SetupStuffItem(seed);
    });
    // Both calls need the filled grid: one counts the cells, the other searches them. The search
    // can overwrite lastScrollPos, so it must come before the line that applies it.
    FitWidthToSeeds();
    ScrollToWantedSeed();
    // The view scrolls in negative x. The saved position is limited to the present range, in case
    // the bar was longer when it was saved.
    scrollView->ScrollTo({-std::min(seedBarMemory->lastScrollPos, MaxScrollPos()), 0, 0});
}

// If there are only a few seeds, the bar is narrower and centred, without arrows.
void CropSeedWidget::FitWidthToSeeds() {
    constexpr float Margins = 64;
    // With cells 100 wide, three seeds give a width of 300 and an offset of (540 - 300) / 2 = 120.
    // Eight seeds would need 800, so the width stays at 540 and the offset is 0.
    float width = std::min(float(buttons->Count()) * buttonGrid->cell.x, AutoDragX);
    background->size.x = width + Margins;
    buttons->object->position.x = (AutoDragX - width) / 2;
    arrowButtonL->SetActive(buttons->Count() >= MinCountForArrow);
    arrowButtonR->SetActive(buttons->Count() >= MinCountForArrow);
}

void CropSeedWidget::SetStartSeed(int32_t cropRefID) { seedBarMemory->wantedCrop = cropRefID; }

void CropSeedWidget::ScrollToWantedSeed() {
    // Reading the wish also resets it, so it affects one opening only. Without a matching button,
    // the saved position stays as it was.
    auto wanted = GetButton(std::exchange(seedBarMemory->wantedCrop, 0));
    if (!wanted) return;
    auto& seeds = buttonGrid->object->Children();
    auto upToWanted = std::ranges::find(seeds, wanted) - seeds.begin() + 1;
    // Puts the wanted seed at the right edge of the page. With cells 100 wide, the eighth seed
    // gives 800 - 540 = 260, while the third gives a negative number and so 0.
    seedBarMemory->lastScrollPos = std::max(float(upToWanted) * buttonGrid->cell.x - AutoDragX, 0.f);
}

Ptr<SceneObject> CropSeedWidget::GetButton(int32_t stuffRefID) const {
    for (auto& cell : buttonGrid->object->Children())
        if (cell->Get<StorageItemChooseButton>()->stuffRefId == stuffRefID) return cell;
    return nullptr;
}

void CropSeedWidget::OnNavigateBack() { UIManager::Instance().DeselectObject(); }

void CropSeedWidget::OnBeginShrink() {
    PopupBaseType0::OnBeginShrink();
    if (UIManager::Instance().IsTutorialMode()) WidgetManager::Instance().Hide(ArrowWidget::OnWidget);
    // The offset can lie before the first seed, which would give a negative position, so 0 is the
    // lowest value saved.
    seedBarMemory->lastScrollPos = std::max(ScrollPos(), 0.f);
    if (pageScroll) pageScroll->Stop();
}

// ---- the arrows

float CropSeedWidget::ScrollPos() const { return -scrollView->ScrollOffset().x; }

float CropSeedWidget::MaxScrollPos() const {
    return std::max(float(buttons->Count()) * buttonGrid->cell.x - AutoDragX, 0.f);
}

void CropSeedWidget::OnUpdateState() {
    constexpr float Slack = 10;
    PopupBaseType0::OnUpdateState();
    // An arrow is enabled only if at least 10 units remain on its side. If everything fits on one
    // page, MaxScrollPos() is 0 and both arrows are disabled.
    arrowButtonL->enableButton = ScrollPos() >= Slack;
    arrowButtonR->enableButton = ScrollPos() <= MaxScrollPos() - Slack;
}

void CropSeedWidget::OnClickLeftArrow() { StartUnlessRunning(pageScroll, ScrollBy(-AutoDragX)); }

void CropSeedWidget::OnClickRightArrow() { StartUnlessRunning(pageScroll, ScrollBy(AutoDragX)); }

Routine CropSeedWidget::ScrollBy(float distance) {
    constexpr float Duration = 0.4f;
    scrollView->DisableSpring();
    // The target stays within the bar: with a maximum of 660, a click at 540 leads to 660, not to
    // 1080.
    float from = ScrollPos(), to = std::clamp(from + distance, 0.f, MaxScrollPos());
    for (float time = 0; time < Duration; time += Time::delta) {
        scrollView->ScrollTo({-TweenCurve(TweenType::easeInOutQuad, from, to, time / Duration), 0, 0});
        YIELD();
    }
    // The loop ends without drawing the moment when time reaches Duration, so this step lands
    // exactly on the target.
    scrollView->ScrollTo({-to, 0, 0});
}
