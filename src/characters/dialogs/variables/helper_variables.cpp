/*
 * Answers what scripts ask of the logic, arithmetic, clock, text and constant objects. An Answer
 * method matches the method's name exactly, reads the arguments through MethodArguments and wraps
 * the outcome in a script value; a name it doesn't know gives nullptr. Failed comparisons, failed
 * sums and dates out of range end the call by throwing MethodArguments::Unfit. The classes add no
 * fields, so answers come from the arguments and from global services such as the clocks and the
 * UI texts.
 */
#include "characters/dialogs/variables/helper_variables.h"
#include "characters/dialogs/variables/place_variables.h"
#include "core/game/server_clock.h"
#include "core/locale/locale.h"
#include "core/locale/string_util.h"
#include "core/resources/resource_helper.h"
#include "foundation/log/log_channels.h"
#include "foundation/math/random.h"
#include "foundation/time/time_util.h"
#include "scripting/behaviortree/operators.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include "world/environment/sky_manager.h"
#include <regex>

// ---- logic

static bool Holds(BehaviorTree::OpResult result) {
    // A failure must not pass for false: AreNotEqual and IsNotZero negate the outcome and would
    // report true.
    if (result == BehaviorTree::OpResult::Exception) throw MethodArguments::Unfit();
    return result == BehaviorTree::OpResult::True;
}

static bool FirstEquals(const MethodArguments& args, Ref<BehaviorTree::IBValue> other) {
    std::string dropped;
    return Holds(BehaviorTree::Operators::AreEqual(args.Blackboard, args[0], other, "$Logic", dropped));
}

static bool BothAreEqual(const MethodArguments& args) {
    // Nulls are settled before the comparison: null equals null, but null and 5 differ. AtLeast(2)
    // comes first because both indexes are read.
    if (args.AtLeast(2).IsNull(0) || args.IsNull(1)) return args.IsNull(0) && args.IsNull(1);
    return FirstEquals(args, args[1]);
}

static bool IsComparisonTrue(const MethodArguments& args, BehaviorTree::CompareOp op) {
    std::string dropped;
    return Holds(BehaviorTree::Operators::CompareNumber(
        args.Blackboard, args.GetText(0), args.GetText(1), op, "$Logic", dropped));
}

static bool SecondIsTrue(const MethodArguments& args) {
    // And and Or have checked for two arguments by now. A conversion that yields no BoolValue
    // counts as false and doesn't fail the call.
    auto truth = As<BehaviorTree::BoolValue>(args[1]->ConvertTo(BehaviorTree::BType::Bool));
    return truth && truth->Value;
}

LogicVariable::Result LogicVariable::Answer(const std::string& method, const MethodArguments& args) {
    using BehaviorTree::CompareOp;
    if (method == "Not") return Truth(!args.GetBool(0));
    if (method == "And") return Truth(args.AtLeast(2).GetBool(0) && SecondIsTrue(args));
    if (method == "Or") return Truth(args.AtLeast(2).GetBool(0) || SecondIsTrue(args));
    if (method == "AreEqual") return Truth(BothAreEqual(args));
    if (method == "AreNotEqual") return Truth(!BothAreEqual(args));
    if (method == "Greater") return Truth(IsComparisonTrue(args, CompareOp::Greater));
    if (method == "GreaterOrEqual") return Truth(IsComparisonTrue(args, CompareOp::GreaterOrEqual));
    if (method == "Less") return Truth(IsComparisonTrue(args, CompareOp::Less));
    if (method == "LessOrEqual") return Truth(IsComparisonTrue(args, CompareOp::LessOrEqual));
    if (method == "IsNull") return Truth(args.Exactly(1).IsNull(0));
    if (method == "IsNotNull") return Truth(!args.Exactly(1).IsNull(0));
    // Unlike AreEqual, this has no null check of its own: the argument goes straight to the
    // comparison with zero.
    if (method == "IsZero") return Truth(FirstEquals(args.Exactly(1), BehaviorTree::Const->Zero));
    if (method == "IsNotZero") return Truth(!FirstEquals(args.Exactly(1), BehaviorTree::Const->Zero));
    return nullptr;
}

// ---- arithmetic

static Ref<BehaviorTree::IBValue> SumOf(const MethodArguments& args, int sign, const std::string& name) {
    using namespace BehaviorTree;
    Ref<IBValue> sum;
    std::string message;
    // The sign tells the two uses apart: Subtract(7, 3) passes -1 and gets 4. AddNumber chooses
    // the type of the sum, which isn't forced to an integer as in Inc or Max.
    if (Operators::AddNumber(args.Blackboard, args[0], args[1], sign, sum, name, message) != OpResult::Exception)
        return sum;
    // Unfit is thrown without a text, so the reason would be lost if it weren't logged here.
    DCon::LogError(message);
    throw MethodArguments::Unfit();
}

MathVariable::Result MathVariable::Answer(const std::string& method, const MethodArguments& args) {
    if (method == "Random" || method == "Rand") return Int(Random::Range(args.Exactly(2).GetInt(0), args.GetInt(1)));
    // The step is taken in 64 bits, where it can't overflow, and the cast then wraps:
    // Dec(-2147483648) gives 2147483647, and Inc does the reverse.
    if (method == "Dec") return Int(int32_t(int64_t(args.Exactly(1).GetInt(0)) - 1));
    if (method == "Inc") return Int(int32_t(int64_t(args.Exactly(1).GetInt(0)) + 1));
    if (method == "Add") return SumOf(args.Exactly(2), 1, "$Math.Add");
    if (method == "Subtract") return SumOf(args.Exactly(2), -1, "$Math.Subtract");
    if (method == "Max") return Int(std::max(args.Exactly(2).GetInt(0), args.GetInt(1)));
    if (method == "Min") return Int(std::min(args.Exactly(2).GetInt(0), args.GetInt(1)));
    if (method == "Clamp") {
        int32_t value = args.Exactly(3).GetInt(0), lowest = args.GetInt(1), highest = args.GetInt(2);
        // The lower limit is tested first: Clamp(12, 1, 9) gives 9, but with swapped limits
        // Clamp(5, 10, 3) gives 10.
        return Int(value < lowest ? lowest : std::min(value, highest));
    }
    if (method == "Distance") {
        auto from = args.Exactly(2).GetAdapter<PosVariable>(0), to = args.GetAdapter<PosVariable>(1);
        // LogicPos has no height, so this is the distance on the ground: from (1, 2) to (4, 6) it
        // is 5.
        return Float(Length(to->LogicPos - from->LogicPos));
    }
    return nullptr;
}

// ---- the clock

// The arguments are a format, and a year, month, day, hour, minute and second in UTC. Each can be "-" or omitted.
static std::string LocalTimeText(const MethodArguments& args) {
    auto isGiven = [&](size_t index) { return index < args.Count() && args.GetText(index) != "-"; };
    auto field = [&](size_t index, int otherwise, int lowest, int highest) {
        int value = isGiven(index) ? args.GetInt(index) : otherwise;
        if (value < lowest || value > highest) throw MethodArguments::Unfit();
        return value;
    };
    // The fields stay in UTC until the offset is added at the end: with an offset of +9 hours,
    // hour 20 becomes 5 o'clock on the next day.
    auto time = Calendar::Of(LocalClock::Now());
    time.year = field(1, time.year, 1, 9999);
    time.month = field(2, time.month, 1, 12);
    // The year and month must be set before this, as they decide the last day: 29 fits February
    // 2024 but not February 2023.
    time.day = field(3, time.day, 1, Calendar::DaysInMonth(time.year, time.month));
    time.hour = field(4, 0, 0, 23);
    time.minute = field(5, 0, 0, 59);
    time.second = field(6, 0, 0, 59);
    time.millisecond = 0;
    auto format = isGiven(0) ? args.GetText(0) : "D";
    return Locale::Current()->Culture()->FormatDate(time.ToDateTime() + LocalClock::UtcOffset(), format);
}

bool DateTimeVariable::IsBetweenHours(int from, int to) {
    int hour = Calendar::Of(LocalClock::Now() + LocalClock::UtcOffset()).hour;
    // From 22 to 6 holds at 23 (23 >= 22) and at 5 (5 < 6), but not at 6. From 9 to 18 holds until
    // 18:59, and from 7 to 7 for that one hour.
    return from <= to ? from <= hour && hour <= to : hour >= from || hour < to;
}

DateTimeVariable::Result DateTimeVariable::GetProperty(std::string property) {
    // This is the server's time, whereas BetweenHours and Local go by LocalClock.
    if (property == "Now") return Long(ServerClock->Now().ticks);
    if (property == "IsNight") return Truth(SkyManager::Instance().IsNight());
    return Null();
}

DateTimeVariable::Result DateTimeVariable::Answer(const std::string& method, const MethodArguments& args) {
    if (method == "TickToSeconds") return Float(float(TimeSpan{args.GetLong(0)}.Seconds()));
    if (method == "BetweenHours") return Truth(IsBetweenHours(args.Exactly(2).GetInt(0), args.GetInt(1)));
    if (method == "Local") return Text(LocalTimeText(args));
    return nullptr;
}

// ---- texts

static bool EndsInConsonant(const std::string& word) {
    // Marks such as those that Color adds would hide the word's own ending: "[ff0000]Tom[-]"
    // becomes "Tom". Brackets with more than 16 characters inside stay.
    static const std::regex marks(R"(\[[^\]]{0,16}\])");
    return StringUtil::HasFinalConsonant(StringUtil::GetPureLetterString(std::regex_replace(word, marks, "")));
}

static std::string ParticleOf(const std::string& key) { // languages without grammatical particles use {$String.Empty}
    // The UI text is itself evaluated as an expression, so a translation can hold a placeholder.
    return DataManager::Instance().Blackboard->GetStringFromExpr(StringUtil::GetUIString(key));
}

static std::string WithParticle(const std::string& word, const std::string& particle) {
    // The suffix picks the form that fits the word's ending, so Particle_Object needs two texts:
    // Particle_Object_1 and Particle_Object_2.
    return word + ParticleOf(particle + (EndsInConsonant(word) ? "_1" : "_2"));
}

static bool NamesThePlayer(const MethodArguments& args) { // arguments: a name, and its avatar's ID
    return args.Count() > 1 && IsMe(args.GetLong(1));
}

static std::string NameOrPronoun(const MethodArguments& args, const std::string& pronoun) {
    return NamesThePlayer(args) ? StringUtil::GetUIString(pronoun) : args.GetText(0);
}

static std::string PossessiveOf(const MethodArguments& args) {
    bool isContracted = args.Count() > 2 && args.GetBool(2);
    // The contracted form is one text that replaces both pronoun and particle. For other names the
    // third argument changes nothing.
    if (isContracted && NamesThePlayer(args)) return StringUtil::GetUIString("Pronoun_1P_2");
    return NameOrPronoun(args, "Pronoun_1P_1") + StringUtil::GetUIString("Particle_Possesive");
}

StringDictionaryVariable::Result StringDictionaryVariable::GetProperty(std::string property) {
    // Empty is reserved, so a UI text with that key can't be read as a property.
    return property == "Empty" ? BehaviorTree::Const->EmptyString : Text(StringUtil::GetUIString(property));
}

StringDictionaryVariable::Result StringDictionaryVariable::Answer(
    const std::string& method, const MethodArguments& args) {
    if (method == "Color") return Text("[" + args.Exactly(2).GetText(1) + "]" + args.GetText(0) + "[-]");
    if (method == "ToSubject") return Text(WithParticle(NameOrPronoun(args, "Pronoun_1P_2"), "Particle_Subject"));
    if (method == "ToObject") return Text(WithParticle(NameOrPronoun(args, "Pronoun_1P_1"), "Particle_Object"));
    if (method == "ToConjunctive") return Text(WithParticle(args.Exactly(1).GetText(0), "Particle_Conjunctive"));
    if (method == "ToPossessive") return Text(PossessiveOf(args));
    if (method == "ToPredicative") {
        auto word = args.Exactly(1).GetText(0);
        return Text(EndsInConsonant(word) ? word + ParticleOf("Particle_Predicative") : word);
    }
    if (method == "IsEmpty") {
        auto text = As<BehaviorTree::StringValue>(args.Exactly(1)[0]->ConvertTo(BehaviorTree::BType::String));
        return Truth(!text || text->Value.empty());
    }
    if (method == "Concat") {
        std::string joined;
        for (size_t i = 0; i < args.Count(); ++i) joined += args.GetText(i);
        return Text(joined);
    }
    return nullptr;
}

// ---- constants

GameConfigVariable::Result GameConfigVariable::Answer(const std::string& method, const MethodArguments& args) {
    if (method == "HasFullAssets") return Truth(ResourceHelper::IsFullAssetsLoaded());
    if (method != "GetConstant") return nullptr;
    Blueprint::ConstantType constant;
    // A name that Parse rejects gives zero without failing, which a script can't tell from a
    // constant that is 0.
    if (!Parse(args.Exactly(1).GetText(0), constant)) return BehaviorTree::Const->Zero;
    return Float(BlueprintStorage::GetConstantFloat(constant));
}
