// Fishing at the pond, for a character with the rod of the contest (PondFishingrod).
//   Cast > Hold >> Pull <>> Release, then Catch or Cancel > idle
// The rod makes the changes marked >>, depending on its wheel. UIStatePondFishing leads the player through these states.
// Another player's character follows that player's routes, and uses the Sync states.
#pragma once
#include "characters/states/work/character_state_fishing.h"

class PondFishObject;

class CharacterStatePondFishing : public CharacterStateWithRod {
protected:
    using CharacterStateWithRod::CharacterStateWithRod;
    void TakeRod(); // does nothing if the character already holds the rod
    void DropCork(Vec3 place);
    Routine CastLine(); // takes the rod and swings it
};

class CharacterStatePondFishingCast final : public CharacterStatePondFishing {
public:
    CharacterStatePondFishingCast() : CharacterStatePondFishing(POND_FISHING_CAST) {}
    Routine Run() override;
};

class CharacterStatePondFishingHold final : public CharacterStatePondFishing {
public:
    CharacterStatePondFishingHold() : CharacterStatePondFishing(POND_FISHING_HOLD) {}
    Routine Run() override;
};

// Another player's cast. `leaveHandler` runs when the state ends, even if another state has replaced it immediately.
class CharacterStatePondFishingSync : public CharacterStatePondFishing {
protected:
    CharacterStatePondFishingSync(E_CHARACTER_STATE id, Vec3 corkPos, Action<> leaveHandler)
        : CharacterStatePondFishing(id), corkPos(corkPos) {
        Own(OnDispose(std::move(leaveHandler)));
    }
    const Vec3 corkPos;
};

// Casts the line, and the cork lands right after the swing.
class CharacterStatePondFishingCastSync final : public CharacterStatePondFishingSync {
public:
    CharacterStatePondFishingCastSync(Vec3 corkPos, Action<> leaveHandler)
        : CharacterStatePondFishingSync(POND_FISHING_CAST, corkPos, leaveHandler) {}
    Routine Run() override;
};

// For another player who was already fishing when the local player arrived. The line is in the water from the start.
class CharacterStatePondFishingHoldSync final : public CharacterStatePondFishingSync {
public:
    CharacterStatePondFishingHoldSync(Vec3 corkPos, Action<> leaveHandler)
        : CharacterStatePondFishingSync(POND_FISHING_HOLD, corkPos, leaveHandler) {}
    Routine Run() override;
};

class CharacterStatePondFishingPull final : public CharacterStatePondFishing {
public:
    CharacterStatePondFishingPull() : CharacterStatePondFishing(POND_FISHING_PULL) {}
    void Enter() override { TakeRod(); }
    Routine Run() override;
};

class CharacterStatePondFishingRelease final : public CharacterStatePondFishing {
public:
    CharacterStatePondFishingRelease() : CharacterStatePondFishing(POND_FISHING_RELEASE) {}
    void Enter() override { TakeRod(); }
    Routine Run() override;
};

// Pulls the line in without a fish and puts the rod away. `leaveHandler` may be null here and in the next class.
class CharacterStatePondFishingCancel final : public CharacterStatePondFishing {
public:
    explicit CharacterStatePondFishingCancel(Action<> leaveHandler)
        : CharacterStatePondFishing(POND_FISHING_CANCEL), leaveHandler(leaveHandler) {}
    Routine Run() override;
    void Leave() override;

private:
    const Action<> leaveHandler;
};

// Pulls the fish out of the water and cheers. The character stays in this state until `endAnimHandler` changes it. The
// player's own fish flies from its spot to the list of best catches. A message announces every player's catch.
class CharacterStatePondFishingCatch final : public CharacterStatePondFishing {
public:
    struct Fish {
        int32_t refID = 0, grams = 0;
        Vec3 spot;
    };
    CharacterStatePondFishingCatch(Fish fish, Action<> endAnimHandler, Action<> leaveHandler)
        : CharacterStatePondFishing(POND_FISHING_CATCH), fish(fish), endAnimHandler(endAnimHandler),
          leaveHandler(leaveHandler) {}
    void Enter() override;
    Routine Run() override;
    void Leave() override;

private:
    void ShowCatchInUI();
    void ShowFlyingFish(const Blueprint::Fish& row);

    const Fish fish;
    const Action<> endAnimHandler, leaveHandler;
};

// The player shows the catch for as long as the result screen is open.
class CharacterStatePondFishingNice final : public CharacterStatePondFishing {
public:
    explicit CharacterStatePondFishingNice(Ptr<PondFishObject> target)
        : CharacterStatePondFishing(POND_FISHING_NICE), target(target) {}
    void Enter() override;
    void Update() override;
    void Leave() override;

private:
    const Ptr<PondFishObject> target;
};
