#pragma once
#include "features/social/image_downloader.h"
#include "platform/publisher/reward_ads.h"

// Tools that are there in every scene, on an object of their own.
class InGameTools final : public Component { // TODO pictures of the screen and of the gallery, uploads
public:
    using PictureAction = Ref<GOAction<Ref<gfx::Image>>>;

    // Pictures of players, by the numbers of their avatars.
    void DownloadProfileThumbnail(int64_t key, PictureAction action);
    void DownloadProfileHQ(int64_t key, PictureAction action);
    void DownloadHead(int64_t key, std::string url, PictureAction action);

    void SetProfileServers(std::string uploadUrl, std::string downloadUrl) { // from the entry service
        profileUploadUrl = std::move(uploadUrl);
        profileDownloadUrl = std::move(downloadUrl);
    }
    std::string profileUploadUrl, profileDownloadUrl; // where they lie
    Child<ImageDownloader> profileDownloader{"Profiles"};
    Child<ImageDownloader> profileHQDownloader{"Profiles (HQ)"}; // the large ones
    Child<ImageDownloader> imageDownloader{"Images"};            // of events and shops
    Child<RewardAds> ads{""};
};
