#pragma once
#include "full_game_test.h"
#include "play/spot.h"
#include "state/session/ui_state.h"
#include "ui/framework/items/t_item.h"
#include "ui/states/placement/placeable_kind.h"
#include <map>
#include <optional>

class MyAvatarData;
class PlayerCharacter;
namespace gfx {
class Display;
}

// Runs the whole game and its service, and plays it as a player would. See docs/playing.md.
//   TEST_F(TownPlay, TheHouseCanBeEntered) {
//       StartGrown();
//       Tap(Thing(IdentifierType::House));
//       Choose(ActionButtonID::BuildingEnter);
//       CheckScreen("in the house");
//   }
// If a step can't be done, the test fails with the reason and the latest steps. Every test must end in normal play,
// with nothing wrong: see Faults.
class PlayTest : public FullGameTest {
protected:
    struct Stuck : std::runtime_error { // thrown by a step that can't be done
        using runtime_error::runtime_error;
    };

    PlayTest();
    ~PlayTest() override;
    void TearDown() override;

    // ---- starting and travelling
    // All but StartAsNewcomer and TeleportTo return once everything is calm. First, `arrange` changes the state on the
    // service, with the functions of the rules.
    void Start(Action<> arrange = nullptr); // a new player, on a clear morning
    void StartAtLevel(int level, Action<> arrange = nullptr);
    void StartGrown(Action<> arrange = nullptr);      // at the highest level, with one of everything
    void StartAsNewcomer(Action<> arrange = nullptr); // before any tutorial; the others have completed them all
    void LogInAgain();             // first compares client and service, unless the test has used RunOnService
    void Arrive();                 // waits for the town after the program has started
    void Reconnect();              // after a lost connection, by pressing the buttons of its messages
    void Visit(int64_t town);      // such as Rules::Neighbours[0], or `player` to go home
    void TeleportTo(GridPos cell); // moves the player and the camera there immediately
    void Enter(Spot building);     // through its door

    // ---- the finger
    // The finger waits a while for its spot to appear, to stand still and to be uncovered. If a spot in the town can't
    // be reached, the camera is moved there, provided that the player can move it. If a button asks whether to spend
    // crystals, the finger first waits until a tap can confirm it.
    void Tap(Spot spot) { Tap(spot, tapsAtOnce); }
    // Taps the same position each time, whatever has appeared there in the meantime.
    void Tap(Spot spot, int times, float secondsApart = 0.14f);
    void Choose(Spot spot);              // taps it and waits until all is calm
    int tapsAtOnce = Setting("TAPS", 1); // more than 1: an impatient player
    void Drag(Spot from, Spot to) { Drag(from, std::vector{to}); }
    void Drag(Spot from, std::vector<Spot> over);
    void Press(Spot spot); // the parts of a drag: for long presses, or to check something in between
    void MoveFingerTo(Spot spot);
    void Release();
    void ScrollTo(Spot wanted, Spot list); // drags the list, or the first one inside it, towards its end
    void Back();
    void LeaveScreens();         // with the back key, until normal play
    void Type(std::string text); // into the field that was tapped
    void TurnWheel(float steps); // above 0: forward

    // ---- tutorials (play_tutorials.cpp)
    // Does what the dialogs, arrows and fingers ask for, with the mistakes of a player who doesn't know the game.
    bool DoNextTutorialStep(); // waits for the next step and does it. False: no tutorial is running

    // ---- placing outdoors (play_placing.cpp)
    // The buttons of the bar are "MoveOutdoor Widget/Place", /Cancel, /Rotate, /Store ...
    void PlaceFromCatalogue(CatalogueTab tab, int32_t refID, GridPos cell); // buys one and ends in normal play
    void DragFromCatalogue(CatalogueTab tab, int32_t refID, GridPos cell);  // leaves it there with its bar open
    void OpenCatalogue(CatalogueTab tab);
    void PickUp(Spot thing); // with a long press. The finger stays down: go on with MoveFingerTo and Release

    // ---- time: Play(seconds) runs the game frame by frame
    // Waits until responses, jobs, flying rewards, walks and scene changes are over, and no screen opens or closes.
    void WaitUntilCalm();
    void WaitUntil(const std::string& what, Fn<bool()> holds, float seconds = 60);
    void WaitFor(UIState state);
    void WaitFor(Orvo::E_CHARACTER_STATE state); // of the player
    void SkipTime(TimeSpan span); // on both clocks, once all is calm. Then waits until due timers have run

    // ---- what is seen and heard
    void WaitForText(const std::string& text); // waits a few seconds for a label that contains it
    static bool IsTextShown(const std::string& text);
    static std::string Music(); // what is playing, like "BGM-Outdoor-Day"; empty: nothing
    // Fails if any text can't be read, or if something doesn't react to taps as its appearance suggests. With
    // PICTURES=DIR, also saves the screen as DIR/Suite.Test-0001-name.png.
    void CheckScreen(const std::string& name);
    bool looksForFaults = true;  // false: CheckScreen only saves the screen
    gfx::Display& OpenDisplay(); // needed for portraits and pixels; otherwise only open if images are saved

    // ---- behind the scenes
    static DataManager& Data() { return DataManager::Instance(); }
    static MyAvatarData& MyAvatar();
    static Ptr<PlayerCharacter> Player();
    static UIState State();
    static float DistanceTo(Spot spot); // from the player, along the ground
    // Runs it as the player in the town on screen. Fails if the client and the service already differ.
    void RunOnService(Action<> work);
    static void SetLevel(int level); // call this within RunOnService or `arrange`; the rewards count as collected

    // Returns what is wrong now: differences from the service and locks (audit.h), a UI that isn't in normal play, an
    // open message, stand-ins shown for something missing, and payments that differed from the price on the button.
    // Errors in the log fail any GameTest.
    Texts Faults();

    // Returns a number that can be set when starting the tests:   MONKEY_SEED=7 ./test MonkeyPlay
    static int Setting(const char* name, int fallback);

    // ---- for writing more functions like these
    void NoteStep(std::string step) { steps.push_back(std::move(step)); }
    [[noreturn]] void GiveUp(const std::string& why); // throws Stuck, with the latest steps that were noted
    static void BringCameraTo(Vec3 place);            // does nothing if the player can't move it now

private:
    enum class Who { Settler, Newcomer, Veteran };
    void Begin(Who who, Action<> arrange);
    bool DoAsTutorialSays();
    bool FollowTutorialFinger();
    bool TapToolOncePerTutorial();
    void TryToScroll(Spot spot); // with the wheel and by a swipe
    void WaitForNotifications();
    Texts Differences();
    void AwaitTown();
    void WaitWhile(Fn<std::string()> obstacle, float seconds); // until it returns ""
    bool RunWhileCalm();
    Vec2 WaitUntilReachable(const Spot& spot, Spot::Aim (Spot::*aim)() const);
    void SavePicture(const std::string& name);
    void OnStep() override; // with PICTURES and FILM=0.4, saves the screen every 0.4 seconds

    // ---- whether the player pays what the tapped button shows (play_prices.cpp)
    struct Offer {
        std::string button;
        TItem price;
        std::map<TItemType, int> money, paid; // what the player has now, and has paid since the touch
    };
    void NotePrice(); // of the button under the finger
    void NotePayments();
    void ComparePaymentsWithPrice();
    std::map<TItemType, int> MoneyOnService();
    std::optional<Offer> offer; // of the latest touch; nullopt: it can't be compared, or has no price

    const int slowness = Setting("SLOW_LINE", 0); // milliseconds by which responses are delayed once the town is loaded
    Texts steps, standIns, wrongPayments;
    bool hasArranged = false; // on the service; the client only learns it at the next login
    Vec2 finger;
    int pictures = 0;
    double nextOfFilm = 0;
    std::unique_ptr<gfx::Display> display;
    Ptr<SceneObject> pointedAt; // the widget that a tutorial's arrow pointed at when it was last followed
    bool tapsOnArrow = false;   // alternates; false: taps what the arrow points at
    int tappedIn = 0;           // the latest tutorial in which TapToolOncePerTutorial has tapped
};

Spot CatalogueCardOf(int32_t refID);

// Returns the results with which the service refuses the request: neither success nor news that something has ended.
Texts RefusalsOf(const RecordType& request);
