/*
 * Checks how rules from a table switch off vertex textures on certain devices. The fixture
 * describes one made-up device, and the tests either compare single conditions with it or put a
 * rule into the table and call Initialize. The resulting flag outlives a further Initialize, so a
 * test that tries several rules has to clear it in between.
 */
#include "core/quality/device_cap_opt_out.h"
#include "engine/device/device_info.h"
#include "game_test.h"
#include "protocol/login.h"
#include "protocol/table.h"

namespace {
struct DeviceCapOptOutTest : GameTest {
    using enum Blueprint::MatchTarget;
    using enum Blueprint::MatchOperation;

    DeviceCapOptOutTest() {
        ThisDevice->operatingSystem = "Android OS 9";
        ThisDevice->model = "Acme One";
        ThisDevice->shaderLevel = 30;
    }

    // Returns true if the device opts out of vertex textures because of this rule alone.
    bool OptsOut(Ref<Blueprint::DeviceCapOptOut> rule) {
        // Key 1 is reused, so a rule replaces the one tried before it.
        Table<Blueprint::DeviceCapOptOut>().insert_or_assign(1, rule);
        // Initialize does not clear the flag, and a match from an earlier call would otherwise
        // count for this rule.
        DeviceCapOptOut->VertexTextureFetch = false;
        DeviceCapOptOut->Initialize();
        return DeviceCapOptOut->VertexTextureFetch;
    }
};
}

TEST_F(DeviceCapOptOutTest, AConditionComparesTheDeviceWithItsValue) {
    // Text is compared without regard to case. For numbers the device stands on the left: "35"
    // with Less asks whether 30 < 35. Spaces around a number are accepted, while a value that is
    // no number, an ordering of texts, and unknown targets or operations give false.
    struct {
        Blueprint::MatchTarget target;
        const char* value;
        Blueprint::MatchOperation op;
        bool matches;
    } cases[] = {{OperatingSystem, "ANDROID", StartsWith, true}, {OperatingSystem, "os 9", Contains, true},
        {OperatingSystem, "os", StartsWith, false}, {DeviceModel, "acme ONE", Equals, true},
        {DeviceModel, "acme", Equals, false}, {GraphicShaderLevel, "35", Less, true},
        {GraphicShaderLevel, "30", Less, false}, {GraphicShaderLevel, "30", LessOrEquals, true},
        {GraphicShaderLevel, " 30 ", GreaterOrEquals, true}, {GraphicShaderLevel, "30", Greater, false},
        {GraphicShaderLevel, "many", Greater, false}, {OperatingSystem, "9", Less, false},
        {Blueprint::MatchTarget(9), "a", Contains, false}, {DeviceModel, "acme", Blueprint::MatchOperation(7), false}};
    for (auto& c : cases)
        EXPECT_EQ(DeviceCapOptOuts::IsMatched(c.target, c.value, c.op), c.matches)
            << Name(c.target) << ' ' << Name(c.op) << ' ' << c.value;
}

TEST_F(DeviceCapOptOutTest, ARuleAppliesIfAllItsConditionsAreMet) {
    auto rule = New<Blueprint::DeviceCapOptOut>();
    rule->MatchTarget2 = DeviceModel;
    rule->MatchValue2 = "Acme One";
    EXPECT_FALSE(OptsOut(rule)) << "without a first condition";
    rule->MatchTarget1 = GraphicShaderLevel;
    rule->MatchValue1 = "30";
    EXPECT_TRUE(OptsOut(rule));
    // The first two conditions still hold, so the third alone makes the rule fail.
    rule->MatchTarget3 = OperatingSystem;
    rule->MatchValue3 = "ios";
    EXPECT_FALSE(OptsOut(rule));
    rule->MatchValue3 = "";
    rule->MatchOp3 = Contains;
    EXPECT_FALSE(OptsOut(rule)) << "an incomplete rule applies to no device";
}

TEST_F(DeviceCapOptOutTest, InitializingAgainKeepsAnOptOut) {
    DeviceCapOptOut->Initialize();
    EXPECT_FALSE(DeviceCapOptOut->VertexTextureFetch);
    DeviceCapOptOut->VertexTextureFetch = true;
    DeviceCapOptOut->Initialize();
    EXPECT_TRUE(DeviceCapOptOut->VertexTextureFetch);
}
