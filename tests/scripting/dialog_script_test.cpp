/*
 * Tests the dialog scripts from their XML text to their execution. Read loads a script, Begin
 * creates a context for its first dialog, and Play runs that to the end and collects what is said.
 * The contexts use the fixture's variables, so a test can evaluate expressions after a run has
 * been suspended.
 */
#include "foundation/log_lines.h"
#include "scripting/dialog/dialog_executor.h"
#include "scripting/dialog/dialog_resource.h"

namespace Zavivuvev {
class DialogScriptTest : public GameTest {
protected:
    Ref<Zavivuvev::DialogStorage> storage = New<Zavivuvev::DialogStorage>();
    Ref<BehaviorTree::Blackboard> variables = New<BehaviorTree::Blackboard>();

    Ref<DialogResource> Read(const std::string& script) {
        // Every script is loaded under the same name, so the previous one has to go first.
        storage->Reset();
        // The added first line moves the script down by one, which the line numbers in the
        // expected errors include.
        return storage->LoadFromString("<Script>\n" + script + "</Script>", "Test");
    }
    Ref<DialogContext> Begin(const std::string& body) {
        auto context = DialogExecutor::CreateContext(Read("<Dialog>" + body + "</Dialog>")->Root->GetChild(0));
        context->Blackboard = variables;
        return context;
    }
    // Returns what is said, and then the error, if there is one.
    std::string Play(const std::string& body) {
        // Variables left by one case would otherwise change the next, such as those that expect $x
        // to be missing.
        variables->Clear();
        std::string said;
        auto context = Begin(body);
        // A spoken line suspends the run, and the next call continues behind it. Any other result
        // ends the loop, including an error, whose message is then added to the text.
        while (DialogExecutor::Run(context) == FlowControl::ReturnAndSuspend)
            said += variables->GetStringFromExpr(As<SayNode>(context->ReturnedNode())->Text);
        return said + context->Message();
    }
};

TEST_F(DialogScriptTest, GroupsConditionsAndVariablesControlWhatIsSaid) {
    // The sums start from this 4: 4 + 1 + 10 says 15, then 15 - 1 - 2 says 12, which gives "1512".
    const std::string four = R"(<Set Type="Int" N="$n" V="4"/>)";
    // A failed step ends the dialog, so what follows it is not said. In the first case 5 is not
    // less than 3, and only "a" is heard; Out="True" overrides that result and lets "c" follow.
    // Until stops at its first success: the check of $x fails, "a" succeeds and "b" is skipped. An
    // empty Rand fails.
    for (auto& [body, said] :
        std::vector<std::pair<std::string, std::string>>{
            {R"(<S>a</S><If><Less V1="5" V2="3"/><S>b</S></If><S>c</S>)", "a"},
            {R"(<If Out="True"><Less V1="5" V2="3"/><S>b</S></If><S>c</S>)", "c"},
            {R"(<If Out="Not"><AreNotEqual V1="1" V2="1"/></If><S>c</S>)", "c"},
            {R"(<Until><IsNotNull V="$x"/><S>a</S><S>b</S></Until><S>c</S>)", "ac"},
            {R"(<Rand><S>a</S><S>a</S></Rand><Rand/><S>b</S>)", "a"},
            {four + R"(<Inc N="$n"/><Add N="$n" V="10"/><S>$n</S><Dec N="$n"/><Subtract N="$n" V="2"/><S>$n</S>)",
                "1512"},
            {four + R"(<GreaterOrEqual V1="$n" V2="4"/><LessOrEqual V1="$n" V2="4"/><S>a</S><Greater V1="$n" V2="4"/><S>b</S>)",
                "a"},
            {four + R"(<Set N="$n" V="7"/><S>{$n.GetType()}</S><Unset N="n"/><IsNull V="$n"/><S>!</S>)", "Int!"},
            {R"(<Set Type="Bool" N="$b" V="false"/><IsFalse V="$b"/><S>a</S><IsTrue V="$b"/><S>b</S>)", "a"},
            {R"(<Set N="$d[a][b]" V="x"/><Set N="$d[a][c]" V="y"/><S>{$d[a][b]}{$d[a][c]}</S>)", "xy"},
            {R"(<Set N="$d[a]" V="x"/><Set N="$d[b][c]" V="y"/>)", "Invalid properties (@SetNode): VarName=d"},
            {R"(<Set N="n" V="1"/>)", "Requires a variable expr (@SetNode): VarName="},
            {R"(<Set Type="Int" N="$n" V="x"/>)", "Cannot resolve value string (@SetNode): Value=xTypeID=2"},
            {R"(<IsNull V="x"/>)", "Requires a variable, not text. (@IsNullNode): Value=x"},
            {R"(<IsTrue V="$x"/>)", "Expr is not valid or variable is not existed (@IsTrueNode): Value=$x"},
        })
        EXPECT_EQ(Play(body), said) << body;
}

TEST_F(DialogScriptTest, AWaitEndsOnlyAfterItsSecondsHavePassed) {
    double now = 10;
    Zavivuvev::Time::SetTimeGetter([&now] { return now; });
    auto context = Begin(R"(<WaitForSeconds V="2"/>)");
    // The wait begins with the first run, at 10. At 12.0 exactly two seconds have passed and it
    // still yields; it takes more than that, as with 12.1, to finish.
    for (double time : {10.0, 11.5, 12.0}) {
        now = time;
        EXPECT_EQ(DialogExecutor::Run(context), FlowControl::Yield) << time;
    }
    now = 12.1;
    EXPECT_EQ(DialogExecutor::Run(context), FlowControl::Finish);
}

TEST_F(DialogScriptTest, TriggersAreOrderedByPriorityAndNeedAWaitAsTheirFirstChild) {
    auto script = Read(R"(
        <Quest Phase="2"><Wait EventID="PlayerNearItem"/></Quest>
        <Trigger Priority="95"><Wait EventID="PlayerInRange, PlayerOutOfRange"/></Trigger>
        <Quest><Wait EventID="Click" P="range" V="3" Operation="less"><Cond P="Indoor"/></Wait></Quest>
        <Trigger Priority="99"><Inc N="$n"/><Wait EventID="Click"/></Trigger>
        <Trigger><Wait EventID="PlayerInRange"/></Trigger>)");
    std::vector<std::pair<int, int>> priorities;
    for (auto& trigger : script->Triggers()) priorities.emplace_back(trigger->Priority, trigger->EventPriority);
    // Five triggers are read but four remain: the one with priority 99 has another node before its
    // Wait. The order is ascending.
    EXPECT_EQ(priorities, (std::vector<std::pair<int, int>>{{0, 0}, {90, 50}, {95, 50}, {100, 30}}));
    // This is the Quest that waits for a click. The attributes of its Wait form the first
    // condition, and the nested Cond forms the second.
    auto& conditions = script->Triggers()[1]->WaitNode->Conditions;
    ASSERT_EQ(conditions.size(), 2u);
    EXPECT_EQ(conditions[0].property, WaitNode::PropertyType::Range);
    EXPECT_EQ(conditions[0].operation, WaitNode::OperationType::Less);
}

TEST_F(DialogScriptTest, ErrorsAreReportedWithFileAndLine) {
    auto log = LogLines::Listen();
    auto script = Read("<Bubble ID=\"Hi\">\n<Seq/>\n<S>hi</S></Bubble>");
    EXPECT_EQ(script->Root->GetChild(0)->GetChildCount(), 1);
    EXPECT_NE(log->TakeErrors().at(0).find(
                  "Unknown node (@CreateBubbleTalkNode): Seq of BubbleTalkNode (ID=Hi) (Test.xml:3)"),
        std::string::npos);
    try {
        Read("<Dialog>\n\n<WaitForSeconds V=\"soon\"/></Dialog>");
        FAIL() << "the invalid script was accepted";
    } catch (const std::invalid_argument& failure) {
        EXPECT_TRUE(std::string(failure.what()).ends_with("soon (Test.xml:4)")) << failure.what();
    }
    // A script that fails to load must not stay behind in the storage.
    EXPECT_FALSE(storage->Contains("Test"));
}

TEST_F(DialogScriptTest, GroupsNestedWithoutEndAreRejected) {
    std::string nested;
    // This depth must lead to an exception and not exhaust the stack.
    for (int i = 0; i < 100'000; ++i) nested += "<If>";
    EXPECT_THROW(Read("<Dialog>" + nested), std::invalid_argument);
}
}
