/*
 * Checks how scene objects, icons and other assets are created from built-in content or asset
 * bundles, and how freed objects are pooled for reuse. Use packs small bundles into a temporary
 * folder and lets a new loader read them; tests that need bundles call it before requesting
 * anything. Asynchronous requests go through the resource manager, which has to be activated and
 * then updated after each frame. Pictures are told apart by their width, and expected failures by
 * the logged errors.
 */
#include "characters/looks/equipment_item.h"
#include "core/assets/asset_bundle_loader.h"
#include "core/config/game_config.h"
#include "core/resources/poolable_component.h"
#include "core/resources/resource_helper.h"
#include "core/resources/resource_manager.h"
#include "core/resources/trait_ignore_pooling.h"
#include "engine/animation/clip_player.h"
#include "engine/render/flat/icons.h"
#include "engine/render/library.h"
#include "engine/render/mesh_renderer.h"
#include "game_test.h"
#include "protocol/craft.h"
#include "protocol/factory.h"
#include "protocol/interior.h"
#include "protocol/money.h"
#include "protocol/table.h"
#include "temporary_folder.h"
#include <nlohmann/json.hpp>

using nlohmann::json;

namespace {
using Object = Ptr<SceneObject>;

// Records the pool's callbacks in the order in which they arrive.
struct Pooled final : PoolableComponent {
    Texts log;
    void OnLoadPool() override { log.push_back("load"); }
    void OnFreePool() override { log.push_back("free"); }
};

struct ResourceHelperTest : GameTest {
    ResourceHelperTest() { ResourceHelper::Initialize(); }

    // Packs and loads bundles. Each has a name, and files with their contents.
    void Use(const std::map<std::string, std::map<std::string, std::string>>& bundles) {
        json list;
        std::filesystem::create_directories(folder / "A3/v1");
        for (auto& [name, files] : bundles) {
            TemporaryFolder content;
            for (auto& [file, text] : files) content.Write("Assets/Abs/" + file, text);
            // The folder v1 has to agree with the Path in the metadata written below.
            AssetBundle::Pack(content.path, folder / ("A3/v1/" + name));
            list[name] = {{"hash", name}, {"crc", 0}, {"size", 1}};
        }
        // Written after the loop because it lists the bundles packed there.
        folder.Write("A3/MetaV0003.json", json{{"Path", "v1"}, {"AssetBundles", list}}.dump());
        auto& build = *GameConfig::Build;
        build.PackageFolder = folder.path;
        build.AssetBundleLZ4CompressInAndroid = false;
        ResourceHelper::Uninitialize();
        // Destroying the old loader's object makes the next call return a new one, which starts
        // without the old one's state and with the folder set above.
        DestroyNow(ResourceHelper::GetAssetBundleLoader()->object);
        auto loader = ResourceHelper::GetAssetBundleLoader();
        // The metadata comes first, since it tells the loader which bundles there are to download.
        loader->StartRoutine(loader->LoadMetaFileFromStreammingAssets("MetaV0003.json", false));
        loader->SwitchToDownloadMode();
        loader->StartRoutine(loader->DownloadAssetBundles(
            AssetBundleBuildType::Full, New<GOAction<std::string, AssetBundleLoader::AssetProgress>>(loader->object)));
        // Allows one frame per bundle and one more.
        RunFrames(int(bundles.size()) + 1);
        // A failed ASSERT leaves only this function, and the calling test goes on.
        ASSERT_TRUE(loader->IsAssetBundleLoaded());
    }

    // The pictures are one pixel high, and their width serves as their identity. Width returns 0
    // if there is no picture.
    static std::string Picture(int width) { return gfx::EncodePng(gfx::Image(width, 1)); }

    static int Width(Ref<gfx::Image> picture) { return picture ? picture->width : 0; }

    TemporaryFolder folder;
};
}

TEST_F(ResourceHelperTest, AFreedObjectIsReusedForTheNextOfItsKind) {
    auto parent = SceneObject::Create("town");
    auto tree = ResourceHelper::CreateTree(-1, 7, "AppleTree", parent);
    auto pooled = tree->Add<Pooled>();
    tree->position = {1, 2, 3};
    RunFrames(1);
    ResourceHelper::DestroyTree(7, tree);
    EXPECT_FALSE(tree->Active());
    EXPECT_TRUE(ResourceHelper::ContainsInPool(E_POOL_TYPE::Tree, 7));
    // The pool goes by the number, so 8 does not get the object freed under 7 although both use
    // the same template.
    EXPECT_NE(ResourceHelper::CreateTree(-1, 8, "AppleTree", parent), tree);
    Object handed;
    auto handler = ResourceHelper::LoadHandler(New<GOAction<Object>>(parent));
    handler->OnLive([&](Object o) { handed = o; });
    // A pooled object is handed over before the call returns. The result 0 means that there is no
    // operation left to wait for or cancel.
    EXPECT_EQ(ResourceHelper::CreateTreeAsync(-1, 7, "AppleTree", parent, handler), 0);
    EXPECT_EQ(handed, tree);
    EXPECT_TRUE(tree->Active());
    EXPECT_EQ(tree->Parent(), parent);
    // The position 1, 2, 3 from its earlier use must not survive.
    EXPECT_EQ(tree->position, Vec3());
    RunFrames(1);
    EXPECT_EQ(pooled->log, (Texts{"load", "free", "load"}));

    ResourceHelper::DestroyTree(7, tree);
    auto second = ResourceHelper::CreateTree(-1, 9, "AppleTree", parent);
    // Four cases follow. The second tree finds the place for 7 taken, the nameless one has number
    // 0, and the marked one carries a trait that keeps it out of the pool, so these three are
    // destroyed. The decoration is kept and later found by its name alone.
    ResourceHelper::DestroyTree(7, second); // the pool keeps only one
    auto nameless = ResourceHelper::CreateTree(-1, 0, "AppleTree", parent);
    ResourceHelper::DestroyTree(0, nameless);
    auto marked = ResourceHelper::CreateTree(-1, 10, "AppleTree", parent);
    marked->Add<TraitIgnorePooling>();
    ResourceHelper::DestroyTree(10, marked);
    auto deco = ResourceHelper::CreateFieldDeco(-1, "Moon Lamp", parent);
    ResourceHelper::DestroyFieldDeco(5, deco);
    // Destruction shows only after a frame, so without this the pointers would still be valid.
    RunFrames(1);
    EXPECT_TRUE(tree);
    EXPECT_FALSE(second || nameless || marked);
    EXPECT_EQ(ResourceHelper::CreateFieldDeco(-1, "Moon Lamp", parent), deco);

    ResourceHelper::Uninitialize();
    RunFrames(1);
    EXPECT_FALSE(tree);
    EXPECT_FALSE(ResourceHelper::IsObjectPoolingActive());
}

TEST_F(ResourceHelperTest, APoolKeepsRecentlyFreedObjects) {
    struct {
        std::vector<uint32_t> freed, kept;
        int buffer, perSlot;
    } cases[] = {{{1, 2, 3, 4, 5}, {2, 3}, 4, 1}, {{1, 1, 2, 2, 2}, {1, 2}, 4, 2}, {{1, 2, 3}, {2}, 2, 1}};
    for (auto& c : cases) {
        SceneObjectPool pool("pool", nullptr, c.buffer, c.perSlot);
        for (uint32_t id : c.freed) pool.Free(id, SceneObject::Create("thing"));
        pool.CompactPool(false);
        std::vector<uint32_t> kept;
        // Contains tells whether a number has any object, not how many, so the second case shows
        // only that both numbers are still served.
        for (uint32_t id = 0; id < 9; ++id)
            if (pool.Contains(id)) kept.push_back(id);
        EXPECT_EQ(kept, c.kept);
        // With true nothing is kept, and Load then returns null even for a number that was there
        // before.
        pool.CompactPool(true);
        EXPECT_EQ(pool.ObjectCount(), 0);
        EXPECT_FALSE(pool.Load(c.kept[0]));
    }
}

TEST_F(ResourceHelperTest, ObjectsWithoutTheirOwnModelUseThatOfTheirKind) {
    auto mesh = [](Object o) { return o->Get<MeshFilter>()->mesh->name; };
    // The part before the @ is the model shared by the kind, and the part after it is the name
    // asked for. An interior has no such substitute and yields null.
    EXPECT_EQ(mesh(ResourceHelper::CreateBuilding(-1, "Library", nullptr)), "House@Library");
    EXPECT_EQ(mesh(ResourceHelper::CreateCrop(-1, 1, "Wheat01", nullptr)), "Sprout@Wheat01");
    EXPECT_EQ(mesh(ResourceHelper::CreateFurniture(-1, 1, "FT_Chair01", nullptr)), "Chair@FT_Chair01");
    EXPECT_FALSE(ResourceHelper::CreateInterior(-1, 1, "Nowhere", nullptr));
    EXPECT_EQ(TakeErrors().size(), 4u);
}

TEST_F(ResourceHelperTest, AMissingTemplateIsLoggedAndLeavesTheHolderEmpty) {
    auto holder = ResourceHelper::CreateFarm(0, "+Unknown", nullptr);
    EXPECT_TRUE(holder->Components().empty());
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(ResourceHelperTest, TemplatesFromBundlesAreLoadedInALaterFrame) {
    // The root in the file is named Tree and stands at 3,0,0. The created object nevertheless
    // takes the requested name, Oak, and the position 0,0,0.
    Use({{"prop.fwrs", {{"Prop/Oak.txt", "Tree  3,0,0\n  Trunk\n"}}},
        {"character_hair_parts_2.fwrs", {{"CharacterHairParts_002/Curls.txt", "Hair\n  Curl\n"}}}});
    ResourceManager::Instance().Activate();
    auto parent = SceneObject::Create("town"), other = SceneObject::Create("other");
    std::vector<Object> made;
    // The action belongs to the given object and is not called once that object is destroyed.
    auto handler = [&](Object on) {
        return Ref<GOAction<Object>>(New<GOAction<Object>>(on))->OnLive([&](Object o) { made.push_back(o); });
    };
    int64_t cancelled = ResourceHelper::CreateTreeAsync(-1, 1, "Oak", parent, handler(parent));
    EXPECT_NE(ResourceHelper::CreateTreeAsync(-1, 1, "Oak", parent, handler(parent)), 0);
    EXPECT_NE(ResourceHelper::CreateTreeAsync(-1, 1, "Oak", parent, handler(other)), 0);
    // Sets the variable to 0, so that it no longer refers to the operation.
    ResourceManager::Instance().CancelAsyncOperation(cancelled);
    EXPECT_EQ(cancelled, 0);
    EXPECT_TRUE(made.empty());
    // Of the three requests one is cancelled and one now has a handler whose object is gone, which
    // leaves a single tree.
    DestroyNow(other);
    for (int i = 0; i < 5; ++i) {
        RunFrames(1);
        ResourceManager::Instance().Update();
    }
    ASSERT_EQ(made.size(), 1u);
    EXPECT_EQ(made[0]->Path(), "town/Oak");
    EXPECT_TRUE(made[0]->Find("Trunk"));
    EXPECT_EQ(made[0]->position, Vec3());

    auto hair = New<EquipmentItem>();
    // The number appears as 2 in the bundle's name but as 002 in the folder inside it.
    hair->BundleNumber = 2;
    hair->Socket = EquipmentSocket::Hair;
    EXPECT_TRUE(ResourceHelper::CreateCharacterPart(hair, "Curls", parent)->Find("Curl"));
}

TEST_F(ResourceHelperTest, IconsAreFoundByWhatTheyShow) {
    Use({{"gui_tex_item.fwrs", {{"GUITexItem/QuestInfo_001.png", Picture(1)}, {"GUITexItem/Bun.png", Picture(2)}}},
        {"gui_tex.fwrs",
            {{"GUITex/NpcFace/Anna.png", Picture(3)}, {"GUITex/Tip/tips.txt", R"({"MaxImageNumber": "0"})"},
                {"GUITex/Tip/tip_0.png", Picture(4)}}},
        {"gui_tex_1.fwrs", {{"GUITex_001/FamilyBadges/Family_Badge_012.png", Picture(5)}}},
        {"furniture.fwrs", {{"Furniture/Icons/Sofa.png", Picture(6)}}}});
    auto stuff = New<Blueprint::Stuff>();
    stuff->Name = "Bun";
    Table<Blueprint::Stuff>().insert_or_assign(1, stuff);
    auto furniture = New<Blueprint::Furniture>();
    furniture->Name = "Sofa";
    Table<Blueprint::Furniture>().insert_or_assign(20, furniture);
    auto design = New<Blueprint::CraftDesign>();
    design->Product = 20;
    Table<Blueprint::CraftDesign>().insert_or_assign(3, design);
    auto ticket = [](Blueprint::TicketType type, int id, const char* name) {
        auto row = New<Blueprint::Ticket>();
        row->Type = type;
        row->ID = id;
        row->Name = name;
        return Width(ResourceHelper::GetTicketIconTextureByTicketRef(row));
    };
    EXPECT_EQ(Width(ResourceHelper::GetStuffIconTextureById(1)), 2);
    // There is no row 99, so the picture QuestInfo_001 stands in for the icon.
    EXPECT_EQ(Width(ResourceHelper::GetStuffIconTextureById(99)), 1);
    EXPECT_EQ(Width(ResourceHelper::GetEmblemBadgeTexture(12)), 5);
    EXPECT_EQ(ticket(Blueprint::TicketType::Dweller, 1, "Anna"), 3);
    EXPECT_EQ(ticket(Blueprint::TicketType::Gem, 1, "Bun"), 2);
    // The ticket leads to design 3, the design to its product 20, and furniture 20 to the icon
    // named Sofa. Design 4 does not exist and gets the substitute picture.
    EXPECT_EQ(ticket(Blueprint::TicketType::CraftDesign_F, 3, ""), 6);
    EXPECT_EQ(ticket(Blueprint::TicketType::CraftDesign_F, 4, ""), 1);
    // Starts outside the possible numbers, so that the 0 below must have been set by the call. The
    // highest number is 0, which leaves tip_0 as the only choice.
    int tip = -1;
    EXPECT_EQ(Width(ResourceHelper::GetLoadingTipTexture(tip)), 4);
    EXPECT_EQ(tip, 0);
    EXPECT_TRUE(ResourceHelper::GetItemIconTextureByName("Carrot")); // one of the program's own icons
    EXPECT_EQ(ResourceHelper::GetItemIconTextureByName("Plum Jam"), gfx::IconFor("Plum Jam"));
    EXPECT_FALSE(ResourceHelper::GetMiscTexture("Nothing"));
    // These are the only errors, so using the substitute picture for unknown rows is not logged.
    EXPECT_EQ(TakeErrors(), (Texts{"icon: there is none named Plum Jam", "missing picture: Misc/Nothing"}));
}

TEST_F(ResourceHelperTest, ASelectedObjectGetsItsTouchClipOnce) {
    auto tree = SceneObject::Create("tree");
    // Without a child named DRT nothing is added and the result is null.
    EXPECT_FALSE(ResourceHelper::AddTouchAnim(tree));
    SceneObject::Create("DRT", tree);
    auto player = ResourceHelper::AddTouchAnim(tree, true);
    // The second call returns the existing player and leaves its single clip, the small one, in
    // place.
    EXPECT_EQ(ResourceHelper::AddTouchAnim(tree), player);
    ASSERT_EQ(player->States().size(), 1u);
    EXPECT_EQ(player->State("SelectTarget_Focus")->clip, AnimationClip::Find("SelectTarget/FocusSmall"));
}

TEST_F(ResourceHelperTest, UnusedAssetsAreUnloadedOnceTheProgramHasGrown) {
    Use({{"game_data.fwrs", {{"GameData/a.txt", "a"}}}});
    auto load = [] { return ResourceHelper::Load<TextAsset>(E_BUNDLE_TYPE::GameData, -1, "a.txt"); };
    // A reference into the configuration, so assigning to it below changes the limit that
    // UnloadUnusedAssets sees.
    auto& limit = GameConfig::AssetBundle->MemoryIncreaseSizeOnPurgeUnusedAssets;
    struct {
        bool forced;
        int64_t limit;
        bool stays;
    } cases[] = {{false, int64_t(1) << 40, true}, {false, -(int64_t(1) << 40), false}, {true, int64_t(1) << 40, false}};
    for (auto& c : cases) {
        limit = c.limit;
        // Ptr does not keep an asset alive but turns null when it is unloaded. Both assets are
        // fetched again for each case, as the one before may have removed them.
        Ptr<TextAsset> text = load();
        Ptr<gfx::Image> picture = Library::Texture("Star");
        ResourceHelper::UnloadUnusedAssets(c.forced);
        EXPECT_EQ(bool(text), c.stays);
        EXPECT_EQ(bool(picture), c.stays);
    }
}
