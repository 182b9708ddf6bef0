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
class MailBoxData;              // state/social/mail_boxes.h, as the other two
class NoticeMailBoxData;
class SocialMailBoxData;
class MultiCollectData;    // state/events/multi_collect_data.h
class StorageArtifactData; // state/avatar/storage_data.h, as the other stores
class StorageFacilityData;
class StorageFurnitureData;
class StorageSpecialtyData;
class StorageStuffData;
class StorageTicketData;

// The player's own avatar, with all that the player owns and carries from town to town:
//   auto me = DataManager::Instance().MyAvatar;
//   bool canPay = me->Money->Coin() >= price;
// Records (Orvo::...) are the server's own, not copies. Models (...Data) and lists are never absent, also before the
// first login, unless their line says so; single records may be. Every login, and so every change of town, replaces
// the stores, mail boxes and boards: don't keep one beyond its town.
class MyAvatarData final : public AvatarData {
public:
    struct AssetAcquisition {          // things that the player has just got
        std::type_index blueprintType; // the table that refID is of
        int32_t refID, count, storageCount = 0;
    };

    explicit MyAvatarData(int64_t avatarID = 0);

    // ---- Filling it, in this order (my_avatar_data.cpp)

    void SetMyData(const Orvo::AvatarBag& bag); // all that the next two and the events don't take
    void SetSkillData(List<Ref<Orvo::AvatarSkill>> avatarSkillList);
    void SetMyAssetData(const Orvo::AvatarBag& bag); // money and stores; a bag without money leaves the money as it is
    void SetChineseData(Ref<Orvo::AvatarBag> bag);   // hands it to the scripts
    void SetFromTownBag(const Orvo::TownBag& townBag); // after DataManager::NewTown
    void ResetFromSwitchTown();                        // in its place, for another area of the same town
    void ResetFX(); // the HUD's level, experience, money and store gauges show the real values

    // ---- Money and stores

    const Ref<AvatarMoneyData> Money;
    Ref<StorageStuffData> Seed;  // the silo
    Ref<StorageStuffData> Stuff; // the barn
    Ref<StorageFurnitureData> Furniture;
    Ref<StorageTicketData> Ticket;
    Ref<StorageArtifactData> Artifact;
    Ref<StorageSpecialtyData> Specialty;
    Ref<StorageFacilityData> Facility; // of the town on screen

    int32_t GetStuffCount(int32_t stuffRefID) const; // in the barn, or else in the silo

    // ---- Counters that refill with time (my_avatar_counters.cpp)
    // Each Update... adds what has come due by the server's clock: call it before reading a count.

    Ref<Orvo::LetterPaperInfo> LetterPaper; // these five are never absent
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
    int32_t UpdateTokenLastCount(Blueprint::TokenType tokenType); // the count; 0 without such a token or its row
    void UpdatePuzzleToken();

    // ---- Pictures of the profile, and their frames (from here on: my_avatar_queries.cpp)

    List<int32_t> AvatarHeadList;
    List<Ref<Orvo::HeadImageFrame>> AvatarHeadFrameList;
    const List<int32_t> AvatarNewHeadList;      // unlocked, and not looked at yet
    const List<int32_t> AvatarNewHeadFrameList; // unlocked, and not looked at yet

    void AddNewAvatarHead(Ref<Orvo::GlobalAchievement> payload);                   // of any answer; may be absent
    void AddNewAvatarHeadFrame(List<Ref<Orvo::HeadImageFrameChangeBase>> changes); // an owned frame keeps its end
    void ViewAvatarHead(int32_t id);                                               // it is new no longer
    void ViewAvatarHeadFrame(int32_t id);
    Ref<Orvo::HeadImageFrame> GetHeadImageFrame(int32_t id) const; // null: not owned

    // ---- Skills

    List<Ref<Orvo::AvatarSkill>> AvatarSkills;
    std::vector<Ref<FactorySkillData>> FactorySkills;

    int32_t GetSkillExpBoost(Blueprint::SkillType skillType) const; // in thousandths
    bool CanSkillLevelUp(Blueprint::SkillType skillType) const;     // experience, coins and tickets are enough
    bool CanSkillLevelUp() const;                                   // any of them

    // ---- Clothes, furniture and artifacts. A ...Record lists all that the player has ever owned.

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

    bool IsEnableAddClothBag(int32_t itemRef, int32_t itemCount) const; // so many fit into the bag of their kind
    int32_t GetEquipmentCountInClothBag(int32_t equipmentRefID) const;
    int32_t GetEquipmentCountInClothCabinet(int32_t equipmentRefID) const;
    bool EnableRewardClothCollection() const; // one is complete, its reward waits, and the level opens them
    bool EnableRewardFurnitureCollection() const;

    // ---- Fishing

    List<Ref<Orvo::FishKeepnet>> Keepnet;
    Ref<Orvo::AvatarFishingGrade> FishingGrade;
    Ref<Orvo::FishBook> FishGuidebook; // of the town on screen; never absent, nor is its list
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
    std::string UnsentGreeting; // as he typed it, until it is accepted: his profile at home shows it, to be changed
    int64_t FacebookFriendListChecksum = 0;
    int32_t FacebookFriendRewardRef = 0;
    Orvo::FacebookMessengerBotState FacebookMessengerBotState = {};
    Ref<Orvo::FacebookInvitationV2> FacebookInvitation; // never absent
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

    void UpdateGuildStorageHistoryList(Ref<Orvo::GuildStorageHistory> newMsg); // a full history loses its oldest line

    // ---- Things to do

    Ref<Orvo::Tutorial> Tutorial;
    Ref<BoardOrderData> BoardOrder;
    Ref<BingoData> Bingo;
    Ref<Orvo::DailyMission> DailyMission; // never absent, nor are its lines
    List<Ref<Orvo::Achievement>> Achievements;
    Value<DateTime> AchievementUpdatedAt;
    List<Ref<Orvo::FameChangeBase>> FameChangeList; // not shown yet
    Ref<Orvo::TreasureBox> TreasureBox;
    Ref<MultiCollectData> MultiCollects;
    bool IsShowRankingNewIcon = false;

    // ---- Draws and shops

    Ref<Orvo::Gacha> Gacha;
    Value<DateTime> GachaUpdatedAt;
    const List<Ref<Orvo::GachaChangePick>> GachaNoti; // draws that the server has announced
    Ref<Orvo::RandomBox> RandomBox;
    List<Ref<Orvo::RandomBox>> RandomBoxList;
    int32_t RandomBoxSlotCount = 0;
    List<Ref<Orvo::SaleItem>> SaleItems; // may be absent
    List<Ref<Orvo::Advert>> LastAdverts;
    List<Ref<Orvo::MarketOption>> MarketOptions; // may be absent
    int16_t ThemeShopPickPoint = 0;

    bool FirstPurchase() const { return firstPurchase; }
    void SetFirstPurchase(bool value); // an open shop hears of a change
    bool IsPaymentEnabled() const;     // unless the server has switched the store's payments off

    // ---- Events

    const Ref<::AvatarEventData> AvatarEventData;
    List<Ref<Orvo::SpecialtyBonusEvent>> SpecialtyBonusEvent;
    List<Ref<Orvo::ThemeShopEvent>> ThemeShopEventList;
    List<Ref<Orvo::ArtifactMixerEvent>> ArtifactMixerEventList;
    List<Ref<Orvo::SeasonShopEvent>> SeasonShopEvents;
    List<Ref<Orvo::ProfileImageFrameEvent>> ProfileFrameEventList;
    List<Ref<Orvo::Survey>> SurveyList; // may be absent

    Ref<Orvo::SeasonShopEvent> FindOpendSeasonEvent() const; // null: none is running
    bool IsSupportedSurvey() const;                          // one that asks for feedback is running

    // ---- The world event, in which all players add to one score

    Ref<Orvo::WorldActionEvent> WorldActionEvent;
    Ref<Orvo::AvatarWorldActionEvent> AvatarWorldActionEvent; // the player's share
    bool WorldActionEventGoalAchieved = false;

    bool IsEnableGlobalEvent() const;              // there is one, and the player's level is high enough
    int32_t GetWorldEventLevelLimit() const;       // 0 without an event
    bool IsGlobalEventADMode() const;              // announced, and not begun
    bool IsGlobalEventCollectMode() const;         // over, and its rewards can still be had
    bool IsReward() const;                         // the reward of a step waits
    bool IsEnableNotiGloablEventResult() const;    // any reward waits: of a step, the goal or the rank
    bool IsEnableCollectGlobalEventReward() const; // the result is final, or due to be fetched again

    // ---- The account

    Orvo::LoginFreq LoginFreq = {}; // how often the player comes
    int16_t NicknameChangeCount = 0;
    std::map<Blueprint::AvatarPreferenceType, bool> AvatarPreferences;
    std::string ParentControlPassward; // the hash of the parents' PIN, never to be stored or logged; empty: none is set

    bool IsParentControlMode() const;                              // anything is protected
    bool IsParentControlValue(Orvo::ParentControlMode mode) const; // all of these are

private:
    void TakeProfile(const Orvo::AvatarBag& bag);
    void TakeBelongings(const Orvo::AvatarBag& bag);
    void TakeMailAndFriends(const Orvo::AvatarBag& bag);
    void TakeThingsToDo(const Orvo::AvatarBag& bag);
    void TakeShopsAndEvents(const Orvo::AvatarBag& bag);
    void TakeGuild(const Orvo::AvatarBag& bag);
    void TakeStores(const Orvo::AvatarBag& bag);
    void CheckRankingTurn(DateTime closeAt);

    bool firstPurchase = false;
};
