/*
 * Reads dialogue scripts from the game's data and passes their text to LoadFromString, either all
 * at once or one by key.
 */
#include "core/resources/dialog_storage.h"
#include "core/resources/resource_helper.h"
#include "engine/assets/asset_kind.h"
#include "engine/time/local_clock.h"
#include "foundation/log/log_channels.h"

static constexpr char DialogFolder[] = "Dialogs";

TimeSpan DialogStorage::LoadAll() {
    // Set before loading, so it stays true even if loading fails.
    loaded = true;
    DateTime start = LocalClock::Now();
    try {
        auto assets = ResourceHelper::LoadAll(E_BUNDLE_TYPE::GameData, DialogFolder, TextAsset::Kind);
        if (assets.empty()) QCon::LogError("The game's data has no dialogue scripts");
        for (auto& asset : assets) LoadFromString(As<TextAsset>(asset)->text, As<TextAsset>(asset)->name);
    } catch (const std::exception& failure) {
        // An exception ends the loop, so the scripts after it aren't loaded by this call.
        QCon::LogError(failure.what());
    }
    return LocalClock::Now() - start;
}

Ref<Zavivuvev::DialogResource> DialogStorage::Load(const std::string& key) {
    // The key intro gives Dialogs/intro.xml.
    auto asset = ResourceHelper::Load<TextAsset>(E_BUNDLE_TYPE::GameData, -1, DialogFolder + ("/" + key) + ".xml");
    return asset ? LoadFromString(asset->text, key) : nullptr;
}
