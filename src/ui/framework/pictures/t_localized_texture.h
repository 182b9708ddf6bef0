#pragma once
#include "engine/ui/element.h"

// Loads a texture by folder and name for the TextureView on its object, if the view has no texture when this component
// is enabled.
//   Banner  @TextureView size=600,200  @TLocalizedTexture path=Banner textureName=Sale useLocale       Banner/en/Sale
class TLocalizedTexture final : public Component {
public:
    // The application's own files, or a kind of asset bundle.
    NESTED_ENUM(TextureSource, Internal, GUITex, GUITexItem, GUITexFullScreen)
    TextureSource source = TextureSource::Internal;
    int bundleNumber = 0;
    std::string path, textureName;
    bool useLocale = false; // the texture is in the folder of the player's language

    void ApplyTexture(); // if the texture can't be loaded, logs a warning and changes nothing
    void OnEnable() override;

private:
    Ref<gfx::Image> Load(const std::string& name) const;
};
