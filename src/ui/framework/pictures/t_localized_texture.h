#pragma once
#include "engine/ui/element.h"

// Gives the TextureView beside it a picture by folder and name when it goes on without one.
//   Banner  @TextureView size=600,200  @TLocalizedTexture path=Banner textureName=Sale useLocale       Banner/en/Sale
class TLocalizedTexture final : public Component {
public:
    NESTED_ENUM(TextureSource, Internal, GUITex, GUITexItem, GUITexFullScreen) // the program's own, or a kind of bundle
    TextureSource source = TextureSource::Internal;
    int bundleNumber = 0;
    std::string path, textureName;
    bool useLocale = false; // the picture lies in the folder of the player's language

    void ApplyTexture(); // one that can't be loaded is a warning, and leaves the widget as it is
    void OnEnable() override;

private:
    Ref<gfx::Image> Load(const std::string& name) const;
};
