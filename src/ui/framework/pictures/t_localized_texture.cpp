/*
 * Puts together an asset name from folder, language and texture name, loads it from the chosen
 * source and hands the result to the TextureView. OnEnable does this only for a view without a
 * texture, so one that was set earlier stays.
 */
#include "ui/framework/pictures/t_localized_texture.h"
#include "core/locale/locale.h"
#include "core/resources/resource_helper.h"
#include "engine/app/log.h"
#include "engine/assets/assets.h"
#include "engine/object/component_type.h"

COMPONENT(TLocalizedTexture, Component, (source, bundleNumber, path, textureName, useLocale))

void TLocalizedTexture::OnEnable() {
    Component::OnEnable();
    if (auto view = Get<TextureView>(); view && !view->texture) ApplyTexture();
}

Ref<gfx::Image> TLocalizedTexture::Load(const std::string& name) const {
    auto from = [&](E_BUNDLE_TYPE bundle) { return ResourceHelper::Load<gfx::Image>(bundle, bundleNumber, name); };
    switch (source) {
    case TextureSource::GUITex: return from(E_BUNDLE_TYPE::GUITex);
    case TextureSource::GUITexItem: return from(E_BUNDLE_TYPE::GUITexItem);
    case TextureSource::GUITexFullScreen: return from(E_BUNDLE_TYPE::GUITexFullscreen);
    default: return Assets::BuiltIn()->Load<gfx::Image>(name);
    }
}

void TLocalizedTexture::ApplyTexture() {
    if (textureName.empty()) return;
    // The name is looked up without its extension: "Sale.png" becomes "Sale". Without a dot, rfind
    // returns npos and substr keeps the whole name.
    textureName = textureName.substr(0, textureName.rfind('.'));
    std::string folder = path.empty() ? "" : path + "/";
    // With an empty path the name starts with the language, as in "en/Sale".
    if (useLocale) folder += Locale::Current()->Lang() + "/";
    if (auto picture = Load(folder + textureName))
        Get<TextureView>()->texture = picture;
    else
        Log::Warning("Cannot load texture: " + path);
}
