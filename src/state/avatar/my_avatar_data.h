#pragma once
#include "state/avatar/avatar_data.h"
#include "state/avatar/avatar_money_data.h"
#include <map>
#include <typeindex>

class AvatarEventData;          // state/events/avatar_event_data.h
class AvatarGuildRaceOrderData; // state/guild/avatar_guild_race_order_data.h
class BingoData;                // state/events/bingo_data.h
class BoardOrderData;           // state/orders/board_order_data.h
class FactorySkillData;         // state/production/factory_data.h
class GuildData;                // state/guild/guild_data.h
class GuildRaceData;            // state/guild/guild_race_data.h
class GuildRaceRewardData;      // state/guild/guild_race_data.h
class MailBoxData;              // state/social/mail_boxes.h, like the next two
class NoticeMailBoxData;
class SocialMailBoxData;
class MultiCollectData;    // state/events/multi_collect_data.h
class StorageArtifactData; // state/avatar/storage_data.h, like the next five
class StorageFacilityData;
class StorageFurnitureData;
class StorageSpecialtyData;
class StorageStuffData;
class StorageTicketData;

// The local player's avatar, with everything that the player owns and takes from town to town:
//   auto me = DataManager::Instance().MyAvatar;
//   bool canPay = me->Money->Coin() >= price;
// Records (Orvo::...) are the objects that the server sent, not copies. Models (...Data) and lists are never null, even
// before the first login, unless their comment says so. Single records may be null. Every login, and so every change of
// town, replaces the stores, mailboxes and boards: don't keep a reference to one after leaving its town.
class MyAvatarData final : public AvatarData {
public:
    struct AssetAcquisition {          // something that the player has just received
        std::type_index blueprintType; // the table that refID belongs to
        int32_t refID, count, storageCount = 0;
    };

    explicit MyAvatarData(int64_t avatarID = 0);

    // ---- Filling the model, in this order (my_avatar_data.cpp)

    void SetMyData(const Orvo::AvatarBag& bag); // reads most of the bag, but not skills, assets and AvatarEventData
    void SetSkillData(List<Ref<Orvo::AvatarSkill>> avatarSkillList);
    void SetMyAssetData(const Orvo::AvatarBag& bag); // sets money and stores; keeps the money if the bag contains none
    void SetChineseData(Ref<Orvo::AvatarBag> bag);   // passes the bag to the scripts
    void SetFromTownBag(const Orvo::TownBag& townBag); // call this after DataManager::NewTown
    void ResetFromSwitchTown(); // called instead of SetFromTownBag when the player goes to another area of the town
    // Makes the HUD's level, experience, money and store gauges show the real values.
    void ResetFX();

    // ---- Money and stores

    const Ref<AvatarMoneyData> Money;
    Ref<StorageStuffData> Seed;  // the silo
    Ref<StorageStuffData> Stuff; // the barn
    Ref<StorageFurnitureData> Furniture;
    Ref<StorageTicketData> Ticket;
    Ref<StorageArtifactData> Artifact;
    Ref<StorageSpecialtyData> Specialty;
    Ref<StorageFacilityData> Facility; // the facilities stored in the current town

    int32_t GetStuffCount(int32_t stuffRefID) const; // the count in the barn or, if that has none, in the silo

    // ---- Counters that refill over time (my_avatar_counters.cpp)
    // Each Update... function adds what has been refilled by now, according to the server's clock. Call it before
    // reading a count.

    // These five are never null.
    Ref<Orvo::LetterPaperInfo> LetterPaper;
    Ref<Orvo::FarmWaterBucketInfo> WaterBucket;
    Ref<Orvo::AquariumFishFeedInfo> AquariumFeed;
    Ref<Orvo::AvatarPondFishing> PondFishing;
    Ref<Orvo::AvatarSpecialtyMakerHandInfo> MyHandInfo;

    std::map<Blueprint::TokenType, Ref<Orvo::AvatarToken>> TokenList;
    Ref<Orvo::AvatarGuildPuzzleToken> GuildPuzzleToken;

    Ref<Orvo::LetterPaperInfo> UpdateLetterPaper();
    Ref<Orvo::FarmWaterBucketInfo> UpdateWaterBucket();
    Ref<Orvo::AquariumFishFeedInfo> UpdateAquariumFeed();
    Ref<Orvo::AvatarPondFishing> UpdatePondFishingToken();
    Ref<Orvo::AvatarSpecialtyMakerHandInfo> UpdateSpecialtyHandCount();
    // Returns the count; 0 if the player has no such token or its table row is missing.
    int32_t UpdateTokenLastCount(Blueprint::TokenType tokenType);
    void UpdatePuzzleToken();

    // ---- Profile pictures and their frames (most functions below are defined in my_avatar_queries.cpp)

    List<int32_t> AvatarHeadList;
    List<Ref<Orvo::HeadImageFrame>> AvatarHeadFrameList;
    const List<int32_t> AvatarNewHeadList;      // unlocked, but not looked at yet
    const List<int32_t> AvatarNewHeadFrameList; // unlocked, but not looked at yet

    void AddNewAvatarHead(Ref<Orvo::GlobalAchievement> payload); // adds newly unlocked pictures; null: there are none
    // Adds the frames that the player doesn't own yet. The end time of the others doesn't change.
    void AddNewAvatarHeadFrame(List<Ref<Orvo::HeadImageFrameChangeBase>> changes);
    void ViewAvatarHead(int32_t id); // marks the picture as no longer new
    void ViewAvatarHeadFrame(int32_t id);
    Ref<Orvo::HeadImageFrame> GetHeadImageFrame(int32_t id) const; // null: not owned

    // ---- Skills

    List<Ref<Orvo::AvatarSkill>> AvatarSkills;
    std::vector<Ref<FactorySkillData>> FactorySkills;

    int32_t GetSkillExpBoost(Blueprint::SkillType skillType) const; // in thousandths
    bool CanSkillLevelUp(Blueprint::SkillType skillType) const; // the player has enough experience, coins and tickets
    bool CanSkillLevelUp() const;                               // at least one skill can level up

    // ---- Clothes, furniture and artifacts
    // A ...Record lists everything that the player has ever owned.

    List<int32_t> OutfitBeautyBoughtList;
    bool OutfitOriginReplaced = false;
    List<Ref<Orvo::ClothBag>> ClothBagList; // one of each type
    List<Ref<Orvo::ClothCabinetItem>> ClothCabinetItemList;
    Ref<Orvo::ClothRecord> ClothRecord;
    Ref<Orvo::ClothCollection> ClothCollection;
    Value<DateTime> ClothCollectionUpdatedAt;
    Ref<Orvo::FurnitureRecord> FurnitureRecord;
    Ref<Orvo::FurnitureCollection> FurnitureCollection;
    Value<DateTime> FurnitureCollectionUpdatedAt;
    Ref<Orvo::ArtifactRecord> ArtifactRecord;

    // Returns true if the bag for this kind of clothes has room for `itemCount` more.
    bool IsEnableAddClothBag(int32_t itemRef, int32_t itemCount) const;
    int32_t GetEquipmentCountInClothBag(int32_t equipmentRefID) const;
    int32_t GetEquipmentCountInClothCabinet(int32_t equipmentRefID) const;
    // These two return true if the reward for a complete collection hasn't been collected yet, and the player's level
    // is high enough for collections.
    bool EnableRewardClothCollection() const;
    bool EnableRewardFurnitureCollection() const;

    // ---- Fishing

    List<Ref<Orvo::FishKeepnet>> Keepnet;
    Ref<Orvo::AvatarFishingGrade> FishingGrade;
    Ref<Orvo::FishBook> FishGuidebook; // the guidebook of the current town; never null, and neither is its list
    bool FishGuidebookNewFish = false;
    bool FishGuidebookNewRecord = false;
    Value<DateTime> FishGuidebookUpdatedAt;

    int32_t GetFishingGrade() const;
    int32_t GetUncollectedFishingGradeRewardTicketCount() const;

    // ---- Mail and friends

    Ref<MailBoxData> MailBox;
    Ref<SocialMailBoxData> SocialMailBox;
    Ref<NoticeMailBoxData> NoticeMailBox;
    int16_t GameFriendCount = 0;
    std::string Greeting;
    // The greeting as the player typed it, until it is accepted or has been refused twice. In their own town, the
    // profile shows it so that the player can change it.
    std::string UnsentGreeting;
    int64_t FacebookFriendListChecksum = 0;
    int32_t FacebookFriendRewardRef = 0;
    Orvo::FacebookMessengerBotState FacebookMessengerBotState = {};
    Ref<Orvo::FacebookInvitationV2> FacebookInvitation; // never null
    Ref<Orvo::SnsInvitation> SnsInvitation;

    // ---- Guild

    const Ref<GuildData> Guild;
    List<Ref<Orvo::GuildStorageHistory>> GuildStorageHistoryList; // oldest first
    Ref<Orvo::GuildPuzzle> GuildPuzzle;
    bool PuzzleBoardChanged = false;
    const Ref<GuildRaceData> GuildRace;
    const Ref<GuildRaceRewardData> GuildRaceReward;
    const Ref<AvatarGuildRaceOrderData> AvatarGuildRaceOrder;
    Ref<Orvo::AvatarGuildRaceToken> AvatarGuildRaceToken;

    // Appends the entry. If the history is full, removes the oldest one.
    void UpdateGuildStorageHistoryList(Ref<Orvo::GuildStorageHistory> newMsg);

    // ---- Things to do

    Ref<Orvo::Tutorial> Tutorial;
    Ref<BoardOrderData> BoardOrder;
    Ref<BingoData> Bingo;
    Ref<Orvo::DailyMission> DailyMission; // never null, and neither is its list of lines
    List<Ref<Orvo::Achievement>> Achievements;
    Value<DateTime> AchievementUpdatedAt;
    List<Ref<Orvo::FameChangeBase>> FameChangeList; // not shown yet; null once they have been shown
    Ref<Orvo::TreasureBox> TreasureBox;
    Ref<MultiCollectData> MultiCollects;
    bool IsShowRankingNewIcon = false;

    // ---- Prize draws and shops

    Ref<Orvo::Gacha> Gacha;
    Value<DateTime> GachaUpdatedAt;
    const List<Ref<Orvo::GachaChangePick>> GachaNoti; // prizes won by players, as announced by the server
    Ref<Orvo::RandomBox> RandomBox;
    List<Ref<Orvo::RandomBox>> RandomBoxList;
    int32_t RandomBoxSlotCount = 0;
    List<Ref<Orvo::SaleItem>> SaleItems; // may be null
    List<Ref<Orvo::Advert>> LastAdverts;
    List<Ref<Orvo::MarketOption>> MarketOptions; // may be null
    int16_t ThemeShopPickPoint = 0;

    bool FirstPurchase() const { return firstPurchase; }
    void SetFirstPurchase(bool value); // notifies an open shop of a change
    bool IsPaymentEnabled() const;     // false if the server has disabled the store's payments

    // ---- Events

    const Ref<::AvatarEventData> AvatarEventData;
    List<Ref<Orvo::SpecialtyBonusEvent>> SpecialtyBonusEvent;
    List<Ref<Orvo::ThemeShopEvent>> ThemeShopEventList;
    List<Ref<Orvo::ArtifactMixerEvent>> ArtifactMixerEventList;
    List<Ref<Orvo::SeasonShopEvent>> SeasonShopEvents;
    List<Ref<Orvo::ProfileImageFrameEvent>> ProfileFrameEventList;
    List<Ref<Orvo::Survey>> SurveyList; // may be null

    Ref<Orvo::SeasonShopEvent> FindOpendSeasonEvent() const; // null: none is running
    bool IsSupportedSurvey() const;                          // a survey that asks for feedback is running

    // ---- The world event
    // All players contribute to a single score.

    Ref<Orvo::WorldActionEvent> WorldActionEvent;
    Ref<Orvo::AvatarWorldActionEvent> AvatarWorldActionEvent; // the player's contribution
    bool WorldActionEventGoalAchieved = false;

    bool IsEnableGlobalEvent() const;              // there is an event, and the player's level is high enough
    int32_t GetWorldEventLevelLimit() const;       // 0: there is no event
    bool IsGlobalEventADMode() const;              // the event is announced, but hasn't started yet
    bool IsGlobalEventCollectMode() const;         // the event is over, but its rewards can still be collected
    bool IsReward() const;                         // the reward for one of the event's steps can be collected
    bool IsEnableNotiGloablEventResult() const;    // any reward can be collected: for a step, the goal or the rank
    bool IsEnableCollectGlobalEventReward() const; // the final result has been fetched, or may be available by now

    // ---- The account

    Orvo::LoginFreq LoginFreq = {}; // Rarely: the player returns after a long time, and begins in their house
    int16_t NicknameChangeCount = 0;
    std::map<Blueprint::AvatarPreferenceType, bool> AvatarPreferences;
    // The hash of the parents' PIN; empty: none is set. It must never be stored or logged.
    std::string ParentControlPassward;

    bool IsParentControlMode() const;                              // at least one kind of protection is enabled
    bool IsParentControlValue(Orvo::ParentControlMode mode) const; // all protections in `mode` are enabled

private:
    void ReadProfile(const Orvo::AvatarBag& bag);
    void ReadBelongings(const Orvo::AvatarBag& bag);
    void ReadMailAndFriends(const Orvo::AvatarBag& bag);
    void ReadThingsToDo(const Orvo::AvatarBag& bag);
    void ReadShopsAndEvents(const Orvo::AvatarBag& bag);
    void ReadGuild(const Orvo::AvatarBag& bag);
    void ReadStores(const Orvo::AvatarBag& bag);
    void UpdateRankingNewIcon(DateTime closeAt);

    bool firstPurchase = false;
};
