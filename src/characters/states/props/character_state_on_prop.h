// Bases of the states on seats, beds and playthings.
#pragma once
#include "characters/states/character_state.h"
#include "world/action_points/trait_prop_action_point.h"

struct Pose;

// Base of the states on a prop.
class CharacterStateWithProp : public CharacterState {
public:
    using CharacterState::CharacterState;

protected:
    static constexpr float SettleSeconds = 0.3f; // how long the character rests before the state calls its handler

    // Sends the message `method` to the prop that `part` belongs to.
    static void SendMessageToProp(Ptr<Component> part, std::string_view method);
    void HideShadow();
    Ref<Wait> PlayWholeClip(const std::string& animSet, const std::string& clip); // YIELD the result to wait
    // Plays a whole clip and moves the character's model to `goal` in the meantime. That way, one clip fits every
    // seat, wherever its points are, including seats that move.
    enum class Way { On, Off };
    Routine PlayClipTowards(std::string clip, Fn<Pose()> goal, Way way);
};

// Base of the states that get a character onto a prop and let it rest there. If such a state is interrupted
// before the character has settled, it frees the prop and calls its cancel handler.
class CharacterStateOnProp : public CharacterStateWithProp {
public:
    CharacterStateOnProp(E_CHARACTER_STATE id, Action<> cancelHandler)
        : CharacterStateWithProp(id), cancelHandler(std::move(cancelHandler)) {}
    void Leave() override;

protected:
    void ContinueWith(Ref<CharacterState> next); // must be the last step of a routine
    // Moves the character to the prop's socket.
    Routine GetOnto(Ptr<TraitPropActionPoint> prop, Ptr<SceneObject> actionPoint, std::string clip);

    Action<> cancelHandler;
    bool canceled = true;
};

// Base of the states that get the character off the prop. However such a state ends, it first frees the prop and places
// the character at the end point. Then the handler runs, and the prop receives `message`.
class CharacterStateOffProp : public CharacterStateWithProp {
public:
    CharacterStateOffProp(E_CHARACTER_STATE id, Ptr<TraitPropActionPoint> traitActionPoint,
        Ptr<SceneObject> actionPoint, Action<> handler, const char* message)
        : CharacterStateWithProp(id), traitActionPoint(traitActionPoint), actionPoint(actionPoint),
          handler(std::move(handler)), message(message) {}
    void Enter() override;
    void Leave() override;

protected:
    Routine GetOff(std::string clip); // moves the character to the end point, where it becomes idle
    void BecomeIdleAtOnce();          // must be the last step of a routine

    Ptr<TraitPropActionPoint> traitActionPoint;
    Ptr<SceneObject> actionPoint;
    PropActionPointDirection endDir = PropActionPointDirection::Unknown;
    Vec3 endPos;
    float endAngle = 0;

private:
    Action<> handler;
    const char* const message;
};

// Returns a clip's name, for example "sunbed_l_start01". Returns an empty string for an unknown side.
std::string PropClipName(const std::string& kind, PropActionPointDirection side, const char* phase);
