/*
 * Measures a frame with 30 characters that keep walking among buildings, and the cost of adding
 * the last of them.
 */
#include "../tests/characters/meadow.h"
#include "app/sample_data.h"
#include "bench.h"
#include "characters/attachments/character_foot_dust.h"
#include "characters/attachments/character_shadow.h"
#include "characters/base/character_helper.h"
#include "engine/object/scene.h"

// Returns 61 x 61 cells with a building of 4 x 4 on every plot of 10 x 10.
static Meadow BuiltUpMeadow() {
    std::vector<std::string> rows(61, std::string(61, '.'));
    for (size_t z = 0; z < rows.size(); ++z)
        for (size_t x = 0; x < rows.size(); ++x)
            if (x % 10 >= 4 && x % 10 < 8 && z % 10 >= 4 && z % 10 < 8) rows[z][x] = '#';
    return Meadow(rows);
}

static void WalkToAndFro(Ptr<CharacterBase> character, Vec3 goal) {
    // The callback starts the way to the mirrored point, so the walking doesn't end. It captures
    // by value because this call has returned by then.
    character->MoveTo(goal, 0, [=] { WalkToAndFro(character, -goal); }, nullptr);
}

BENCHMARK_OF(characters) {
    LoadSampleTables();
    Meadow meadow = BuiltUpMeadow();
    auto spawn = [](int i) {
        // Starts lie 2 apart, from x = -29 to 29. Each goal is mirrored, so the straight lines to
        // them all meet at the origin.
        Vec2 place{float(i * 2 - 29), -29};
        auto character = NewCharacter(place, /*preset=*/1 + i % 8);
        character->runSpeed = 0;
        character->object->Add<CharacterShadow>();
        character->object->Add<CharacterFootDust>();
        CharacterHelper::AddAvoidanceCollider(character->object);
        WalkToAndFro(character, {-place.x, 0, -place.y});
    };
    for (int i = 0; i < 29; ++i) spawn(i);
    // Preset 1 + 29 % 8 = 6 is already in use, so this isn't the first of its kind.
    bench::Info("one more character is built and dressed", bench::MicrosOnce([&] { spawn(29); }) / 1000, "ms");
    auto frame = [] { Scene::RunFrame(1 / 60.f); };
    bench::ReportAtMost("frame, 30 walking characters", bench::Micros(120, frame), 1000, "us");
}
