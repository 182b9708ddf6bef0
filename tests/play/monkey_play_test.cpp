// Somebody who doesn't know the game touches everything. Nothing may break, and there is always a way back to normal play.
#include "engine/render/screen.h"
#include "engine/ui/touch_box.h"
#include "engine/ui/ui_walk.h"
#include "foundation/math/random.h"
#include "foundation/text/format.h"
#include "play/play_test.h"
#include "protocol/message.h"
#include "services/rules/player.h"
#include "state/town/town_data.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/target_action_widget.h"
#include "world/objects/identity.h"
#include <iostream>

namespace {
std::string NameOfScreen(Ptr<SceneObject> widget) { // the object that stands below an anchor
    while (widget->Parent() && !widget->Parent()->name.starts_with("Anchor")) widget = widget->Parent();
    return widget->name;
}

Texts RefusalsOf(const RecordType& request) { // the results of its answer but for success
    const Field* result = AnswerTo(request)->Find("Result");
    Texts names;
    for (auto& value : result ? std::span(result->names->values, result->names->count) : std::span<const EnumValue>())
        if (value.number != 0) names.emplace_back(value.name);
    return names;
}

template<class K, class V> std::vector<K> KeysOf(const std::map<K, V>& map) {
    std::vector<K> keys;
    for (auto& [key, value] : map) keys.push_back(key);
    return keys;
}

int Setting(const char* name, int otherwise) {
    const char* value = std::getenv(name);
    return value ? std::stoi(value) : otherwise;
}

class MonkeyPlay : public PlayTest {
protected:
    const int seed = Setting("MONKEY_SEED", 1), stepsToTake = Setting("MONKEY_STEPS", 300);
    const int mishaps = Setting("MONKEY_MISHAPS", 0); // of a hundred requests

    void Run();
    void TakeStep();
    void LeadBackToNormalPlay();
    void CheckAll();
    void PrintWhatWasReached() const;

private:
    struct Target {
        std::string name;
        Vec2 pixel;
    };
    int Roll(size_t sides) { return int(dice() % sides); }
    template<class List> auto OneOf(const List& list) { return list[size_t(Roll(std::size(list)))]; }
    void Tell(const std::string& step);
    void NoteWhatIsReached();
    Texts TakeUnexpectedErrors();

    Fault DrawMishap(const RecordType& request);
    void ComeBackFromTheTitle();

    Target AnyPixel();
    Target AnyWidget(); // these three give any pixel when there is none
    Target AnyThing(bool moveCamera);
    Target ThingLikeTheLast();
    std::optional<Target> Reach(Ptr<Identity> thing, bool moveCamera); // none: something is in the way
    template<class T, class F> std::vector<T> Shuffled(std::vector<T> choices, F nameOf);

    void TapOn(const Target& target);
    void UseThing();
    void WalkSomewhere();
    void TravelSomewhere();
    void Hold(const Target& target);
    void DragFrom(const Target& from);
    void SkipSomeTime();
    void TypeSomething();

    std::mt19937 dice{uint32_t(seed)};
    const bool traces = Setting("MONKEY_TRACE", 0);
    IdentifierType lastKind = {};                              // of the thing that it has tapped last
    std::map<std::string, int> touches;                        // of each widget
    std::map<std::string, std::map<std::string, int>> reached; // under "state", "screen" ...: how often
};

void MonkeyPlay::Tell(const std::string& step) {
    std::string line = Name(UIManager::Instance().GetCurrentState()) + ": " + step;
    if (traces) std::cout << line << std::endl;
    Note(line);
}

// ---- what there is to touch

MonkeyPlay::Target MonkeyPlay::AnyPixel() {
    int x = Roll(size_t(Screen->width)), y = Roll(size_t(Screen->height));
    return {Format("pixel {0},{1}", x, y), {float(x), float(y)}};
}

// Half of the time the one that it has touched least: else it would stay with what it finds everywhere.
template<class T, class F> std::vector<T> MonkeyPlay::Shuffled(std::vector<T> choices, F nameOf) {
    std::ranges::shuffle(choices, dice);
    bool isCurious = Roll(2);
    if (isCurious) std::ranges::stable_sort(choices, {}, [&](auto& choice) { return touches[nameOf(choice)]; });
    return choices;
}

// The screen is drawn first: a button on it is as likely as all those of the HUD.
MonkeyPlay::Target MonkeyPlay::AnyWidget() {
    std::map<std::string, std::vector<Ptr<SceneObject>>> screens;
    UIWalk walk;
    for (auto& layer : walk.layers)
        for (auto& box : layer.boxes) screens[NameOfScreen(box.box->object)].push_back(box.box->object);
    auto path = [](auto& widget) { return widget->Path(); };
    Texts names = KeysOf(screens);
    std::ranges::shuffle(names, dice);
    for (auto& name : names)
        for (auto& widget : Shuffled(screens[name], path))
            if (auto aim = Spot(widget).AimToTouch(); aim.obstacle.empty()) {
                ++touches[path(widget)];
                return {path(widget), aim.pixel};
            }
    return AnyPixel();
}

// The kind is drawn first: the one house is as likely as all the plots together.
MonkeyPlay::Target MonkeyPlay::AnyThing(bool moveCamera) {
    std::map<IdentifierType, std::vector<Ptr<Identity>>> kinds;
    for (auto& root : Scene::Roots())
        for (auto& it : root->GetAllInChildren<Identity>(/*activeOnly=*/true)) kinds[it->ID().Type].push_back(it);
    for (auto kind : Shuffled(KeysOf(kinds), [](auto kind) { return Name(kind); }))
        if (auto target = Reach(OneOf(kinds[kind]), moveCamera)) {
            lastKind = kind;
            ++touches[Name(kind)];
            return *target;
        }
    return AnyPixel();
}

// What is dragged out of a screen mostly belongs to the kind of thing that has opened it.
MonkeyPlay::Target MonkeyPlay::ThingLikeTheLast() {
    std::vector<Ptr<Identity>> things;
    for (auto& root : Scene::Roots())
        for (auto& it : root->GetAllInChildren<Identity>(/*activeOnly=*/true))
            if (it->ID().Type == lastKind) things.push_back(it);
    std::ranges::shuffle(things, dice);
    for (auto& thing : things)
        if (auto target = Reach(thing, /*moveCamera=*/false)) return *target;
    return AnyPixel();
}

std::optional<MonkeyPlay::Target> MonkeyPlay::Reach(Ptr<Identity> thing, bool moveCamera) {
    Spot spot = thing->object;
    if (auto place = spot.PlaceInTown(); place && moveCamera) BringCameraTo(*place);
    auto aim = spot.AimToTouch();
    return aim.obstacle.empty() ? std::optional(Target{thing->ID().ToString(), aim.pixel}) : std::nullopt;
}

// ---- what a finger can do

void MonkeyPlay::TapOn(const Target& target) {
    Tell("tap " + target.name);
    Input->Press(target.pixel);
    Step();
    Release();
}

// Most things answer a tap with the buttons of what can be done with them.
void MonkeyPlay::UseThing() {
    TapOn(AnyThing(/*moveCamera=*/true));
    Play(0.5f);
    std::vector<Ptr<SceneObject>> buttons;
    if (auto menu = OnScreen(TargetActionWidget::Id))
        for (auto& box : menu->GetAllInChildren<TouchBox>(/*activeOnly=*/true)) buttons.push_back(box->object);
    for (auto& button : Shuffled(buttons, [](auto& widget) { return widget->name; }))
        if (auto aim = Spot(button).AimToTouch(); aim.obstacle.empty()) {
            ++touches[button->name];
            return TapOn({button->Path(), aim.pixel});
        }
}

void MonkeyPlay::WalkSomewhere() {
    Target thing = AnyThing(/*moveCamera=*/true);
    TapOn({"beside " + thing.name, thing.pixel + Vec2{float(Roll(600) - 300), float(Roll(400) - 200)}});
}

// The screens that lead to other players are not built yet.
void MonkeyPlay::TravelSomewhere() {
    WaitUntilCalm();
    if (UIManager::Instance().GetCurrentState() != UIState::Normal || Message()) return;
    if (Data().IsInMyTown())
        Visit(OneOf(Rules::Neighbours));
    else
        Visit(player);
}

void MonkeyPlay::Hold(const Target& target) {
    constexpr float longPress = 1.5f; // seconds
    Tell("hold " + target.name);
    Input->Press(target.pixel);
    Play(longPress);
    Release();
}

void MonkeyPlay::DragFrom(const Target& from) {
    constexpr int framesOnTheWay = 6;
    Tell("drag from " + from.name);
    Input->Press(from.pixel);
    Step();
    Vec2 at = from.pixel;
    for (int stops = 1 + Roll(3); stops > 0; --stops) {
        Target to = OneOf(std::array{AnyPixel(), AnyWidget(), AnyThing(/*moveCamera=*/false), ThingLikeTheLast()});
        Tell("  to " + to.name);
        for (int frame = 1; frame <= framesOnTheWay; ++frame) {
            Input->Move(at + (to.pixel - at) * (float(frame) / framesOnTheWay));
            Step();
        }
        at = to.pixel;
    }
    Release();
}

void MonkeyPlay::SkipSomeTime() {
    const TimeSpan spans[] = {Seconds(30), Minutes(2), Minutes(10), Hours(1), Hours(5), Days(1)};
    Tell("skip");
    Skip(OneOf(spans));
}

void MonkeyPlay::TypeSomething() {
    const std::string texts[] = {"Sunny", "小镇", " ", "[b]{0}$x", std::string(80, 'W')};
    Type(OneOf(texts));
    Input->Down(Key::Enter);
    Step();
    Input->Up(Key::Enter);
}

void MonkeyPlay::TakeStep() {
    ComeBackFromTheTitle();
    constexpr float pauses[] = {0, 0, 0.1f, 0.3f, 0.5f, 0.5f, 1}; // often too short for an answer or an animation
    const struct {
        int weight;
        Action<> take;
    } moves[] = {
        {38, [&] { TapOn(AnyWidget()); }},
        {24, [&] { UseThing(); }},
        {3, [&] { TapOn(AnyPixel()); }},
        {4, [&] { WalkSomewhere(); }},
        {14, [&] { DragFrom(AnyWidget()); }},
        {2, [&] { DragFrom(AnyThing(/*moveCamera=*/true)); }},
        {1, [&] { DragFrom(AnyPixel()); }},
        {3, [&] { Hold(AnyThing(/*moveCamera=*/true)); }},
        {1, [&] { Hold(AnyWidget()); }},
        {3, [&] { Back(); }},
        {1, [&] { Wheel(float(Roll(7) - 3)); }},
        {3, [&] { WaitUntilCalm(); }},
        {2, [&] { SkipSomeTime(); }},
        {1, [&] { TravelSomewhere(); }},
    };
    if (Input->textWanted) TypeSomething();
    int roll = Roll(100);
    std::ranges::find_if(moves, [&](auto& move) { return (roll -= move.weight) < 0; })->take();
    Play(OneOf(pauses));
    NoteWhatIsReached();
    if (Texts logged = TakeUnexpectedErrors(); !logged.empty()) GiveUp("Errors: " + testing::PrintToString(logged));
}

// The back key, as a lost player would try; where that doesn't help, any button.
void MonkeyPlay::LeadBackToNormalPlay() {
    constexpr int attempts = 40;
    for (int attempt = 0; attempt < attempts; ++attempt) {
        ComeBackFromTheTitle();
        WaitUntilCalm();
        if (UIManager::Instance().GetCurrentState() == UIState::Normal && !Message()) return;
        attempt % 3 < 2 ? Back() : TapOn(AnyWidget());
        Play(1);
    }
    GiveUp("There is no way back to normal play");
}

void MonkeyPlay::CheckAll() {
    Texts faults = Faults();
    for (auto& error : TakeUnexpectedErrors()) faults.push_back("an error was logged: " + error);
    if (!faults.empty()) GiveUp(testing::PrintToString(faults));
}

// ---- what may go wrong between the game and its service

Fault MonkeyPlay::DrawMishap(const RecordType& request) {
    ++reached["request"][std::string(request.ShortName())];
    if (Roll(100) >= mishaps) return {};
    Texts faults{Format("late:{0}", 1 + Roll(6))};
    bool isInTown = Scene::Name() == "TownScene" && Data().TownLoadFinished && !SceneHelper::FindSceneTransition();
    if (isInTown) { // on the road a failure may end the game: RoadFailureTest has them all
        faults.push_back("cut");
        if (auto refusals = RefusalsOf(request); !refusals.empty()) faults.push_back(OneOf(refusals));
    }
    std::string fault = OneOf(faults);
    Tell(Format("  {0} fails: {1}", request.ShortName(), fault));
    return Fault::Parse(fault);
}

// Where a lost connection leads, by the buttons of its messages.
void MonkeyPlay::ComeBackFromTheTitle() {
    constexpr int mostMessages = 5;
    for (int messages = 0; Scene::Name() != "TownScene" && !ReachesTown(); ++messages) {
        if (!Message() || messages == mostMessages) GiveUp("The title doesn't lead back into the town");
        Confirm();
    }
}

Texts MonkeyPlay::TakeUnexpectedErrors() {
    Texts errors = TakeErrors();
    if (mishaps) std::erase_if(errors, [](auto& error) { return error.ends_with("(@WarningMessage)"); }); // a refusal
    return errors;
}

// ---- what it has seen

void MonkeyPlay::NoteWhatIsReached() {
    ++reached["state"][Name(UIManager::Instance().GetCurrentState())];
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
    StartGrown();
    service->mishap = [this](const RecordType& request) { return DrawMishap(request); };
    int step = 0;
    try {
        while (++step <= stepsToTake) {
            TakeStep();
            if (step % stepsBetweenChecks != 0 && step != stepsToTake) continue;
            LeadBackToNormalPlay();
            CheckAll();
        }
        service->mishap = nullptr;
        LogInAgain();
        LeadBackToNormalPlay(); // a game that he has joined goes on
        CheckAll();
    } catch (const Stuck& stuck) {
        ADD_FAILURE() << "MONKEY_SEED=" << seed << ", step " << step << ": " << stuck.what();
    }
    service->mishap = nullptr;
}
}

TEST_F(MonkeyPlay, NothingBreaks) {
    Run();
    if (Setting("MONKEY_REPORT", 0)) PrintWhatWasReached();
}
