/*
 * Passes requests for player images to the matching downloader. SetProfileServers must be called
 * before the thumbnail and HQ downloads, whose URLs start with its address.
 */
#include "platform/in_game_tools.h"
#include "engine/object/component_type.h"
#include "foundation/text/format.h"

COMPONENT(InGameTools, Component)

void InGameTools::SetProfileServers(std::string uploadUrl, std::string downloadUrl) {
    profileUploader->apiUrl = profileHQUploader->apiUrl = uploadUrl;
    profileDownloadUrl = std::move(downloadUrl);
}

void InGameTools::DownloadProfileThumbnail(int64_t key, PictureAction action) {
    profileDownloader->Download(key, Format("{0}/{1}.jpg", profileDownloadUrl, key), action);
}

// Key 1234 becomes 1234h.jpg, but is still cached as 1234, which is why the large images need
// their own downloader.
void InGameTools::DownloadProfileHQ(int64_t key, PictureAction action) {
    profileHQDownloader->Download(key, Format("{0}/{1}h.jpg", profileDownloadUrl, key), action);
}

void InGameTools::DownloadHead(int64_t key, std::string url, PictureAction action) {
    profileDownloader->Download(key, std::move(url), action);
}
