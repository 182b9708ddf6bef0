/*
 * Hands each call straight on to the code that handles it, so callers need only the small header
 * and none of the UI headers included here. The functions keep no state of their own.
 */
#include "state/screen_calls.h"
#include "features/main_hud/main_hud_widget.h"
#include "features/rewards/asset_changeset_manager.h"
#include "features/tutorials/cutscene_manager.h"
#include "jobs/session/curtain_failure.h"
#include "protocol/login.h"
#include "ui/framework/script/script_manager.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

namespace ScreenCalls {
void CreateTutorialScenes() { CutsceneManager::Instance().CreateTutorialScenes(); }

void FlushAssetChanges() { AssetChangesetManager::Instance().Flush(); }

void AbortIfPlayerWaits(std::exception_ptr failure) { CurtainFailure::AbortIfPlayerIsWaiting(std::move(failure)); }

void AlertProhibition(std::string text) {
    WidgetManager::Instance().AlertWithString(AlertMessageType::Prohibition, text);
}

void AddEventPopup() { UIManager::Instance().AddEventPopup(); }

void FlyHeadFrame(int32_t frameID) { AssetChangesetManager::Instance().PlayHeadFrameEffect(frameID); }

// The script's function is found by its name in a string, so the compiler won't notice if the two
// drift apart. The same goes for the other script calls below.
void UpdateRedDot() { WidgetManager::Instance().CallScript(MainHUDWidget::Id, "UpdateRedDot"); }

void UpdateFirstPurchase() { WidgetManager::Instance().CallScript("Multi Shop Widget", "UpdateFirstPurchase"); }

void PassBagToScripts(Ref<Orvo::AvatarBag> bag) { ScriptManager::Call("SetChineseData", {bag}); }
}
