// Sitting on a chair, sunbed, swing or bench: getting on, resting, getting off.
#pragma once
#include "characters/states/props/character_state_on_prop.h"
#include "world/action_points/trait_prop_action_point_sit.h"

class TraitPropFXActorSwing;

// If the seat is a moving swing, the character stands idle until it has come to rest, and then
// gets on.
class CharacterStateSitStart final : public CharacterStateOnProp {
public:
    CharacterStateSitStart(Ptr<TraitPropActionPoint> traitActionPoint, Ptr<SceneObject> actionPoint,
        Action<> sitHandler, Action<> cancelHandler);
    Routine Run() override;

private:
    Ptr<TraitPropActionPoint> traitActionPoint;
    Ptr<SceneObject> actionPoint;
    Action<> sitHandler;
};

// Leaving stops the swing for everyone on it. Others who still sit there start it again once
// nobody is getting on or off.
class CharacterStateSitIdle final : public CharacterStateOnProp {
public:
    CharacterStateSitIdle(SitType sitType, Action<> sitHandler, Action<> cancelHandler);
    void Enter() override;
    Routine Run() override;
    void Leave() override;

private:
    SitType sitType;
    Action<> sitHandler;
    // Null until the character has settled, so leaving earlier doesn't stop the swing.
    Ptr<TraitPropFXActorSwing> swing; // the swing that the character keeps moving
};

// Turns the end angle by 90 degrees at a bench table and by 180 elsewhere: 30 becomes 120 or 210.
class CharacterStateSitEnd final : public CharacterStateOffProp {
public:
    CharacterStateSitEnd(
        Ptr<TraitPropActionPoint> traitActionPoint, Ptr<SceneObject> actionPoint, Action<> unsitHandler);
    void Enter() override;
    Routine Run() override;

private:
    // Enter replaces this with the seat's real type before Run picks the clip.
    SitType sitType = SitType::Chair;
};
