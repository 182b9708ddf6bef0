#pragma once
#include "engine/object/component.h"
#include "engine/render/image.h"

// Lets the player take a photo, or choose one from the album, on the device's own screens.
class PhotoSelector final : public Component {
public:
    // Receives the image. It isn't called if the player cancels, or if the image can't be read. A new request replaces
    // the previous one.
    using PictureHandler = Action<Ref<gfx::Image>>;
    void StartCamera(PictureHandler pictureHandler);
    void StartAlbum(PictureHandler pictureHandler);

    void OnSuccess(std::string filePath); // called by CurrentActivity and FileChooser
    void OnError(std::string error);

    static std::string GetFullPath(std::string path); // returns a path for a new image if `path` is empty
    // Reads the file that the player chose. If it isn't an image or is too large, returns null and alerts them.
    static Ref<gfx::Image> Read(const std::string& file);

private:
    static std::string GetFileName();
    PictureHandler pictureHandler;
};
