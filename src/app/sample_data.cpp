/*
 * Fills DataManager with a made-up player and town, and reads the tables and dialogue scripts from
 * the starter bundles. The tables must be there before the player, whose look comes from a preset
 * row. Tables that are already loaded are kept, while the player, the town and the house are new
 * objects on each call.
 */
#include "app/sample_data.h"
#include "characters/looks/character_outfit.h"
#include "core/locale/app_blueprint_storage.h"
#include "core/resources/dialog_storage.h"
#include "engine/assets/asset_bundle.h"
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/lookup.h"
#include "protocol/table.h"
#include "state/avatar/character_appearence_data.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/screen_calls.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/house_data.h"
#include "state/town/town_data.h"

void LoadSampleTables() {
    BlueprintStorage::Load(EngineBinaryResourceInAssetBundle(
        AssetBundle::Open(STARTER_BUNDLES "/blueprint_data.fwrs"), /*patches=*/{}, /*patchFolder=*/""));
    for (auto [id, tutorial] : Table<Blueprint::Tutorial>()) tutorial->Activation = false; // samples have no tutorials
    // Runs after the loop above, so the tutorials are already inactive when their scenes are
    // created.
    ScreenCalls::CreateTutorialScenes();
}

std::vector<Ref<TextAsset>> SampleScripts() {
    std::vector<Ref<TextAsset>> scripts;
    auto bundle = AssetBundle::Open(STARTER_BUNDLES "/game_data.fwrs");
    for (auto& script : bundle->LoadAll("Assets/Abs/GameData/Dialogs", TextAsset::Kind))
        scripts.push_back(As<TextAsset>(script));
    return scripts;
}

void LoadSampleScripts() {
    auto& storage = DialogStorage::Instance();
    // A script whose name is already stored is skipped, so repeated calls are harmless and scripts
    // loaded earlier win.
    for (auto& script : SampleScripts())
        if (!storage.Contains(script->name)) storage.LoadFromString(script->text, script->name);
}

void CreateSamplePlayerAndTown() {
    if (!AppBlueprintStorage::Instance().IsLoaded()) AppBlueprintStorage::Instance().Load();
    if (!BlueprintStorage::IsLoaded()) LoadSampleTables();
    auto& data = DataManager::Instance();
    // Both names refer to the same new object, so what is set through `me` below ends up in
    // DataManager.
    auto me = data.MyAvatar = New<MyAvatarData>();
    data.Town = New<TownData>();
    data.Town->Name = "Maple Hill";
    data.Town->FieldPoint = 1250;
    data.MyHouse = New<HouseData>();
    data.MyHouse->InteriorPoint = 340;
    // The row is dereferenced without a test, so the tables must contain preset 1.
    me->Appearence->CopyFrom(*CharacterHelper::LookOfPreset(*Row<Blueprint::PcPreset>(1)));
    me->Money->FxCoin = 12345;
    me->Money->FxHeart = 87;
    me->Money->FxCrystal = 240;
    // With the maximum below, 120 of 400 is a progress of 30 percent.
    me->Stat->FxExp = 120;
    me->Stat->FxMaxExp = 400;
    me->FXLevel = 12;
}
