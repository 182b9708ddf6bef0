/*
 * Sends an image with a PUT request, or removes it with a DELETE request, and tells the handler
 * whether that worked. Both forms of Upload end in the same routine. The URL is built when the
 * request is made, so a later change of `apiUrl` or of the session key affects only later
 * requests.
 */
#include "platform/images/image_uploader.h"
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "engine/object/component_type.h"
#include "engine/render/image.h"
#include "engine/web/web_request.h"
#include "foundation/files/shipped_settings.h"
#include "foundation/text/format.h"
#include "state/session/connection_info.h"

COMPONENT(ImageUploader, Component, (imageFormat))

ImageUploader::ImageUploader() : apiUrl(ShippedSettings("deployment.ini").Get("ProfileImageApiUrl")) {}

std::string ImageUploader::UrlFor(int64_t key, const std::string& customParam) const {
    return Format("{0}/{1}?sessionKey={2}&{3}", apiUrl, key, GameManager->Connection->GlobalSessionKey, customParam);
}

void ImageUploader::Upload(int64_t key, Ref<gfx::Image> texture, Handler uploadHandler, std::string customParam) {
    constexpr int quality = 75;
    // The texture is dereferenced here, so it must not be null.
    auto data = imageFormat == ImageFormat::JPEG ? gfx::EncodeJpeg(*texture, quality) : gfx::EncodePng(*texture);
    Upload(key, std::move(data), uploadHandler, customParam);
}

void ImageUploader::Upload(int64_t key, std::string data, Handler uploadHandler, std::string customParam) {
    // The type follows `imageFormat`, not the bytes, so a caller that passes encoded data must
    // have used that format.
    auto type = imageFormat == ImageFormat::JPEG ? "image/jpeg" : "image/png";
    StartRoutine(UploadImage(WebRequest::Put(UrlFor(key, customParam), std::move(data), type), uploadHandler));
}

void ImageUploader::Delete(int64_t key, Handler deleteHandler, std::string customParam) {
    StartRoutine(DeleteImage(WebRequest::Delete(UrlFor(key, customParam)), deleteHandler));
}

Routine ImageUploader::UploadImage(Ref<WebRequest> request, Handler handler) {
    request->timeout = float(GameConfig::Network->EngineWebRequestTimeOuInSecForTransferImages);
    YIELD(request);
    // An empty response counts as a failure, even if the request itself succeeded.
    if (handler) handler->Do(!request->Failed() && !request->response.empty());
}

Routine ImageUploader::DeleteImage(Ref<WebRequest> request, Handler handler) {
    request->timeout = float(GameConfig::Network->EngineWebRequestTimeOuInSec);
    YIELD(request);
    constexpr int notFound = 404; // such as when the response to an earlier attempt was lost
    // A 404 counts as success, because the image is gone either way.
    if (handler) handler->Do(!request->Failed() || request->status == notFound);
}
