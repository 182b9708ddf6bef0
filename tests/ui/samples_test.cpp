// Rules for every screen of the game, checked with each of its samples: ./test Sample, or ./test MailBox_Widget
#include "app/sample_game.h"
#include "core/locale/locale.h"
#include "empty_frontend.h"
#include "engine/assets/assets.h"
#include "engine/input/input.h"
#include "engine/time/local_clock.h"
#include "engine/ui/controls.h"
#include "engine/ui/touch_box.h"
#include "engine/ui/ui_root.h"
#include "engine/ui/ui_touches.h"
#include "game_test.h"
#include "net/network_manager.h"
#include "pictures.h"
#include "screen_size.h"
#include "state/lockable_base.h"
#include "ui/framework/buttons/t_back_navigation.h"
#include "ui/framework/buttons/t_double_click_button.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/overlays/backscreen.h"
#include "ui/framework/overlays/network_alert_widget.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/views/ui_state_idle.h"
#include "ui/text_faults.h"
#include "ui/touch_faults.h"
#include <map>

namespace {
// The time to open also serves as the wait after a tap and after closing.
constexpr float SecondsToOpen = 0.6f, SecondsOfAnAlert = 3;

// Collects the objects before anything is done with them, so that callers can destroy some while
// they go through the list. The pointers to destroyed objects then read as null.
std::vector<Ptr<SceneObject>> ObjectsOfTheUI() {
    std::vector<Ptr<SceneObject>> all;
    for (auto* root : UIRoot::All()) root->object->ForEach([&](SceneObject& o) { all.push_back(&o); });
    return all;
}

// Taps with a finger. If the object is scrolled out of view or covered, clicks it without one and returns false.
bool Tap(Ptr<SceneObject> object) {
    Vec2 at = object->GetInParents<UIRoot>()->ToScreen(object->WorldPosition());
    // The touch must land on this very object. A child or neighbour that takes it counts as
    // covering it.
    if (UITouches->At(at) != object) {
        object->Send("OnClick");
        return false;
    }
    // Press and release need a frame each, so that the UI sees both.
    Input->Press(at);
    Scene::RunFrame(0.05f);
    Input->Release();
    Scene::RunFrame(0.05f);
    return true;
}

class SampleTest : public GameTest, public testing::WithParamInterface<const Sample*> {
protected:
    // Must run before Open. Screen size, language and clock are set before the game starts, and
    // the fixed time makes each run show the same dates and countdowns.
    void Start(Language language) {
        UseScreenSizeFromEnvironment();
        Locale::Current() = New<Locale>(language, "");
        LocalClock::Set(DateTime() + Hours(1000));
        frontend.emplace();
        StartSampleGame();
        RunFrames(1);
    }

    // Shows the sample to a new player. Returns the object of its template, or null if that isn't part of the UI.
    Ptr<SceneObject> Open(Action<> arrange = nullptr) {
        // Starts the game anew, so that each opening begins in the same state whatever earlier
        // taps have changed. The arrangement comes after that and before the sample is shown, in
        // time for the first requests of the screen.
        StartSampleGame();
        Call(arrange);
        GetParam()->Show();
        std::string name = LoadTemplate(GetParam()->TemplateName())->root.name;
        Ptr<SceneObject> screen;
        // Looks for the screen in each frame and not only at the end, because it may close again
        // within this time. Then the returned pointer is null, but wasShown still tells that the
        // screen has appeared.
        for (float seconds = 0; seconds < SecondsToOpen; seconds += 0.05f) {
            for (auto& object : screen ? std::vector<Ptr<SceneObject>>() : ObjectsOfTheUI())
                if (object->name == name) screen = object;
            wasShown |= bool(screen);
            Scene::RunFrame(0.05f);
        }
        return screen;
    }

    // Closes the screens as the game does. Backscreens must disappear with them.
    void CloseAllScreens() {
        auto& widgets = WidgetManager::Instance();
        UIManager::Instance().ChangeState(New<UIStateIdle>());
        widgets.HideUIWait();
        for (auto& object : ObjectsOfTheUI()) {
            // Skips what an earlier step of this loop has destroyed, objects that aren't widgets,
            // and the network widget, which has to outlive the screens.
            if (!object || !object->Get<WidgetPosition>() || object->Get<NetworkAlertWidget>()) continue;
            // Backscreens are left alone, because they have to go when their popups do. One that
            // is itself the sample has no popup and is destroyed here.
            if (!object->Get<Backscreen>() || object->name == GetParam()->TemplateName()) widgets.Destroy(object);
        }
        Run(SecondsToOpen);
    }

    // Returns the buttons that spend crystals with one tap, although they should ask for a second one.
    static Texts SpendersThatDontAsk() {
        Texts spenders;
        for (auto& object : ObjectsOfTheUI()) {
            auto price = object->Get<PriceView>();
            auto button = object->GetInParents<PushButton>();
            // Only a price inside a button that is visible and can be pressed matters.
            if (!price || !button || !object->Active() || !button->Enabled()) continue;
            // A price the player can't pay is no danger, and neither is one of zero: a tap on them
            // spends nothing.
            bool spends = price->isCost && price->CanPay() && price->Price().type == TItemType::Crystal &&
                          price->Price().count > 0;
            auto question = button->Get<TDoubleClickButton>(); // knows when no question is needed
            // Having the component isn't enough; it also has to be switched on at this moment.
            if (spends && !(question && question->On())) spenders.push_back(button->object->Path());
        }
        return spenders;
    }

    void ExpectSoundTexts(Language language) {
        Start(language);
        auto screen = Open();
        // A sample may show something else only if its template isn't a screen.
        EXPECT_TRUE(wasShown || !IsScreenTemplate(GetParam()->TemplateName())) << "the sample must show its own screen";
        auto popup = screen ? screen->Get<WidgetBaseEx>() : nullptr;
        EXPECT_TRUE(!popup || popup->IsExpanded()) << "it must not close before a test can press it";
        EXPECT_EQ(TextFaults(), Texts());
        EXPECT_EQ(TouchFaults(), Texts());
        EXPECT_EQ(SpendersThatDontAsk(), Texts());
        if (!PicturesFolder()) return;
        gfx::Display display(/*headless=*/true);
        SavePicture(display, GetParam()->Name() + (language == Language::en ? "" : " (" + Name(language) + ")"));
    }

    void TearDown() override {
        frontend.reset();
        GameTest::TearDown();
    }

    // Taps a button twice. If the first tap has sent a request whose response changes nothing on the screen, the second
    // tap must do something, too. This finds screens that stay locked after a response.
    void TapTwice(Ptr<SceneObject> object) {
        // Kept to find out later whether the taps have changed anything.
        const std::string before = WhatIsSeen();
        CountRequests();
        const bool byFinger = Tap(object); // otherwise no player could have reached the next state
        const bool isAsked = bool(TDoubleClickButton::Current());
        // The extra second lets labels that count down update themselves. A screen that redraws
        // its button then would lose the question.
        if (isAsked) Run(1); // meanwhile countdowns continue
        EXPECT_TRUE(TDoubleClickButton::Current() || !isAsked)
            << "the question about paying must not disappear by itself";
        Run(SecondsToOpen);
        // Texts and touches are checked again only in a state that a player can reach and that
        // differs from the one before. Otherwise the checks below compare two empty lists.
        const bool isNew = byFinger && WhatIsSeen() != before;
        EXPECT_EQ(isNew ? TextFaults() : Texts(), Texts());
        EXPECT_EQ(isNew ? TouchFaults() : Texts(), Texts());
        EXPECT_EQ(isNew ? SpendersThatDontAsk() : Texts(), Texts());
        bool isTalk = GetParam()->TemplateName() == "Dialog Widget"; // continues only in a town
        // A second tap proves something only if the first one has sent a request, the button can
        // still be touched and the screen looks as it did. If anything has changed, the first tap
        // has had its effect.
        if (isTalk || requests == 0 || !IsOnTop(object) || WhatIsSeen() != before) return;
        requests = 0;
        Tap(object);
        Run(0.1f);
        // Either a new request or a visible change is enough, such as an alert that appears within
        // 0.1 seconds.
        if (requests == 0 && WhatIsSeen() == before)
            ADD_FAILURE() << "The second tap on " << object->Parent()->name << "/" << object->name << " does nothing";
        // Lets the effects of the second tap finish before the caller closes the screen.
        Run(SecondsToOpen);
    }

    // Returns how many touch boxes block everything beside a card, or beside another layer over its screen.
    static size_t Covers(Ptr<SceneObject> screen) {
        constexpr float widerThanAnyScreen = 2500; // units
        // The screen may have closed after a tap; it then has no covers.
        auto boxes = screen ? screen->GetAllInChildren<TouchBox>() : std::vector<Ptr<TouchBox>>();
        return size_t(std::ranges::count_if(
            boxes, [](auto& box) { return box->object->Active() && box->Box().w > widerThanAnyScreen; }));
    }

    void ExpectBackKeyToUncover(Ptr<SceneObject> screen, size_t coversBefore) {
        // Only layers that the tap has added must go. With as many covers as before, there is
        // nothing to close and the key isn't pressed.
        if (Covers(screen) <= coversBefore) return;
        // Stops as soon as the added layers are gone, since one more press could close the screen
        // itself. Three presses are the limit if the key has no effect.
        for (int layers = 3; layers > 0 && Covers(screen) > coversBefore; --layers) { // there may be tips over a card
            TBackNavigation::OnPressBackKey();
            Run(SecondsToOpen);
        }
        EXPECT_TRUE(screen && screen->Active()) << "the back key must not close the screen, too";
        EXPECT_EQ(Covers(screen), coversBefore);
    }

    static bool SpansScreen(const SceneObject& object) {
        constexpr float narrowestMargin = 3; // pixels
        auto widget = object.Get<SpriteView>();
        if (!widget || !object.Active() || object.name == "Shadow") return false; // frames' shadows can span the screen
        auto root = object.GetInParents<UIRoot>();
        // Starts with the borders swapped, so that the first corner replaces both.
        float left = float(Screen->width), right = 0;
        for (Vec3 corner : widget->WorldCorners()) {
            left = std::min(left, root->ToScreen(corner).x);
            right = std::max(right, root->ToScreen(corner).x);
        }
        // On a screen of 1600 pixels, the corners must lie left of 3 and right of 1597.
        return left < narrowestMargin && right > float(Screen->width) - narrowestMargin;
    }

    static Texts WhoWaits() { // although all responses have arrived
        Texts waiting;
        for (auto& object : ObjectsOfTheUI())
            if (auto widget = object->Get<WidgetBase>(); widget && widget->requests->IsLocked())
                waiting.push_back(object->name);
        return waiting;
    }

private:
    static bool IsOnTop(Ptr<SceneObject> object) {
        // The tap may have destroyed the object, which leaves a null pointer here.
        if (!object || !object->Active()) return false;
        return UITouches->At(object->GetInParents<UIRoot>()->ToScreen(object->WorldPosition())) == object;
    }
    static std::string WhatIsSeen() {
        // Consists of the names, texts and sprites of all active objects. Movement, colours and
        // fading aren't part of it, so they don't count as a change.
        std::string seen;
        for (auto& object : ObjectsOfTheUI()) {
            if (!object->Active()) continue;
            seen += object->name;
            if (auto label = object->Get<TextLabel>()) seen += label->text;
            if (auto sprite = object->Get<SpriteView>()) seen += sprite->spriteName;
        }
        return seen;
    }
    // Resets the count and makes both servers answer with the samples' responses, so a button gets
    // a normal answer while its requests are counted.
    void CountRequests() {
        requests = 0;
        for (auto server : {TSocketType::DS, TSocketType::TS})
            NetworkManager::Instance().Client(server).UseFakeServer([this](const Record& request) {
                ++requests;
                return Sample::ResponseTo(request);
            });
    }

    int requests = 0;
    std::optional<EmptyFrontend> frontend;
    bool wasShown = false;
};

TEST_P(SampleTest, ReadsWellInEnglish) { ExpectSoundTexts(Language::en); }

TEST_P(SampleTest, ReadsWellInChinese) { ExpectSoundTexts(Language::zh_s); }

TEST_P(SampleTest, AnswersEveryTouchAndLeavesNothingBehind) {
    Start(Language::en);
    // Compared with the number at the end, to find objects that a screen has left behind.
    size_t objectsBefore = ObjectsOfTheUI().size();
    // The number of touch boxes is known only once the screen is open, so it starts at 1 and is
    // set in each round. With three boxes the rounds are 0, 1 and 2. With none there is still one
    // round, which opens and closes the screen.
    for (size_t i = 0, count = 1; i < count; ++i) {
        auto screen = Open();
        auto touchable = screen ? screen->GetAllInChildren<TouchBox>() : std::vector<Ptr<TouchBox>>();
        // Inactive boxes can't be touched. They are removed before counting, so the index refers
        // to active ones only.
        std::erase_if(touchable, [](auto& box) { return !box->object->Active(); });
        count = touchable.size();
        std::string touched = "nothing";
        // Also false if the screen has fewer boxes this time than in the round before.
        if (i < count) {
            auto object = touchable[i]->object;
            touched = object->Parent()->name + "/" + object->name;
            SCOPED_TRACE(touched);
            const size_t covers = Covers(screen);
            TapTwice(object);
            ExpectBackKeyToUncover(screen, covers);
            EXPECT_EQ(WhoWaits(), Texts()) << "after touching " << touched;
        }
        CloseAllScreens();
        // Checked in each round, so that an error is reported with the touch that caused it.
        EXPECT_EQ(TakeErrors(), Texts()) << "after touching " << touched;
    }
    // Alerts from the last touch are objects of the UI, too, and would be counted as left behind.
    Run(SecondsOfAnAlert);
    StartSampleGame(); // the last touch may have quit the game
    EXPECT_EQ(ObjectsOfTheUI().size(), objectsBefore);
    EXPECT_EQ(Scene::HeldDestroyedCount(), 0u);
}

TEST_P(SampleTest, SaysThatAListIsEmptyOnlyAfterAResponse) {
    Start(Language::en);
    bool isWaiting = false;
    // Notes that the screen has asked for something but never answers.
    auto withhold = [&](const Record&) -> Ref<Record> {
        isWaiting = true;
        return nullptr;
    };
    Open([&] { NetworkManager::Instance().Client(TSocketType::TS).UseFakeServer(withhold); });
    // A screen that has sent no request isn't waiting for a list, so it may say that the list is
    // empty.
    for (auto& object : isWaiting ? ObjectsOfTheUI() : std::vector<Ptr<SceneObject>>())
        EXPECT_FALSE(object->Active() && object->name == "Empty") << "in " << object->Parent()->name;
}

// Returns the active labels that end with seconds, such as "1m 5s".
static std::map<TextLabel*, std::string> Countdowns() {
    // Keyed by label, so that two calls can be compared label by label even if others have come or
    // gone between them.
    std::map<TextLabel*, std::string> countdowns;
    for (auto& object : ObjectsOfTheUI()) {
        auto label = object->Get<TextLabel>();
        const std::string text = label && object->Active() ? label->text : "";
        // The digit before the s tells "1m 5s" from a word such as "Coins".
        if (text.size() > 1 && text.back() == 's' && std::isdigit(uint8_t(text[text.size() - 2])))
            countdowns[label.get()] = text;
    }
    return countdowns;
}

TEST_P(SampleTest, CountdownsRunAndDoNotStayAtZero) {
    // The first four run or close only in a town. The last one says how long a catch takes at each grade.
    constexpr std::array exceptions{"LemurGame MyScore Widget", "Pond Fishing Best Widget", "Crop Info Widget",
        "Target Action Widget", "Pond Fishing Widget/Child/Grade"};
    Start(Language::en);
    Open();
    for (TimeSpan later : {Days(0), Days(30)}) { // after a month, all of them have ended
        LocalClock::Set(LocalClock::Now() + later);
        // Gives the labels time to show the new time before their texts are noted.
        Run(0.2f);
        auto before = Countdowns();
        if (before.empty()) continue; // "2h 15m" only shows seconds later
        // The clock and the frames advance separately. The clock provides the new second, and the
        // frames give the labels more than a second to update.
        LocalClock::Set(LocalClock::Now() + Seconds(1));
        Run(1.1f);
        for (auto& [label, text] : Countdowns()) {
            const std::string path = label->object->Path();
            if (std::ranges::any_of(exceptions, [&](auto* part) { return path.find(part) != path.npos; })) continue;
            // Only a label that counts down in both readings can be stuck. One that has
            // disappeared or now says something else has reacted.
            if (before.contains(label) && before[label] == text) ADD_FAILURE() << path << " still says " << text;
        }
    }
}

TEST_P(SampleTest, FitsAWindowWhoseSizeChanges) {
    Start(Language::en);
    Open();
    // Remembers what spans the screen at its first size. Whatever was narrower then may stay
    // narrow.
    auto wide = ObjectsOfTheUI();
    std::erase_if(wide, [](auto& object) { return !SpansScreen(*object); });
    // One window is wider in shape, about 2.2 to 1, the other is 4 to 3. Both are applied to the
    // open screen, one after the other.
    for (auto [width, height] : {std::pair(1600, 720), std::pair(1024, 768)}) {
        Screen->width = width;
        Screen->height = height;
        RunFrames(3);
        EXPECT_EQ(TextFaults(), Texts()) << width << "x" << height;
        EXPECT_EQ(TouchFaults(), Texts()) << width << "x" << height;
        // Resizing may have destroyed an object, so the pointer is checked first.
        for (auto& object : wide)
            if (object && object->Active() && !SpansScreen(*object))
                ADD_FAILURE() << object->Parent()->name << "/" << object->name << " is too narrow for " << width;
    }
}

// GoogleTest accepts only letters, digits and underscores in these names. "MailBox Widget" becomes
// "MailBox_Widget".
std::string NameOfTest(const testing::TestParamInfo<const Sample*>& info) {
    std::string name = info.param->Name();
    std::ranges::replace_if(name, [](char c) { return !std::isalnum(uint8_t(c)); }, '_');
    return name;
}

// If two samples have the same name, the tests end here.
INSTANTIATE_TEST_SUITE_P(Every, SampleTest, testing::ValuesIn(Sample::All()), NameOfTest);

TEST_F(GameTest, EveryScreenHasASampleWithItsName) {
    for (auto& name : Assets::Names("templates")) {
        if (name == "pieces" || !IsScreenTemplate(name)) continue;
        EXPECT_TRUE(Sample::Find(name)) << "write SAMPLE(\"" << name << "\"): ui/framework/samples/sample.h";
    }
}

TEST_F(GameTest, TruncatedCoveredTinyPaleOrUnfinishedTextsAreFound) {
    StartSampleGame();
    // Has correct texts beside the faulty ones. Edged is as white as Pale, but its dark outline
    // makes it readable on the card. Second stands on First, and only the later one is reported.
    // Last and Wide both have their centres on the border of the list, 50 below and 100 beside its
    // middle. As the list scrolls vertically, Last can be moved into view and isn't a fault.
    Instantiate(ParseTemplate(R"(Root
  Edge    630,0    @TextLabel text=Edge size=200,40
  First   0,100    @TextLabel text=One size=200,40
  Second  0,100    @TextLabel text=One size=200,40
  Price   0,200    @TextLabel text="For {$0}" size=200,40
  Card    300,-200 @SpriteView spriteName=Tooltip size=400,200
    Pale     0,60  @TextLabel text=Pale color=FFFFFF size=200,40
    Edged    0,20  @TextLabel text=Edged color=FFFFFF effect=Outline8 effectColor=5A3A1E size=200,40
    Dark     0,-20 @TextLabel text=Dark color=5A3A1E size=200,40
    Marked   0,-60 @TextLabel text="Dark and [FFFFFF]pale[-]" color=5A3A1E size=200,40
  Long    0,-100   @TextLabel text="Far too many words" size=60,20
  List    -300,0   @LayerPanel clips size=200,100  @ScrollView movement=Vertical
    Last  0,-50    @TextLabel text=Half size=200,40
    Wide  100,0    @TextLabel text=Wide size=200,40)"),
        WidgetManager::Instance().GetUIRoot()->object);
    // The faults are expected in the order of the template.
    EXPECT_EQ(TextFaults(), (Texts{R"(Root/Edge "Edge" is cut)", R"(Root/Second "One" stands on Root/First "One")",
                                R"(Root/Price "For {$0}" lacks a value)", R"(Card/Pale "Pale" lacks contrast)",
                                R"(Card/Marked "Dark and [FFFFFF]pale[-]" lacks contrast)",
                                R"(Root/Long "Far too many words" has shrunk too far)", R"(List/Wide "Wide" is cut)"}));
}

TEST_F(GameTest, PartsThatReactDifferentlyThanTheyLookAreFound) {
    StartSampleGame();
    // The frame reaches 200 to each side and 150 up and down; Emblem sticks out at its corner. Buy
    // ends 30 above its middle, but its Price reaches up to 60, where the frame takes the tap.
    // Sell lies beside the frame, so a tap on its Price meets nothing. Pay is under the touch box
    // of Unseen, which has no picture. Part belongs to its button through partOf, Mark sticks out
    // only slightly, Words is plain text and Air isn't touchable: none of them is a fault.
    Instantiate(ParseTemplate(R"(Shop  @WidgetPosition
  Frame     @SpriteView spriteName=Tooltip size=400,300  @TouchBox
  Emblem    -200,150 @SpriteView spriteName=Medallion size=100,100
  Buy       0,0      @SpriteView spriteName=BtGreen size=100,60  @PushButton
    Price   0,40     @SpriteView spriteName=HudPill size=80,40
    Count   0,-50    @TextLabel text=Three size=80,30
    Part    0,-100   @SpriteView spriteName=HudPill size=80,40  @TouchBox partOf=..
    Mark    50,30    @SpriteView spriteName=IconNew size=20,20
  Sell      300,0    @SpriteView spriteName=BtGreen size=100,60  @PushButton
    Price   0,60     @SpriteView spriteName=HudPill size=80,40
  Pay       -150,-100  @SpriteView spriteName=BtGreen size=100,60  @PushButton
  Unseen    -150,-100  @TouchBox size=80,40
  Words     0,250    @TextLabel text=Words size=200,30
  Air       0,-250   @LayerPanel touchable=0
    Arrow            @SpriteView spriteName=IcDown size=80,80)"),
        WidgetManager::Instance().GetUIRoot()->object);
    // This widget has no touch box at all, and its picture isn't reported for letting taps
    // through.
    Instantiate(ParseTemplate(R"(News  @WidgetPosition
  Line  0,300  @SpriteView spriteName=HudPill size=300,40)"),
        WidgetManager::Instance().GetUIRoot()->object);
    const std::string shop = "UI Root/Shop/";
    EXPECT_EQ(TouchFaults(),
        (Texts{shop + "Emblem lets taps through to the town", shop + "Buy/Price doesn't answer as its button Buy",
            shop + "Buy/Count doesn't answer as its button Buy", shop + "Sell/Price lets taps through to the town",
            shop + "Pay lies below what isn't seen"}));
}
}
