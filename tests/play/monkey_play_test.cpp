// Somebody who doesn't know the game touches everything. Nothing may break, and there is always a way back to normal play.
#include "engine/render/screen.h"
#include "engine/ui/touch_box.h"
#include "engine/ui/ui_walk.h"
#include "foundation/math/random.h"
#include "foundation/text/format.h"
#include "play/play_test.h"
#include "ui/states/manager/ui_manager.h"
#include "world/objects/identity.h"
#include <iostream>

namespace {
int Setting(const char* name, int otherwise) {
    const char* value = std::getenv(name);
    return value ? std::stoi(value) : otherwise;
}

class MonkeyPlay : public PlayTest {
protected:
    const int seed = Setting("MONKEY_SEED", 1), stepsToTake = Setting("MONKEY_STEPS", 300);

    void TakeStep();
    void LeadBackToNormalPlay();
    void CheckAll();

private:
    struct Target {
        std::string name;
        Vec2 pixel;
    };
    int Roll(size_t sides) { return int(dice() % sides); }
    template<class List> auto OneOf(const List& list) { return list[size_t(Roll(std::size(list)))]; }
    void Tell(const std::string& step);

    Target AnyPixel();
    Target AnyWidget(); // these two give any pixel when there is none
    Target AnyThing(bool moveCamera);

    void TapOn(const Target& target);
    void Hold(const Target& target);
    void DragFrom(const Target& from);
    void SkipSomeTime();
    void TypeSomething();

    std::mt19937 dice{uint32_t(seed)};
    const bool traces = Setting("MONKEY_TRACE", 0);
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

MonkeyPlay::Target MonkeyPlay::AnyWidget() {
    std::vector<Ptr<SceneObject>> widgets;
    UIWalk walk;
    for (auto& layer : walk.layers)
        for (auto& box : layer.boxes) widgets.push_back(box.box->object);
    std::ranges::shuffle(widgets, dice);
    for (auto& widget : widgets)
        if (auto aim = Spot(widget).AimToTouch(); aim.obstacle.empty()) return {widget->Path(), aim.pixel};
    return AnyPixel();
}

// The kind is drawn first: the one house is as likely as all the plots together.
MonkeyPlay::Target MonkeyPlay::AnyThing(bool moveCamera) {
    constexpr int attempts = 10;
    std::map<IdentifierType, std::vector<Ptr<Identity>>> kinds;
    for (auto& root : Scene::Roots())
        for (auto& it : root->GetAllInChildren<Identity>(/*activeOnly=*/true)) kinds[it->ID().Type].push_back(it);
    for (int attempt = 0; attempt < attempts && !kinds.empty(); ++attempt) {
        auto thing = OneOf(std::next(kinds.begin(), Roll(kinds.size()))->second);
        Spot spot = thing->object;
        if (auto place = spot.PlaceInTown(); place && moveCamera) BringCameraTo(*place);
        if (auto aim = spot.AimToTouch(); aim.obstacle.empty()) return {thing->ID().ToString(), aim.pixel};
    }
    return AnyPixel();
}

// ---- what a finger can do

void MonkeyPlay::TapOn(const Target& target) {
    Tell("tap " + target.name);
    Input->Press(target.pixel);
    Step();
    Release();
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
        int choice = Roll(3);
        Target to = choice == 0 ? AnyPixel() : choice == 1 ? AnyWidget() : AnyThing(/*moveCamera=*/false);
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
    constexpr float pauses[] = {0, 0, 0.1f, 0.3f, 0.5f, 0.5f, 1}; // often too short for an answer or an animation
    const struct {
        int weight;
        Action<> take;
    } moves[] = {
        {44, [&] { TapOn(AnyWidget()); }},
        {20, [&] { TapOn(AnyThing(/*moveCamera=*/true)); }},
        {5, [&] { TapOn(AnyPixel()); }},
        {12, [&] { DragFrom(AnyWidget()); }},
        {3, [&] { DragFrom(AnyThing(/*moveCamera=*/true)); }},
        {2, [&] { DragFrom(AnyPixel()); }},
        {3, [&] { Hold(AnyThing(/*moveCamera=*/true)); }},
        {1, [&] { Hold(AnyWidget()); }},
        {4, [&] { Back(); }},
        {1, [&] { Wheel(float(Roll(7) - 3)); }},
        {3, [&] { WaitUntilCalm(); }},
        {2, [&] { SkipSomeTime(); }},
    };
    if (Input->textWanted) TypeSomething();
    int roll = Roll(100);
    std::ranges::find_if(moves, [&](auto& move) { return (roll -= move.weight) < 0; })->take();
    Play(OneOf(pauses));
    if (Texts logged = TakeErrors(); !logged.empty()) GiveUp("Errors: " + testing::PrintToString(logged));
}

// The back key, as a lost player would try; where that doesn't help, any button.
void MonkeyPlay::LeadBackToNormalPlay() {
    constexpr int attempts = 40;
    for (int attempt = 0; attempt < attempts; ++attempt) {
        WaitUntilCalm();
        if (UIManager::Instance().GetCurrentState() == UIState::Normal && !Message()) return;
        attempt % 3 < 2 ? Back() : TapOn(AnyWidget());
        Play(1);
    }
    GiveUp("There is no way back to normal play");
}

void MonkeyPlay::CheckAll() {
    Texts faults = Faults();
    for (auto& error : TakeErrors()) faults.push_back("an error was logged: " + error);
    if (!faults.empty()) GiveUp(testing::PrintToString(faults));
}
}

TEST_F(MonkeyPlay, NothingBreaks) {
    constexpr int stepsBetweenChecks = 50;
    Random::generator->bits.seed(uint32_t(seed));
    StartGrown();
    int step = 0;
    try {
        while (++step <= stepsToTake) {
            TakeStep();
            if (step % stepsBetweenChecks != 0 && step != stepsToTake) continue;
            LeadBackToNormalPlay();
            CheckAll();
        }
    } catch (const Stuck& stuck) {
        FAIL() << "MONKEY_SEED=" << seed << ", step " << step << ": " << stuck.what();
    }
}
