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

// Base of the tutorials' scripts. The class T_GreetJames plays the row GreetJames of the Tutorial table, and needs
//   TUTORIAL(T_GreetJames)
// A script exists as long as the tables, and keeps its fields between plays. It moves NPCs with NTAgentHelper.
class TutorialBase : public Obj {
public:
    // IDs of table rows that the scripts rely on.
    static constexpr int32_t NpcRefID_TrainStation = 1000, NpcRefID_Wiz = 2001, NpcRefID_Pierre = 1053;
    static constexpr int32_t NpcRefID_El = 5000, NpcRefID_Zodu = 2007, NpcRefID_Willow = 1372;
    static constexpr int32_t FactoryRefID_ForageMixer = 1011, FactoryRefID_Bakery = 1012, FieldDecoRefID_Cart = 55001;
    static constexpr int32_t SiteRefID = 1013, DockRefID = 2010, PropRefID_Farm = 1009, RanchRefID = 1008;
    static constexpr int32_t ItemRefID_Wheat = 20101, ItemRefID_Bread = 20120, ItemRefID_CowFeed = 20122;
    static constexpr int32_t LivestockRefID_Cow = 5955, bakeryTutorialID = 102, BoatItemRefID = 9411;
    static constexpr int32_t ThemeShopRefId = 1, ThemeShopItemRefId = 95801, ThemeShopSpecialtyId = 90801;
    static constexpr int32_t ThemeShopItemCount = 5;
    static constexpr int32_t ClosetRefID = 80018, BedRefID = 80001, QuestRefID = 20000, AquariumFishRef = 15000;

    static bool IsInOwnMainArea();
    static bool IsOpen(const std::string& screen); // open or opening; `screen` is the widget's ID
    template<class Screen> static bool IsOpen() { return IsOpen(Screen::Id); }
    template<class Screen> static Ptr<Screen> Opened() { // null: it isn't open
        return IsOpen<Screen>() ? WidgetManager::Instance().Get<Screen>() : nullptr;
    }
    // Waits for a tap on the button, which calls `onTap` instead of the button's own action. Until then, an arrow
    // points at the button, and nothing else can be pressed. After that, nothing at all can be pressed.
    static Routine AwaitTapOn(Ptr<SceneObject> button, Action<> onTap);

    // ---- called by the CutsceneManager, and when the player arrives
    virtual std::optional<Pose> GetPlayerSpawnPointOnGameStart() const; // nullopt: the player arrives by train
    virtual bool IsCanPlay() const;                                     // true only in the player's own main town
    virtual bool IsUnneeded() const { return false; } // true: the player doesn't need the tutorial, so it is skipped
    virtual Routine Prepare();                        // takes the player outdoors
    virtual Routine Play();
    virtual void Finally(); // called at the end, even after a skip, but not if the player leaves the town

    // ---- parts of the HUD that the script has shown
    // UIStateTutorial shows them again whenever it is entered.
    bool showHudShopButton = false, showHudSocialButton = false, showHudBackMyTownButton = false, showHudQuest = false;
    void ShowShopButton();
    void ShowSocialButton();
    void ShowHomeButton();
    void ShowQuestWidget();
    void HideWidgets();

    // ---- an animated finger, which moves while the script is waiting
    void StartAnim(Routine routine); // does nothing while the last animation is running, and throws if that has failed
    void StopAnim();

    // ---- the exit of a room
    Ptr<Warp> HideIndoorWarp();          // also blocks taps on objects in the room; null if there is no exit
    void ShowIndoorWarp(Ptr<Warp> warp); // puts a marker on the exit, and only that can be tapped

    // ---- movies from the game's data
    // If there is no such movie, it is skipped, and `onFinish` isn't called.
    static void PlayMovie(const std::string& name, bool multiPlay, Action<> onFinish); // starts when no screen is open
    static Routine StartMovie(std::string name); // plays the movie and waits for its end

    // The marker on the exit. A tap on it makes the player walk to the door and leave.
    class WarpFX final : public TouchableFX {
    public:
        void OnClick() override;
    };

protected:
    Ref<Blueprint::Tutorial> OwnRow() const; // the script's row in the Tutorial table; null for trigger tutorials

    // ---- steps for scripts (tutorial_steps.cpp)
    // If the script ends, its current step ends, too.
    using Condition = Fn<bool()>;
    Ptr<Running> Await(Ptr<Running> step); // returns `step`, and stops it if the script ends
    Routine WaitForFlyingPrizes();         // waits up to 8 seconds for flying prizes, which would cover text
    // Opens the NPC's dialogue once all flying prizes have landed. With `walksUp`, the player goes to the NPC first.
    // Otherwise, the dialogue opens in front of whatever is shown.
    Routine Talk(int32_t npcRefID, std::string tag, bool walksUp = false);
    static Condition WithTimeout(float seconds, Condition condition); // becomes true after at most `seconds` seconds
    Routine WaitUntilPlayerIdle();                                    // also waits until the UI is in a basic state
    Routine WaitForLevelUp(); // waits until the level-up screen has been shown and closed
    Routine Close();          // the last step: notifies the server and waits for the response

    // These functions let the player press only `widget`. PointAt also shows an arrow on it. AllowTouchOnlyOn doesn't,
    // because a finger shows what to do there. `arrowDistance` is measured from the middle of the widget. It keeps the
    // arrow from covering what is above the widget.
    static void PointAt(Ptr<SceneObject> widget, float arrowDistance = 0);
    static void PointAtIfShown(Ptr<SceneObject> widget, float arrowDistance = 0); // otherwise hides the arrow
    void PointAtShopButton(Ptr<SceneObject> button); // shows a button of the HUD again and points at it
    static void AllowTouchOnlyOn(Ptr<SceneObject> widget);
    Ptr<Running> PointInTownUntil(Ptr<SceneObject> thing, Condition condition, float height = 0);
    Routine LeadInto(Ptr<SceneObject> building); // asks the player to enter, and waits until they are inside
    // Repeats an animation in which the finger drags the widget over objects in the town or on the screen. The widget
    // and the objects are looked up each time. Pass the routine to StartAnim.
    using Finder = Fn<Ptr<SceneObject>()>;
    using ListFinder = Fn<std::vector<Ptr<SceneObject>>()>;
    enum class Drags { ItsPicture, Nothing }; // what is shown at the finger
    Routine ShowDrag(Finder widget, ListFinder over, Drags drags);

    // ---- people and places, outdoors
    static constexpr Vec2 WizAtFarm{-28, 17}, PierreAtFarm{-33, 10.5f}, BesideRanch{-29.5f, 16};
    static constexpr float NearView = 1.4f, WorkView = 1.6f, FarView = 1.8f; // zoom rates
    static Pose StandingAt(Vec2 place);
    static void Look(Vec2 place, float zoomRate); // moves the camera to `place`
    static void Look(Ptr<SceneObject> thing, float zoomRate);
    static void AimCameraAtPlayer(); // looks at the player, and then follows them
    // Places the NPC there immediately, or beside whatever the player has built there. The NPC watches the player.
    static void PutNpc(int32_t npcRefID, Vec2 place);
    static void MakeNpcRunTo(int32_t npcRefID, Vec2 place);
    static void ReturnNpcHome(int32_t npcRefID); // sends the NPC back to their usual place
    Ptr<Running> WaitForNpc(int32_t npcRefID);   // waits until the NPC has arrived
    Ptr<Running> MakePlayerRunTo(Vec2 place);    // makes the player run there and waits for their arrival
    Routine PrepareAtFarm();                     // puts the player outdoors, facing Wiz, with both guides there

private:
    int32_t animIdx = 2; // counts the repetitions in ShowDrag, which are limited for each script
    std::optional<Ptr<Running>> animRoutine;
    Ptr<Running> awaited;
};

// Base of the scripts for the TriggerTutorial table. Their class names are TT_ plus the row's name. Each start creates
// a new script. The player can skip it. Once it has ended or been skipped, it doesn't play again on this device.
class TriggerTutorial : public TutorialBase {
public:
    Ref<Blueprint::TriggerTutorial> TutorialRef;

    bool IsCanPlay() const override; // false while the player is busy, as they may be when their building is finished
    Routine Prepare() override;
    void Finally() override;

protected:
    static void CancelTutorial(); // keeps the tutorial from being resumed; Finally calls this, too
};

Ref<TutorialBase> NewTutorialScript(const std::string& className); // null if there is no such class

struct RegisteredTutorial {
    using Maker = Ref<TutorialBase> (*)();
    RegisteredTutorial(const char* className, Maker make);
};

#define TUTORIAL(Class)                                                                                                \
    static const RegisteredTutorial registered##Class(#Class, [] { return Ref<TutorialBase>(New<Class>()); });
