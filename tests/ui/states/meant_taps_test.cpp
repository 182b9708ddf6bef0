#include "engine/ui/touch_box.h"
#include "engine/ui/ui_touches.h"
#include "foundation/text/format.h"
#include "ui/states/touch_test.h"
#include <map>
#include <sstream>

namespace {
// The first to hear what the town is told; nobody else does.
struct Town final : Obj, InputListener {
    int taps = 0;
    Ptr<SceneObject> touched;
    bool answers = false; // else a tap only leads the player there
    InputResult OnTouchBegin(Ptr<SceneObject> hit, Ray, Vec3) override {
        touched = hit;
        return InputResult::Override;
    }
    InputResult OnTouchMove(Ray, Vec3) override { return InputResult::Override; }
    InputResult OnTouchEnd(Ray, Vec3) override {
        const bool isTap = InputManager::Instance().TouchDragDistance() <= InputManager::TapReach;
        taps += isTap;
        return isTap && answers && touched ? InputResult::OverrideAndReturn : InputResult::Override;
    }
};

class MeantTapsTest : public TouchTest {
protected:
    Ref<Town> town = New<Town>();
    std::map<std::string, Ptr<SceneObject>> things;
    int clicks = 0, pointer = Touch::Mouse;
    float frame = 1 / 60.f;
    Vec2 place, near, beside;
    float walked = 0; // which the view has followed

    MeantTapsTest() {
        input.AddInputListener(Ptr<InputListener>::Of(town.get(), town.get()), /*high=*/true);
        using enum IdentifierType;
        for (auto [name, kind] : {std::pair{"Letter", Letter}, {"Bird", Creature}, {"Tree", Tree}, {"Plot", Farm}})
            (things[name] = NewThing(kind))->scale = {0.6f, 0.6f, 0.6f}; // a tap can miss it
        place = PixelOf(things["Tree"]);
        near = place + Vec2{0, 20};
        beside = place + Vec2{0, 38};
        UITouches->worldAt = [this, seen = UITouches->worldAt](Vec2 pixel) {
            TapTarget target = seen(pixel);
            target.place.x += walked;
            return target;
        };
        for (auto* box :
            {"Buy @TouchEvents", "Next @TouchEvents", "Yes @TouchEvents", "Close @TouchEvents", "Wait @TouchBox",
                "Behind @TouchBox backdrop=Dim @TouchEvents", "Beside @TouchBox backdrop=Clear @TouchEvents"}) {
            auto screen = Instantiate(ParseTemplate(Format("Screen @LayerPanel\n  {0} @Element size=400,300", box)));
            auto part = screen->Children().at(0);
            things[part->name] = part;
            if (auto events = part->Get<TouchEvents>()) events->onClick = [this] { ++clicks; };
            widgets.Attach(screen, PanelType::Front, WidgetAnchor::Center, {});
        }
    }
    void Pass(float seconds) {
        for (; seconds > frame / 2; seconds -= frame) Frames(1, frame);
    }
    void Lay(const std::string& what) { // several together are joined by a plus
        auto has = [&](const std::string& name) { return what.find(name) != what.npos; };
        auto state = has("catalogue")  ? UIState::PlaceOutdoorReady
                     : has("watering") ? UIState::FarmWater
                                       : UIState::Normal;
        if (ui.GetCurrentState() != state) Be(state);
        if (has("walking")) walked += 4;
        if (has("leaving")) walked += 0.3f;
        for (auto& [name, thing] : things) thing->SetActive(has(name));
        town->answers = state == UIState::Normal && !has("taken") && (has("Letter") || has("Tree") || has("Plot"));
    }
    // -: nothing is told. >: the town is told only of the ground, though a thing is there.
    char AnswerTo(Vec2 at, bool slips) {
        const int before = clicks + town->taps;
        Input->Press(at, pointer);
        Frames(1, frame);
        if (slips) {
            Input->Move(at + Vec2{InputManager::TapReach + 1, 0}, pointer);
            Frames(1, frame);
        }
        Input->Release(pointer);
        Frames(1, frame);
        if (clicks + town->taps == before) return '-';
        const bool isThing = bool(input.GetRaycastHitObject(Camera::Main()->ScreenToRay({at.x, at.y, 0})));
        return isThing && !town->touched ? '>' : '+';
    }
    std::string Play(const std::string& taps) {
        std::string heard;
        Pass(1);
        std::istringstream all(taps);
        for (std::string what; all >> what;) {
            if (what == "|") {
                Pass(0.3f);
                continue;
            }
            const bool slips = what.back() == '~'; // further than a tap may, but it is no drag of a screen yet
            const Vec2 at = what.back() == '^' ? beside : what.back() == '\'' ? near : place;
            Lay(what);
            heard += AnswerTo(at, slips);
            Pass(0.33f - 2 * frame);
        }
        return heard;
    }
};
}

TEST_F(MeantTapsTest, ARunOfTapsMeansWhatItsFirstHasHit) {
    struct {
        const char *what, *taps, *heard;
    } const cases[] = {
        {"one after another", "Next Next Next Next", "++++"},
        {"a question comes", "Buy Yes Yes Yes Yes", "+--++"},
        {"he has read it", "Buy | Yes", "++"},
        {"the talk ends with a question", "Next Next Yes Yes Yes", "++--+"},
        {"a question comes and goes", "Buy Yes Buy Buy Buy", "+---+"},
        {"a wait covers his button", "Buy Wait Wait Buy", "+--+"},
        {"a long wait leads to a question", "Buy Wait Wait Wait Wait Yes Yes Yes", "+------+"},
        {"his button goes for a while", "Buy ground Buy ground ground Buy", "+-+--+"},
        {"his screen closes", "Close ground ground ground | ground", "+---+"},
        {"his screen closes over a tree", "Close Tree Tree Tree | Tree Tree", "+---++"},
        {"his button opens a menu", "Buy Beside Beside Beside Beside | Beside", "+----+"},
        {"his button opens a screen", "Buy Behind Behind Behind Behind | Behind", "+----+"},
        {"beside a menu lies the next tree", "Beside Tree Beside Beside Beside | Beside", "++---+"},
        {"beside a tooltip lies the next button", "Beside+Next Next Next", "+++"},
        {"beside a factory a button comes back", "Beside Next Next Next", "+--+"},
        {"beside a factory a screen opens", "Beside Behind Behind | Behind", "+--+"},
        {"beside a tooltip lies its screen", "Beside+Behind Behind", "++"},
        {"beside a factory a button slides past", "Beside Next ground ground", "+-++"},
        {"he walks", "ground ground ground", "+++"},
        {"he walks, and a bird flies off", "ground Bird ground ground", "++++"},
        {"a bird flies off, and he walks on", "Bird ground ground Bird", "++++"},
        {"he walks past a tree", "ground Tree ground ground", "++++"},
        {"he walks, and trees slide past", "ground walking+Tree walking+Tree walking+ground walking+Letter", "+>>+>"},
        {"he walks on to a tree, and arrives", "ground walking+Tree Tree", "+>+"},
        {"he walks off, and a letter that he has missed is the next", "Letter^ walking+Letter", "++"},
        {"he sets off, and a letter comes to where he taps on", "ground leaving+Letter", "+>"},
        {"he sets off, and hits the letter that he has just missed", "ground' leaving+Letter", "++"},
        {"he walks up to a tree", "ground Tree Beside Beside | Beside", "++--+"},
        {"he walks, and reaches a level", "ground Yes Yes Yes ground ground", "+--+--"},
        {"he walks, and news slide past", "ground Next ground ground", "+-++"},
        {"the view follows him to a letter", "Letter ground ground ground | ground", "+---+"},
        {"the view follows him to a letter, with a tree beside it", "Letter Tree Tree Tree | Tree", "+---+"},
        {"one letter after another", "Letter Letter Letter", "+++"},
        {"a bird crosses his way to a letter", "Letter Bird Letter", "+-+"},
        {"the letter is his already", "Letter takenLetter ground ground", "++--"},
        {"beside the catalogue lies the ground", "catalogue ground ground ground | ground", "+---+"},
        {"he waters one plot after another", "Plot watering+Plot watering+Plot watering", "+++-"},
        {"his screen closes, and his finger slips", "Close ground~ ground ground", "+---"},
        {"his finger slips on his way to a letter", "Letter ground~ ground ground", "+---"},
        {"his finger slips, and he walks", "ground~ ground Bird", "-++"},
    };
    for (auto [device, seconds] : {std::pair{Touch::Mouse, 1 / 60.f}, {Finger, 0.1f}}) {
        pointer = device, frame = seconds;
        for (auto& c : cases) EXPECT_EQ(Play(c.taps), c.heard) << c.what << ": " << c.taps;
    }
}
