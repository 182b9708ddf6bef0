#pragma once
#include "platform/device/photo_selector.h"
#include "platform/device/screen_capture.h"
#include "platform/images/image_downloader.h"
#include "platform/images/image_storage.h"
#include "platform/images/image_uploader.h"
#include "platform/publisher/reward_ads.h"

// Transfers images, takes screenshots, and shows adverts. The only instance, GameManager->Tools, is kept when the scene
// changes.
class InGameTools final : public Component {
public:
    using PictureAction = Ref<GOAction<Ref<gfx::Image>>>;

    // These functions download images of players. `key` is the ID of the player's avatar.
    void DownloadProfileThumbnail(int64_t key, PictureAction action);
    void DownloadProfileHQ(int64_t key, PictureAction action);
    void DownloadHead(int64_t key, std::string url, PictureAction action);

    void SetProfileServers(std::string uploadUrl, std::string downloadUrl); // the URLs come from the entry service
    std::string profileDownloadUrl;
    Child<ScreenCapture> screenCapture{""};
    Child<PhotoSelector> photoSelector{""};
    Child<ImageStorage> profileStorage{"Profiles"}, profileHQStorage{"Profiles (HQ)"};
    Child<ImageUploader> profileUploader{"Profiles"}, profileHQUploader{"Profiles (HQ)"};
    Child<ImageDownloader> profileDownloader{"Profiles"};
    Child<ImageDownloader> profileHQDownloader{"Profiles (HQ)"}; // the large images
    Child<ImageDownloader> imageDownloader{"Images"};            // for events and shops
    Child<RewardAds> ads{""};
};
