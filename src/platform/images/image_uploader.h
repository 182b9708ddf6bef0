#pragma once
#include "engine/object/component.h"
#include "engine/object/enum_type.h"
#include "foundation/go_action.h"

namespace gfx {
class Image;
}
class WebRequest;

// Uploads the player's own image to the image service, or deletes it there. Failed requests aren't repeated.
// `customParam` is added to the query, such as postfix=h.
class ImageUploader final : public Component {
public:
    NESTED_ENUM(ImageFormat, PNG, JPEG)
    using Handler = Ref<GOAction<bool>>; // receives whether the request succeeded; may be null

    ImageUploader();
    std::string apiUrl; // replaced by the URL from the entry service
    ImageFormat imageFormat = ImageFormat::PNG;

    void Upload(int64_t key, Ref<gfx::Image> texture, Handler uploadHandler, std::string customParam = "");
    void Upload(int64_t key, std::string data, Handler uploadHandler, std::string customParam = "");
    void Delete(int64_t key, Handler deleteHandler, std::string customParam = "");

private:
    std::string UrlFor(int64_t key, const std::string& customParam) const;
    static Routine UploadImage(Ref<WebRequest> request, Handler handler);
    static Routine DeleteImage(Ref<WebRequest> request, Handler handler);
};
