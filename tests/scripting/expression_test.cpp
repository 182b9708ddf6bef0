/*
 * Tests the expressions that scripts use to read and change variables. The fixture fills a
 * blackboard with plain variables, a dictionary and an object with methods, and Expand replaces
 * the references in a text by their values. Further tests cover conversions, the operators built
 * on them and the sharing of variables between blackboards.
 */
#include "foundation/log_lines.h"
#include "scripting/behaviortree/operators.h"

namespace BehaviorTree {
namespace {
// Each call returns its method and arguments as a string: M|a, b|c
struct Logic final : Obj, IBVariable, IBValue {
    int GetTypeID() const override { return BType::Complex; }
    bool Equals(Ref<IBValue> v) override { return v == Ref<IBValue>(this); }
    std::string ToString() const override { return "Logic"; }
    Ref<IBValue> ConvertTo(int) override { return Const->Null; }
    Ref<IBVariable> GetReference() override { return Ref(this); }
    Ref<IBValue> GetValue() override { return Ref(this); }
    // A property's value is its own name, so $L.gold can serve as the key "gold".
    Ref<IBValue> GetProperty(std::string name) override { return New<StringValue>(name); }
    Ref<IBValue> SetValue(Ref<IBValue>) override { return Const->Null; }
    Ref<IBValue> SetProperty(std::string, Ref<IBValue>) override { return Const->Null; }
    MethodResult CallMethod(
        Ref<Blackboard> blackboard, std::string method, Ref<IBValue>& returned, Parameters parameters) override {
        std::string call = method;
        for (auto& p : parameters) call += "|" + p->ToString();
        // This enters the blackboard again while it is still expanding the outer text, which must
        // not disturb that text or the next call.
        if (method == "Expand") call = blackboard->GetStringFromExpr("<" + parameters[0]->ToString() + ">");
        returned = New<StringValue>(call);
        // The result code decides: the call fails for "Missing" although a value has been
        // returned.
        return method == "Missing" ? MethodResult::MethodNotFound : MethodResult::OK;
    }
};

struct Expressions : GameTest {
    Ref<Blackboard> board = New<Blackboard>();
    Ref<DictionaryVariable> purse = New<DictionaryVariable>();
    Ref<LogLines> log = LogLines::Listen();

    Expressions() {
        Set("name", New<StringValue>("Ann"));
        Set("n", New<IntValue>(5));
        Set("f", New<FloatValue>(2.5f));
        Set("flag", New<BoolValue>(true));
        Set("key", New<StringValue>("gold"));
        // A reference without braces around it may have a closing brace in its name.
        Set("ab}cd", New<StringValue>("odd"));
        purse->SetProperty("gold", New<IntValue>(10));
        // The next two keys show how keys are read. Entities are decoded only inside quotes, so
        // the unquoted k&lt;y finds nothing. In [ k ] the leading blank is dropped but the
        // trailing one belongs to the key.
        purse->SetProperty("k<y", New<StringValue>("entity"));
        purse->SetProperty("k ", New<StringValue>("blank"));
        board->SetStaticVar("purse", purse);
        board->SetStaticVar("L", New<Logic>());
    }

    // Each call creates a new variable, so it replaces the one of that name instead of changing
    // its value.
    void Set(const char* name, Ref<IBValue> v) { board->SetVar(name, New<PrimitiveVariable>(v)); }

    std::string Expand(const char* text) { return board->GetStringFromExpr(text); }
};

TEST_F(Expressions, ReferencesInTextsAreExpanded) {
    // Braces end a reference early and disappear from the text. Without them it extends over its
    // brackets or its call, as in $purse[$key], where $key gives "gold" and the entry gives 10.
    // Nested calls are resolved from the inside: $L.N($n, 2) becomes N|5|2, which is then the
    // first argument of M. A missing closing bracket is tolerated.
    const std::pair<const char*, const char*> cases[] = {
        {"Hello $name!", "Hello Ann!"}, {"Price {$n}G", "Price 5G"}, {"${name}", "{name}"},
        {"Hello $name, how are you?", "Hello Ann"}, // what follows a comma is a parameter
        {"{$name}, how are you?", "Ann, how are you?"}, {"$ab}cd ok", "odd ok"}, {"$f(x)", "2.5(x)"}, {"$L.M()", "M"},
        {"$L.M( \"a, b\" , c )", "M|a, b|c "}, {"$L.M($L.N($n, 2), $key)", "M|N|5|2|gold"}, {"$purse[ k ]", "blank"},
        {"$purse[\"k&lt;y\"]", "entity"}, {"$purse[k&lt;y]", "Null"}, {"$purse[$key] left", "10 left"},
        {"$purse[$L.gold]", "10"}, {"$purse[gold]) more", "10"}, {"$purse.Count", "3"}, {"a\\$name", "a\\$name"},
        {"$nope", "Null"}, {"", ""}, {"$", ""}, {"$purse[$]", "Null"}, {"$purse[$key", "10"}, {"{{$name}}", "Ann}"},
        {"$L.Expand(x) $L.Expand(y)", "<x> <y>"}, // a call can expand text itself
    };
    for (auto& [text, wanted] : cases) EXPECT_EQ(Expand(text), wanted) << text;
    EXPECT_EQ(board->GetValueFromExpr("a\\$name", BType::String)->ToString(), "a\\Ann") << "without escapes";
}

TEST_F(Expressions, FailedReferencesAreNullAndLogged) {
    EXPECT_EQ(Expand("$nope.Do()"), "Null");
    EXPECT_EQ(Expand("$L.M(1,2,3,4,5,6,7,8)"), "Null");
    EXPECT_EQ(Expand("$L.Missing()"), "Null");
    // Each of the three failures logs exactly one line, in the order of the calls.
    ASSERT_EQ(log->lines.size(), 3u);
    EXPECT_EQ(log->lines[0], "error 12 Variable not exists: Name=nope NextToken=Do");
    EXPECT_TRUE(log->lines[1].starts_with("error 12 Too many parameter: Name=L VarType=")) << log->lines[1];
    EXPECT_TRUE(log->lines[2].ends_with("Method=Missing Result=MethodNotFound")) << log->lines[2];
}

TEST_F(Expressions, ParametersAreKeptUntilTheyAreReplaced) {
    EXPECT_EQ(board->GetStringFromExpr("{$0} / {$1}", "$name", "b"), "Ann / b");
    // Only the first parameter is given here, so $1 still has the value from the call before.
    EXPECT_EQ(board->GetStringFromExpr("{$0} / {$1}", "c"), "c / b");
}

TEST_F(Expressions, HostileTextsDoNoHarm) {
    // Nearly all of these characters have a meaning in expressions, and repeating some makes
    // references and nesting more frequent.
    std::string alphabet = "$$$...[[]](),\"{}\\& ab&lt;", text;
    uint32_t seed = 1;
    for (int i = 0; i < 20000; ++i) {
        text.clear();
        // The fixed seed gives the same texts in every run. The multiplication wraps at 32 bits,
        // and the division takes the upper bits, because the low bits of such a generator repeat
        // quickly.
        for (int j = 0; j < 12; ++j) text += alphabet[(seed = seed * 1664525 + 1013904223) / 65536 % alphabet.size()];
        // The results do not matter here, only that both calls return.
        board->GetStringFromExpr(text);
        board->GetValueFromExpr(text, BType::Int);
    }
    std::string deep;
    // 20000 unfinished references inside one another must give Null and not exhaust the stack.
    for (int i = 0; i < 20000; ++i) deep += "$a[";
    EXPECT_EQ(Expand(deep.c_str()), "Null");
}

TEST_F(Expressions, ValuesConvertAndCompareAcrossKinds) {
    // The exact type of the argument selects the class, so an int64_t is needed for a LongValue. A
    // literal arrives as const char*.
    auto v = [](auto x) -> Ref<IBValue> {
        if constexpr (std::is_same_v<decltype(x), bool>) return New<BoolValue>(x);
        if constexpr (std::is_same_v<decltype(x), int>) return New<IntValue>(x);
        if constexpr (std::is_same_v<decltype(x), int64_t>) return New<LongValue>(x);
        if constexpr (std::is_same_v<decltype(x), float>) return New<FloatValue>(x);
        if constexpr (std::is_same_v<decltype(x), const char*>) return New<StringValue>(x);
    };
    EXPECT_TRUE(v(5)->Equals(v("5")));
    // A number equals a text only if the text is written as the number would be: "5" but not "05",
    // and "1.0" is not 1.
    EXPECT_FALSE(v(5)->Equals(v("05")));
    EXPECT_TRUE(v(true)->Equals(v(7)));
    EXPECT_FALSE(v(true)->Equals(v("true")));
    EXPECT_FALSE(v(3)->Equals(Const->Null));
    EXPECT_FALSE(v("1.0")->Equals(v(1)));
    EXPECT_TRUE(New<ReferenceValue>(board->GetVar("n"))->Equals(v(5)));
    // A null pointer means that the conversion fails. 4294967297 is 2^32 + 1, so its lower 32 bits
    // leave 1, whereas a float that is too large stops at the greatest int. Fractions are cut
    // towards zero, which turns -2.7 into -2.
    const std::tuple<Ref<IBValue>, int, const char*> conversions[] = {{v(int64_t(4294967297)), BType::Int, "1"},
        {v(-2.7f), BType::Int, "-2"}, {v(1e20f), BType::Int, "2147483647"}, {v("letters"), BType::Int, nullptr},
        {v(" TRUE "), BType::Bool, "True"}, {v("1,234.5"), BType::Float, "1234.5"},
        {v(false), BType::Reference, "Null"}, {v(1), BType::Reference, nullptr}, {v(1e10f), BType::String, "1E+10"}};
    for (auto& [value, type, wanted] : conversions) {
        auto converted = value->ConvertTo(type);
        EXPECT_EQ(converted ? converted->ToString() : "nothing", wanted ? wanted : "nothing") << value->ToString();
    }
}

TEST_F(Expressions, OperatorsReturnErrorsInsteadOfThrowing) {
    using enum OpResult;
    struct Case {
        const char *value1, *value2;
        OpResult equal, less;
    };
    // The texts "a b" are equal but have no order as numbers, so only the second operator fails.
    // The variable $f holds 2.5 and is below "3".
    for (auto& c : std::vector<Case>{{"$n", "5", True, False}, {"$n", "abc", Exception, Exception},
             {"$missing", "1", Exception, Exception}, {"a b", "a b", True, Exception}, {"", "1", Exception, Exception},
             {"$f", "3", False, True}, {"3.7", "3", False, Exception}}) {
        std::string message;
        EXPECT_EQ(Operators::AreEqual(board, c.value1, c.value2, "node", message), c.equal) << c.value1 << message;
        EXPECT_EQ(Operators::CompareNumber(board, c.value1, c.value2, CompareOp::Less, "node", message), c.less)
            << c.value1 << message;
    }
    std::string message;
    Operators::AreEqual(board, "$n", "abc", "node", message);
    // Each value is followed by the ID of its type. The text "abc" could not become an int, so it
    // appears as Null.
    EXPECT_EQ(message, "Both values are not compatible. (@node): 5(2), Null(0)");
}

TEST_F(Expressions, SumsChangeVariablesAndEntriesInPlace) {
    std::string message;
    // A sign of -1 subtracts the value.
    auto add = [&](const char* target, Ref<IBValue> v, int sign) {
        return Operators::AddVarNumber(board, target, v, sign, "node", message);
    };
    Set("count", New<IntValue>(INT32_MAX));
    // The sum wraps around to the smallest int, and this counts as success.
    EXPECT_EQ(add("$count", New<IntValue>(1), 1), OpResult::True);
    EXPECT_EQ(board->GetIntFromExpr("$count"), INT32_MIN);
    // The key comes from $key, and the text "5" is accepted as a number: 10 - 5 leaves 5 in the
    // dictionary itself.
    EXPECT_EQ(add("$purse[$key]", New<StringValue>("5"), -1), OpResult::True);
    EXPECT_EQ(Expand("$purse[gold]"), "5");
    EXPECT_EQ(add("$flag", New<IntValue>(1), 1), OpResult::Exception);
    EXPECT_EQ(message, "Variable expr must be numeric type (@node): VarName=flag");
}

TEST_F(Expressions, BlackboardsShareVariablesButNotNames) {
    auto clone = board->Clone();
    clone->SetVar("own", New<PrimitiveVariable>(New<IntValue>(1)));
    // The clone has its own list of names, so "own" stays unknown to the first board. Both lists
    // refer to the same variable n, so its new value is seen by both.
    clone->GetVar("n")->SetValue(New<IntValue>(6));
    EXPECT_FALSE(board->GetVar("own"));
    EXPECT_EQ(Expand("$n"), "6");
    board->SetStaticVar("n", New<PrimitiveVariable>(New<IntValue>(7)));
    EXPECT_EQ(Expand("$n"), "7") << "static variables have priority";
    board->UnsetVar("n");
    // Unsetting removes the static variable and the plain one; otherwise the 6 would reappear
    // here.
    EXPECT_FALSE(board->GetVar("n"));
    // For an entry, the result is the dictionary that contains it, not the entry's value.
    EXPECT_EQ(board->GetVariable("purse", {"gold"}), Ref<IBVariable>(purse));
    board->Clear(true);
    // Static variables survive this Clear.
    EXPECT_TRUE(board->GetVar("purse"));
}
}
}
