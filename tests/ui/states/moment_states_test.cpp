/*
 * Puts the UI into short-lived states (celebration, crafting, beauty shop, emotion) and checks how
 * each one ends and what it leaves behind. The tests enter a state through ui.ChangeState, advance
 * game time with Run, and then compare the state name, the scene and the log. Elapsed time is the
 * sum of the Run calls since entry, so an added Run shifts what later checks see.
 */
#include "characters/players/player_emotions.h"
#include "features/rewards/magnets/magnet.h"
#include "features/shops/try_on/display_widgets.h"
#include "protocol/avatar.h"
#include "protocol/craft.h"
#include "protocol/gacha.h"
#include "records.h"
#include "ui/framework/popups/popup_widget.h"
#include "ui/states/stand_in.h"
#include "ui/states/touch_test.h"
#include "ui/states/views/moment_states.h"
#include "ui/states/views/people_states.h"
#include "ui/states/views/shop_states.h"
#include "world/interiors/indoor_beauty_shop.h"
#include "world/interiors/shop_display.h"

namespace {
class MomentStatesTest : public TouchTest {};
}

TEST_F(MomentStatesTest, AnUpgradeIsCelebratedForThreeSecondsAndLeavesNothingBehind) {
    auto house = NewThing(IdentifierType::House);
    size_t effectsBefore = scene.FXGroup->Children().size();
    for (bool gradeUp : {false, true}) {
        ui.ChangeState(New<UIStateBuildingUpgradeFx>(house, 4, gradeUp, [&] { log.push_back("next"); }));
        // Two checks bracket the end of the celebration: at 2.8 s it must still hold, and at 2.8 +
        // 1 = 3.8 s it must be over.
        Run(2.8f);
        EXPECT_EQ(State(), "Cinematic");
        ASSERT_EQ(scene.FXGroup->Children().size(), effectsBefore + 1);
        // The new effect is expected as the last child of the group. It stands 4 units above the
        // house for a plain upgrade and level with it when gradeUp is true.
        EXPECT_NEAR(scene.FXGroup->Children().back()->WorldPosition().y - house->position.y, gradeUp ? 0 : 4, 0.01);
        Run(1);
        // The second pass also expects a single entry, so this relies on TakeLog emptying the log.
        EXPECT_EQ(TakeLog(), Texts{"next"});
        EXPECT_EQ(State(), "Normal");
        EXPECT_EQ(scene.FXGroup->Children().size(), effectsBefore);
    }
}

TEST_F(MomentStatesTest, CraftedThingsFlyToThePlayerEvenIfSomethingInterrupts) {
    auto flights = [&] { return widgets.GetUIRoot()->object->GetAllInChildren<Magnet>().size(); };
    auto craft = [&] {
        ui.ChangeState(New<UIStateCraftShop>(MakeRecord<Orvo::CraftShopItemBuyAck>(
            "'ArtifactChangeList':[{'ArtifactItemChangeCount':{'ArtifactRef':50901,'DeltaItemCount':1}}]")));
    };
    craft();
    Run(0.5f);
    EXPECT_EQ(flights(), 1);
    // The shop is still open after 0.5 + 2.8 = 3.3 s and has closed by 3.8 s.
    Run(2.8f);
    EXPECT_EQ(State(), "CraftShop");
    Run(0.5f);
    EXPECT_EQ(State(), "Normal");
    Run(2);
    ASSERT_EQ(flights(), 0);
    craft();
    // The state is replaced with no Run in between, yet its one flight must already exist. The
    // five seconds that follow outlast the shop's normal end, which must not throw the player out
    // of the dialog.
    Be(UIState::Dialog);
    EXPECT_EQ(flights(), 1);
    Run(5);
    EXPECT_EQ(State(), "Dialog");
}

TEST_F(MomentStatesTest, InTheBeautyShopADragTurnsThePlayerAndTheChair) {
    ProvideStandIn<PopupWidget>("Beauty Shop Widget");
    scene.InteriorGroup->SetActive(true);
    auto chair =
        SceneObject::Create("m", SceneObject::Create("Chair", scene.InteriorGroup)->Add<BeautyShopChair>()->object);
    player->SetAngle(90);
    ui.ChangeState(New<UIStateBeautyShop>());
    // Thirty pixels to the right take 10 degrees off both angles: the player goes from 90 to 80
    // and the chair from 0 to -10.
    Drag(BareGround, BareGround + Vec2{30, 0});
    Run(1);
    EXPECT_NEAR(player->targetAngle, 80, 0.01);
    // The remainder maps 350 to -10, so the check holds whichever way the angle is stored.
    EXPECT_NEAR(std::remainder(chair->Angles().y, 360), -10, 0.1);
    ui.ChangeToBasicState();
    Run(1);
    EXPECT_NEAR(player->currentAngle, 90, 0.01);
    EXPECT_EQ(chair->Angles().y, 0);
    EXPECT_FALSE(widgets.IsActive("Beauty Shop Widget"));
}

TEST_F(MomentStatesTest, AStateThatLacksItsDataReturnsToNormalPlay) {
    ProvideStandIn<DisplayFurnitureWidget>();
    // The display state gets null, and no chair is created for the beauty shop, unlike in the test
    // above.
    Ref<UIStateBase> states[] = {New<UIStateWaterTank>(Blueprint::FishHabitat::Sea),
        New<UIStateDisplayFurniture>(nullptr), New<UIStateBeautyShop>()};
    for (auto& state : states) {
        ui.ChangeState(state);
        Run(1);
        EXPECT_EQ(State(), "Normal") << ClassName(*state);
        EXPECT_TRUE(IsHudSeen() && scene.FXGroup->Active() && !widgets.IsActive("Backscreen"));
        // A failed state must also log an error. Taking the errors in each pass keeps them from
        // counting for the next state.
        EXPECT_FALSE(TakeErrors().empty());
    }
}

TEST_F(MomentStatesTest, AnEmotionBlocksTheUIUntilTheCharacterHasFinishedIt) {
    auto emotion = (*Table<Blueprint::Emotion>().begin()).second;
    ui.ChangeState(New<UIStateEmotion>(EngineUtil::SendAimedEmotion(emotion)));
    Run(0.5f);
    EXPECT_EQ(State(), "Emotion");
    Run(10);
    EXPECT_EQ(State(), "Normal");
}
