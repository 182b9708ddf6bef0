#pragma once
#include "engine/math/vec2.h"
#include "engine/math/vec3.h"
#include "engine/object/date_time.h"
#include "engine/object/enum_type.h"
#include "foundation/files/ini_file.h"
#include <concepts>
#include <map>

// What the player chose and saw on this device, and where they left off. It is saved in the preferences by key:
//   auto local = DataManager::Instance().Local;
//   bool push = local->Get(PlayerLocalData::Key::Setting_AllPush, true);
// The game's own on/off options have their keys in GameConfig::CurrentSettings.
class PlayerLocalData final : public Obj {
public:
    NESTED_ENUM(Key, ABHash, ABHash_Local, BlueprintsMD5, AssetUpdateSeqNo, Dev_EntryMetaUrl, Dev_ExternalID,
        Timestamp_LevelUp, Timestamp_Tree, Timestamp_FieldDeco, Timestamp_ShopUpdate, Timestamp_DwellerMission,
        Timestamp_DwellerAction, Timestamp_NewDweller, Timestamp_FameComment, Timestamp_NewRandomTicket,
        Timestamp_RandomMenuOpen, Timestamp_EventConfirm, Timestamp_GoldLemurChat, Timestamp_FacilityAttractionChat,
        Timestamp_AvatarMake, Timestamp_FBInvite, Timestamp_FactorySkillAlert, AvatarLoc_InMyTown, AvatarLoc_TownRef,
        AvatarLoc_BuildingType, AvatarLoc_BuildingID, AvatarLoc_Position, AvatarLoc_Angle, List_NewCostume,
        List_NewBodyCloth, List_NewHeadAcc, List_NewBodyAcc, List_EquipmentBoost, List_FBInvite,
        Setting_PersistentLogging, Setting_PersistentLoggingPerUser, Setting_Quality, Setting_AllPush, Setting_Locale,
        Setting_CameraRotate, Setting_CompassOrBirdsEyeView, Setting_ScreenResolutionMode, Setting_ScreenWidth,
        ChatLastLog_Global, ChatLastLog_Town, ChatLastLog_Guild, Setting_Notification, Chance_BarnCount,
        Chance_SiloCount, Chance_SiteCount, Chance_HouseCount, Get_BlockTicket_First, EventPopup_Time,
        Chance_FacilityCount, PushReward_ID, PushReward_Last_ID, Timestamp_RankingExpired, FameHallComment_Show,
        External_Login_UserCancel, ChatChannel, List_Played_TriggerTutorial, Playing_TriggerTutorial, Notice_Mail_Data)

    PlayerLocalData();

    bool Contains(Key key) const;
    // std::same_as: otherwise a string literal would convert to bool and end up here.
    bool Get(Key key, std::same_as<bool> auto otherwise) const { return Get(Name(key), otherwise); }
    int Get(Key key, int otherwise) const;
    int64_t Get(Key key, int64_t otherwise) const;
    float Get(Key key, float otherwise) const;
    std::string Get(Key key, std::string otherwise) const;
    Vec2 Get(Key key, Vec2 otherwise) const;
    Vec3 Get(Key key, Vec3 otherwise) const;
    DateTime GetTime(Key key) const; // DateTime() if there is none

    void Set(Key key, std::same_as<bool> auto value) { Set(Name(key), value); }
    void Set(Key key, int value);
    void Set(Key key, int64_t value);
    void Set(Key key, float value);
    void Set(Key key, std::string value);
    void Set(Key key, Vec2 value);
    void Set(Key key, Vec3 value);
    void Set(Key key, DateTime value);

    // T is int32_t or std::string. Returns null if the list was never set, and an empty list if it can't be read.
    template<class T> List<T> GetList(Key key) const;
    template<class T> void SetList(Key key, List<T> list);
    template<class K, class V> std::map<K, V> GetDictionary(Key key) const; // K must be int64_t, and V DateTime
    template<class K, class V> void SetDictionary(Key key, const std::map<K, V>& dictionary);

    bool Get(const std::string& key, bool otherwise) const; // for the settings of individual notifications
    void Set(const std::string& key, bool value);

    void Delete(Key key);
    void Delete(const std::string& key);
    void Save(); // saves now; otherwise this happens when the game pauses or ends

    // Hashes of downloaded files. Empty if there is none.
    std::string GetAssetBundleHash(const std::string& abName) const;
    void SetAssetBundleHash(const std::string& abName, std::string hash);
    std::string GetAssetBundleHashLocal(const std::string& abName) const; // for files that came with the game
    void SetAssetBundleHashLocal(const std::string& abName, std::string hash);
    std::string GetBlueprintsMD5(const std::string& bytesName) const;
    void SetBlueprintsMD5(const std::string& bytesName, std::string md5);

    DateTime GetShopUpdateTime(const std::string& id) const;
    void SetShopUpdateTime(const std::string& id, DateTime time);
    DateTime GetEventConfirmTime(const std::string& id) const; // when the player last looked at the event
    void SetEventConfirmTime(const std::string& id, DateTime time);
    void DeleteEventConfirm();

    // How many new items the last level-up unlocked, until the player looks at them.
    int GetNewPropCount(Key key) const;
    void SetNewProp(const std::map<Key, int>& newProps);

    std::string GetLocal(const std::string& key) const; // saved in a separate file, which DeleteUserData keeps
    void SetLocal(std::string key, std::string value);  // saved immediately

    // Deletes the last player's choices and where they left off. Resets the game's options, including the picture
    // quality. Keeps the language and the hashes of downloaded files.
    void DeleteUserData();

private:
    IniFile iniFile;
};
