// Where each channel of the log writes its lines, and the commands of the developers' console.
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "foundation/log/log_channels.h"
#include "game_test.h"
#include "platform/console/console_manager.h"
#include "platform/console/protocol_logger.h"
#include "scripting/behaviortree/blackboard.h"
#include "ui/framework/widget_manager.h"

namespace {
// These tests write through the log channels and compare the text that arrives in the consoles'
// buffers and in the engine's log. The fixture hooks Log::console to collect the engine's lines,
// Say makes each given channel write, and Take returns everything written since the last call and
// empties both places. The command tests run lines through a ConsoleExecutor, with Give recording
// the parameters it receives. The settings and the ConsoleManager are shared objects, so the order
// of steps in a test matters.
class ConsoleTest : public GameTest {
protected:
    ConsoleManager& consoles = ConsoleManager::Instance();
    Texts engine;

    ConsoleTest() {
        Debug::AddLogger(GameManager->Logger);
        Log::console = [this](const LogLine& line) { engine.push_back(Name(line.type) + ": " + line.text); };
    }
    void TearDown() override {
        // The hook captures this fixture, so it has to go before the fixture does, or a later log
        // line would write into a destroyed list.
        Log::console = nullptr;
        GameTest::TearDown();
    }
    Texts Take() { // the lines of the consoles in their order, and then those of the engine's log
        Texts lines;
        for (auto& console : consoles.Consoles) {
            // Peek(0) is the newest line, so the index runs down to get the oldest first: with
            // three lines it reads Peek(2), Peek(1) and Peek(0).
            for (int i = console.buffer.GetCount(); i-- > 0;)
                lines.push_back(console.name + ": " + console.buffer.Peek(i).message);
            console.Clear();
        }
        // The exchange leaves engine empty, so the next Take starts afresh.
        for (auto& line : std::exchange(engine, {})) lines.push_back(line);
        return lines;
    }
    // The fold over the comma operator keeps the order: i, w and e of the first channel, then
    // those of the next.
    template<class... Channel> static void Say() {
        (..., (Channel::Log("i"), Channel::LogWarning("w"), Channel::LogError("e")));
    }
};

struct Give final : IConsoleCommand {
    explicit Give(std::string name) : name(std::move(name)) {}
    CommandCategory GetCategory() const override { return CommandCategory::Hacks; }
    std::string GetCommand() const override { return name; }
    std::string GetDescription() const override { return "gives"; }
    std::vector<std::string> GetUsage() const override { return {}; }
    // Without parameters nothing is recorded. If GetInt or GetBool throws, push_back isn't
    // reached, so a failed call leaves no trace in given.
    ConsoleCommandResult Execute(const EventParam& param) override {
        if (param.Count() == 0) return ConsoleCommandResult::SyntexError;
        given.push_back(Format("{0} {1} {2}", param.GetString(0), param.GetInt(1), param.GetBool(2)));
        return ConsoleCommandResult::Succeed;
    }
    std::string name;
    Texts given;
};
}

TEST_F(ConsoleTest, EachChannelHasItsOwnConsoles) {
    Say<DCon, NCon, DevCon, LCon, QCon, ACon, MTCon>();
    EXPECT_EQ(consoles.GetConsole(ConsoleManager::LogConsole).ErrorCount, 1);
    EXPECT_EQ(consoles.GetConsole(ConsoleManager::LogConsole).WarningCount, 1);
    // Seven channels write 21 lines. One info line shows up, and the 14 warnings and errors arrive
    // as five pairs in the consoles and two pairs in the engine's log.
    EXPECT_EQ(Take(), (Texts{"Cmd: w", "Cmd: [FF0000]e[-]", "Log: i", "Log: w", "Log: e", "Net: [FF6464] w[-]",
                          "Net: [FF0000][ERR] e[-]", "Quest: [FF6464][WARN] w[-]", "Quest: [FF0000][ERR] e[-]",
                          "Agent: [FF6464][WARN] w[-]", "Agent: [FF0000][ERR] e[-]", "Warning: w", "Error: e",
                          "Warning: w", "Error: e"}));
    // Six ids give four lines, so two of them reach no console.
    for (int id : {0, 1, 10, 12, 13, 20}) Debug::Log(id, "script");
    EXPECT_EQ(Take(), (Texts{"Cmd: script", "Net: script", "Quest: script", "Agent: script"}));
}

TEST_F(ConsoleTest, SettingsRedirectAndDisableChannelsImmediately) {
    auto& switches = *GameConfig::Logging;
    switches.RedirectNetToDebug = switches.RedirectQuestToDebug = switches.RedirectAgentToDebug = true;
    Say<NCon, QCon, ACon>();
    // While quests are redirected, a script's line for them appears in neither place.
    Debug::Log(Debug::Quests, "script");
    EXPECT_EQ(Take(), (Texts{"Warning: <color=green>w</color>", "Error: <color=green>e</color>", "Warning: [Q] w",
                          "Error: [Q] e", "Warning: [A] w", "Error: [A] e"}));
    // The redirections are still on here, so an empty result means that a disabled channel is
    // silent even when redirected.
    switches.LoggingNetwork = switches.LoggingDev = switches.LoggingQuest = switches.LoggingAgent = false;
    Say<NCon, DevCon, QCon, ACon>();
    EXPECT_EQ(Take(), Texts());
}

TEST_F(ConsoleTest, NoConsoleShowsASecret) {
    // The secret is an argument, apart from its key in the format string, and must still come out
    // as ***.
    NCon::LogError("PUT /5?sessionKey={0}", 77);
    Debug::Log(Debug::Agents, "token=abc");
    EXPECT_EQ(Take(), (Texts{"Net: [FF0000][ERR] PUT /5?sessionKey=***[-]", "Agent: token=***"}));
}

TEST_F(ConsoleTest, TheMostSimilarCommandRunsWithItsParameters) {
    ConsoleExecutor executor;
    auto coins = New<Give>("GiveCoins"), items = New<Give>("GiveItems");
    executor.Add(coins);
    executor.Add(items);
    executor.Blackboard->SetVar("many", New<BehaviorTree::PrimitiveVariable>(New<BehaviorTree::IntValue>(12)));
    // The first line finds GiveItems despite the missing s and the case, splits at comma and
    // space, and replaces $many by 12. Quotes keep a name with a space together. The unknown
    // command and the blank lines run nothing and print nothing.
    for (auto line : {"giveitem egg,$many TRUE", "\"Give Coins\" gold", "teleport home", "  ", ""})
        executor.Execute(line);
    EXPECT_EQ(items->given, Texts{"egg 12 True"});
    EXPECT_EQ(coins->given, Texts{"gold 0 False"});
    EXPECT_EQ(Take(), Texts());

    executor.Execute("givecoins");
    // GetInt can't read "lots" and throws; the executor turns the exception into a red line
    // instead of passing it on.
    executor.Execute("givecoins gold lots");
    EXPECT_EQ(Take(), (Texts{"Cmd: [FF0000]Syntax Error.[-]",
                          "Cmd: [FF0000]Error: std::invalid_argument: can't read lots - can't read lots[-]"}));
}

TEST_F(ConsoleTest, ARequestToExitEndsWhenTheConsoleIsClosed) {
    WidgetManager::Instance().Start();
    consoles.Open();
    consoles.Exit();
    // Exit on an open console leaves it open and just notes the request, which Close then has to
    // clear.
    EXPECT_TRUE(consoles.IsOpened() && consoles.HasToExit());
    consoles.Close();
    RunFrames(1);
    EXPECT_FALSE(consoles.IsOpened() || consoles.HasToExit() || Scene::Find("DevConsole"));
    // Now the console is closed already, and the request must not stay pending for the next
    // opening.
    consoles.Exit();
    consoles.Close();
    EXPECT_FALSE(consoles.HasToExit());
}
