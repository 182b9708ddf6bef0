/*
 * Tests the interpreter that runs Lua scripts for the program: values and functions that cross in
 * both directions, access to scene objects, and limits on steps, time and memory. Each test gets a
 * new interpreter with small limits, and several replace it with one of their own. Scripts go
 * through Run, and globals they set stay for later calls on the same interpreter. ErrorOf turns a
 * result or a ScriptError into text, so a test can compare either one.
 */
#include "engine/object/component_type.h"
#include "engine/script/script_interpreter.h"
#include "game_test.h"
#include <ctime>

namespace script_tests {
namespace {
struct ScriptLamp : Component {
    bool lit = false;
    int power = 3;
    std::string label = "hall";
    Action<> onSwitch;
    Texts calls;
    void Switch() { calls.push_back("switch"); }
    void Dim(int to) { calls.push_back("dim " + std::to_string(to)); }
    void Hang(Ptr<SceneObject> where) { calls.push_back("hang " + where->name); }
};
COMPONENT(ScriptLamp, Component, (lit, power, label, onSwitch), (Switch, Dim, Hang))

class ScriptTest : public GameTest {
protected:
    ScriptValue Run(const std::string& text) { return script->Run(text, "Main.lua"); }
    // On success the text starts with "no error: ", so a missing error makes a comparison fail
    // with the actual result in view.
    std::string ErrorOf(const std::string& text) {
        try {
            return "no error: " + Run(text).Text();
        } catch (const ScriptError& e) {
            return e.what();
        }
    }
    Ref<ScriptInterpreter> script =
        New<ScriptInterpreter>(ScriptInterpreter::Limits{.steps = 200'000, .memory = 4 << 20});
};
}

TEST_F(ScriptTest, ValuesArePassedInBothDirections) {
    // The list entries 'a' and 'b' get the keys 1 and 2. Hook counts its arguments, which shows
    // that null and false are passed on and not cut off.
    Run("T = {n = 1, 'a', 'b', Add = function(x, y) return x + y end}  function Hook(...) return select('#', ...) end");
    EXPECT_EQ(script->Global("T").Get("Add").Call({2, 3.5}).To<double>(), 5.5);
    EXPECT_EQ(script->Global("Hook").Call({"a", nullptr, false}).To<int>(), 3);
    EXPECT_TRUE(script->Global("T").Get("None").IsNull());
    std::string all;
    for (auto& [key, value] : script->Global("T").Entries())
        if (!value.IsFunction()) all += key.Text() + "=" + value.Text() + " ";
    EXPECT_EQ(all, "1=a 2=b n=1 ");

    ScriptInterpreter::Place place;
    script->SetGlobal("log", ScriptFunction([&](const ScriptArgs& args) {
        place = script->Where();
        return args.at(0).Text() + "!";
    }));
    EXPECT_EQ(Run("\nreturn log('x')").To<std::string>(), "x!");
    EXPECT_EQ(place.chunk + std::to_string(place.line), "Main.lua2");
    // Without an argument, args.at(0) throws in C++. The exception becomes a script error with a
    // position, and pcall can catch it like any other, returning false.
    EXPECT_EQ(ErrorOf("return log()").substr(0, 11), "Main.lua:1:") << "a program's error is also one of the script";
    EXPECT_EQ(ErrorOf("return pcall(log)"), "no error: false");

    ScriptValue kept = script->Global("Hook");
    Action<int> action = kept.ToAction<int>();
    script = nullptr;
    EXPECT_TRUE(kept.IsNull());
    EXPECT_THROW(action(1), ScriptError);
}

TEST_F(ScriptTest, SceneObjectsAndComponentsAreAccessedByTheirRegisteredNames) {
    auto hall = SceneObject::Create("Hall"), child = SceneObject::Create("ScriptLamp", hall);
    auto lamp = child->Add<ScriptLamp>();
    script->SetGlobal("hall", hall);
    // lamp is a global, so the Run calls below use it too. The power goes from 3 to 4 by a read
    // and a write, and the function given to onSwitch is called from C++ later.
    Run("lamp = hall:Find('ScriptLamp'):Get('ScriptLamp')  lamp.lit = true  lamp.power = lamp.power + 1  lamp.label = "
        "hall.name "
        "lamp:Switch()  lamp:Dim(7)  lamp:Hang(hall)  lamp.onSwitch = function() lamp.power = 0 end  "
        "lamp.object.active = false");
    EXPECT_TRUE(lamp->lit);
    EXPECT_EQ(lamp->power, 4);
    EXPECT_EQ(lamp->label, "Hall");
    EXPECT_EQ(lamp->calls, (Texts{"switch", "dim 7", "hang Hall"}));
    EXPECT_FALSE(child->ActiveSelf());
    lamp->onSwitch();
    EXPECT_EQ(lamp->power, 0);
    EXPECT_TRUE(Run("return lamp.object == hall:Find('ScriptLamp')").IsTruthy());
    EXPECT_EQ(Run("return lamp").To<Ptr<Component>>(), Ptr<Component>(lamp));
    EXPECT_EQ(ErrorOf("lamp.power = 'much'"), "Main.lua:1: expected int, found much");
    EXPECT_EQ(ErrorOf("lamp.colour = 1"), "Main.lua:1: ScriptLamp has no colour that can be set");
    DestroyNow(hall);
    EXPECT_NE(ErrorOf("return lamp.power").find("Ptr<Component>"), std::string::npos);
}

TEST_F(ScriptTest, ScriptsHaveLimitedTimeAndMemoryAndNoAccessToTheSystem) {
    // All cases run on one interpreter, so each also has to leave it usable. Some try to outlast
    // the limit by catching its error with pcall or xpcall. The keys 1, 2, 4 and so on up to 2^61
    // can make a table's length come out as 2^61, which table.insert would then have to shift. The
    // line with os and io expects nothing, because each of those names must be nil.
    const std::pair<const char*, const char*> cases[] = {{"while true do end", "ran too long"},
        {"while true do pcall(function() while true do end end) end", "ran too long"},
        {"local t = {} for i = 1, 1e9 do t[i] = ('x'):rep(1000) .. i end", "not enough memory"},
        {"return ('x'):rep(1e9)", "not enough memory"},
        {"local function f() return 1 + f() end return f()", "not enough memory"},
        {"local t = setmetatable({}, {}) getmetatable(t).__index = function(t, k) return t[k] end return t.x",
            "overflow"},
        {"return (('a'):rep(1000)):find('.-.-.-.-b')", "too costly"},
        {"table.insert(setmetatable({}, {__len = function() return 1e15 end}), 1, 1)", "impossible length"},
        {"local t = {} for i = 61, 0, -1 do t[1 << i] = 1 end table.insert(t, 1, 1)", "impossible length"},
        {"return (''):rep(1e18)", "not enough memory"},
        {"return ('a'):rep(60):find(('a?'):rep(60) .. ('a'):rep(60) .. 'b')", "too costly"},
        {"local function loop() while true do end end xpcall(loop, loop) loop()", "ran too long"},
        {"local function loop() while true do end end getmetatable('').__tostring = loop loop()", "ran too long"},
        {"setmetatable({}, {__gc = function() while true do end end})", "__gc"},
        {"\x1bLua\x54", "attempt to load a binary chunk"},
        {"return os or io or package or require or debug or load or loadfile or dofile or string.dump or coroutine",
            "nothing"},
        {"local x = = 1", "unexpected symbol"}};
    for (auto [text, error] : cases)
        EXPECT_NE(ErrorOf(text).find(error), std::string::npos) << text << "\n" << ErrorOf(text);
    EXPECT_EQ(Run("return ('key=7'):match('(%w+)=(%d+)')").Text(), "key") << "it still works after all that";
    EXPECT_EQ(Run("return ('2024-03-05 12:00:00'):match('(%d+)%-(%d+)%-(%d+) (%d+):(%d+):(%d+)')").Text(), "2024");
    EXPECT_EQ(Run("return select(2, xpcall(error, string.upper, 'x')) .. select(2, xpcall(type, error, 1))").Text(),
        "Xnumber");
    try {
        Run("function Deep() error('here') end\nDeep()");
    } catch (const ScriptError& e) {
        EXPECT_NE(e.stack.find("Main.lua:2"), std::string::npos);
    }
    // Each round of the loop below copies 400,000 characters in a few steps, so the step count
    // hardly grows and the time limit has to end it.
    script = New<ScriptInterpreter>(ScriptInterpreter::Limits{.seconds = 0.02});
    EXPECT_NE(ErrorOf("while true do local text = ('long'):rep(1e5) end").find("ran too long"), std::string::npos);
}

static double ProcessorSeconds(const Action<>& work) { // doesn't depend on how busy the machine is
    const std::clock_t begin = std::clock();
    work();
    return double(std::clock() - begin) / CLOCKS_PER_SEC;
}

// None of this counts as a step of the script.
TEST_F(ScriptTest, ParsingSearchingAndCollectingGarbageAlsoEndAtTheLimit) {
    script = New<ScriptInterpreter>(ScriptInterpreter::Limits{.seconds = 0.3, .memory = 64 << 20});
    auto secondsUntilItsEnd = [&](const std::string& text) {
        return ProcessorSeconds([&] { EXPECT_NE(ErrorOf(text).find("ran too long"), std::string::npos) << text; });
    };
    std::string choices = "if x then ";
    for (int i = 0; i < 60'000; ++i) choices += "elseif x then ";
    EXPECT_LT(secondsUntilItsEnd(choices + "end"), 3);
    // With 20,000 letters and no b, the search tries to the end from each start: about 20,000 *
    // 20,000 / 2 = 200 million comparisons within a single call.
    EXPECT_LT(secondsUntilItsEnd(R"(local next = ('a'):rep(20000):gmatch('a-b')
        for i = 1, 1e9 do next() end)"),
        3);

    // Fills the memory with entries that have weak keys. Each time the garbage collector searches all of them, it finds
    // only one or two more to keep.
    constexpr ScriptInterpreter::Limits usual;
    script = New<ScriptInterpreter>();
    script->SetGlobal("room", int64_t(usual.memory / 128));
    // links keeps the functions alive while the table is filled and its iteration order is read.
    // The last loop chains them from both ends: six links are joined as 1, 6, 2, 5, 3, 4. Only
    // first and kept remain global, so each further key is reachable just through the value of the
    // one before it.
    Run(R"(local links, entries, place = {}, setmetatable({}, {__mode = 'k'}), 0
        for i = 1, room do links[i] = function() end entries[links[i]] = 1 end
        for link in next, entries do place = place + 1 links[place] = link end
        local low, high = 1, #links
        while low < high do
            entries[links[low]], low = links[high], low + 1
            entries[links[high]], high = links[low], high - 1
        end
        first, kept = links[1], entries)");
    const double bound = usual.seconds / 6; // entries that are chained more carefully take up to seven times as long
    EXPECT_LT(ProcessorSeconds([&] { script->CollectGarbage(); }), bound);
}

TEST_F(ScriptTest, SortingWorksAndEndsAtTheLimit) {
    EXPECT_EQ(Run("local t = {2, 3, 1} table.sort(t) return table.concat(t)").Text(), "123");
    EXPECT_EQ(Run("local t = {2, 3, 1} table.sort(t, function(a, b) return a > b end) return t[1]").Text(), "3");
    script = New<ScriptInterpreter>(ScriptInterpreter::Limits{.seconds = 0.1, .memory = 4 << 20});
    // All 9000 entries are one string of a million characters, so it fits in memory, but a single
    // comparison may read all of it.
    std::string error = ErrorOf("local t, long = {}, ('x'):rep(1e6) for i = 1, 9000 do t[i] = long end table.sort(t)");
    EXPECT_NE(error.find("ran too long"), std::string::npos) << error;
}

TEST_F(ScriptTest, ValuesFromTheProgramNeverFillTheMemory) {
    script = New<ScriptInterpreter>();
    script->SetGlobal("hall", SceneObject::Create("Hall"));
    Run("rows = {} for i = 1, 5000 do rows[i] = {id = i, name = 'row ' .. i} end");
    // Each access to hall.Find hands a value to Lua, and the rows already take up memory; 100,000
    // rounds without an error show that unused ones are collected in time. The loop after it does
    // the same over 50,000 separate calls.
    EXPECT_EQ(ErrorOf("for i = 1, 100000 do local find = hall.Find end"), "no error: nothing");
    Run("function Update() local find = hall.Find end");
    for (int i = 0; i < 50'000; ++i) script->Global("Update").Call();
}

TEST_F(ScriptTest, DestroyedObjectsAndInterpretersAreNotUsed) {
    auto hall = SceneObject::Create("Hall");
    script->SetGlobal("find", ScriptFunction([hall](const ScriptArgs&) { return hall; }));
    // Lua drops an object with a finalizer from weak keys one collection later than it finalizes
    // it. next can therefore still return the key, and using it must give an error about null.
    Run("weak = setmetatable({[find()] = true}, {__mode = 'k'})");
    script->CollectGarbage();
    EXPECT_NE(ErrorOf("return next(weak).name").find("null"), std::string::npos) << "the weak table still contains it";

    // Drops the fixture's reference while the interpreter is running this very function. It must
    // live on until Run returns, because the script goes on to call upper.
    script->SetGlobal("leave", ScriptFunction([this](const ScriptArgs&) { return script = nullptr, ScriptValue(); }));
    EXPECT_EQ(Run("leave() return ('still here'):upper()").Text(), "STILL HERE");
}
}
