#pragma once
#include "app/startup/road_test.h"
#include "play/spot.h"
#include "state/session/ui_state.h"
#include "ui/states/placement/placeable_kind.h"

class MyAvatarData;
class PlayerCharacter;
namespace gfx {
class Display;
}

// The whole game beside the service, played as a player would; docs/playing.md tells more.
//   TEST_F(TownPlay, TheHouseCanBeEntered) {
//       StartGrown();
//       Tap(Thing(IdentifierType::House));
//       Choose(ActionButtonID::BuildingEnter);
//       Moment("in the house");
//   }
// A step that cannot be done ends the test, and tells why and which steps led there. Every play must end in normal
// play, with all in order: see Faults.
class PlayTest : public RoadTest {
protected:
    struct Stuck : std::runtime_error { // what such a step throws
        using runtime_error::runtime_error;
    };

    PlayTest();
    ~PlayTest() override;
    void TearDown() override;

    // ---- Coming and going. Each ends when all is calm. `arrange` changes the state before, in the words of the rules.
    void Start(Action<> arrange = nullptr); // a new player, on a clear morning
    void StartAtLevel(int level, Action<> arrange = nullptr);
    void StartGrown(Action<> arrange = nullptr);      // at the highest level, with one of everything
    void StartAsNewcomer(Action<> arrange = nullptr); // a new player whom the lessons lead; all others have had them
    void LogInAgain();          // before, client and service must agree, unless the play has used OnService
    void Arrive();              // after a start of the program
    void ComeBack();            // from a lost connection, by the buttons of its messages
    void Visit(int64_t town);   // one of Rules::Neighbours; `player` leads home
    void StandAt(GridPos cell); // the player at once, and the camera looks at him
    void Enter(Spot building);  // by its door

    // ---- The finger. It waits some seconds for its spot to appear, to stand still and to be uncovered. The camera is
    // brought to a spot of the town while the player may move it.
    void Tap(Spot spot) { Tap(spot, tapsAtOnce); }
    // At the same place, whatever comes there meanwhile.
    void Tap(Spot spot, int times, float secondsApart = 0.14f);
    void Choose(Spot spot);              // taps it, and waits until all is calm
    int tapsAtOnce = Setting("TAPS", 1); // more: he is impatient
    void Drag(Spot from, Spot to) { Drag(from, std::vector{to}); }
    void Drag(Spot from, std::vector<Spot> over);
    void Press(Spot spot); // the parts of a drag, for long presses and for looking at what happens meanwhile
    void MoveTo(Spot spot);
    void Release();
    void ScrollTo(Spot wanted, Spot list); // drags the list, or the first one below it, towards its end
    void Back();
    void LeaveScreens();         // with the back key, until normal play
    void Type(std::string text); // into the field that was tapped
    void Wheel(float steps);     // forward: above 0

    // ---- Lessons: play_lessons.cpp. The pupil knows none of them, and does only what dialogue, arrow and finger ask for.
    bool FollowLesson(); // until he has done something. False: normal play goes on

    // ---- Placing outdoors: play_placing.cpp. The bar's buttons are "MoveOutdoor Widget/Place", /Cancel, /Rotate, /Store ...
    void PlaceFromCatalogue(CatalogueTab tab, int32_t refID, GridPos cell); // buys one, and ends in normal play
    void DragFromCatalogue(CatalogueTab tab, int32_t refID, GridPos cell);  // and leaves it there, with its bar
    void OpenCatalogue(CatalogueTab tab);
    void PickUp(Spot thing); // by a long press. The finger stays down: MoveTo, Release

    // ---- Time. Play(seconds) lets it pass frame by frame.
    // Until answers, jobs, flights, walks and the curtain are over, and no screen is opening or closing.
    void WaitUntilCalm();
    void WaitUntil(const std::string& what, Fn<bool()> holds, float seconds = 60);
    void WaitFor(UIState state);
    void WaitFor(Orvo::E_CHARACTER_STATE state); // of the player
    void Skip(TimeSpan span); // on both clocks, when all is calm; the timers have noticed it afterwards

    // ---- The eye and the ear
    void See(const std::string& text); // waits some seconds for a label that holds it
    static bool Shows(const std::string& text);
    static std::string Music(); // that is heard: "BGM-Outdoor-Day"
    // No text may be cut or covered now. With PICTURES=DIR the screen is saved as DIR/Suite.Test-0001-name.png.
    void Moment(const std::string& name);
    bool readsAll = true; // false: a Moment only saves the screen
    void OpenDisplay();   // so that cameras draw portraits; plays do without, unless pictures are saved

    // ---- Behind the scenes
    static DataManager& Data() { return DataManager::Instance(); }
    static MyAvatarData& Mine();
    static Ptr<PlayerCharacter> Player();
    static UIState State();
    static float DistanceTo(Spot spot); // from the player, along the ground
    void OnService(Action<> work);      // in the words of the rules, as the player in the town on screen
    static void SetLevel(int level);    // one of those words; the rewards are collected

    // What is not in order now: a difference from the service or a lock (audit.h), a UI that is not in normal play, a
    // stand-in that was shown. Errors in the log fail any GameTest.
    Texts Faults();

    // A number that whoever starts the tests may set:   MONKEY_SEED=7 ./test MonkeyPlay
    static int Setting(const char* name, int otherwise);

    // ---- For new words
    void Note(std::string step) { steps.push_back(std::move(step)); }
    [[noreturn]] void GiveUp(const std::string& why); // throws Stuck, with the last steps that were noted
    static void BringCameraTo(Vec3 place);            // if the player may move it now

private:
    enum class Who { Settler, Newcomer, Veteran };
    void Begin(Who who, Action<> arrange);
    bool DoAsLessonSays();
    bool DoAsFingerShows();
    bool TriesWithATap();
    void TryToScroll(Spot spot); // with the wheel and by a swipe
    void HearOutService();
    Texts Differences();
    void AwaitTown();
    void WaitWhile(Fn<std::string()> obstacle, float seconds); // which is empty when there is none
    bool StaysCalm();
    Vec2 Reach(const Spot& spot, Spot::Aim (Spot::*aim)() const);
    void SavePicture(const std::string& name);
    void OnStep() override; // with FILM=0.4 the screen is saved every 0.4 seconds

    const int slowness = Setting("SLOW_LINE", 0); // milliseconds until each answer, once the town is there
    Texts steps, standIns;
    bool hasArranged = false; // something on the service of which the client learns at the next login
    Vec2 finger;
    int pictures = 0;
    double nextOfFilm = 0;
    std::unique_ptr<gfx::Display> display;
    Ptr<SceneObject> pointedAt; // by a lesson's arrow, when the pupil tapped last
    bool tapsOnArrow = false;   // in place of what it points at: every other time
    int tappedIn = 0;           // the lesson in which he has tried to tap a tool
};

Spot CatalogueCardOf(int32_t refID);

// The results of the request's answer that refuse it: neither success nor news that what it is about has ended.
Texts RefusalsOf(const RecordType& request);
