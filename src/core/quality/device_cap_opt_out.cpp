/*
 * Compares this device's properties with the rules of the DeviceCapOptOut table and records which
 * capability to avoid. Initialize goes through the rules and passes their conditions to IsMatched,
 * which gets the property as text from DeviceText and compares it as text or, through
 * IsMatchedNumber, as a number.
 */
#include "core/quality/device_cap_opt_out.h"
#include "engine/device/device_info.h"
#include "engine/object/parse.h"
#include "protocol/login.h"
#include "protocol/table.h"

static std::string DeviceText(Blueprint::MatchTarget target) {
    using enum Blueprint::MatchTarget;
    switch (target) {
    case OperatingSystem: return LowerCase(ThisDevice->operatingSystem);
    case DeviceModel: return LowerCase(ThisDevice->model);
    case GraphicDeviceName: return LowerCase(ThisDevice->graphics);
    // As text, the level can be used by both kinds of comparison: 45 equals "45" and is also less
    // than "50".
    case GraphicShaderLevel: return std::to_string(ThisDevice->shaderLevel);
    default: return "";
    }
}

bool DeviceCapOptOuts::IsMatched(Blueprint::MatchTarget target, std::string value, Blueprint::MatchOperation op) {
    using enum Blueprint::MatchOperation;
    if (value.empty()) return false; // an incomplete rule, which would otherwise match every device
    std::string device = DeviceText(target);
    // DeviceText returns names in lower case, so the rule's value must be too, or "Adreno" would
    // never be found.
    value = LowerCase(std::move(value));
    switch (op) {
    case Equals: return device == value;
    case Contains: return device.find(value) != device.npos;
    case StartsWith: return device.starts_with(value);
    default: return IsMatchedNumber(device, value, op);
    }
}

bool DeviceCapOptOuts::IsMatchedNumber(std::string_view device, std::string_view value, Blueprint::MatchOperation op) {
    using enum Blueprint::MatchOperation;
    int32_t has, wanted;
    // Text that isn't a number fails the condition instead of counting as 0.
    if (!Parse(device, has) || !Parse(value, wanted)) return false;
    switch (op) {
    case Greater: return has > wanted;
    case GreaterOrEquals: return has >= wanted;
    case Less: return has < wanted;
    case LessOrEquals: return has <= wanted;
    default: return false;
    }
}

// A condition without a target always holds.
static bool Holds(Blueprint::MatchTarget target, const std::string& value, Blueprint::MatchOperation op) {
    // The target is tested first because IsMatched rejects an empty value, so an unused condition
    // would otherwise block its rule.
    return target == Blueprint::MatchTarget::None || DeviceCapOptOuts::IsMatched(target, value, op);
}

void DeviceCapOptOuts::Initialize() {
    // All three conditions of a rule must hold, but one matching rule is enough. A rule without a
    // first target is skipped, as it would otherwise hold on every device.
    for (auto [id, rule] : Table<Blueprint::DeviceCapOptOut>())
        if (rule->MatchTarget1 != Blueprint::MatchTarget::None &&
            Holds(rule->MatchTarget1, rule->MatchValue1, rule->MatchOp1) &&
            Holds(rule->MatchTarget2, rule->MatchValue2, rule->MatchOp2) &&
            Holds(rule->MatchTarget3, rule->MatchValue3, rule->MatchOp3) &&
            rule->Capability == Blueprint::DeviceCapabilityType::VertexTextureFetch)
            VertexTextureFetch = true;
}
