// Somebody who doesn't know the game touches everything. Nothing may break, and there must always be a way back.
#include "engine/render/screen.h"
#include "engine/ui/controls.h"
#include "engine/ui/drag_item.h"
#include "engine/ui/text_input.h"
#include "engine/ui/touch_box.h"
#include "engine/ui/ui_walk.h"
#include "features/placement/catalogue_strip.h"
#include "features/placement/move_bars.h"
#include "foundation/math/random.h"
#include "foundation/text/format.h"
#include "play/companion.h"
#include "play/guest.h"
#include "play/play_test.h"
#include "protocol/farm.h"
#include "protocol/guild.h"
#include "protocol/message.h"
#include "services/rules/people/friends.h"
#include "services/rules/player.h"
#include "state/avatar/my_avatar_data.h"
#include "state/guild/guild_data.h"
#include "state/town/town_data.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/placement/ui_state_place_base.h"
#include "ui/states/target_actions/target_action_widget.h"
#include "world/objects/ground_casts.h"
#include "world/objects/identity.h"
#include <functional>
#include <iostream>

namespace {
std::string NameOfScreen(Ptr<SceneObject> widget) { // its ancestor directly below an anchor
    while (widget->Parent() && !widget->Parent()->name.starts_with("Anchor")) widget = widget->Parent();
    return widget->name;
}

std::vector<Ptr<SceneObject>> WidgetsOnScreen() {
    std::vector<Ptr<SceneObject>> widgets;
    UIWalk walk;
    for (auto& layer : walk.layers)
        for (auto& box : layer.boxes) widgets.push_back(box.box->object);
    return widgets;
}

bool IsTool(Ptr<SceneObject> widget) { // true: the widget is meant to be dragged
    return widget->Get<DragItem>() || widget->Get<CatalogueSlot>();
}

bool Invites(Ptr<SceneObject> widget) { // frames and shades only block touches
    return widget->Get<PushButton>() || widget->Get<TextInput>() || IsTool(widget);
}

// Returns the path without its numbers, so that all items of a list count as one kind.
std::string KindOf(Ptr<SceneObject> widget) {
    std::string path = widget->Path();
    std::erase_if(path, [](char c) { return c >= '0' && c <= '9'; });
    return path;
}

template<class K, class V> std::vector<K> KeysOf(const std::map<K, V>& map) {
    std::vector<K> keys;
    for (auto& [key, value] : map) keys.push_back(key);
    return keys;
}

class MonkeyPlay : public PlayTest {
protected:
    const int seed = Setting("MONKEY_SEED", 1), stepsToTake = Setting("MONKEY_STEPS", 300);
    const int mishaps = Setting("MONKEY_MISHAPS", 0); // how many of a hundred requests fail or are delayed
    const int company = Setting("MONKEY_COMPANY", 0); // how often another player acts in a hundred steps
    const int resizing = Setting("MONKEY_WINDOW", 0); // how often the window is resized in a hundred steps

    void Run();
    void TakeStep();
    void LeadBackToNormalPlay();
    void CheckAll();
    void PrintWhatWasReached() const;

private:
    struct Target {
        std::string name;
        Vec2 pixel;
        bool isTool = false; // true: the widget is meant to be dragged
    };
    int Roll(size_t sides) { return int(dice() % sides); }
    template<class List> auto OneOf(const List& list) { return list[size_t(Roll(std::size(list)))]; }
    void Tell(const std::string& step);
    void NoteWhatIsReached();
    Texts TakeUnexpectedErrors();

    Fault DrawMishap(const RecordType& request);
    void WaitForTown();

    Target AnyPixel();
    Target AnyWidget(); // any pixel if there is none
    // The next four return nullopt if nothing can be reached.
    std::optional<Target> AnyOf(std::vector<Ptr<SceneObject>> widgets);
    std::optional<Target> AnyThing(bool moveCamera);
    std::optional<Target> ThingLikeTheLast(bool isDragging);
    std::optional<Target> Reach(Ptr<Identity> thing, bool moveCamera, bool isDragging);
    template<class T, class F> std::vector<T> Shuffled(std::vector<T> choices, F nameOf);

    void PutFingerOn(const Target& target);
    void GlideTo(const Target& target);
    void TapOn(const Target& target);
    void DragFrom(const Target& from);
    void DropSomewhere();
    void Hold(const Target& target);
    void Use(const Target& widget);
    void UseThing();
    void BrowseCatalogue();
    void ChooseBehind(Spot button, const char* part);
    void WalkSomewhere();
    void GoHome();
    void LookAtGuildMate();
    void TapInTurn(std::vector<Spot> spots);
    void TravelSomewhere();
    bool FinishWhatHasBegun();
    bool ExploreNewScreen();
    void NoteNewScreens();
    void PutDown(Spot placeButton);
    void SkipSomeTime();
    void PlayElsewhere();
    void StartAgain();
    void LoseConnection();
    void TypeSomething();
    void ResizeWindow();
    void LetOtherPlayerAct();
    void LetGuestComeAndGo();
    void LetSomebodyVisit();

    std::mt19937 dice{uint32_t(seed)};
    const bool traces = Setting("MONKEY_TRACE", 0);
    InstanceID lastThing; // the latest one that AnyThing has chosen
    Vec2 finger;
    std::map<std::pair<int64_t, int64_t>, std::unique_ptr<Companion>> others; // keyed by player and town
    std::unique_ptr<Guest> guest;                              // a character in this town, or in an earlier one
    std::map<std::string, int> touches;                        // keyed by kind of widget or thing, and by screen
    std::set<std::string> screens, usualScreens;               // the open ones; those of normal play
    std::vector<std::pair<std::string, int>> newScreens;       // the latest last, with the number of steps left for it
    std::map<std::string, std::map<std::string, int>> reached; // under "state", "screen" ...: how often
};

void MonkeyPlay::Tell(const std::string& step) {
    std::string line = Name(State()) + ": " + step;
    if (traces) std::cout << line << std::endl;
    NoteStep(line);
}

// ---- what there is to touch

MonkeyPlay::Target MonkeyPlay::AnyPixel() {
    int x = Roll(size_t(Screen->width)), y = Roll(size_t(Screen->height));
    return {Format("pixel {0},{1}", x, y), {float(x), float(y)}};
}

// Half of the time, begins with what was touched least. Otherwise the monkey would mostly touch what is on every
// screen.
template<class T, class F> std::vector<T> MonkeyPlay::Shuffled(std::vector<T> choices, F nameOf) {
    std::ranges::shuffle(choices, dice);
    bool isCurious = Roll(2);
    if (isCurious) std::ranges::stable_sort(choices, {}, [&](auto& choice) { return touches[nameOf(choice)]; });
    return choices;
}

std::optional<MonkeyPlay::Target> MonkeyPlay::AnyOf(std::vector<Ptr<SceneObject>> widgets) {
    widgets = Shuffled(std::move(widgets), KindOf);
    if (Roll(4)) std::ranges::stable_partition(widgets, Invites);
    for (auto& widget : widgets)
        if (auto aim = Spot(widget).AimToTouch(); aim.obstacle.empty()) {
            ++touches[KindOf(widget)];
            return Target{widget->Path(), aim.pixel, IsTool(widget)};
        }
    return {};
}

// Picks the screen first, so that its buttons are as likely as all those of the HUD together. Screens that are rarely
// open are more likely.
MonkeyPlay::Target MonkeyPlay::AnyWidget() {
    std::map<std::string, std::vector<Ptr<SceneObject>>> screens;
    for (auto& widget : WidgetsOnScreen()) screens[NameOfScreen(widget)].push_back(widget);
    for (auto& name : Shuffled(KeysOf(screens), std::identity()))
        if (auto widget = AnyOf(screens[name])) {
            ++touches[name];
            return *widget;
        }
    return AnyPixel();
}

// Picks the kind first, so that the one house is as likely as all the plots together.
std::optional<MonkeyPlay::Target> MonkeyPlay::AnyThing(bool moveCamera) {
    std::map<IdentifierType, std::vector<Ptr<Identity>>> kinds;
    for (auto& root : Scene::Roots())
        for (auto& it : root->GetAllInChildren<Identity>(/*activeOnly=*/true)) kinds[it->ID().Type].push_back(it);
    for (auto kind : Shuffled(KeysOf(kinds), [](auto kind) { return Name(kind); }))
        if (auto thing = OneOf(kinds[kind]); auto target = Reach(thing, moveCamera, /*isDragging=*/false)) {
            lastThing = thing->ID();
            ++touches[Name(kind)];
            return target;
        }
    return {};
}

// Returns the thing chosen last or one of its kind, because what is dragged out of a screen mostly belongs there.
std::optional<MonkeyPlay::Target> MonkeyPlay::ThingLikeTheLast(bool isDragging) {
    std::vector<Ptr<Identity>> things;
    for (auto& root : Scene::Roots())
        for (auto& it : root->GetAllInChildren<Identity>(/*activeOnly=*/true))
            if (it->ID().Type == lastThing.Type) things.push_back(it);
    std::ranges::shuffle(things, dice);
    if (Roll(2)) std::ranges::stable_partition(things, [&](auto& it) { return it->ID() == lastThing; });
    for (auto& thing : things)
        if (auto target = Reach(thing, /*moveCamera=*/false, isDragging)) return target;
    return {};
}

std::optional<MonkeyPlay::Target> MonkeyPlay::Reach(Ptr<Identity> thing, bool moveCamera, bool isDragging) {
    Spot spot = thing->object;
    if (auto place = spot.PlaceInTown(); place && moveCamera) BringCameraTo(*place);
    auto aim = isDragging ? spot.AimToDragOver() : spot.AimToTouch();
    return aim.obstacle.empty() ? std::optional(Target{thing->ID().ToString(), aim.pixel}) : std::nullopt;
}

// ---- what a finger can do

void MonkeyPlay::PutFingerOn(const Target& target) {
    finger = target.pixel;
    Input->Press(finger);
    Step();
}

void MonkeyPlay::GlideTo(const Target& target) {
    constexpr int framesOnTheWay = 6;
    Tell("  to " + target.name);
    const Vec2 from = finger;
    for (int frame = 1; frame <= framesOnTheWay; ++frame) {
        finger = from + (target.pixel - from) * (float(frame) / framesOnTheWay);
        Input->Move(finger);
        Step();
    }
}

void MonkeyPlay::TapOn(const Target& target) {
    Tell("tap " + target.name);
    PutFingerOn(target);
    Release();
}

void MonkeyPlay::DragFrom(const Target& from) {
    Tell("drag from " + from.name);
    PutFingerOn(from);
    if (from.isTool && (State() == UIState::GUIView || !Roll(3))) { // to a place on its own screen
        auto places = WidgetsOnScreen();
        std::erase_if(places, [&](auto& it) { return from.name.find(NameOfScreen(it)) == std::string::npos; });
        if (auto place = AnyOf(places)) GlideTo(*place);
        return Release();
    }
    if (from.isTool && Roll(4))
        if (auto thing = ThingLikeTheLast(/*isDragging=*/true)) GlideTo(*thing);
    DropSomewhere();
}

void MonkeyPlay::DropSomewhere() {
    for (int stops = 1 + Roll(3); stops > 0; --stops) {
        auto thing = Roll(2) ? AnyThing(/*moveCamera=*/false) : ThingLikeTheLast(/*isDragging=*/true);
        GlideTo(thing && Roll(2) ? *thing : Roll(2) ? AnyWidget() : AnyPixel());
    }
    Release();
}

void MonkeyPlay::Hold(const Target& target) {
    constexpr float longPress = 1.5f; // seconds
    Tell("hold " + target.name);
    PutFingerOn(target);
    Play(longPress);
    Roll(2) ? DropSomewhere() : Release(); // the long press may have picked something up
}

void MonkeyPlay::Use(const Target& widget) { Roll(4) && widget.isTool ? DragFrom(widget) : TapOn(widget); }

// Places what is in hand, or uses a tool that is on the screen. Returns false if there is neither.
bool MonkeyPlay::FinishWhatHasBegun() {
    auto tools = WidgetsOnScreen();
    for (std::string bar : {MoveOutdoorWidget::Id, MoveIndoorWidget::Id})
        if (Spot((bar + "/Buttons").c_str()).Object()) {
            std::erase_if(tools, [&](auto& widget) { return NameOfScreen(widget) != bar; });
            auto other = Roll(3) ? std::nullopt : AnyOf(tools); // to turn it, to store it, to sell it ...
            other ? TapOn(*other) : PutDown((bar + "/Place").c_str());
            return true;
        }
    std::erase_if(tools, [](auto& widget) { return !IsTool(widget); });
    auto tool = AnyOf(tools);
    if (tool) Use(*tool);
    return bool(tool);
}

// Uses a newly opened screen for a few steps, and then closes it. Returns false if there is no new screen, or nothing
// to press.
bool MonkeyPlay::ExploreNewScreen() {
    while (!newScreens.empty() && !screens.contains(newScreens.back().first)) newScreens.pop_back();
    if (newScreens.empty()) return false;
    const std::string name = newScreens.back().first;
    const bool hasHadEnough = --newScreens.back().second < 0;
    if (hasHadEnough) newScreens.pop_back();
    auto widgets = WidgetsOnScreen();
    std::erase_if(widgets,
        [&](auto& it) { return !Invites(it) || (it->name == "Close") != hasHadEnough || NameOfScreen(it) != name; });
    auto widget = AnyOf(widgets);
    if (widget) Use(*widget);
    return bool(widget);
}

void MonkeyPlay::NoteNewScreens() {
    constexpr int shortest = 5, longest = 10; // steps
    auto before = std::exchange(screens, {});
    for (auto& widget : WidgetsOnScreen()) {
        std::string name = NameOfScreen(widget);
        if (screens.insert(name).second && !before.contains(name) && !usualScreens.contains(name))
            newScreens.emplace_back(name, shortest + Roll(longest - shortest + 1));
    }
}

void MonkeyPlay::PutDown(Spot placeButton) { // puts it down where there is room
    constexpr int attempts = 8;
    auto state = As<UIStatePlaceBase>(UIManager::Instance().GetUIStateBase());
    if (state && !state->IsPlaceable()) {
        PutFingerOn({"what is in hand", Spot(state->PosData().GridPos).AimToDragOver().pixel});
        for (int attempt = 0; attempt < attempts && !state->IsPlaceable(); ++attempt) GlideTo(AnyPixel());
        Release();
    }
    if (auto aim = placeButton.AimToTouch(); aim.obstacle.empty()) TapOn({placeButton.Description(), aim.pixel});
}

// Taps a thing, and then uses one of the buttons that it shows. Often stays with the thing used last.
void MonkeyPlay::UseThing() {
    if (!Data().IsOutdoor() && !Roll(4)) return BrowseCatalogue(); // a room is there to be furnished
    auto thing = Roll(2) ? AnyThing(/*moveCamera=*/true) : ThingLikeTheLast(/*isDragging=*/false);
    if (!thing) return Roll(3) ? Use(AnyWidget()) : Back(); // a screen covers the town
    TapOn(*thing);
    Play(0.5f);
    std::vector<Ptr<SceneObject>> buttons;
    if (auto menu = FindInScene(TargetActionWidget::Id))
        for (auto& box : menu->GetAllInChildren<TouchBox>(/*activeOnly=*/true)) buttons.push_back(box->object);
    if (auto button = AnyOf(buttons)) Use(*button);
}

void MonkeyPlay::BrowseCatalogue() { // of the town, or of the house
    ChooseBehind(Data().IsOutdoor() ? "Main HUD Widget/FieldDeco" : "Main HUD Widget/HomeDeco", "/Tabs/");
}

void MonkeyPlay::ChooseBehind(Spot button, const char* part) { // taps a widget that has `part` in its path
    if (auto aim = button.AimToTouch(); aim.obstacle.empty()) TapOn({button.Description(), aim.pixel});
    Play(1);
    auto choices = WidgetsOnScreen();
    std::erase_if(choices, [=](auto& widget) { return widget->Path().find(part) == std::string::npos; });
    if (auto choice = AnyOf(choices)) TapOn(*choice);
}

void MonkeyPlay::WalkSomewhere() {
    Target thing = AnyThing(/*moveCamera=*/true).value_or(AnyPixel());
    TapOn({"beside " + thing.name, thing.pixel + Vec2{float(Roll(600) - 300), float(Roll(400) - 200)}});
}

void MonkeyPlay::GoHome() { // there is a room to furnish and to paper
    Spot house = Thing(IdentifierType::House), door = ActionButtonID::BuildingEnter;
    if (auto place = house.PlaceInTown()) BringCameraTo(*place);
    TapInTurn({house, door});
}

void MonkeyPlay::LookAtGuildMate() { // opens a member's menu
    auto mates = Data().MyAvatar->Guild->HasGuild() ? OrEmpty(Data().MyAvatar->Guild->Guild->MemberList)
                                                    : New<List<Ref<Orvo::GuildMember>>>();
    if (mates.empty()) return;
    TapInTurn({"Main HUD Widget/Chat", "Chat Widget/2", "Chat Widget/Guild", Labelled(OneOf(mates)->Nickname),
        "Guild Widget/Tooltip/Buttons/Grade"});
}

void MonkeyPlay::TapInTurn(std::vector<Spot> spots) { // skips those that can't be reached
    for (auto& spot : spots) {
        if (auto aim = spot.AimToTouch(); aim.obstacle.empty()) TapOn({spot.Description(), aim.pixel});
        Play(0.5f);
    }
}

void MonkeyPlay::TravelSomewhere() {
    WaitForTown(); // a journey that has begun may be refused
    WaitUntilCalm();
    if (State() != UIState::Normal || Message()) return;
    const int64_t host = OneOf(Rules::Neighbours);
    if (!Data().IsInMyTown()) return Visit(player);
    bool hasBlockedHost = false; // the host may have done so as a guest
    service->ActAs(host, host, [&] { hasBlockedHost = Rules::HasBlocked(host, player); });
    if (!hasBlockedHost && !Data().IsBlockUser(host)) Visit(host);
}

void MonkeyPlay::SkipSomeTime() {
    const TimeSpan spans[] = {Seconds(30), Minutes(2), Minutes(10), Hours(1), Hours(5), Days(1)};
    Tell("skip");
    WaitForTown();
    SkipTime(OneOf(spans));
}

// Acts as the player on another device. The game then starts with new letters, goods on sale, another guild or none ...
void MonkeyPlay::PlayElsewhere() {
    constexpr int deeds = 40;
    Companion self(*service, player, player, Roll(1000));
    for (int deed = 0; deed < deeds; ++deed)
        if (auto request = OneOf(Companion::Requests()); self.Do(*request))
            Tell("  elsewhere: " + std::string(request->ShortName()));
}

void MonkeyPlay::StartAgain() {
    Tell("start again");
    if (Data().TownLoadFinished && Data().IsInMyTown() && Roll(2)) PlayElsewhere();
    guest.reset(); // the guest's connection needs the game's frames
    FullGameTest::StartAgain(/*killed=*/Roll(2));
    if (!ReachesTown()) GiveUp("The game doesn't start again");
}

void MonkeyPlay::LoseConnection() {
    Tell("lose the connection");
    service->DropConnections();
    Play(2); // until the game notices
}

// Returns to the town from the title, or from behind a curtain that stays down. There is nothing to touch there.
void MonkeyPlay::WaitForTown() {
    const bool isLeaving = !Data().MyAvatar; // the town's scene stays until the next frame
    if (Scene::Name() != "TownScene" || isLeaving || SceneHelper::FindSceneTransition()) Reconnect();
}

void MonkeyPlay::TypeSomething() {
    const std::string texts[] = {"Sunny", "小镇", "1234", " ", "[b]{0}$x", std::string(80, 'W')};
    Type(OneOf(texts));
    Input->PressKey(Key::Enter);
    Step();
    Input->ReleaseKey(Key::Enter);
}

// Lets the owner of the visited town act or, at home, a guest. Leaves out requests that change names, so that simulated
// players keep theirs.
void MonkeyPlay::LetOtherPlayerAct() {
    const int64_t town = Data().Town->ID, visitor = guest ? guest->id : Rules::Neighbours[2];
    const int64_t id = town == player ? visitor : town;
    auto [known, isNew] = others.try_emplace({id, town});
    if (isNew) known->second = std::make_unique<Companion>(*service, id, town, seed);
    if (!Roll(3)) return Tell("the other player: " + known->second->InteractWith(player));
    auto request = OneOf(Companion::Requests());
    const bool isRenaming = request->ShortName().find("nameChange") != std::string_view::npos ||
                            request->ShortName().find("NameChange") != std::string_view::npos;
    if (!isRenaming && known->second->Do(*request)) Tell("the other player: " + std::string(request->ShortName()));
}

void MonkeyPlay::LetGuestComeAndGo() try {
    const Vec2 place{float(Roll(60) - 45), float(Roll(60) - 30)};
    if (!guest) {
        Tell("a guest comes");
        int64_t town = Data().Town->ID, id = Rules::Neighbours[town == Rules::Neighbours[0]];
        guest = std::make_unique<Guest>(*service, id, town, [this] { Step(); });
        guest->Send(guest->SpawnAt(place, MathFunctions::InvalidHeight));
    } else if (Roll(4)) {
        guest->Send(guest->MoveTo(place));
    } else {
        Tell("the guest leaves");
        guest.reset();
    }
} catch (const std::exception&) {
    guest.reset(); // the connections have been lost, or a mishap keeps the guest out
}

void MonkeyPlay::LetSomebodyVisit() {
    if (service->HasVisitor() || service->CurrentTownOf(player) != player) return;
    const auto& person = Rules::SimulatedPlayers().back();
    Tell(std::string("a visit of ") + person.name);
    service->Invite(person.id, player);
}

void MonkeyPlay::TakeStep() {
    WaitForTown();
    constexpr float pauses[] = {0, 0, 0.1f, 0.3f, 0.5f, 0.5f, 1}; // often too short for a response or an animation
    const struct {
        int weight;
        Action<> take;
    } moves[] = {
        {24, [&] { Use(AnyWidget()); }},
        {40, [&] { UseThing(); }},
        {2, [&] { BrowseCatalogue(); }},
        {3, [&] { ChooseBehind("Main HUD Widget/MenuBar", "/RBSafe/"); }},
        {3, [&] { TapOn(AnyPixel()); }},
        {3, [&] { WalkSomewhere(); }},
        {1, [&] { GoHome(); }},
        {2, [&] { LookAtGuildMate(); }},
        {10, [&] { DragFrom(AnyWidget()); }},
        {2, [&] { DragFrom(AnyThing(/*moveCamera=*/true).value_or(AnyPixel())); }},
        {1, [&] { DragFrom(AnyPixel()); }},
        {3, [&] { Hold(AnyThing(/*moveCamera=*/true).value_or(AnyPixel())); }},
        {1, [&] { Hold(AnyWidget()); }},
        {3, [&] { Back(); }},
        {1, [&] { TurnWheel(float(Roll(7) - 3)); }},
        {1, [&] { WaitUntilCalm(); }},
        {2, [&] { SkipSomeTime(); }},
        {1, [&] { TravelSomewhere(); }},
        {1, [&] { StartAgain(); }},
        {1, [&] { LoseConnection(); }},
    };
    if (Input->textWanted) TypeSomething();
    if (resizing && Roll(100) < resizing) ResizeWindow();
    if (company && Roll(100) < company && Data().TownLoadFinished) {
        const Action<> deeds[] = {[&] { LetOtherPlayerAct(); }, [&] { LetOtherPlayerAct(); },
            [&] { LetGuestComeAndGo(); }, [&] { LetSomebodyVisit(); }};
        OneOf(deeds)();
    }
    int sum = 0;
    for (auto& move : moves) sum += move.weight;
    int roll = Roll(size_t(sum));
    bool hasAnAim = Roll(4) && (FinishWhatHasBegun() || ExploreNewScreen());
    if (!hasAnAim) std::ranges::find_if(moves, [&](auto& move) { return (roll -= move.weight) < 0; })->take();
    Play(OneOf(pauses));
    NoteNewScreens();
    NoteWhatIsReached();
    if (Texts logged = TakeUnexpectedErrors(); !logged.empty()) GiveUp("Errors: " + testing::PrintToString(logged));
}

void MonkeyPlay::ResizeWindow() {
    constexpr std::pair<int, int> sizes[] = {
        {1280, 720}, {854, 480}, {1024, 768}, {1600, 720}, {2560, 1080}, {720, 960}};
    std::tie(Screen->width, Screen->height) = OneOf(sizes);
    Tell(Format("the window is {0}x{1}", Screen->width, Screen->height));
    Play(0.1f);
}

// Presses the back key, as a lost player would, and every third time any widget.
void MonkeyPlay::LeadBackToNormalPlay() {
    constexpr int attempts = 80; // a lemur game that was joined lasts for more than a minute
    for (int attempt = 0; attempt < attempts; ++attempt) {
        WaitForTown();
        WaitUntilCalm();
        if (State() == UIState::Normal && !Message()) {
            for (auto& widget : WidgetsOnScreen()) usualScreens.insert(NameOfScreen(widget));
            return;
        }
        attempt % 3 < 2 ? Back() : TapOn(AnyWidget());
        Play(1);
    }
    GiveUp("There is no way back to normal play");
}

void MonkeyPlay::CheckAll() {
    Texts faults = Faults();
    if (State() != UIState::Normal) { // a game has just ended, or an event greets the player
        LeadBackToNormalPlay();
        faults = Faults();
    }
    for (auto& error : TakeUnexpectedErrors()) faults.push_back("an error was logged: " + error);
    if (!faults.empty()) GiveUp(testing::PrintToString(faults));
}

// ---- what may go wrong between the game and its service

Fault MonkeyPlay::DrawMishap(const RecordType& request) {
    ++reached["request"][std::string(request.ShortName())];
    if (Roll(100) >= mishaps) return {};
    Texts faults{Format("late:{0}", 1 + Roll(6))};
    bool isInTown = Scene::Name() == "TownScene" && Data().TownLoadFinished && !SceneHelper::FindSceneTransition();
    if (isInTown) { // during a journey, a failure may end the game: StartupFailureTest tests them all
        faults.push_back("cut");
        if (auto refusals = RefusalsOf(request); !refusals.empty()) faults.push_back(OneOf(refusals));
    }
    std::string fault = OneOf(faults);
    Tell(Format("  {0} fails: {1}", request.ShortName(), fault));
    return Fault::Parse(fault);
}

Texts MonkeyPlay::TakeUnexpectedErrors() {
    Texts errors = TakeErrors();
    if (mishaps) std::erase_if(errors, [](auto& error) { return error.ends_with("(@WarningMessage)"); }); // a refusal
    return errors;
}

// ---- what it has seen

void MonkeyPlay::NoteWhatIsReached() {
    ++reached["state"][Name(State())];
    for (auto& object : WidgetManager::Instance().ToEnumerable())
        if (object && object->Active()) ++reached["screen"][object->name];
    auto& data = Data();
    if (!data.Town) return;
    std::string place = data.IsInMyTown() ? "own town" : "other town";
    place += Format(" {0}", data.Town->TownRefID);
    if (!data.IsOutdoor()) place += " indoors";
    ++reached["place"][place];
}

void MonkeyPlay::PrintWhatWasReached() const {
    for (auto& [kind, counts] : reached)
        for (auto& [name, count] : counts) std::cout << "REACHED " << kind << ": " << name << " " << count << "\n";
}

void MonkeyPlay::Run() {
    constexpr int stepsBetweenChecks = 50;
    Random::generator->bits.seed(uint32_t(seed));
    auto prepare = [] { // money for everything, and room to sow
        for (auto money : {Rules::Coin, Rules::Crystal, Rules::Heart}) Rules::Earn(money, 100'000);
        for (auto& farm : Rules::MyTown().FarmList)
            if (farm->FarmNo % 2 == 0) farm->CropRef = 0;
    };
    if (Roll(3))
        StartGrown(prepare);
    else // there is much to build and to open
        StartAtLevel(5 + Roll(Table<Blueprint::UserLevel>().size() - 5), prepare);
    service->faultFor = [this](const RecordType& request) { return DrawMishap(request); };
    int step = 0;
    try {
        if (Roll(2)) StartAgain();
        LeadBackToNormalPlay();
        while (++step <= stepsToTake) {
            TakeStep();
            if (step % stepsBetweenChecks != 0 && step != stepsToTake) continue;
            LeadBackToNormalPlay();
            CheckAll();
        }
        service->faultFor = nullptr;
        guest.reset();
        LogInAgain();
        LeadBackToNormalPlay(); // the player may have joined a game that is still running
        CheckAll();
    } catch (const std::exception& failure) {
        ADD_FAILURE() << "MONKEY_SEED=" << seed << ", step " << step << ": " << failure.what();
    }
    service->faultFor = nullptr;
    guest.reset();
}
}

TEST_F(MonkeyPlay, NothingBreaks) {
    Run();
    if (Setting("MONKEY_REPORT", 0)) PrintWhatWasReached();
}
