/*
 * Sends the player to the download scene if there are new assets, and holds back the chain that
 * asked. Without new assets, both routines end at once and the chain goes on. Otherwise they wait
 * for the player's answer where one is needed, and finish with a wait that never ends, so that no
 * later step runs while the scene changes.
 */
#include "app/startup/download_question.h"
#include "app/startup/flow_step.h"
#include "core/assets/asset_bundle_loader.h"
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "core/locale/string_util.h"
#include "core/resources/resource_helper.h"
#include "foundation/text/format.h"
#include "jobs/session/scene_helper.h"
#include "platform/native/t_native_calls.h"
#include "ui/framework/popups/question_widget.h"
#include "ui/framework/widget_manager.h"

namespace {
struct DownloadQuestion final : Obj {
    QuestionResult answer = QuestionResult::None;

    Routine Ask(std::string text, bool oneButtonMode) {
        WidgetManager::Instance().Show<QuestionWidget>([&](auto question) {
            question->questionText = text;
            question->oneButtonMode = oneButtonMode;
            // The callback shares ownership of this object, so even a late answer has somewhere to
            // go. None means that there is no answer yet.
            question->resultCallback = [asker = Ref(this)](QuestionResult result) { asker->answer = result; };
        });
        while (answer == QuestionResult::None) YIELD();
    }
};

bool HasNewAssets() { return ResourceHelper::GetAssetBundleLoader()->HasToDownloadNewAssetBundle(); }

float MegabytesToDownload() { // rounded down to one decimal
    // The integer division drops the rest: 5,500,000 bytes * 10 / 1,048,576 is 52, which gives
    // 5.2.
    return float(ResourceHelper::GetAssetBundleLoader()->GetTotalDownloadableSize() * 10 / (1 << 20)) / 10;
}

std::string DownloadSizeText() { return Format("{0}MB", MegabytesToDownload()); }

bool NeedsConsent() {
    constexpr int wifi = 1;
    return TNativeCalls::CheckNetworkAvailable() != wifi ||
           MegabytesToDownload() >= GameConfig::AssetBundleSettings::DownloadSizeInMBWithoutUserConfirmationOnWifi;
}
}

Routine ConfirmDownloadingNewAssets() {
    if (!HasNewAssets()) co_return;
    // Stays true if no question is needed.
    bool agrees = true;
    if (NeedsConsent()) {
        auto question = New<DownloadQuestion>();
        YIELD(question->Ask(StringUtil::GetAppUIString("ABProgress_Confirm", DownloadSizeText()), false));
        agrees = question->answer == QuestionResult::Yes;
    }
    if (agrees)
        SceneHelper::LoadDownloadScene();
    else
        GameManager->Quit();
    YIELD(Forever());
}

Routine NotifyDownloadingNewAssets() {
    if (!HasNewAssets()) co_return;
    auto notice = New<DownloadQuestion>();
    YIELD(notice->Ask(StringUtil::GetUIString("alert_new_asset_updates", DownloadSizeText()), true));
    SceneHelper::LoadDownloadScene();
    YIELD(Forever());
}
