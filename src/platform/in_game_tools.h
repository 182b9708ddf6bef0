#pragma once
#include "platform/device/photo_selector.h"
#include "platform/device/screen_capture.h"
#include "platform/images/image_downloader.h"
#include "platform/images/image_storage.h"
#include "platform/images/image_uploader.h"
#include "platform/publisher/reward_ads.h"

// Tools that are there in every scene, on an object of their own.
class InGameTools final : public Component {
public:
    using PictureAction = Ref<GOAction<Ref<gfx::Image>>>;

    // Pictures of players, by the numbers of their avatars.
    void DownloadProfileThumbnail(int64_t key, PictureAction action);
    void DownloadProfileHQ(int64_t key, PictureAction action);
    void DownloadHead(int64_t key, std::string url, PictureAction action);

    void SetProfileServers(std::string uploadUrl, std::string downloadUrl); // from the entry service
    std::string profileDownloadUrl;
    Child<ScreenCapture> screenCapture{""};
    Child<PhotoSelector> photoSelector{""};
    Child<ImageStorage> profileStorage{"Profiles"}, profileHQStorage{"Profiles (HQ)"};
    Child<ImageUploader> profileUploader{"Profiles"}, profileHQUploader{"Profiles (HQ)"};
    Child<ImageDownloader> profileDownloader{"Profiles"};
    Child<ImageDownloader> profileHQDownloader{"Profiles (HQ)"}; // the large ones
    Child<ImageDownloader> imageDownloader{"Images"};            // of events and shops
    Child<RewardAds> ads{""};
};
