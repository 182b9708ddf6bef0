/*
 * Runs small scripts through ScriptManager and checks both directions of the binding: native code
 * calling script functions, and scripts driving objects, popups and list cells. The fixture
 * initializes the manager for each test and collects log lines, because a failing script is
 * reported there while the caller simply gets its default answer. Scripts are loaded before the
 * objects or calls that look up their globals.
 */
#include "foundation/log/debug.h"
#include "screen_test.h"
#include "ui/framework/popups/answer_popup.h"
#include "ui/framework/script/script_bindings.h"
#include "ui/framework/script/script_component.h"
#include "ui/framework/script/script_manager.h"
#include "ui/framework/script/script_reuse_cell.h"
#include "ui/framework/script/script_util.h"

namespace {
// Keeps each message as text with its severity in front, so that a test can tell a warning from an
// error by searching for the prefix. Plain messages get no prefix, and the numeric argument is
// dropped.
struct Lines final : IMessageLogger {
    Texts all;
    void Log(int, const std::string& s) override { all.push_back(s); }
    void LogError(const std::string& s) override { all.push_back("error " + s); }
    void LogError(int, const std::string& s) override { all.push_back("error " + s); }
    void LogWarning(const std::string& s) override { all.push_back("warning " + s); }
    void LogWarning(int, const std::string& s) override { all.push_back("warning " + s); }
};

struct ScriptManagerTest : ScreenTest {
    Ref<Lines> lines = New<Lines>();

    ScriptManagerTest() {
        ScriptManager::Initialize();
        TakeErrors(); // there is no Main.kiv
        // The logger is added after Initialize, so the complaint about the absent main script
        // isn't in the lines and a test can expect them to be empty.
        Debug::AddLogger(lines);
    }

    bool Told(const std::string& part) const {
        return std::ranges::any_of(lines->all, [&](auto& line) { return line.find(part) != line.npos; });
    }
};

TEST_F(ScriptManagerTest, ScriptsThatFailOrAreMissingDoNotStopTheGame) {
    ScriptManager::LoadString("function Yes(n) return n > 1 end\n"
                              "function Fails() error('no wheat') end\n"
                              "Shop = { Buy = function(id) return false end }");
    EXPECT_TRUE(ScriptManager::Check("Yes", false, {2}));
    EXPECT_FALSE(ScriptManager::Check("Yes", true, {1}));
    EXPECT_TRUE(ScriptManager::Check("Nothing", true));
    EXPECT_FALSE(ScriptManager::CheckFunc("Shop", "Buy", true, {"seed"}));
    // A global function that doesn't exist is passed over silently, unlike a function missing from
    // a table, which causes a warning further down.
    EXPECT_TRUE(lines->all.empty());
    EXPECT_TRUE(ScriptManager::Check("Fails", true));
    EXPECT_TRUE(Told("error CallFunction [Fails] is error stack : ") && Told("no wheat"));
    EXPECT_TRUE(ScriptManager::CheckFunc("Shop", "Sell", true));
    EXPECT_TRUE(Told("warning CallFunc can't found table function : Shop.Sell"));
    EXPECT_TRUE(ScriptManager::CallFunc("Bank", "Open").IsNull());
    EXPECT_TRUE(Told("warning CallFunc can't found table : Bank"));
    ScriptManager::LoadString("loadFile('../../etc/passwd')");
    EXPECT_TRUE(Told("leads out of"));
    // The two errors are the failing function and the refused path; the warnings about Shop.Sell
    // and Bank don't count as errors.
    EXPECT_EQ(TakeErrors().size(), 2u);
    ScriptManager::Reset();
    EXPECT_TRUE(ScriptManager::Check("Yes", true, {1})) << "there are no scripts any more";
}

TEST_F(ScriptManagerTest, AScriptsFunctionCanBeACallbackOfAnyKind) {
    using ScriptDelegateFactory::CreateDelegate;
    // The enum value reaches the script as its name. For Yes the expression yields at.y, so {3, 4}
    // gives 4; for No it yields false, which can't be converted to the int that the callback
    // promises.
    auto function = ScriptManager::LoadString("return function(answer, at) return answer == 'Yes' and at.y end");
    auto callback = CreateDelegate<Fn<int(QuestionResult, Vec2)>>(function);
    EXPECT_EQ(callback(QuestionResult::Yes, {3, 4}), 4);
    EXPECT_THROW(callback(QuestionResult::No, {}), ScriptError) << "false isn't a number";
}

TEST_F(ScriptManagerTest, AScriptCanControlAnObject) {
    auto sign = Instantiate(ParseTemplate("Sign\n  Title @TextLabel\n  Go @SpriteView @PushButton\n  Area"));
    // Each entry of Objects becomes a field of the table: the component if one is named, otherwise
    // the object itself, and nil if the path leads nowhere.
    ScriptManager::LoadString(R"(Sign = {
        Objects = { title = { Path = "Title", Component = "TextLabel" }, area = { Path = "Area" }, none = { Path = "No" } },
        Buttons = { { Path = "Go", Click = "OnClickGo" } },
        Awake = function() Sign.title.text = Sign.gameObject.name .. " " .. Sign.area.name .. " " .. tostring(Sign.none) end,
        Update = function() Sign.frames = (Sign.frames or 0) + 1 end,
        OnClickGo = function() Sign.title.text = "gone" end })");
    auto table = ScriptUtil::AddComponent(sign, "Sign");
    // No frame has run yet, so Awake has to be called within AddComponent, after the fields have
    // been filled.
    EXPECT_EQ(TextOf(sign->Find("Title")), "Sign Area nil");
    RunFrames(3);
    EXPECT_EQ(table.Get("frames").To<int>(), 3);
    // The table has no function for fixed updates, so no component is added for them.
    EXPECT_FALSE(sign->Get<ScriptFixedUpdateComponent>());
    Click(sign->Find("Go"));
    EXPECT_EQ(TextOf(sign->Find("Title")), "gone");
    ScriptUtil::RegisterOnClick(sign->Find("Area"), nullptr, true);
    EXPECT_TRUE(TakeErrors().at(0).ends_with("Sign/Area"));
    // The same table is attached a second time under another name. Deleting "Sign" must leave this
    // one in place, and a lookup without a name then still finds it.
    ScriptUtil::AddComponent(sign, table, "Other");
    ScriptUtil::DelComponent(sign, "Sign");
    RunFrames(1);
    EXPECT_TRUE(ScriptUtil::GetComponent(sign, "Sign").IsNull());
    EXPECT_FALSE(ScriptUtil::GetComponent(sign).IsNull());
}

TEST_F(ScriptManagerTest, APopupsScriptIsNotifiedOfEachStep) {
    // SpawnWidget receives the new popup and attaches a table with one function per step. Each
    // function appends its step to Heard, with a leading "On" replaced by a space, so "Start"
    // alone is added without a separator.
    ScriptManager::LoadString(R"(Heard = ""
        function SpawnWidget(name, widget)
            local script = {}
            for step in ("Start OnSetupViewTransform OnSetupView OnUpdateView OnBeginExpand OnEndExpand OnExpanded " ..
                         "OnShow OnBeginShrink OnEndShrink OnShrinked OnHide"):gmatch("%w+") do
                script[step] = function() Heard = Heard .. step:gsub("^On", " ") end
            end
            ScriptUtil.AddComponent(widget, script)
        end)");
    auto popup = WidgetManager::Instance().Show("Popup Gallery");
    Run(0.6f);
    popup->Hide();
    Run(0.6f);
    // Some steps are reported more than once, such as UpdateView before the popup expands and
    // Expanded again after Show, so a script's handlers have to cope with repetition. The
    // comparison fixes the exact order.
    EXPECT_EQ(ScriptManager::GetScript()->Global("Heard").Text(),
        "Start SetupViewTransform SetupView UpdateView UpdateView BeginExpand BeginExpand EndExpand Expanded Show "
        "Expanded BeginShrink BeginShrink EndShrink Shrinked Hide Shrinked");
}

TEST_F(ScriptManagerTest, ATemplatePassesObjectsToItsScript) {
    // The attribute names Post before Board while the hierarchy has them the other way round; the
    // expected "PostBoard" shows that the attribute's order counts.
    auto sign = Instantiate(ParseTemplate("Sign @ScriptBaseWidget objects=Post,Board\n  Board\n  Post"));
    ScriptManager::LoadString(R"(function Names(sign)
        local names = ""
        for _, object in ipairs(sign:Get("ScriptBaseWidget").objects) do names = names .. object.name end
        return names end)");
    EXPECT_EQ(ScriptManager::Call("Names", {sign}).Text(), "PostBoard");
}

TEST_F(ScriptManagerTest, AScriptFillsTheCellsOfAList) {
    // The view is 100 high and a cell 50, so two cells fit. The list makes one more, which is why
    // three of the four items appear below. Index counts from 0.
    auto view = Instantiate(
        ParseTemplate("piece Row\n  . @ScriptReuseScrollViewCell @TextLabel\n"
                      "View @LayerPanel size=100,100 @UIReuseScrollView movement=Vertical\n"
                      "  Grid -50,50 @UIReuseGrid m_ScrollViewTemplate=Row m_cellWidth=100 m_cellHeight=50"));
    ScriptManager::LoadString(R"(
        Row = { UpdateData = function(data, grid, cell) cell.object:Get("TextLabel").text = data.Index .. data.Data end }
        function Fill(grid) ScriptUtil.SetItems(grid, { "a", "b", "c", "d" }, Row) end)");
    auto grid = view->Find("Grid")->Get<UIReuseGrid>();
    ScriptManager::Call("Fill", {grid});
    Texts texts;
    for (auto& cell : grid->ViewCells()) texts.push_back(TextOf(cell->object));
    EXPECT_EQ(texts, (Texts{"0a", "1b", "2c"}));
}
}
