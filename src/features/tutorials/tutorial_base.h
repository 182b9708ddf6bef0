#pragma once
#include "engine/math/vec2.h"
#include "engine/object/scene_object.h"
#include "engine/routine/running.h"
#include "protocol/names.h"
#include "ui/framework/widget_manager.h"
#include "world/effects/touchable_fx.h"
#include <optional>

class Warp;
struct Pose;

// Base of the tutorials' scripts. The row named GreetJames is played by the class T_GreetJames, whose file says
//   TUTORIAL(T_GreetJames)
// A script lives as long as the tables, and keeps its fields between plays. It steers people with NTAgentHelper.
class TutorialBase : public Obj {
public:
    // Rows that the scripts rely on.
    static constexpr int32_t NpcRefID_TrainStation = 1000, NpcRefID_Wiz = 2001, NpcRefID_Pierre = 1053;
    static constexpr int32_t NpcRefID_El = 5000, NpcRefID_Zodu = 2007, NpcRefID_Willow = 1372;
    static constexpr int32_t FactoryRefID_ForageMixer = 1011, FactoryRefID_Bakery = 1012, FieldDecoRefID_Cart = 55001;
    static constexpr int32_t SiteRefID = 1013, DockRefID = 2010, PropRefID_Farm = 1009, RanchRefID = 1008;
    static constexpr int32_t ItemRefID_Wheat = 20101, ItemRefID_Bread = 20120, ItemRefID_CowFeed = 20122;
    static constexpr int32_t LivestockRefID_Cow = 5955, bakeryTutorialID = 102, BoatItemRefID = 9411;
    static constexpr int32_t ThemeShopRefId = 1, ThemeShopItemRefId = 95801, ThemeShopSpecialtyId = 90801;
    static constexpr int32_t ThemeShopItemCount = 5;
    static constexpr int32_t ClosetRefID = 80018, BedRefID = 80001, QuestRefID = 20000, AquariumFishRef = 15000;

    static bool IsInOwnMainTown();                 // the player
    static bool IsOpen(const std::string& screen); // or opening, by its id
    template<class Screen> static bool IsOpen() { return IsOpen(Screen::Id); }
    template<class Screen> static Ptr<Screen> Opened() { // null: it isn't open
        return IsOpen<Screen>() ? WidgetManager::Instance().Get<Screen>() : nullptr;
    }
    // Waits for a tap on the button, which runs onTap in place of the button's own action. Until then an arrow points
    // at it, and the player can press nothing else; afterwards he can press nothing at all.
    static Routine AwaitTapOn(Ptr<SceneObject> button, Action<> onTap);

    // ---- what the CutsceneManager calls
    virtual std::optional<Pose> GetPlayerSpawnPointOnGameStart() const; // nothing: the player comes by train
    virtual bool IsCanPlay() const;                                     // in the player's own main town
    virtual bool IsPassedOver() const { return false; }                 // by who has no use for it: the next one comes
    virtual Routine Prepare();                                          // takes the player out of doors
    virtual Routine Play();
    virtual void Finally(); // also after a skip, but not when the town is left

    // ---- the parts of the HUD that the script has opened; the UI's tutorial state shows them again
    bool showHudShopButton = false, showHudSocialButton = false, showHudBackMyTownButton = false, showHudQuest = false;
    void ShowShopButton();
    void ShowSocialButton();
    void ShowHomeButton();
    void ShowQuestWidget();
    void HideWidgets();

    // ---- a finger or an arrow that moves while the script waits, until it is stopped
    void StartAnim(Routine routine); // does nothing while the last one runs, and throws when that has failed
    void StopAnim();

    // ---- the way out of a room
    Ptr<Warp> HideIndoorWarp();          // and nothing of the town can be tapped; null when there is none
    void ShowIndoorWarp(Ptr<Warp> warp); // with a mark on it, which alone can be tapped

    // ---- movies of the game's data; one that is not there is passed over, and `onFinish` with it
    static void PlayMovie(const std::string& name, bool multiPlay, Action<> onFinish); // it waits for a free screen
    static Routine StartMovie(std::string name);                                       // waits for its end

    // On that mark: the player walks to the door and leaves.
    class WarpFX final : public TouchableFX {
    public:
        void OnClick() override;
    };

protected:
    Ref<Blueprint::Tutorial> OwnRow() const; // of the chain; null for others

    // ---- The steps that scripts are made of: tutorial_steps.cpp. Each ends with the script.
    using Condition = Fn<bool()>;
    Ptr<Running> Await(Ptr<Running> step); // one of NTAgentHelper's
    Routine WaitForPrizes(); // until they have landed: on their way they and their gauge would cover words
    // After prizes have landed. With `walksUp` the player goes to the NPC first; without, the talk opens over whatever is
    // shown.
    Routine Talk(int32_t npcRefID, std::string tag, bool walksUp = false);
    static Condition OrAfter(float seconds, Condition condition); // for what may turn out to be impossible
    Routine WaitUntilFree();                                      // the UI is in a basic state, and the player stands
    Routine WaitForLevelUp();                                     // its screen has been shown, and closed
    Routine Close(); // the last one: tells the server, and waits for its answer

    // The only widget that can be pressed from now on, with an arrow on it. Or without: a finger shows what to do there.
    // `keepOff`: how much space the arrow leaves to what stands above the widget.
    static void PointAt(Ptr<SceneObject> widget, float keepOff = 0);
    static void PointAtIfShown(Ptr<SceneObject> widget, float keepOff = 0); // else at nothing: an answer is on its way
    void PointAtShopButton(Ptr<SceneObject> button);                        // of the HUD, which is brought back
    static void LetPress(Ptr<SceneObject> widget);
    Ptr<Running> PointInTownUntil(Ptr<SceneObject> thing, Condition condition, float height = 0);
    // The finger drags the widget over the things of the town or the screen, again and again. Both are looked up anew
    // each time. Made of a routine, so it is for StartAnim.
    using Finder = Fn<Ptr<SceneObject>()>;
    using ListFinder = Fn<std::vector<Ptr<SceneObject>>()>;
    enum class Drags { ItsPicture, Nothing }; // what rides on the finger
    Routine ShowDrag(Finder widget, ListFinder over, Drags drags);

    // ---- people and places, outdoors
    static constexpr Vec2 WizAtFarm{-28, 17}, PierreAtFarm{-33, 10.5f}, BesideRanch{-29.5f, 16};
    static constexpr float NearView = 1.4f, WorkView = 1.6f, FarView = 1.8f; // zoom rates
    static Pose StandingAt(Vec2 place);
    static void Look(Vec2 place, float zoomRate); // the camera
    static void Look(Ptr<SceneObject> thing, float zoomRate);
    static void LookAtPlayer();                        // and follows him
    static void PutNpc(int32_t npcRefID, Vec2 place);  // at once; he watches the player
    static void SendNpc(int32_t npcRefID, Vec2 place); // running
    static void SendNpcHome(int32_t npcRefID);         // to where he always stands
    Ptr<Running> WaitForNpc(int32_t npcRefID);         // until he has arrived
    Ptr<Running> SendPlayer(Vec2 place);               // running; waits until he has arrived
    Routine PrepareAtFarm(); // out of doors, with both guides there, and the player facing Wiz

private:
    int32_t animIdx = 2; // counts the rounds of ShowDrag, of which a script shows only so many
    std::optional<Ptr<Running>> animRoutine;
    Ptr<Running> awaited;
};

// Base of the scripts of the table TriggerTutorial, TT_ and the row's name. Each start has a new one. The player may skip
// them, and whatever their end, they don't come back on this device.
class TriggerTutorial : public TutorialBase {
public:
    Ref<Blueprint::TriggerTutorial> TutorialRef;

    bool IsCanPlay() const override; // when the player is free: his building may be done while he is at something else
    Routine Prepare() override;
    void Finally() override;

protected:
    static void CancelTutorial();            // for a script that cannot go on, before it ends
    Routine GoIn(Ptr<SceneObject> building); // the player is asked to; his way out is closed then
};

Ref<TutorialBase> NewTutorialScript(const std::string& className); // null when there is no such class

struct RegisteredTutorial {
    using Maker = Ref<TutorialBase> (*)();
    RegisteredTutorial(const char* className, Maker make);
};

#define TUTORIAL(Class)                                                                                                \
    static const RegisteredTutorial registered##Class(#Class, [] { return Ref<TutorialBase>(New<Class>()); });
