/*
 * Turns typed values into entries of the global preferences and back. Each overload picks one of
 * three kinds of entry: integers and booleans go through SetInt, floats through SetFloat, and the
 * rest becomes text, such as ticks, "x,y" or Base64. Nothing records which type was written, so a
 * key must be read with the type that it was set with. Getters don't throw on damaged text: they
 * fall back to a default or an empty container. GetLocal and SetLocal bypass the preferences and
 * use iniFile, which the constructor loads.
 */
#include "state/session/player_local_data.h"
#include "core/config/game_config.h"
#include "core/resources/engine_util.h"
#include "engine/app/log.h"
#include "engine/app/preferences.h"
#include "engine/device/digest.h"
#include "engine/object/parse.h"
#include "foundation/text/json_util.h"
#include "protocol/table.h"
#include "protocol/text.h"
#include <algorithm>

// Joins with an underscore, so Key::ABHash and "town" give "ABHash_town". Changing the format
// would orphan the hashes that are already saved.
static std::string PrefixedKey(PlayerLocalData::Key prefix, const std::string& name) {
    return Name(prefix) + "_" + name;
}

static std::string ToText(DateTime time) { return std::to_string(time.ticks); }

// Also cleans up: text that isn't a number, or that stands for DateTime(), is deleted from the
// preferences, so even the const getters can change what is saved. A missing entry simply gives
// DateTime().
static DateTime ReadTime(const std::string& key) {
    DateTime time;
    auto text = Preferences::GetText(key);
    if (!text.empty() && (!Parse(text, time.ticks) || time == DateTime())) Preferences::Delete(key);
    return time;
}

// Reads a string such as "1.5,-2" into `numbers`. If it has too few parts, the rest stay unchanged. Returns false if a
// part isn't a number.
static bool ReadNumbers(std::string_view text, std::initializer_list<float*> numbers) {
    // For "1.5,-2" the first pass finds the comma at 3, parses "1.5" and drops four characters.
    // The second pass finds no comma, so substr takes the whole rest, "-2", and the loop ends.
    // Parts beyond the last number are ignored.
    for (float* number : numbers) {
        size_t comma = text.find(',');
        if (!Parse(text.substr(0, comma), *number)) return false;
        if (comma == text.npos) break;
        text.remove_prefix(comma + 1);
    }
    return true;
}

// Lists and dictionaries are saved as JSON in Base64.
static void to_json(nlohmann::json& json, const DateTime& time) { json = time.ticks; }

// The JSON library finds this pair by the argument's type when it converts a map with DateTime
// values. Because the map's keys aren't strings, it becomes an array of pairs: an entry 7 with 500
// ticks is saved as [[7,500]].
static void from_json(const nlohmann::json& json, DateTime& time) { json.get_to(time.ticks); }

// Strings in the items must be valid UTF-8, because dump throws on others and nothing here catches
// it.
template<class T> static void Write(PlayerLocalData::Key key, const T& items) {
    Preferences::SetText(Name(key), ToBase64(nlohmann::json(items).dump()));
}

// Bad Base64, malformed JSON and elements of the wrong type all end in the catch, which gives an
// empty container. One bad element therefore loses the whole list or dictionary.
template<class T> static T Read(const std::string& text) {
    try {
        return JsonUtil::Read(FromBase64(text).value()).get<T>();
    } catch (const std::exception&) {
        return {};
    }
}

PlayerLocalData::PlayerLocalData() {
    try {
        iniFile.InitFormFile(EngineUtil::GetPersistentDataPath() + "/PlayerData");
    } catch (const std::exception& e) {
        // A file that can't be loaded is only logged, so the object is still constructed and the
        // preferences still work.
        Log::Error(e.what());
    }
}

bool PlayerLocalData::Contains(Key key) const { return Preferences::Has(Name(key)); }

int PlayerLocalData::Get(Key key, int otherwise) const { return Preferences::GetInt(Name(key), otherwise); }

int64_t PlayerLocalData::Get(Key key, int64_t otherwise) const {
    // The parameter doubles as the output. The default survives only if Parse leaves its target
    // alone when the text is missing or isn't a number.
    Parse(Preferences::GetText(Name(key)), otherwise);
    return otherwise;
}

float PlayerLocalData::Get(Key key, float otherwise) const { return Preferences::GetFloat(Name(key), otherwise); }

std::string PlayerLocalData::Get(Key key, std::string otherwise) const {
    return Preferences::GetText(Name(key), std::move(otherwise));
}

Vec2 PlayerLocalData::Get(Key key, Vec2 otherwise) const {
    // Parsing into a separate vector keeps a half-read value from mixing with the default: "1,x"
    // returns all of `otherwise`. Text with too few parts still counts as read, so "3" sets x and
    // leaves y as Vec2 initialised it.
    Vec2 v;
    return ReadNumbers(Preferences::GetText(Name(key)), {&v.x, &v.y}) ? v : otherwise;
}

Vec3 PlayerLocalData::Get(Key key, Vec3 otherwise) const {
    Vec3 v;
    return ReadNumbers(Preferences::GetText(Name(key)), {&v.x, &v.y, &v.z}) ? v : otherwise;
}

DateTime PlayerLocalData::GetTime(Key key) const { return ReadTime(Name(key)); }

void PlayerLocalData::Set(Key key, int value) { Preferences::SetInt(Name(key), value); }

// Saved as text, unlike an int, so it must be read back with the int64_t overload of Get.
void PlayerLocalData::Set(Key key, int64_t value) { Preferences::SetText(Name(key), std::to_string(value)); }

void PlayerLocalData::Set(Key key, float value) { Preferences::SetFloat(Name(key), value); }

void PlayerLocalData::Set(Key key, std::string value) { Preferences::SetText(Name(key), std::move(value)); }

// ReadNumbers splits at every comma, so the numbers themselves must be written without one.
void PlayerLocalData::Set(Key key, Vec2 value) { Set(key, Format("{0},{1}", value.x, value.y)); }

void PlayerLocalData::Set(Key key, Vec3 value) { Set(key, Format("{0},{1},{2}", value.x, value.y, value.z)); }

void PlayerLocalData::Set(Key key, DateTime value) { Set(key, ToText(value)); }

template<class T> List<T> PlayerLocalData::GetList(Key key) const {
    auto text = Preferences::GetText(Name(key));
    if (text.empty()) return nullptr;
    // The caller gets a new list. Changes to it aren't saved until it is passed to SetList.
    auto list = New<List<T>>();
    for (auto& item : Read<std::vector<T>>(text)) list.push_back(item);
    return list;
}

template<class T> void PlayerLocalData::SetList(Key key, List<T> list) {
    // Null removes the entry, so GetList returns null again. An empty list is written as "[]",
    // which is "W10=" in Base64. That text isn't empty, so GetList returns an empty list and the
    // two cases stay distinct.
    if (list)
        Write(key, std::vector<T>(list.begin(), list.end()));
    else
        Delete(key);
}

template<class K, class V> std::map<K, V> PlayerLocalData::GetDictionary(Key key) const {
    // Unlike GetList, this doesn't tell a missing entry from an empty one: both give an empty map.
    return Read<std::map<K, V>>(Preferences::GetText(Name(key)));
}

template<class K, class V> void PlayerLocalData::SetDictionary(Key key, const std::map<K, V>& dictionary) {
    Write(key, dictionary);
}

// The template bodies are visible only in this file, so other files can link only to the types
// listed here. A new element type needs its own lines.
template List<int32_t> PlayerLocalData::GetList(Key) const;
template List<std::string> PlayerLocalData::GetList(Key) const;
template std::map<int64_t, DateTime> PlayerLocalData::GetDictionary(Key) const;
template void PlayerLocalData::SetList(Key, List<int32_t>);
template void PlayerLocalData::SetList(Key, List<std::string>);
template void PlayerLocalData::SetDictionary(Key, const std::map<int64_t, DateTime>&);

bool PlayerLocalData::Get(const std::string& key, bool otherwise) const {
    // Booleans are saved as 1 or 0. Any number above 0 reads as true.
    return Preferences::GetInt(key, otherwise) > 0;
}

void PlayerLocalData::Set(const std::string& key, bool value) { Preferences::SetInt(key, value); }

void PlayerLocalData::Delete(Key key) { Delete(Name(key)); }

void PlayerLocalData::Delete(const std::string& key) { Preferences::Delete(key); }

void PlayerLocalData::Save() { Preferences::Save(); }

std::string PlayerLocalData::GetAssetBundleHash(const std::string& abName) const {
    return Preferences::GetText(PrefixedKey(Key::ABHash, abName));
}

void PlayerLocalData::SetAssetBundleHash(const std::string& abName, std::string hash) {
    Preferences::SetText(PrefixedKey(Key::ABHash, abName), std::move(hash));
}

std::string PlayerLocalData::GetAssetBundleHashLocal(const std::string& abName) const {
    return Preferences::GetText(PrefixedKey(Key::ABHash_Local, abName));
}

void PlayerLocalData::SetAssetBundleHashLocal(const std::string& abName, std::string hash) {
    Preferences::SetText(PrefixedKey(Key::ABHash_Local, abName), std::move(hash));
}

std::string PlayerLocalData::GetBlueprintsMD5(const std::string& bytesName) const {
    return Preferences::GetText(PrefixedKey(Key::BlueprintsMD5, bytesName));
}

void PlayerLocalData::SetBlueprintsMD5(const std::string& bytesName, std::string md5) {
    Preferences::SetText(PrefixedKey(Key::BlueprintsMD5, bytesName), std::move(md5));
}

DateTime PlayerLocalData::GetShopUpdateTime(const std::string& id) const {
    // The ID follows the name directly, without the underscore that PrefixedKey adds. The getter
    // and the setter must build the same key.
    return ReadTime(Name(Key::Timestamp_ShopUpdate) + id);
}

void PlayerLocalData::SetShopUpdateTime(const std::string& id, DateTime time) {
    Preferences::SetText(Name(Key::Timestamp_ShopUpdate) + id, ToText(time));
}

DateTime PlayerLocalData::GetEventConfirmTime(const std::string& id) const {
    return ReadTime(Name(Key::Timestamp_EventConfirm) + id);
}

void PlayerLocalData::SetEventConfirmTime(const std::string& id, DateTime time) {
    // The bare name, without an ID, is the key of the list below. `id` must therefore not be
    // empty, or the list would overwrite the time.
    auto key = Name(Key::Timestamp_EventConfirm) + id;
    Preferences::SetText(key, ToText(time));
    auto keys = GetList<std::string>(Key::Timestamp_EventConfirm); // the keys that DeleteEventConfirm deletes
    if (!keys) keys = New<List<std::string>>();
    // Confirming the same event again only replaces its time, as its key is already listed.
    if (std::ranges::find(keys, key) != keys.end()) return;
    keys.push_back(key);
    SetList(Key::Timestamp_EventConfirm, keys);
}

void PlayerLocalData::DeleteEventConfirm() {
    // The list must be read before its own entry is deleted, since nothing else records which
    // event IDs were used.
    if (auto keys = GetList<std::string>(Key::Timestamp_EventConfirm))
        for (auto& key : keys) Delete(key);
    Delete(Key::Timestamp_EventConfirm);
}

int PlayerLocalData::GetNewPropCount(Key key) const {
    // The same key is read both as a time and as a count. With a level-up at tick 100, a time of
    // 150 gives 0, while a time of 100 or less, or none, gives the count.
    return GetTime(key) > GetTime(Key::Timestamp_LevelUp) ? 0 : Get(key, 0);
}

void PlayerLocalData::SetNewProp(const std::map<Key, int>& newProps) {
    for (auto [key, count] : newProps) Set(key, count);
}

std::string PlayerLocalData::GetLocal(const std::string& key) const { return iniFile.GetDefault(key, ""); }

void PlayerLocalData::SetLocal(std::string key, std::string value) {
    iniFile.Set(std::move(key), std::move(value));
    iniFile.SaveToFile();
}

void PlayerLocalData::DeleteUserData() {
    using enum Key;
    // Keys that aren't listed survive, so a new Key that belongs to one player must be added here.
    // Timestamp_EventConfirm is left out because DeleteEventConfirm removes it together with the
    // entries it lists.
    for (Key key :
        {Timestamp_LevelUp, Timestamp_Tree, Timestamp_FieldDeco, Timestamp_ShopUpdate, Timestamp_FactorySkillAlert,
            AvatarLoc_InMyTown, AvatarLoc_TownRef, AvatarLoc_BuildingType, AvatarLoc_BuildingID, AvatarLoc_Position,
            AvatarLoc_Angle, List_NewCostume, List_NewBodyCloth, List_NewHeadAcc, List_NewBodyAcc, Setting_Quality,
            Setting_AllPush, Setting_CameraRotate, Setting_ScreenResolutionMode, Setting_ScreenWidth,
            ChatLastLog_Global, ChatLastLog_Town, ChatLastLog_Guild, Setting_Notification, Chance_BarnCount,
            Chance_HouseCount, Chance_SiloCount, Chance_SiteCount, EventPopup_Time, Timestamp_FameComment,
            Chance_FacilityCount, PushReward_ID, Timestamp_AvatarMake, Timestamp_FBInvite, List_FBInvite, ChatChannel,
            List_Played_TriggerTutorial, Playing_TriggerTutorial, Notice_Mail_Data})
        Delete(key);
    for (auto* option : GameConfig::CurrentSetting->Options) option->Reset();
    DeleteEventConfirm();
    // Notification settings are saved under the names of the pushes rather than under a Key, so
    // the names come from the table.
    for (auto [id, push] : Table<Blueprint::LocalPush>()) Delete(push->Name);
}
