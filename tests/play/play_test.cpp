/*
 * Plays the game as a player would: it starts a service and a client, touches spots on the screen,
 * lets frames pass and checks what is shown. Input goes through Press, MoveFingerTo and Release,
 * which first wait until their target can be reached and stands still. Most actions rest on
 * WaitUntilCalm, which steps until Unrest finds nothing going on for half a second and then
 * compares a noted price with the payment. Each action adds to `steps`, which GiveUp prints when a
 * wait runs out. Client and service are compared at the end, and before a new login or a test's
 * own changes would hide a difference.
 */
#include "play/play_test.h"
#include "app/startup/game_flow.h"
#include "characters/base/character_helper.h"
#include "characters/players/player_character.h"
#include "characters/presence/avatar_manager.h"
#include "characters/states/work/character_state_work.h"
#include "core/jobs/job_manager.h"
#include "engine/audio/audio_source.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/ui_touches.h"
#include "features/random_box/random_box_reward_widget.h"
#include "features/rewards/magnets/magnet.h"
#include "foundation/log/debug.h"
#include "foundation/text/format.h"
#include "jobs/session/login_contexts.h"
#include "net/network_manager.h"
#include "pictures.h"
#include "play/audit.h"
#include "protocol/avatar.h"
#include "protocol/chat.h"
#include "protocol/message.h"
#include "services/rules/player.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/session/player_local_data.h"
#include "state/social/mail_boxes.h"
#include "state/town/town_data.h"
#include "ui/framework/buttons/t_double_click_button.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/text_faults.h"
#include "ui/touch_faults.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"

// Returns how long the game may take to show something.
static float PatienceInSeconds(int millisecondsToRespond) { return 8 + 4 * float(millisecondsToRespond) / 1000; }

static std::string Unrest(); // what is still going on, or "" if nothing is

namespace {
// Errors on these channels only reach the developers' consoles. In a play test they count like all others.
struct QuietChannels final : IMessageLogger {
    void Log(int, const std::string&) override {}
    void LogWarning(const std::string&) override {}
    void LogWarning(int, const std::string&) override {}
    void LogError(const std::string&) override {}
    void LogError(int channel, const std::string& text) override {
        if (channel == Debug::Network || channel == Debug::Quests || channel == Debug::Agents) ::Log::Error(text);
    }
};
}

PlayTest::PlayTest() {
    Debug::AddLogger(New<QuietChannels>());
    // Wraps the previous console, which still gets every line. Warnings that something else is
    // shown instead are also kept in standIns, which Faults reports.
    Log::console = [this, console = Log::console](const LogLine& line) {
        if (line.type == LogType::Warning && line.text.ends_with("is shown instead")) standIns.push_back(line.text);
        console(line);
    };
}

PlayTest::~PlayTest() = default;

void PlayTest::TearDown() {
    // Skipped after a failure, because the state of the game then says little and waiting for calm
    // could take two minutes.
    if (!HasFailure() && GameManager->IsTownActive()) {
        try {
            WaitUntilCalm();
            EXPECT_EQ(Faults(), Texts()) << "at the end of the play";
        } catch (const std::exception& failure) { // the game still has to be shut down
            ADD_FAILURE() << "at the end of the play: " << failure.what();
        }
    }
    // Asks again, so that a failure added by the block above also gets its picture. The picture
    // has to be saved before the display is destroyed.
    if (HasFailure()) SavePicture("stuck");
    display.reset();
    FullGameTest::TearDown();
}

// Doesn't return: the exception ends the test body, so code after a call may rely on the condition
// that was checked.
void PlayTest::GiveUp(const std::string& why) {
    constexpr size_t stepsTold = 20;
    std::string story = why + "\nThe UI is in the state " + Name(State()) + ", after:";
    // Starts at the twentieth step from the end, or at the first if there are fewer: with 35 steps
    // at index 15, with 8 at index 0. Taking the minimum keeps the unsigned subtraction from
    // wrapping around.
    for (size_t i = steps.size() - std::min(steps.size(), stepsTold); i < steps.size(); ++i) story += "\n  " + steps[i];
    throw Stuck(story);
}

// ---- coming and going

void PlayTest::Start(Action<> arrange) { Begin(Who::Settler, arrange); }

void PlayTest::StartAsNewcomer(Action<> arrange) { Begin(Who::Newcomer, arrange); }

void PlayTest::StartAtLevel(int level, Action<> arrange) {
    Start([=] {
        // Set before the test's own arrangement, which therefore already finds the level and may
        // change it.
        SetLevel(level);
        Call(arrange);
    });
}

void PlayTest::StartGrown(Action<> arrange) { Begin(Who::Veteran, arrange); }

void PlayTest::Begin(Who who, Action<> arrange) {
    const bool grown = who == Who::Veteran;
    const DateTime morning = DateTime() + Days(739'000) + Hours(9); // the same for every play, and on both clocks
    NoteStep("start");
    if (std::getenv("PICTURES")) OpenDisplay();
    LocalClock::Set(morning);
    Serve({.grown = grown, .tutorials = who != Who::Settler, .now = morning});
    // The player is created and arranged on the service before the client launches, so the first
    // login already loads the result.
    service->ActAs(player, player, [&] {
        grown ? Rules::CreateGrownPlayer() : Rules::CreatePlayer();
        Call(arrange);
    });
    Launch();
    // For a newcomer this ends as soon as the town is reached; the others also wait until all is
    // calm.
    who == Who::Newcomer ? AwaitTown() : Arrive();
    // Set after the arrival, so the login itself isn't slowed down. A slowness of 1500 delays
    // responses by 1.5 seconds. While faultFor is set, Press notes no prices and RunOnService
    // skips its comparison.
    if (slowness) service->faultFor = [this](auto&) { return Fault::Parse(Format("late:{0}", slowness / 1000.)); };
}

void PlayTest::LogInAgain() {
    WaitUntilCalm();
    // Changes made through RunOnService may be unknown to the client, so the comparison is skipped
    // once after them. The flag is cleared here, because the new login loads those changes.
    Texts differences = std::exchange(hasArranged, false) ? Texts() : Differences();
    EXPECT_EQ(differences, Texts()) << "before a new login hides them";
    NoteStep("log in again");
    SceneHelper::BackToFrontendMenu();
    if (!ReachesScene("FrontendMenu")) GiveUp("The title doesn't appear");
    Arrive();
}

void PlayTest::TeleportTo(GridPos cell) {
    NoteStep(Format("teleport to {0},{1}", cell.gridX, cell.gridY));
    Player()->WarpTo({float(cell.gridX), float(cell.gridY)});
    GameManager->Scene->CameraController->SetLookAtTarget(Player()->object);
    GameManager->Scene->CameraController->FlushCamera();
    Play(0.5f);
}

void PlayTest::Enter(Spot building) {
    Tap(building);
    Choose(ActionButtonID::BuildingEnter);
}

void PlayTest::Visit(int64_t town) {
    NoteStep(Format("visit town {0}", town));
    GameFlow::VisitAnotherTown(New<AuthCtxVisitTown>(town, Rules::MainTownRef, /*tryVisitHouse=*/false));
    Arrive();
    // Checked by the ID, because arriving in some town doesn't prove that it is the wanted one.
    if (Data().Town->ID != town) GiveUp(Format("The journey has ended in town {0}", Data().Town->ID));
}

void PlayTest::AwaitTown() {
    // A message on the screen holds the reason for the failure, so its result code is reported
    // instead of the mere absence of the town.
    if (!ReachesTown())
        GiveUp(Message() ? Format("Result {0} is shown", WaitForResultCode()) : "The curtain stays down");
}

static void ReadNotices() { // otherwise the mailbox would open at their tab
    auto& data = DataManager::Instance();
    std::map<int64_t, DateTime> read;
    for (auto& notice : data.MyAvatar->NoticeMailBox->Items) read[notice->NoticeMailId] = notice->EndAt;
    data.Local->SetDictionary(PlayerLocalData::Key::Notice_Mail_Data, read);
}

void PlayTest::Arrive() {
    // Must be stored before the town appears, whereas the notices below can only be marked once
    // the login has delivered them.
    PlayerLocalData().Set(PlayerLocalData::Key::EventPopup_Time, LocalClock::Now()); // so that no event popup opens
    AwaitTown();
    ReadNotices();
    WaitUntilCalm();
}

void PlayTest::Reconnect() {
    constexpr int mostMessages = 5;
    // Looks for a message first and waits for the town only if there is none. It confirms up to
    // five messages; a sixth one, or neither a message nor the town, ends the test.
    for (int messages = 0; Message() || !ReachesTown(); ++messages) {
        if (!Message() || messages == mostMessages) GiveUp("A lost connection doesn't lead back into the town");
        NoteStep("confirm: " + Message()->text);
        Confirm();
    }
    WaitUntilCalm();
}

// ---- the finger

void PlayTest::BringCameraTo(Vec3 place) {
    // Returns silently if the UI holds the camera, so callers must still check that the place can
    // be reached.
    if (!UIManager::Instance().IsAllowCameraMove()) return;
    auto camera = GameManager->Scene->CameraController;
    camera->ReleaseLookAtTarget();
    camera->SetLookAtGround(place);
    camera->FlushCamera();
}

// Returns the pixel once the spot is free and has moved less than 4 pixels between two frames.
// From x = 100 to 103 counts as still, from 100 to 110 doesn't. The first look has nothing to
// compare with, so at least one frame passes.
Vec2 PlayTest::WaitUntilReachable(const Spot& spot, Spot::Aim (Spot::*aim)() const) {
    constexpr float slowEnough = 4; // pixels per frame
    std::optional<Vec2> before;
    auto obstacle = [&]() -> std::string {
        Spot::Aim now = (spot.*aim)();
        if (!now.obstacle.empty()) {
            if (auto place = spot.PlaceInTown()) BringCameraTo(*place);
            // The camera may just have jumped, so the last pixel can't be compared with the next
            // one.
            before.reset();
            return "The finger can't reach " + spot.Description() + ": " + now.obstacle;
        }
        bool isStill = before && Length(now.pixel - *before) < slowEnough;
        before = now.pixel;
        return isStill ? "" : spot.Description() + " doesn't stand still";
    };
    constexpr float longestStroll = 30; // seconds; after that, characters rest for a while
    // Things in the town get 30 seconds. Other spots get 8, plus 4 for each second that responses
    // are delayed.
    WaitWhile(obstacle, spot.PlaceInTown() ? longestStroll : PatienceInSeconds(slowness));
    // Has a value here, since WaitWhile returns only after the lambda has stored a pixel and found
    // it still.
    return *before;
}

// Leaves the finger down, so a Release has to follow, as in Tap and Drag.
void PlayTest::Press(Spot spot) {
    NoteStep("touch " + spot.Description());
    if (TDoubleClickButton::Current()) Play(0.5f); // an earlier tap wouldn't pay
    finger = WaitUntilReachable(spot, &Spot::AimToTouch);
    // Drops the offer of an earlier touch. A new one has to be noted before the press, since the
    // payment is measured as the loss from the money counted then.
    offer.reset();
    // If something is still going on, an earlier touch may cost money. If requests fail, only a part may be paid.
    if (Unrest().empty() && !service->faultFor) NotePrice();
    Input->Press(finger);
    Step();
    auto touch = UITouches->FindTouch(Touch::Mouse);
    if (touch && touch->clicks == UITouch::Never)
        NoteStep("the game ignores this tap: it follows another one too soon, see TapIntent");
}

void PlayTest::MoveFingerTo(Spot spot) {
    constexpr float pixelsInAFrame = 30;
    NoteStep("move to " + spot.Description());
    offer.reset(); // a tool that is dragged over several things is paid for each of them
    const Vec2 from = finger, to = WaitUntilReachable(spot, &Spot::AimToDragOver);
    // Rounds up to whole frames: 100 pixels take 4 frames of 25 pixels each. The added 1 also
    // keeps the division below valid when the finger is already there.
    const int frames = 1 + int(Length(to - from) / pixelsInAFrame);
    for (int frame = 1; frame <= frames; ++frame) {
        finger = from + (to - from) * (float(frame) / float(frames));
        Input->Move(finger);
        Step();
    }
}

void PlayTest::Release() {
    Input->Release();
    Play(0.1f);
}

void PlayTest::Tap(Spot spot, int times, float secondsApart) {
    constexpr float down = 0.04f;
    Press(spot);
    if (times > 1) offer.reset(); // each tap may cost something
    for (int more = 1; more < times; ++more) {
        Input->Release();
        // Subtracts the moment for which the finger is down: taps 0.2 seconds apart leave 0.16
        // seconds between release and next press. These taps reuse the same pixel without aiming
        // again.
        Play(secondsApart - down);
        Input->Press(finger);
        Step();
    }
    Release();
}

void PlayTest::Choose(Spot spot) {
    Tap(spot);
    WaitUntilCalm();
}

void PlayTest::Drag(Spot from, std::vector<Spot> over) {
    Press(from);
    for (auto& spot : over) MoveFingerTo(spot);
    Release();
}

void PlayTest::ScrollTo(Spot wanted, Spot list) {
    constexpr float pixelsInAFrame = 20, longestWay = 30, timeToStop = 0.5f; // the last two: seconds
    WaitUntilCalm();
    NoteStep("scroll to " + wanted.Description());
    auto view = list.Object() ? list.Object()->GetInChildren<ScrollView>(/*activeOnly=*/true) : nullptr;
    if (!view) GiveUp(list.Description() + " has no list");
    // Returns before anything is touched if the wanted thing can already be reached, so the list
    // keeps its position.
    if (wanted.AimToTouch().obstacle.empty()) return;

    gfx::Rect region = view->Panel()->Region();
    Vec3 middle = view->object->ToWorld({region.x + region.w / 2, region.y + region.h / 2, 0});
    finger = view->object->GetInParents<UIRoot>()->ToScreen(middle);
    Input->Press(finger);
    Step();
    // The finger moves in one direction only, so the wanted thing has to lie further on in the
    // list than what it shows now.
    Vec2 onwards = view->movement == ScrollView::Movement::Horizontal ? Vec2{-1, 0} : Vec2{0, 1};
    auto obstacle = [&] {
        // Each call moves the finger by 20 pixels. WaitWhile steps once between two calls, so this
        // is the speed per frame.
        finger = finger + onwards * pixelsInAFrame;
        Input->Move(finger);
        return wanted.AimToTouch().obstacle.empty() ? "" : wanted.Description() + " is not in " + list.Description();
    };
    WaitWhile(obstacle, longestWay);
    // Holds the finger still before lifting it, so that the list doesn't glide on and carry the
    // wanted thing away.
    Play(timeToStop);
    Release();
}

void PlayTest::Back() {
    NoteStep("back key");
    Input->PressKey(Key::Back);
    Step();
    Input->ReleaseKey(Key::Back);
    Step();
}

void PlayTest::LeaveScreens() {
    constexpr int deepest = 10;
    for (int left = 0; State() != UIState::Normal; ++left) {
        // A screen that ignores the back key, or opens another one, would otherwise keep this loop
        // running for good.
        if (left == deepest) GiveUp("The back key doesn't lead to normal play");
        Back();
        WaitUntilCalm();
    }
}

void PlayTest::Type(std::string text) {
    NoteStep("type " + text);
    Input->Type(text);
    Step();
}

void PlayTest::TurnWheel(float steps) {
    NoteStep("turn the wheel");
    Input->TurnWheel(steps);
    Step();
}

// ---- time

void PlayTest::WaitWhile(Fn<std::string()> obstacle, float seconds) {
    // Uses unscaled time, so the limit doesn't stretch or shrink when the game changes its time
    // scale.
    const double end = Time::unscaled + seconds;
    // Looks before the first step, so a condition that already holds costs no frame. After each
    // step it looks again before checking the limit, so success in the last frame still counts.
    for (std::string why = obstacle(); !why.empty(); why = obstacle()) {
        if (Time::unscaled > end) GiveUp(why);
        Step();
    }
}

void PlayTest::WaitUntil(const std::string& what, Fn<bool()> holds, float seconds) {
    NoteStep("wait until " + what);
    WaitWhile([&] { return holds() ? "" : "It doesn't happen that " + what; }, seconds);
}

void PlayTest::WaitFor(UIState state) {
    WaitUntil("the UI is in the state " + Name(state), [=] { return State() == state; });
}

void PlayTest::WaitFor(Orvo::E_CHARACTER_STATE state) {
    WaitUntil("the player is in " + Name(state), [=] { return Player()->IsInState({state}); });
}

static bool IsUnderWay(const PlayerCharacter& character) { // also while getting on or off a bench
    using enum E_CHARACTER_STATE;
    auto state = character.GetCurrentCharacterState();
    return character.IsInState({WALK, RUN, OPEN_DOOR, ENTER_WARP, TRAIN_RUN, TRAIN_GET_OFF}) ||
           character.GetAnimState() == CharacterAnimState::Walk ||
           character.GetAnimState() == CharacterAnimState::Run || CharacterHelper::IsPropStartState(state) ||
           CharacterHelper::IsPropEndState(state);
}

// Returns the first reason it finds, and that text becomes the failure message when a wait runs
// out. It is asked again after every step of a wait, so it must not change anything.
static std::string Unrest() {
    using enum UIState;
    auto& widgets = WidgetManager::Instance();
    UIState state = UIManager::Instance().GetCurrentState();
    if (SceneHelper::FindSceneTransition()) return "The curtain stays down";
    if (state == Transition || state == TransitionPre || state == TransitionPost) return "The scene keeps changing";
    if (state == Cinematic) return "A cutscene doesn't end";
    auto& townServer = NetworkManager::Instance().Client(TSocketType::TS);
    if (townServer.IsAwaitingResponse()) return "A response doesn't arrive";
    if (JobManager::Instance().IsBusy()) return "A job doesn't end";
    auto character = AvatarManager::Instance().GetPlayerCharacter();
    if (character && IsUnderWay(*character)) return "The player doesn't arrive";
    if (character && As<CharacterStateWork>(character->GetCharacterStateManager()->GetCurrentState()))
        return "The player keeps working"; // the player only gets what they dig up at the end
    if (Magnet::IsAnyFlying()) return "A reward keeps flying";
    // Without a connection, the HUD keeps showing the expected counts until the player logs in again. What was in a
    // mystery box is only counted once the player has seen it.
    bool isConnected = townServer.GetConnectionState() == ConnectionState::Connected;
    bool isShowingBox = widgets.IsActive(RandomBoxRewardWidget::Id);
    // Null if the counts may rightly differ, which skips the comparison below.
    if (auto me = isConnected && !isShowingBox ? DataManager::Instance().MyAvatar : nullptr)
        for (auto& store : {me->Seed, me->Stuff})
            if (store && store->FxTotalCount != store->TotalCount()) return "The HUD shows old counts";
    for (auto& object : widgets.ToEnumerable()) {
        auto screen = object ? object->Get<WidgetBaseEx>() : nullptr;
        if (!screen || !object->Active()) continue;
        // A widget that is fully open counts as calm; only the movement itself is waited for.
        if (screen->State() == WidgetBaseEx::ExpandProgress || screen->State() == WidgetBaseEx::ShrinkProgress)
            return object->name + " keeps opening or closing";
    }
    return "";
}

bool PlayTest::RunWhileCalm() {
    constexpr float calmEnough = 0.5f; // seconds
    const double end = Time::unscaled + calmEnough;
    // Any unrest ends the loop and yields false, so the half second has to pass without a break.
    for (; Unrest().empty(); Step())
        if (Time::unscaled >= end) return true; // also checked after the last step, which may have sent a request
    return false;
}

void PlayTest::WaitUntilCalm() {
    constexpr float longestUnrest = 120; // seconds
    NoteStep("wait until all is calm");
    // Limits the whole loop, whereas WaitWhile limits a single unrest. Without it, something that
    // restarts again and again, with short pauses of calm, would never fail.
    const double end = Time::unscaled + longestUnrest;
    do {
        if (Time::unscaled > end) GiveUp("Something keeps starting again. " + Unrest());
        // Handled apart from other unrest, because AwaitTown can report the result code of a
        // failed login or journey.
        if (SceneHelper::FindSceneTransition()) AwaitTown();
        WaitWhile(Unrest, longestUnrest);
    } while (!RunWhileCalm());
    // Payments can arrive with late responses, so the sum is complete only now. The comparison
    // also clears the offer.
    ComparePaymentsWithPrice();
}

void PlayTest::SkipTime(TimeSpan span) {
    constexpr float beatOfTheTimers = 1.2f;
    // Nothing may be under way when the clock jumps, or a pending response or job would seem to
    // have taken the whole span.
    WaitUntilCalm();
    NoteStep(Format("skip {0} seconds", int64_t(span.Seconds())));
    FullGameTest::Skip(span);
    Play(beatOfTheTimers);
}

// ---- the eye

bool PlayTest::IsTextShown(const std::string& text) {
    // Translates the text once and then looks for it inside each shown text, so a part of a longer
    // text is enough.
    auto holds = [words = TextInPlayersLanguage(text)](auto& shown) { return shown.find(words) != shown.npos; };
    return std::ranges::any_of(TextsOnScreen(), holds);
}

std::string PlayTest::Music() {
    auto music = FindInScene("Background Music")->Get<AudioSource>();
    return music->IsPlaying() ? music->clip->name : "";
}

void PlayTest::WaitForText(const std::string& text) {
    NoteStep("look for " + text);
    auto obstacle = [&] {
        return IsTextShown(text) ? "" : '"' + text + "\" is not among " + testing::PrintToString(TextsOnScreen());
    };
    WaitWhile(obstacle, PatienceInSeconds(slowness));
}

void PlayTest::CheckScreen(const std::string& name) {
    NoteStep("moment: " + name);
    SavePicture(name);
    // With looksForFaults off, two empty lists are compared and the call merely saves a picture.
    EXPECT_EQ(looksForFaults ? TextFaults() : Texts(), Texts()) << name;
    EXPECT_EQ(looksForFaults ? TouchFaults() : Texts(), Texts()) << name;
}

gfx::Display& PlayTest::OpenDisplay() {
    if (!display) display = std::make_unique<gfx::Display>(/*headless=*/true);
    return *display;
}

void PlayTest::OnStep() {
    // Comes before the early return below, since payments have to be followed in every step, with
    // or without a film.
    if (offer) NotePayments();
    // Read once per process. The value is the number of seconds between two pictures, so 0.5 saves
    // two per second of unscaled time.
    static const char* const interval = std::getenv("FILM");
    if (!interval || !GameManager->IsTownActive() || Time::unscaled < nextOfFilm) return;
    nextOfFilm = Time::unscaled + std::stof(interval);
    SavePicture(Name(State()));
}

void PlayTest::SavePicture(const std::string& name) {
    // Without a folder nothing is drawn, no display is opened and the picture number doesn't
    // advance.
    if (!PicturesFolder()) return;
    OpenDisplay();
    auto* test = testing::UnitTest::GetInstance()->current_test_info();
    ::SavePicture(*display, Format("{0}.{1}-{2:D4}-", test->test_suite_name(), test->name(), ++pictures) + name);
}

// ---- what may go wrong

// Returns true if the result says that something has expired or is gone, or that the player was expelled from the
// guild. The client then removes it.
static bool IsNewsOfTheEnd(std::string_view result) {
    return result.ends_with("TimeUp") || result == "BadLetterNo" || result == "BadPackageNo" ||
           result == "KickedOutFromGuild";
}

// Lists the names of the results with which a request can be refused. It is empty if the request
// has no response, or the response has no field named Result.
Texts RefusalsOf(const RecordType& request) {
    // The client sends a trader away without waiting for the response, and takes a refusal to mean that she has left.
    if (request.ShortName() == "EventQuestRemoveReq") return {};
    auto response = ResponseTypeOf(request);
    const Field* result = response ? response->Find("Result") : nullptr;
    Texts names;
    // The number 0 isn't a refusal, so it is left out.
    for (auto& value : result ? std::span(result->names->values, result->names->count) : std::span<const EnumValue>())
        if (value.number != 0 && !IsNewsOfTheEnd(value.name)) names.emplace_back(value.name);
    return names;
}

// ---- behind the scenes

MyAvatarData& PlayTest::MyAvatar() { return *Data().MyAvatar; }

Ptr<PlayerCharacter> PlayTest::Player() { return AvatarManager::Instance().GetPlayerCharacter(); }

UIState PlayTest::State() { return UIManager::Instance().GetCurrentState(); }

float PlayTest::DistanceTo(Spot spot) {
    // Throws if the spot has no place in the town. The distance is measured on the ground, from x
    // and z, so height doesn't count.
    Vec3 place = spot.PlaceInTown().value();
    return Length(Player()->currentPosition - Vec2{place.x, place.z});
}

void PlayTest::RunOnService(Action<> work) {
    // While something is going on, the client and the service may differ.
    if (!hasArranged && Unrest().empty() && !service->faultFor) {
        EXPECT_EQ(Differences(), Texts()) << "before the test's own changes hide them";
    }
    hasArranged = true;
    offer.reset(); // the work may change the player's money
    // Acts in the town that the client shows, which during a visit isn't the player's own.
    service->ActAs(player, Data().Town->ID, work);
}

void PlayTest::SetLevel(int level) {
    Rules::Me().AvatarLevel->Level = Rules::Me().AvatarLevel->RewardLevel = int16_t(level);
}

// Waits until the game has handled the service's notifications, which may still be on their way or waiting for a job.
void PlayTest::WaitForNotifications() {
    constexpr int enough = 40; // steps; after a lost connection, notifications never arrive
    // Needs two calm steps in a row, as any activity sets the count back to 0.
    for (int steps = 0, calm = 0; steps < enough && calm < 2;) {
        Step();
        // A timer may just have sent a request, and locked what it is about.
        bool isAsking = NetworkManager::Instance().Client(TSocketType::TS).IsAwaitingResponse();
        calm = service->AreAllMessagesConfirmed() && !isAsking && !JobManager::Instance().IsBusy() ? calm + 1 : 0;
        // Steps spent waiting for a response aren't counted, so a slow service doesn't use up the
        // 40.
        steps += !isAsking;
    }
}

Texts PlayTest::Differences() {
    WaitForNotifications();
    if (Data().Town->IsNpcTown()) return {}; // this town comes from the game's data, and the service has no copy
    Texts found;
    // The findings are gathered in the name of the player and in the town the client is in, so
    // both sides describe the same place.
    service->ActAs(player, Data().Town->ID, [&] { found = Audit::Findings(); });
    return found;
}

Texts PlayTest::Faults() {
    Texts faults = Differences();
    UIState state = State();
    if (state != UIState::Normal) faults.push_back("the UI is in the state " + Name(state));
    if (Message()) faults.push_back("a message waits for the player");
    // Emptied while they are read, so each of these faults is reported once, although TearDown
    // asks again after a test has called this itself.
    for (auto* noted : {&standIns, &wrongPayments})
        for (auto& fault : std::exchange(*noted, {})) faults.push_back(fault);
    return faults;
}

int PlayTest::Setting(const char* name, int fallback) {
    const char* value = std::getenv(name);
    // The fallback applies only if the variable isn't set. A value that doesn't start with a
    // number, even an empty one, makes std::stoi throw.
    return value ? std::stoi(value) : fallback;
}
