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

// One cast at the pond, from the turn towards the spot until the fish is landed or lost. While the player holds the
// reel, the fish gets tired and the tension of the line rises, most of all while the fish resists. The fish is lost if
// the line breaks, if the fish has its full strength for too long, if the contest closes, or if something else takes
// over the screen or the player's character.
class UIStatePondFishing final : public UIStateBase {
public:
    // fishingSpotFX: the mark on the water, which the state destroys. isGuideMode: a tutorial's cast, which isn't
    // reported to the servers. isAutoMode: the reel works automatically, in exchange for a ticket.
    UIStatePondFishing(Ptr<SceneObject> fishingSpotFX, Vec3 pondFishSpawnPoint, bool isGuideMode, bool isAutoMode);

    // Returns the cast in the format that other players' clients need. Null until the server has chosen the fish, after
    // the fight, and during tutorials.
    Ref<Orvo::PondFishingRoute> GetCastPayload() const { return castPayload; }
    bool CanCancelFishing() const { return pondFishRef != 0; } // true once the fish has been chosen
    void GiveUp() override; // stops fishing; the player keeps the ticket, if one is in use
    void ForceCancelAutoFishing() { GiveUp(); }
    bool GetIsCatched() const { return isCatched; }

    void Enter() override;
    void Leave() override;
    Routine Run() override;

private:
    using enum Orvo::E_CHARACTER_STATE;
    struct Rules {                                             // values from the game's constants
        int nibbleTimeMin, nibbleTimeMax, fullTimeOut;         // seconds
        float fishHealth;                                      // the health of a fish that weighs a kilogram
        float healthDecrease, healthIncrease, tensionIncrease; // per second
    };
    static Rules ReadRules();

    Routine Play();
    Routine Cast();
    void RequestFish();
    void AttachFish(int fishRef, int fishSize);
    void ShowReel();
    Routine AwaitPull();
    void ShowGauges();
    Routine Fight();
    void PullLine(bool resists);
    void ReleaseLine(bool resists);
    void CatchFish();
    void EndFishing();
    void AlertLoss() const;

    bool IsPlayerFishing() const;
    static bool IsContestOpen();
    Ptr<PondFishingrod> Rod() const;
    bool FishIs(E_POND_FISH_STATE state) const;
    bool UpdateFishEscape(); // returns true if the fish has had its full strength for too long, and gets away
    void SetHp(float value);
    void SetTension(float value);
    int FishingSeconds() const;
    int TicketRef() const;
    void TellPeers(Orvo::E_CHARACTER_STATE state, int fishRef = 0, int fishSize = 0) const;

    const Ptr<SceneObject> fishingSpotFX;
    const Vec3 pondFishSpawnPoint;
    const bool isGuideMode, isAutoMode;
    const Rules rules = ReadRules();

    Ptr<CharacterBase> player;
    Ptr<PondFishObject> fish;
    Ptr<PondFishingReelWidget> reel;
    Ptr<PondFishingHPWidget> gauges; // null until the fish has bitten
    int pondFishRef = 0, pondFishSize = 0;
    Ref<Orvo::PondFishingRoute> castPayload;
    DateTime fishingStartedAt; // by the device's clock
    float fullHp = 0, hp = 0;
    float tension = 1; // the line breaks at 100
    float fishHealthFullTime = 0;
    bool hasCast = false, isPulled = false, isCatched = false, hasGivenUp = false;
};
