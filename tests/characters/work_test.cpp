// Picking things up, and the effects of tools. The player's own work is tested in FieldsPlay.
#include "characters/attachments/tool_effects.h"
#include "characters/character_test.h"
#include "characters/states/work/character_state_pick.h"
#include "engine/object/template.h"
#include "engine/render/mesh_renderer.h"

namespace {
struct WorkTest : CharacterTest {
    Meadow meadow = Meadow::Open(11);
};

TEST_F(WorkTest, AnotherCharacterOnlyPlaysTheAnimation) {
    auto mira = NewCharacter();
    mira->ChangeState(New<CharacterStatePickUp>(nullptr, Say("picked")));
    RunFrames(3, 0.1f);
    EXPECT_TRUE(Plays(mira, "pick01"));
    EXPECT_TRUE(RunUntilState(mira, IDLE));
    // The log is compared once the state has run back to IDLE, so a late call of the "picked"
    // callback would show here as well.
    EXPECT_EQ(log, Texts());
}

TEST_F(WorkTest, AToolAddsItsClipsToItsMovingParts) {
    // Band's ClipPlayer names no clips in the template, so Play("fire") can succeed only if
    // InitAnimation has handed the tool's clips down to it.
    auto tool = Instantiate(ParseTemplate("Tool  @ClipPlayer clips=Slingshot  @SlingShot\n  Band  @ClipPlayer"));
    tool->Get<SlingShot>()->InitAnimation(tool);
    EXPECT_TRUE(tool->Find("Band")->Get<ClipPlayer>()->Play("fire"));
}

TEST_F(WorkTest, TheWateringPotPlaysItsSpriteSheetOnce) {
    auto pot = Instantiate(LoadTemplate("Tool_WateringPot"));
    // Looks the material up again at each call, so one lambda can follow the sheet: {0, 0.125}
    // before spraying, {0.125, 0.75} nine frames after OnSpray.
    auto cell = [&] {
        return pot->Find("Grip/FX_spray")->Get<MeshRenderer>()->Materials()[0]->GetTextureOffset(Material::MainTexture);
    };
    RunFrames(2, 0.125f);
    EXPECT_EQ(cell(), (Vec2{0, 0.125f}));
    pot->Get<Pot>()->OnSpray();
    RunFrames(9, 0.125f);
    EXPECT_EQ(cell(), (Vec2{0.125f, 0.75f}));
    RunFrames(30, 0.125f);
    EXPECT_EQ(cell(), (Vec2{0.5f, 0.5f}));
}
}
