// What the states on seats, beds and playthings have in common.
#pragma once
#include "characters/states/character_state.h"
#include "world/action_points/trait_prop_action_point.h"

struct Pose;

// Base of all that a character does on a prop.
class CharacterStateWithProp : public CharacterState {
public:
    using CharacterState::CharacterState;

protected:
    static constexpr float SettleSeconds = 0.3f; // from the beginning of the rest to its handler

    // Tells the prop that this is a part of what the character does on it.
    static void SendToProp(Ptr<Component> part, std::string_view method);
    void HideShadow();
    Ref<Wait> PlayWholeClip(const std::string& animSet, const std::string& clip); // to be yielded
    // Plays a clip to its very end, and moves the figure meanwhile. So one clip fits every seat, wherever its points lie,
    // and also one that moves.
    enum class Way { On, Off };
    Routine PlayClipTowards(std::string clip, Fn<Pose()> goal, Way way);
};

// Base of the states that bring a character onto a prop and let it rest there. Left before its time, such a state frees
// the prop and calls its cancel handler.
class CharacterStateOnProp : public CharacterStateWithProp {
public:
    CharacterStateOnProp(E_CHARACTER_STATE id, Action<> cancelHandler)
        : CharacterStateWithProp(id), cancelHandler(std::move(cancelHandler)) {}
    void Leave() override;

protected:
    void HandOverTo(Ref<CharacterState> next); // nothing may follow in a routine
    Routine GetOnto(Ptr<TraitPropActionPoint> prop, Ptr<SceneObject> actionPoint, std::string clip); // to its socket

    Action<> cancelHandler;
    bool canceled = true;
};

// Base of the states that bring it off again. However they end, the prop is free and the character stands at the end
// point before the handler runs and the prop hears the message.
class CharacterStateOffProp : public CharacterStateWithProp {
public:
    CharacterStateOffProp(E_CHARACTER_STATE id, Ptr<TraitPropActionPoint> traitActionPoint,
        Ptr<SceneObject> actionPoint, Action<> handler, const char* message)
        : CharacterStateWithProp(id), traitActionPoint(traitActionPoint), actionPoint(actionPoint),
          handler(std::move(handler)), message(message) {}
    void Enter() override;
    void Leave() override;

protected:
    Routine GetOff(std::string clip); // to the end point; then it is idle
    void StandUp();                   // nothing may follow in a routine

    Ptr<TraitPropActionPoint> traitActionPoint;
    Ptr<SceneObject> actionPoint;
    PropActionPointDirection endDir = PropActionPointDirection::Unknown;
    Vec3 endPos;
    float endAngle = 0;

private:
    Action<> handler;
    const char* const message;
};

// "sunbed_l_start01"; empty for an unknown side.
std::string PropClipName(const std::string& kind, PropActionPointDirection side, const char* phase);
