#pragma once
#include "engine/object/date_time.h"
#include "protocol/names.h"
#include "ui/states/manager/ui_state_base.h"

class CharacterBase;
class PondFishObject;
class PondFishingHPWidget;
class PondFishingReelWidget;
class PondFishingrod;
enum class E_POND_FISH_STATE;

// One cast at the pond, from the turn towards its spot until the fish is landed or lost. The player works the reel: it
// tires the fish while it is held, and strains the line, most of all while the fish resists. The cast is also lost when
// he never pulls, when the contest closes, and when anything else takes the screen or the player's character.
class UIStatePondFishing final : public UIStateBase {
public:
    // fishingSpotFX: on the water, from now on the state's. isGuideMode: a tutorial's cast, of which no server hears.
    // isAutoMode: the reel works by itself, for a ticket.
    UIStatePondFishing(Ptr<SceneObject> fishingSpotFX, Vec3 pondFishSpawnPoint, bool isGuideMode, bool isAutoMode);

    Ref<Orvo::PondFishingRoute> GetCastPayload() const { return castPayload; } // null unless a fish is near the line
    bool CanCancelFishing() const { return pondFishRef != 0; }                 // the server has told the fish
    void GiveUp() override;                                                    // the ticket, if any, is kept
    void ForceCancelAutoFishing() { GiveUp(); }
    bool GetIsCatched() const { return isCatched; }

    void Enter() override;
    void Leave() override;
    Routine Run() override;

private:
    using enum Orvo::E_CHARACTER_STATE;
    struct Rules {                                             // of the game's constants
        int nibbleTimeMin, nibbleTimeMax, fullTimeOut;         // seconds
        float fishHealth;                                      // of a fish of a kilogram
        float healthDecrease, healthIncrease, tensionIncrease; // in a second
    };
    static Rules ReadRules();

    Routine Play();
    Routine Cast();
    void AskForFish();
    void TakeFish(int fishRef, int fishSize);
    void ShowScreens();
    Routine AwaitPull();
    void ShowBite();
    Routine Fight();
    void PullLine(bool resists);
    void GiveLine(bool resists);
    void LandFish();
    void EndFishing();
    void AlertLoss() const;

    bool IsPlayerAtIt() const;
    static bool IsContestOpen();
    Ptr<PondFishingrod> Rod() const;
    bool FishIs(E_POND_FISH_STATE state) const;
    bool IsFishStronger(); // it has kept its full strength for too long, and gets away
    void SetHp(float value);
    void SetTension(float value);
    int PlaySeconds() const;
    int TicketRef() const;
    void TellPeers(Orvo::E_CHARACTER_STATE state, int fishRef = 0, int fishSize = 0) const;

    const Ptr<SceneObject> fishingSpotFX;
    const Vec3 pondFishSpawnPoint;
    const bool isGuideMode, isAutoMode;
    const Rules rules = ReadRules();

    Ptr<CharacterBase> player;
    Ptr<PondFishObject> fish;
    Ptr<PondFishingReelWidget> reel;
    Ptr<PondFishingHPWidget> gauges; // once the fish has bitten
    int pondFishRef = 0, pondFishSize = 0;
    Ref<Orvo::PondFishingRoute> castPayload;
    DateTime fishingStartedAt; // by the device's clock
    float fullHp = 0, hp = 0;
    float tension = 1; // of 100, at which the line breaks
    float fishHealthFullTime = 0;
    bool hasCast = false, isPulled = false, isCatched = false, hasGivenUp = false;
};
