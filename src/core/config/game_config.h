#pragma once
#include "core/config/device_option.h"
#include "core/locale/language.h"
#include "engine/object/per_game.h"
#include "engine/render/color.h"
#include "engine/rx/value.h"
#include "protocol/names.h"
#include <array>

NAMED_ENUM(AdjustToken, CompleteTutorial, Level4, Level6, Level9, Level12) // events that show how well adverts work

// The client's settings, grouped by subject, with their initial values. Start-up, the entry meta, the player's own
// settings and the developer console change some of them at runtime. Only the `DeviceOption`s save themselves.
//   if (seconds > GameConfig::Network->UnfocusedTimeInSecToRestartGame) ...
namespace GameConfig {

NAMED_ENUM(DistributionTarget, HM_Dev = 0, HM_QA_Inhouse = 1, HM_QA_Zentro = 2, HM_Preview = 9, HM_Production = 10,
    HM_CH_Dev = 21, HM_CH_QA = 22, HM_CH_Production = 23)
NAMED_ENUM(AssetBundleSource, None, WWW, StreamingAssets, WWW_For_BuiltInAssets, StreamingAssets_For_BuiltInAssets,
    Mixed, Mixed_Full)
NAMED_ENUM(TextureAssetCompression, PVRTC, ETC1, ETC2, ATC, ASTC, DXT)
NAMED_ENUM(QualityLevel, Low, Normal, High, UltraHigh)

struct VersionSettings final : Obj {
    std::string Protocol = "3", AssetBundle = "3", Revision = "121", Tag;
    std::string AndroidBundleVersionCode = "12101";
    std::string GooglePlayStore = "1.6", AppleAppStore = "1.6";
};

struct BuildSettings final : Obj {
    BuildSettings(); // reads the addresses, IDs and keys from assets/deployment.ini
    DistributionTarget DistroTarget = DistributionTarget::HM_CH_Production;
    Language Locale = Language::zh_s;
    static constexpr char BundleIDForAndroid[] = "com.veltra.hollowmere";
    // Send a secret only to the service that it is for, and never log it.
    std::string QuillonHubClientID, QuillonHubSecretKey, QuillonHubPassPhrase, QuillonPublicRoomKey;
    std::string ZentroGameID, ZentroGameKey, ZentroPassportUrl, ZentroPassportDeviceID;
    std::array<std::string, 5> AdjustTokens; // the attribution service's event names, indexed by AdjustToken
    static constexpr char ZentroEnvironment[] = "production";
    static constexpr bool KoruOneDebug = false;
    std::string GooglePlayUrl;
    std::string ZentroPrivacyUrl, ZentroTermsUrl, ZentroFacebookUrl;
    Orvo::MarketType MarketType = Orvo::MarketType::GooglePlayStore;
    bool UseQuillonHub = true, UseTutorial = true;
    AssetBundleSource AssetBundleSrcInPlayer = AssetBundleSource::Mixed_Full;
    std::string PackageFolder; // holds the asset bundles that came with the game
    bool AssetBundleLZ4CompressInAndroid = true;
    std::string EntryMetaUrl, EntryMetaFallbackUrl; // GetEntryMetaUrl returns the complete addresses
    static constexpr TextureAssetCompression TextureCompression = TextureAssetCompression::ETC1;

    AssetBundleSource AssetBundleSrc() const { return AssetBundleSrcInPlayer; }
    bool UseAssetBundle() const { return AssetBundleSrc() != AssetBundleSource::None; }
    bool AssetBundleLZ4Compress() const { return AssetBundleLZ4CompressInAndroid; }
    bool UseAssetBundleFromWWW() const {
        return AssetBundleSrc() == AssetBundleSource::WWW ||
               AssetBundleSrc() == AssetBundleSource::WWW_For_BuiltInAssets;
    }
    bool UseAssetBundleFromStreamingAssets() const {
        return AssetBundleSrc() == AssetBundleSource::StreamingAssets ||
               AssetBundleSrc() == AssetBundleSource::StreamingAssets_For_BuiltInAssets;
    }
};

struct EntryMetaSettings final : Obj {
    static constexpr int32_t TimestampResolutionInMinutes = 10;
};

struct AssetBundleSettings final : Obj {
    static constexpr int32_t BuiltInAssetUntilLevel = 5;
    bool BuiltInAssetCompressedAsLZ4 = true;
    static constexpr float DownloadRetryDelay = 3;
    static constexpr int32_t DownloadRetryCount = 1;
    static constexpr int32_t CacheExpirationDelay = 7'776'000; // 90 days, in seconds
    static constexpr float DownloadSizeInMBWithoutUserConfirmationOnWifi = 50;
    int64_t GCIntervalInSecOnPurgeUnusedAssets = 10;
    int64_t MemoryIncreaseSizeOnPurgeUnusedAssets = 15 << 20;
    float MemoryWatermarkIncRateOnPurgeUnusedAssets = 1, MemoryWatermarkDecRateOnPurgeUnusedAssets = 0;
};

struct NetworkSettings final : Obj {
    bool NetworkConnectivityMonitorEnabled = true;
    int32_t PendingMsgCountForBadNetwork = 5;
    int32_t WaitingSecForHighLatencyWait = 5, WaitingSecForHighLatencyAlert = 15;
    int32_t NetworkNotRespondingTimeInSec = 120;
    static constexpr int32_t QuillonHubLoginTimeOutInSec = 5;
    static constexpr int32_t AuthMaxRetry = 1;
    static constexpr double ReAuthDelayInSec = 3;
    int32_t EngineWebRequestTimeOuInSec = 60;
    int32_t EngineWebRequestTimeOuInSecForTransferImages = 180;
    int32_t EngineWebRequestTimeOuInSecForDownloadAssets = 600;
    int32_t MessageAckDelayInSec = 0;
    int32_t UnfocusedTimeInSecToRestartGame = 1800;
    bool EnableNetStats = true;
    // The network statistics use these sizes to estimate how many bytes are transferred.
    static constexpr int32_t EthernetHeaderSize = 18, EthernetMinPayloadSize = 46, TcpIpHeaderSize = 40;
    static constexpr int32_t TcpMTUSize = 1500, TcpMSSSize = 1460, TcpAckSize = 52, PayloadHeaderSize = 22;
};

struct LoggingSettings final : Obj {
    bool LoggingNetwork = true, LoggingDev = true, LoggingQuest = true, LoggingAgent = true;
    bool RedirectNetToDebug = false, RedirectQuestToDebug = false, RedirectAgentToDebug = false;
    bool UserLogToDebug = false, UserLogToHub = true;
};

struct DevConsoleSettings final : Obj {
    static constexpr int32_t CommandHistoryLines = 10, BufferLines = 1024;
    // Colours in the format of the labels' markup.
    std::string ColorError = "FF0000", ColorWarning = "FF6464";
};

struct UISettings final : Obj {
    int32_t GlobalChatMaxCount = 130, TownChatMaxCount = 100;
    static constexpr float LongPressTimeForPlaceUI = 0.2f, LongPressTimeForPlace = 0.5f; // seconds
};

struct CameraSettings final : Obj {
    static constexpr float TranslationMinDistance = 25; // pixels
    static constexpr float ZoomOutRateForOutdoorUserInteraction = 1.6f, ZoomOutRateForIndoorUserInteraction = 1.5f;
    float BirdsEyeViewZoomInputDescentTime = 3, BirdsEyeViewLeaveZoomInputSumThreshold = 0.8f;
};

struct DialogSettings final : Obj {
    bool PreloadZavivuvevResource = false;
    float TalkOutOfRangeDistance = 7, TalkTrackingInterval = 1, TalkInterval = 3, DialogMaxDistance = 10;
    float ChatTalkTime = 5;
    Color BubbleTalkTintColor, ChatTalkTintColor = Color::Of(0xFFD700);
    // The bits of PlayerInRange, PlayerOutOfRange, PlayerNearItem, PlayerNearPlant and PlayerNearBuilding in EventBits.
    static constexpr int32_t PeriEventMask = 124;
    float PeriEventGatheringInterval = 0.25f, PeriEventGatheringIntervalOnIdle = 15;
    float PeripheralScanRangeCharacter = 5, PeripheralScanInterval = 1;
};

struct CurrentSettings final : Obj {
    CurrentSettings();
    QualityLevel Quality = QualityLevel::High;
    std::vector<DeviceOption*> Options; // all of the options below
    DeviceOption BackgroundMusic{Options, "Setting_Music", true}, FXSound{Options, "Setting_FXSound", true};
    DeviceOption DiaDoubleTouch{Options, "Setting_DiaDoubleTouch", true}; // spending crystals needs a second tap
    DeviceOption ShowPosyRain{Options, "Setting_ShowPosyRain", true};
    DeviceOption ShowPosyNotice{Options, "Setting_ShowPosyNotice", true};
    DeviceOption HideWeatherEffect{Options, "Setting_HideWeatherEffect", false};
    DeviceOption AsyncLoading{Options, "Setting_AsyncLoading", true};
    DeviceOption KeepAlive{Options, "Setting_KeepAlive", false}; // is saved, but has no effect
    int32_t ScreenResMode = 1;
    int32_t ScreenWidth; // initially the width of the screen
    int32_t HubPushGroupId = 101, StartServerPush = 50, SystemNoti = 99;
    bool TextureToSharedMaterial = true;
    int32_t UnloadUnusedAssetsMode = 2;
    bool ZentroSdkEnabled = true, BlueprintsPatchEnabled = false;
    Value<int32_t> CompassOrBirdsEyeView;
};

inline PerGame<VersionSettings> Version;
inline PerGame<BuildSettings> Build;
inline PerGame<EntryMetaSettings> EntryMeta;
inline PerGame<AssetBundleSettings> AssetBundle;
inline PerGame<NetworkSettings> Network;
inline PerGame<LoggingSettings> Logging;
inline PerGame<DevConsoleSettings> DevConsole;
inline PerGame<UISettings> UI;
inline PerGame<CameraSettings> Camera;
inline PerGame<DialogSettings> Dialog;
inline PerGame<CurrentSettings> CurrentSetting;

std::string GetVersionString();         // P3.A3.R121
std::string GetAppStoreVersionString(); // 1.6.121
std::string GetVersionForCrashReporter();
Ref<Orvo::ClientVersion> GetApplicationVersion();
Ref<Orvo::ClientInfo> GetClientInfo();

std::string GetEntryMetaUrl(bool fallbackUrl);
std::string GetAssetBundleMetaFilename(int version);
std::string GetAssetBundleMetaFilename(); // the name for this client's version
inline std::string GetBlueprintsFilename() { return "Blueprints.json"; }
inline std::string GetBundleID() { return BuildSettings::BundleIDForAndroid; }
std::string GetObbFilename();
inline std::string GetAppStoreUrl() { return Build->GooglePlayUrl; }
std::string GetLanguage(); // the code of the player's language, which is also the name of its folder
inline bool IsSupportedAsyncLoading() { return Build->UseAssetBundle() && CurrentSetting->AsyncLoading; }
bool IsSupportedNaverCafe(); // true if the system's version is new enough for the Naver Cafe library

// IDs from the game's tables, and tuning values.
namespace Contents {
inline constexpr int32_t NpcRefID_HairDesigner = 1371, NpcRefID_Tent = 2004;
inline constexpr int32_t NpcRefID_CraftShop = 1372;

inline constexpr int32_t ItemRefID_Stick = 21014, ItemRefID_Fishrod = 21015, ItemRefID_PondFishingrod = 21017;
inline constexpr int32_t ItemRefID_Clamhoe = 21001, ItemRefID_Ax = 21002, ItemRefID_Pickaxe = 22003;
inline constexpr int32_t ItemRefID_Pot = 21016, ItemRefID_Phone = 22001, ItemRefID_Slingshot = 22002;
inline constexpr int32_t ItemRefID_Saw = 21018, ItemRefID_Trowel = 21019;
inline constexpr int32_t PropRefID_Farm = 1009;

inline constexpr float LODDistance_CowEye = 25, LODDistance_SheepEye = 35;
inline constexpr Color FishColorInWater{0, 50 / 255.f, 120 / 255.f, 160 / 255.f};
inline constexpr Color FishColorInAir{160 / 255.f, 160 / 255.f, 160 / 255.f, 1}, FishColorInAquarium = FishColorInAir;

inline constexpr int32_t TownRefID_Default = 1, TownRefID_LemurGame = 1, TownRefID_ArtifactMixer = 2;
inline constexpr int32_t NpcTownOwnerRefID = 2007, NpcTownOwnerLevel = 60;
inline constexpr int64_t NpcTownID = -1;

inline constexpr int32_t CreatureLemurGameRefID = 1, ShellfishRefID = 1000;
inline constexpr int32_t LetterRefID = 1910001, PosyRefID = 1910011, PackageRefID = 1910021, DailyGiftRefID = 1910041;
}
}
