// A cutscene is a template "Movie/NAME" whose children are its steps. A step's position is that of its object:
//   T_Boat  @MovieController
//     Enter  -9,0,-22  @MovieStep action=Npc_MoveTo npcRefID=2001 value=1
//     Wait             @MovieStep action=Wait_NpcArrive npcRefID=2001
#pragma once
#include "characters/states/emotion_state.h"
#include "engine/object/component.h"
#include "foundation/go_action.h"
#include "protocol/names.h"

// clang-format off
NAMED_ENUM(E_MOVIE_ACTION,
    Player_MoveTo, Player_Emotion, Npc_MoveTo, Npc_SetPosition, Npc_Train, Npc_Emotion, Npc_Disappear,
    Camera_Zoom, Camera_Player, Camera_Npc, Camera_LookAt, Camera_Angle, TalkAndWait, SpeakAndWait, Speak,
    Wait_ForSecond, Wait_PlayerArrive, Wait_NpcArrive, Player_LookCamera, Npc_LookCamera, Camera_Speed, ShopOpen,
    Npc_Style, Npc_Anim, Camera_Shake, Effect_Load, Effect_Unload, Npc_Enter_Building, Camera_SetPositionAndZoom,
    Player_SetPosition, Camera_ZoomSpeed, Camera_LookUp, Touch_Guide, Move_Outdoor, Player_Enter_Building_AndWait,
    Npc_LookDefault)
// clang-format on

struct MovieSetting {
    E_MOVIE_ACTION action = E_MOVIE_ACTION::Touch_Guide; // an action that does nothing
    int32_t npcRefID = 0;
    Vec3 position;
    std::string value; // a number, a name or a dialogue's tag, depending on the action; many do nothing without it
    E_EMOTION_STATE emotion = E_EMOTION_STATE::DEFAULT;
    Blueprint::FacialExpressions face = Blueprint::FacialExpressions::Undefined;
};

struct MovieStep final : Component, MovieSetting {};

// Plays its steps one after another. If a step fails, or its NPC isn't there, it logs an error and continues.
//   movie->onFinish = ...;  YIELD(movie->PlayMovies());
class MovieController final : public Component {
public:
    // Starts "Movie/NAME" and destroys it when it ends. Returns null, without calling `onFinish`, if it doesn't exist.
    static Ptr<SceneObject> PlayByName(const std::string& name, bool multiPlay, Action<> onFinish);

    std::vector<MovieSetting> movies; // the settings of the child objects, read in Awake
    bool playNow = false;             // true: the cutscene starts automatically
    bool multiPlay = false;           // true: can play during a tutorial or cutscene, and leaves the UI as it is
    Ref<GOAction<>> onFinish;

    void Awake() override;
    void Start() override;
    void Update() override;
    void OnDisable() override;

    Routine PlayMovies(); // first waits until the UI is free
    static Routine PlayMovie(MovieSetting step);

private:
    void LeaveCinematicMode();
    bool holdsTheUI = false;
};
