#include "state/screen_calls.h"
#include "features/rewards/asset_changeset_manager.h"
#include "features/tutorials/cutscene_manager.h"
#include "ui/framework/widget_manager.h"

namespace ScreenCalls {
void CreateTutorialScenes() { CutsceneManager::Instance().CreateTutorialScenes(); }

void FlushAssetChanges() { AssetChangesetManager::Instance().Flush(); }

void AlertProhibition(std::string text) {
    WidgetManager::Instance().AlertWithString(AlertMessageType::Prohibition, text);
}
}
