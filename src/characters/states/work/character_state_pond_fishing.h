// Fishing at the pond, for a character with the rod of the contest (PondFishingrod).
//   Cast > Hold >> Pull <>> Release, then Catch or Cancel > idle           >> is the rod's doing, as the wheel demands
// UIStatePondFishing leads the player through them; another player's figure follows his routes, with the Sync states.
#pragma once
#include "characters/states/work/character_state_fishing.h"

class PondFishObject;

class CharacterStatePondFishing : public CharacterStateWithRod {
protected:
    using CharacterStateWithRod::CharacterStateWithRod;
    void TakeRod(); // does nothing when it holds it already
    void DropCork(Vec3 place);
    Routine CastLine(); // takes the rod, and swings it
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

// Another player's cast. The handler runs when the state ends, also when another state has taken its place at once.
class CharacterStatePondFishingSync : public CharacterStatePondFishing {
protected:
    CharacterStatePondFishingSync(E_CHARACTER_STATE id, Vec3 corkPos, Action<> leaveHandler)
        : CharacterStatePondFishing(id), corkPos(corkPos) {
        Own(OnDispose(std::move(leaveHandler)));
    }
    const Vec3 corkPos;
};

// He casts, and the cork lands without further ado.
class CharacterStatePondFishingCastSync final : public CharacterStatePondFishingSync {
public:
    CharacterStatePondFishingCastSync(Vec3 corkPos, Action<> leaveHandler)
        : CharacterStatePondFishingSync(POND_FISHING_CAST, corkPos, leaveHandler) {}
    Routine Run() override;
};

// He was fishing before this player came: his line is in the water at once.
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

// The line comes in empty, and the rod is put away. leaveHandler may be null, also below.
class CharacterStatePondFishingCancel final : public CharacterStatePondFishing {
public:
    explicit CharacterStatePondFishingCancel(Action<> leaveHandler)
        : CharacterStatePondFishing(POND_FISHING_CANCEL), leaveHandler(leaveHandler) {}
    Routine Run() override;
    void Leave() override;

private:
    const Action<> leaveHandler;
};

// The fish comes out of the water; the character cheers, and stays in this state until endAnimHandler takes it on. The
// player's own fish then flies from its spot to his best catches, and friends' catches are told.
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
    void TellOfCatch();
    void ShowMagnet(const Blueprint::Fish& row);

    const Fish fish;
    const Action<> endAnimHandler, leaveHandler;
};

// The player shows his catch, for as long as the screen of the result is open.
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
