/*
 * Short scripts of quick taps are played against screens and things that change between the taps,
 * to check which taps are dropped because they were meant for something that is gone. Before each
 * tap, Lay activates what the script names; AnswerTo then taps and turns the outcome into one
 * character, and Play joins these into a string to compare. Clicks on screens and taps in the town
 * are counted separately, and a tap that raises neither count was ignored. The view's movement is
 * simulated by shifting the world places that the touch code sees.
 */
#include "engine/ui/touch_box.h"
#include "engine/ui/ui_touches.h"
#include "foundation/text/format.h"
#include "ui/states/touch_test.h"
#include <map>
#include <sstream>

namespace {
// Gets all touches of the town first and passes none of them on.
struct Town final : Obj, InputListener {
    int taps = 0;
    Ptr<SceneObject> touched;
    bool answers = false; // if false, a tap only makes the player walk there
    InputResult OnTouchBegin(Ptr<SceneObject> hit, Ray, Vec3) override {
        // The end of a touch brings no object, so the one from the beginning is kept. It is null
        // for bare ground.
        touched = hit;
        return InputResult::Override;
    }
    InputResult OnTouchMove(Ray, Vec3) override { return InputResult::Override; }
    InputResult OnTouchEnd(Ray, Vec3) override {
        const bool isTap = InputManager::Instance().TouchDragDistance() <= InputManager::MaxTapDistance;
        taps += isTap;
        // The two results let the manager tell a tap that a thing has answered from one that
        // merely makes the player walk.
        return isTap && answers && touched ? InputResult::OverrideAndReturn : InputResult::Override;
    }
};

class MeantTapsTest : public TouchTest {
protected:
    Ref<Town> town = New<Town>();
    std::map<std::string, Ptr<SceneObject>> things;
    int clicks = 0, pointer = Touch::Mouse;
    float frame = 1 / 60.f;
    // Both lie on the same vertical line as the tree's pixel, 20 and 38 pixels away from it. They
    // serve for taps that have just missed something.
    Vec2 place, near, beside;
    float walked = 0; // how far the view has followed the player

    MeantTapsTest() {
        input.AddInputListener(Ptr<InputListener>::Of(town.get(), town.get()), /*high=*/true);
        using enum IdentifierType;
        // Whatever a script names is tapped around the tree's pixel, so these things replace one
        // another there as Lay switches them on and off.
        for (auto [name, kind] : {std::pair{"Letter", Letter}, {"Bird", Creature}, {"Tree", Tree}, {"Plot", Farm}})
            (things[name] = NewThing(kind))->scale = {0.6f, 0.6f, 0.6f}; // small enough for a tap to miss
        place = PixelOf(things["Tree"]);
        near = place + Vec2{0, 20};
        beside = place + Vec2{0, 38};
        // The original function is wrapped, and its result moves along x by the distance walked.
        // The same pixel then means another place in the world, although the camera stands still.
        UITouches->worldAt = [this, seen = UITouches->worldAt](Vec2 pixel) {
            TapTarget target = seen(pixel);
            target.place.x += walked;
            return target;
        };
        // Wait has a TouchBox but no TouchEvents: it takes the tap without counting a click, so it
        // shows up as ignored.
        for (auto* box :
            {"Buy @TouchEvents", "Next @TouchEvents", "Yes @TouchEvents", "Close @TouchEvents", "Wait @TouchBox",
                "Behind @TouchBox backdrop=Dim @TouchEvents", "Beside @TouchBox backdrop=Clear @TouchEvents"}) {
            auto screen = Instantiate(ParseTemplate(Format("Screen @LayerPanel\n  {0} @Element size=400,300", box)));
            // Lay switches this inner part, not the screen around it. The part is stored under its
            // own name, the first word of the template, which is what the scripts use.
            auto part = screen->Children().at(0);
            things[part->name] = part;
            if (auto events = part->Get<TouchEvents>()) events->onClick = [this] { ++clicks; };
            widgets.Attach(screen, PanelType::Front, WidgetAnchor::Center, {});
        }
    }
    void Pass(float seconds) {
        // Stopping at half a frame rounds to the nearest number of frames, so float errors can't
        // add or lose one. With frames of 0.1, a pause of 0.3 seconds takes three.
        for (; seconds > frame / 2; seconds -= frame) RunFrames(1, frame);
    }
    void Lay(const std::string& what) { // several things are joined by plus signs
        // Names are found as substrings, which is why "takenLetter" also shows the letter. No name
        // may be part of another. The word "ground" matches no thing, so everything is switched
        // off.
        auto has = [&](const std::string& name) { return what.find(name) != what.npos; };
        auto state = has("catalogue")  ? UIState::PlaceOutdoorReady
                     : has("watering") ? UIState::FarmWater
                                       : UIState::Normal;
        // Without the check, consecutive taps in one state would enter that state anew each time.
        if (ui.GetCurrentState() != state) Be(state);
        // The distance is not reset between cases, so what matters is how far the view moves
        // between two taps: 4 units carry it well away, 0.3 is a slight shift.
        if (has("walking")) walked += 4;
        if (has("leaving")) walked += 0.3f;
        for (auto& [name, thing] : things) thing->SetActive(has(name));
        // A bird is missing here, so a tap on it counts as walking, as does one on a letter
        // already taken.
        town->answers = state == UIState::Normal && !has("taken") && (has("Letter") || has("Tree") || has("Plot"));
    }
    // '-': the tap is ignored. '>': the town gets it, but for the ground instead of the thing there. '+': it is
    // handled.
    char AnswerTo(Vec2 at, bool slips) {
        const int before = clicks + town->taps;
        Input->Press(at, pointer);
        RunFrames(1, frame);
        if (slips) {
            // One pixel beyond the limit is enough for the town not to count a tap.
            Input->Move(at + Vec2{InputManager::MaxTapDistance + 1, 0}, pointer);
            RunFrames(1, frame);
        }
        Input->Release(pointer);
        RunFrames(1, frame);
        if (clicks + town->taps == before) return '-';
        // The ray tells what is really at that pixel, and touched tells what the town was given.
        // If there is a thing but the town got none, the tap was passed on as one for the ground.
        const bool isThing = bool(input.GetRaycastHitObject(Camera::Main()->ScreenToRay({at.x, at.y, 0})));
        return isThing && !town->touched ? '>' : '+';
    }
    std::string Play(const std::string& taps) {
        std::string heard;
        // A second without touches separates this script from the one before.
        Pass(1);
        std::istringstream all(taps);
        for (std::string what; all >> what;) {
            if (what == "|") {
                Pass(0.3f);
                continue;
            }
            const bool slips = what.back() == '~'; // too far for a tap, but not enough to drag a screen
            const Vec2 at = what.back() == '^' ? beside : what.back() == '\'' ? near : place;
            Lay(what);
            heard += AnswerTo(at, slips);
            // AnswerTo has normally used two frames already, so taps follow each other about every
            // 0.33 seconds.
            Pass(0.33f - 2 * frame);
        }
        return heard;
    }
};
}

TEST_F(MeantTapsTest, FurtherTapsAreMeantForWhatTheFirstOneHasHit) {
    // There is one character for each tap and none for a pause. In "Buy Yes Yes Yes Yes" the first
    // two answers, about 0.33 and 0.66 seconds after Buy, are dropped and the third is accepted.
    // In "Buy | Yes" the first answer is accepted after about 0.63 seconds, so a dropped tap
    // prolongs the wait.
    struct {
        const char *what, *taps, *heard;
    } const cases[] = {
        {"one after another", "Next Next Next Next", "++++"},
        {"a question comes", "Buy Yes Yes Yes Yes", "+--++"},
        {"the player has read it", "Buy | Yes", "++"},
        {"the talk ends with a question", "Next Next Yes Yes Yes", "++--+"},
        {"a question comes and goes", "Buy Yes Buy Buy Buy", "+---+"},
        {"a wait covers the button", "Buy Wait Wait Buy", "+--+"},
        {"a long wait leads to a question", "Buy Wait Wait Wait Wait Yes Yes Yes", "+------+"},
        {"the button disappears for a while", "Buy ground Buy ground ground Buy", "+-+--+"},
        {"the screen closes", "Close ground ground ground | ground", "+---+"},
        {"the screen closes over a tree", "Close Tree Tree Tree | Tree Tree", "+---++"},
        {"the button opens a menu", "Buy Beside Beside Beside Beside | Beside", "+----+"},
        {"the button opens a screen", "Buy Behind Behind Behind Behind | Behind", "+----+"},
        {"the next tree is beside a menu", "Beside Tree Beside Beside Beside | Beside", "++---+"},
        {"the next button is beside a tooltip", "Beside+Next Next Next", "+++"},
        {"a button comes back beside a factory", "Beside Next Next Next", "+--+"},
        {"a screen opens beside a factory", "Beside Behind Behind | Behind", "+--+"},
        {"a tooltip's screen is beside it", "Beside+Behind Behind", "++"},
        {"a button slides past beside a factory", "Beside Next ground ground", "+-++"},
        {"the player walks", "ground ground ground", "+++"},
        {"the player walks, and a bird flies off", "ground Bird ground ground", "++++"},
        {"a bird flies off, and the player walks on", "Bird ground ground Bird", "++++"},
        {"the player walks past a tree", "ground Tree ground ground", "++++"},
        {"trees slide past the player", "ground walking+Tree walking+Tree walking+ground walking+Letter", "+>>+>"},
        {"the player walks on to a tree, and arrives", "ground walking+Tree Tree", "+>+"},
        {"the player walks off, and then hits the letter just missed", "Letter^ walking+Letter", "++"},
        {"the player sets off, and a letter moves under the next tap", "ground leaving+Letter", "+>"},
        {"the player sets off, and hits the letter just missed", "ground' leaving+Letter", "++"},
        {"the player walks up to a tree", "ground Tree Beside Beside | Beside", "++--+"},
        {"the player walks, and reaches a level", "ground Yes Yes Yes ground ground", "+--+--"},
        {"the player walks, and news slide past", "ground Next ground ground", "+-++"},
        {"the view follows the player to a letter", "Letter ground ground ground | ground", "+---+"},
        {"the view follows the player to a letter beside a tree", "Letter Tree Tree Tree | Tree", "+---+"},
        {"one letter after another", "Letter Letter Letter", "+++"},
        {"a bird crosses the way to a letter", "Letter Bird Letter", "+-+"},
        {"the letter has already been taken", "Letter takenLetter ground ground", "++--"},
        {"the ground is beside the catalogue", "catalogue ground ground ground | ground", "+---+"},
        {"the player waters one plot after another", "Plot watering+Plot watering+Plot watering", "+++-"},
        {"the screen closes, and the finger slips", "Close ground~ ground ground", "+---"},
        {"the finger slips on the way to a letter", "Letter ground~ ground ground", "+---"},
        {"the finger slips, and the player walks", "ground~ ground Bird", "-++"},
    };
    // The scripts must give the same results with a mouse at 60 frames per second and with a
    // finger at 10, where a tap spans a much larger part of the interval.
    for (auto [device, seconds] : {std::pair{Touch::Mouse, 1 / 60.f}, {Finger, 0.1f}}) {
        pointer = device, frame = seconds;
        for (auto& c : cases) EXPECT_EQ(Play(c.taps), c.heard) << c.what << ": " << c.taps;
    }
}
