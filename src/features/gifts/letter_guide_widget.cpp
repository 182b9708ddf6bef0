/*
 * Shows a hint chosen by letterType and, on a tap, leads the player to a cell where a gift can be
 * left. The handler returns to the basic UI state, searches from the player's own cell, points the
 * camera at the result and starts the walk. On arrival a queued UI job begins the gift.
 */
#include "features/gifts/letter_guide_widget.h"
#include "characters/players/player_helper.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_helper.h"
#include "core/locale/string_util.h"
#include "core/resources/layer_def.h"
#include "engine/object/component_type.h"
#include "state/data_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/grid/grid_system.h"
#include "world/objects/ground_casts.h"

COMPONENT(LetterGuideWidget, PopupBaseType1, (), (OnClickGoToWrite))

void LetterGuideWidget::OnUpdateView() {
    // Indexed by the value of UILetterType, so the order must follow that enum. A new type needs
    // an entry here, or the lookup reads past the end.
    constexpr const char* texts[] = {
        "Letter_GuideToWrite", "HudParcel_GuideToWrite", "Rose_GuideToWrite", "HudDailyGift_GuideToPresent"};
    description->text = StringUtil::GetUIString(texts[size_t(letterType)]);
}

void LetterGuideWidget::OnClickGoToWrite() {
    auto player = PlayerHelper::GetPlayer();
    UIManager::Instance().ChangeToBasicState();
    if (!player) return;
    GridPos from = player->CurrentGridPos();
    auto cell = GridSystem::Instance().SearchLetterDroppableGrid(/*outdoor=*/true, from.gridX, from.gridY);
    if (!cell) return;
    Vec3 place = MathFunctions::GetRayCastPhysicPosByGridPos(
        /*isOutdoor=*/true, {cell->GridX(), cell->GridY()}, LayerDef::maskForGroundHeight);
    GameManager->Scene->CameraController->SetLookAtTarget(place);
    // Copies the type instead of capturing this, so the callback doesn't need the widget to exist
    // when the walk ends.
    auto begin = [type = letterType] {
        // The player may be looking at a screen, and travel on from there before this job runs.
        JobHelper::PushUI(/*viaJob=*/false, [type, town = DataManager::Instance().Town] {
            if (DataManager::Instance().Town == town) Leaving::BeginGiftHere(type);
        });
    };
    player->MoveTo(place, /*stopDistance=*/0, begin, /*actionOnCanceled=*/nullptr);
}
