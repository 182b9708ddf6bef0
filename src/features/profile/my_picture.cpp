// The MySocialInfoWidget menu for changing the player's picture. Each picture is uploaded in two sizes: a small one,
// and a large one for viewing.
#include "core/events/world_event_manager.h"
#include "core/game/game_manager.h"
#include "engine/object/per_game.h"
#include "engine/render/image.h"
#include "features/profile/my_social_info_widget.h"
#include "features/profile/photo_permission.h"
#include "foundation/text/format.h"
#include "jobs/social/peer_jobs.h"
#include "platform/in_game_tools.h"
#include "protocol/avatar.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/town/resident_data.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/pictures/head_pictures.h"
#include "ui/framework/widget_manager.h"

static constexpr char LargePicture[] = "postfix=h";

namespace {
struct PictureChanges final : Obj { // numbered in the order in which the player makes them
    int latest = 0, latestInEffect = 0;
};
PerGame<PictureChanges> changes;
}

static void SetOwnHead(int32_t headID, std::string url) {
    auto& data = DataManager::Instance();
    auto head = New<Orvo::AvatarHead>();
    if (data.MyAvatar->Head) head->HeadImageFrameId = data.MyAvatar->Head->HeadImageFrameId;
    head->HeadId() = headID;
    head->RemoteUrl = std::move(url);
    data.MyAvatar->Head = head;
    if (data.Resident && data.IsInMyTown()) data.Resident->Head = head;
    Jobs::SendOwnDetails();
}

void MySocialInfoWidget::ResetPictureMenu() {
    pictureTooltip->SetActive(false);
    auto head = DataManager::Instance().MyAvatar->Head;
    removePictureEnabler->enableButton = head && head->HeadId() == EngineUtil::UploadedHead;
}

void MySocialInfoWidget::OnClickTakePicture() {
    pictureTooltip->SetActive(false);
    if (!PhotoPermission::IsGrantedOrAsk(object)) return;
    GameManager->Tools->photoSelector->StartCamera([id = avatarID](auto picture) { UploadPicture(id, picture); });
}

void MySocialInfoWidget::OnClickCameraAlbum() {
    pictureTooltip->SetActive(false);
    if (!PhotoPermission::IsGrantedOrAsk(object)) return;
    GameManager->Tools->photoSelector->StartAlbum([id = avatarID](auto picture) { UploadPicture(id, picture); });
}

static void SendLargePicture(int64_t avatarID, Ref<gfx::Image> picture) {
    auto keep = [=](bool sent) {
        if (sent) GameManager->Tools->profileHQDownloader->UpdateCache(avatarID, picture);
    };
    GameManager->Tools->profileHQUploader->Upload(
        avatarID, picture, GOAction<bool>::New()->OnAlways(keep), LargePicture);
}

// Blends the picture with white, because it is sent as a JPEG, in which transparent pixels would be black.
static void BlendWithWhite(gfx::Image& picture) {
    for (size_t i = 0; i < picture.pixels.size(); i += 4) {
        uint8_t* pixel = &picture.pixels[i];
        if (pixel[3] == 255) continue; // opaque, like all pixels of a photo
        for (int part : {0, 1, 2}) pixel[part] = uint8_t(255 - (255 - pixel[part]) * pixel[3] / 255);
        pixel[3] = 255;
    }
}

// The new picture takes effect as soon as its small version has been uploaded, even if the screen has been closed.
void MySocialInfoWidget::UploadPicture(int64_t id, Ref<gfx::Image> picture) {
    if (!IsMe(id)) return; // the player has switched accounts in the meantime
    BlendWithWhite(*picture);
    constexpr int SmallSide = 128, LargeSide = 512;
    auto small = GUIUtil::ResizeAndCrop(*picture, SmallSide, SmallSide);
    auto large = GUIUtil::ResizeAndCrop(*picture, LargeSide, LargeSide);
    auto onSent = [id, small, large, change = ++changes->latest](bool sent) {
        if (change < changes->latestInEffect) return; // the player has removed or replaced the picture in the meantime
        if (!sent) return WidgetManager::Instance().Alert(AlertMessageType::Prohibition, "Alert_TryAgain");
        changes->latestInEffect = change;
        auto tools = GameManager->Tools;
        // While the player logs in again, there is no avatar. The server then sends the new head with the login.
        if (IsMe(id)) SetOwnHead(EngineUtil::UploadedHead, Format("{0}/{1}.jpg", tools->profileDownloadUrl, id));
        tools->profileDownloader->UpdateCache(id, small);
        SendLargePicture(id, large);
        if (auto profile = As<MySocialInfoWidget>(Of(id))) {
            profile->UpdateMyProfileThumbnail(small);
            profile->ResetPictureMenu();
        }
        WorldEventManager::Instance().SendEvent(E_WORLD_EVENT::UI_MY_PROFILE_PICTURE_UPLOADED);
    };
    GameManager->Tools->profileUploader->Upload(id, small, GOAction<bool>::New()->OnAlways(onSent));
}

// The picture disappears immediately. It comes back if the server couldn't remove it, because others still see it.
void MySocialInfoWidget::OnClickRemovePicture() {
    const int change = changes->latestInEffect = ++changes->latest;
    auto onResponse = [id = avatarID, url = DataManager::Instance().MyAvatar->Head->RemoteUrl, change](bool removed) {
        if (removed || !IsMe(id) || change < changes->latestInEffect) return;
        WidgetManager::Instance().Alert(AlertMessageType::Prohibition, "Alert_TryAgain");
        SetOwnHead(EngineUtil::UploadedHead, url);
        if (auto profile = As<MySocialInfoWidget>(Of(id))) {
            profile->ShowFace();
            profile->ResetPictureMenu();
        }
    };
    auto tools = GameManager->Tools;
    tools->profileDownloader->DeleteCache(avatarID);
    tools->profileHQDownloader->DeleteCache(avatarID);
    tools->profileUploader->Delete(avatarID, GOAction<bool>::New()->OnAlways(onResponse));
    tools->profileHQUploader->Delete(avatarID, nullptr, LargePicture);
    SetOwnHead(/*headID=*/0, "");
    ShowFace();
    ResetPictureMenu();
}
