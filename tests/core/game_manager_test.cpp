/*
 * Checks that the objects created with the first scene are still the same after another scene is
 * loaded.
 */
#include "core/game/game_main.h"
#include "core/game/game_manager.h"
#include "core/game/in_game_tools.h"
#include "engine/object/template.h"
#include "game_test.h"

namespace {
struct GameManagerTest : GameTest {
    void Begin(const std::string& scene) {
        // The scene must be loaded before Awake, since CurrentScene follows from its name.
        Scene::Load(ParseTemplate("\"" + scene + "\""));
        Frames(1);
        GameManager->Awake(nullptr);
        GameManager->Start();
    }
};
}

TEST_F(GameManagerTest, TheFirstSceneSetsUpWhatOutlastsThemAll) {
    Begin("FrontendMenu");
    auto main = GameManager->GameMain;
    auto tools = GameManager->Tools;
    ASSERT_TRUE(main && tools);
    Begin("TownScene");
    EXPECT_TRUE(main && main == GameManager->GameMain && tools == GameManager->Tools);
    EXPECT_EQ(GameManager->CurrentScene, SceneType::TownIdle);
}
