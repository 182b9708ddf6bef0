/*
 * Collects a report about another player and sends it to the login hub. The static Open functions
 * fill in the type, the player and the content; the player's profile is then taken from the cache
 * or requested, as its ID is part of the report. A report about words is sent directly, whereas a
 * picture is uploaded first and the report carries its link. The wait panel covers profile
 * requests, the choice of a picture and sending, and while it plays, clicks on the buttons are
 * ignored.
 */
#include "features/profile/report_widget.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "engine/app/application.h"
#include "engine/device/culture.h"
#include "engine/object/component_type.h"
#include "engine/render/image.h"
#include "features/profile/photo_permission.h"
#include "foundation/log/log_channels.h"
#include "net/net_message_context.h"
#include "platform/device/photo_selector.h"
#include "platform/hub/quillon_hub_main.h"
#include "platform/hub/quillon_hub_web_api.h"
#include "platform/native/t_native_calls.h"
#include "protocol/avatar.h"
#include "requests/avatar/profile_requests.h"
#include "state/social/social_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/system_result_alert.h"

COMPONENT(ReportWidget, PopupBaseType1, (), (OnClickSubmit, OnClickAttachFile, OnSuccess, OnError))

namespace {
struct ReportKind {
    int reasonID; // the login hub's ID for this reason
    const char *title, *description;
};
}

// The numbers must match the reasons that the hub knows. Types other than words and pictures,
// including REPORT_NONE, fall back to reason 1.
static ReportKind KindOf(ReportType type) {
    switch (type) {
    case ReportType::REPORT_COMMENT: return {3, "Report_type_03", "Report_desc_03"};
    case ReportType::REPORT_PICTURE: return {2, "Report_type_02", "Report_desc_02"};
    default: return {1, "Report_type_01", "Report_desc_01"};
    }
}

// The fields are handed over through `fill`, since OnUpdateView needs the type and content to
// choose the title and buttons, and the avatar ID to find the profile.
static void Open(Action<Ptr<ReportWidget>> fill) {
    UIManager::Instance().ChangeToGUIView<ReportWidget>(GUIViewOption::HUD, std::move(fill));
}

void ReportWidget::OpenForText(int64_t writerID, std::string words) {
    Open([=](auto report) {
        report->reportType = ReportType::REPORT_COMMENT;
        report->avatarID = writerID;
        report->source = words;
    });
}

void ReportWidget::OpenForPicture(int64_t avatarID, Ref<gfx::Image> picture) {
    Open([=](auto report) {
        report->reportType = ReportType::REPORT_PICTURE;
        report->avatarID = avatarID;
        report->sourceTexture = picture;
    });
}

// ---- the reported player

void ReportWidget::OnSetupView() { waitPanel->Bind(requests->Lock.AsStream()); }

void ReportWidget::OnUpdateView() {
    title->text = StringUtil::GetUIString(KindOf(reportType).title);
    // The buttons depend only on the content, so they are right even while the profile is loading.
    UpdateButtons();
    socialData = SocialData::FindFresh(avatarID);
    if (socialData) return FetchDataToView();
    if (requests->TryLock()) NetworkHelper::SendAvatarPreview(avatarID)->Unlock(requests);
}

// Only the first response for the reported player counts. If there is still no fresh data,
// FetchDataToView closes the report with an alert.
void ReportWidget::FetchData(int64_t fetchedAvatarID) {
    if (fetchedAvatarID != avatarID || socialData) return;
    socialData = SocialData::FindFresh(avatarID);
    FetchDataToView();
}

void ReportWidget::FetchDataToView() {
    auto preview = socialData ? socialData->AvatarInfo : nullptr;
    if (!preview) {
        UIManager::Instance().ChangeToBasicState();
        return WidgetManager::Instance().Alert(AlertMessageType::Prohibition, "Alert_UnknownUser");
    }
    who->text = preview->Nickname;
    description->text = StringUtil::GetUIString(KindOf(reportType).description);
    profile->SetHead(avatarID, preview->Head);
}

// Exactly one of the two actions is available: attaching while there is no content, submitting
// once there is. The grid is laid out again because hiding the attach button leaves a gap.
void ReportWidget::UpdateButtons() {
    attach->SetActive(!HasContent());
    submit->enableButton = HasContent();
    buttons->Reposition();
}

// ---- attaching a picture

void ReportWidget::OnClickAttachFile() {
    if (HasContent() || waitPanel->IsPlaying()) return;
    // If permission is missing, this click only asks for it; the player has to tap again after
    // granting it.
    if (!PhotoPermission::IsGrantedOrAsk(object)) return;
    CurrentActivity::SelectPhoto(object, Application::DataFolder() + "/report.png");
    // Plays until OnSuccess or OnError reports the outcome, and keeps both buttons from reacting
    // in the meantime.
    waitPanel->Play();
}

void ReportWidget::OnSuccess(std::string path) {
    waitPanel->Stop();
    LCon::Log("Image path: {0}", path);
    // If no picture can be read, HasContent stays false and the attach button remains, so the
    // player can choose again.
    sourceTexture = PhotoSelector::Read(path);
    UpdateButtons();
}

void ReportWidget::OnError(std::string problem) {
    waitPanel->Stop();
    LCon::Log("No image: {0}", problem);
}

// ---- sending

// The name contains the seconds, because two reports about the same player may be less than a minute apart.
static std::string PictureName(int64_t avatarID) {
    // For player 42 this gives "42_", fourteen digits from the year down to the second, and
    // ".png". The invariant culture keeps the phone's language from changing the digits.
    return std::to_string(avatarID) + "_" + Culture::Invariant()->FormatDate(ServerClock->Now(), "yyyyMMddHHmmss") +
           ".png";
}

void ReportWidget::OnClickSubmit() {
    // The profile must have arrived, because SendReport reads the avatar ID from it. The check of
    // the wait panel stops a second tap from sending the report twice.
    if (!HasContent() || !socialData || waitPanel->IsPlaying()) return;
    if (QuillonHubMain::GetHubUrl().empty()) // there is no hub that could receive the report
        return WidgetManager::Instance().Alert(AlertMessageType::Prohibition, "Alert_TryAgain");
    waitPanel->Play();
    if (reportType == ReportType::REPORT_COMMENT) return SendReport(source);
    // The screen may be gone when the upload ends, so the callbacks check their pointer before
    // using it. A failed upload leaves the report open, and the player can submit it again.
    QuillonHubWebAPI::UploadReportFile(
        sourceTexture, PictureName(avatarID),
        [screen = Ptr(this)](std::string link) {
            if (screen) screen->SendReport(link);
        },
        [screen = Ptr(this)](Ref<SystemResult> problem) {
            if (screen) screen->OnFailed(problem);
        });
}

// `reportData` is either the reported words or the link to the uploaded picture. The reason's
// description goes along in the language of the game's texts.
void ReportWidget::SendReport(std::string reportData) {
    auto kind = KindOf(reportType);
    std::string text = StringUtil::GetUIString(kind.description);
    if (CheckScript("SendReport", /*otherwise=*/false, {socialData, kind.reasonID, text, reportData})) return;
    QuillonHubWebAPI::SubmitNewReport(
        std::to_string(socialData->AvatarId), kind.reasonID, text, reportData,
        [screen = Ptr(this)] {
            if (!screen) return;
            screen->waitPanel->Stop();
            WidgetManager::Instance().Alert(AlertMessageType::Info, "Report_sent");
            UIManager::Instance().ChangeToBasicState();
        },
        [screen = Ptr(this)](Ref<SystemResult> problem) {
            if (!screen) return;
            // Unlike after a failed upload, the game returns to its basic state before the problem
            // is shown.
            UIManager::Instance().ChangeToBasicState();
            screen->OnFailed(problem);
        });
}

void ReportWidget::OnFailed(Ref<SystemResult> problem) {
    waitPanel->Stop();
    Screens::ProcessSystemResult(problem, Screens::ResultAction::Default);
}
