#pragma once
#include "engine/object/component.h"
#include "engine/render/image.h"

// Lets the player take a photo, or choose one of the album, for which the phone shows pages of its own.
class PhotoSelector final : public Component {
public:
    // Gets the picture; it never runs when the player has thought better of it. A new request takes the last one's place.
    using PictureHandler = Action<Ref<gfx::Image>>;
    void StartCamera(PictureHandler pictureHandler);
    void StartAlbum(PictureHandler pictureHandler);

    void OnSuccess(std::string filePath); // the phone answers
    void OnError(std::string error);

    static std::string GetFullPath(std::string path); // of a new picture, when it is empty
    // Null, with a notice to the player, when it is no picture or too large: he may have chosen any file.
    static Ref<gfx::Image> Read(const std::string& file);

private:
    static std::string GetFileName();
    PictureHandler pictureHandler;
};
