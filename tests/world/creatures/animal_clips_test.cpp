/*
 * Plays the clips of the animal models and checks in 24 poses of each that no foot sinks into the
 * ground. In the clip in which the animal eats, the feet must also touch the ground in each pose,
 * and the head must reach it at some step. Heights are taken from the skinned vertices rather than
 * from the bones' origins, because the vertices form the visible surface.
 */
#include "app/sample_data.h"
#include "engine/animation/clip_player.h"
#include "engine/object/template.h"
#include "engine/render/mesh_renderer.h"
#include "game_test.h"
#include "protocol/ranch.h"
#include "protocol/table.h"
#include <cmath>

namespace {
// Returns the height of the lowest vertex in the parts that follow bones with this name.
float HeightOf(const std::string& bone, const SkinnedMeshRenderer& skin) {
    // Remains 9 when no bone's name ends with the given one.
    float lowest = 9;
    // The bones and the mesh's triangle lists run in parallel, and a part's vertices are relative
    // to its bone.
    for (size_t part = 0; part < skin.bones.size(); ++part)
        if (skin.bones[part] && skin.bones[part]->name.ends_with(bone))
            for (auto vertex : skin.mesh->triangles[part])
                lowest = std::min(lowest, skin.bones[part]->ToWorld(skin.mesh->vertices[vertex]).y);
    return lowest;
}

TEST_F(GameTest, AnimalsStandOnTheGroundAndEatFromIt) {
    struct Kind {
        std::string model, clips, feet = "Leg", eating = "idle01";
    };
    // This model's feet hang on another bone and it eats in another clip, hence the overrides.
    std::vector<Kind> kinds{{"Gonzales", "Gonzales", "root", "idle02_random"}};
    LoadSampleTables();
    for (auto [id, row] : Table<Blueprint::Animal>()) kinds.push_back({row->Name, "Animations/" + row->BoneName});
    for (auto [id, row] : Table<Blueprint::Livestock>()) kinds.push_back({row->Name, "Animations/" + row->BoneName});
    constexpr float tolerance = 0.02f;
    for (auto& kind : kinds) {
        auto animal = Instantiate(LoadTemplate(kind.model));
        auto skin = animal->GetInChildren<SkinnedMeshRenderer>();
        auto player = animal->Get<ClipPlayer>();
        player->posesOnlyWhenSeen = false;
        for (auto& clip : PrototypeOf(LoadTemplate(kind.clips))->Get<ClipPlayer>()->clips)
            player->AddClip(clip, clip->name);
        for (auto& clip : player->States()) {
            SCOPED_TRACE(kind.model + " " + clip->name);
            player->Play(clip->name);
            const bool eats = clip->name == kind.eating;
            float mouth = 9;
            for (int step = 0; step < 24; ++step) {
                clip->SetNormalizedTime(float(step) / 24);
                // A frame of zero length applies the pose without moving the clip on from step /
                // 24.
                RunFrames(1, 0);
                const float feet = HeightOf(kind.feet, *skin);
                EXPECT_GT(feet, -tolerance) << "step " << step;
                EXPECT_TRUE(!eats || feet < tolerance) << feet << " in step " << step;
                mouth = std::min(mouth, HeightOf("Head", *skin));
            }
            EXPECT_TRUE(!eats || std::abs(mouth) < tolerance) << "its mouth stays at " << mouth;
        }
        Destroy(animal);
    }
}
}
