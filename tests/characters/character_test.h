/*
 * Lets character tests run the scene frame by frame until a condition holds, and look up the clips
 * a character plays and what it wears. RunUntilState is RunUntil with a check of the character's
 * state.
 */
#pragma once
#include "characters/base/character_helper.h"
#include "characters/meadow.h"
#include "engine/animation/clip_player.h"
#include "screen_test.h"

// The starter tables, and what the tests of characters have in common. Tests that need ground create a Meadow.
class CharacterTest : public ScreenTest {
protected:
    using enum E_CHARACTER_STATE;
    static constexpr int32_t Girl = 1, Boy = 2; // presets
    static constexpr int32_t Axe = 21002, Rod = 21015, Phone = 22001, StrawHat = 10400;

    Texts log;
    Action<> Say(std::string word) {
        return [this, word] { log.push_back(word); };
    }

    // Tests the condition before each frame and once more at the end, so a condition that already
    // holds runs no frame, and one met in the last frame still counts. The defaults give up after
    // about 200 frames of 0.05 s.
    template<class F> static bool RunUntil(F done, float seconds = 10, float frame = 0.05f) {
        for (float t = 0; t < seconds && !done(); t += frame) Scene::RunFrame(frame);
        return done();
    }
    static bool RunUntilState(Ptr<CharacterBase> character, E_CHARACTER_STATE state) {
        return RunUntil([&] { return character->GetCurrentCharacterState() == state; });
    }
    static Ptr<ClipPlayer> ClipPlayerOf(Ptr<CharacterBase> character) {
        return character->RootBone()->Get<ClipPlayer>();
    }
    static bool Plays(Ptr<CharacterBase> character, const std::string& clip) {
        return ClipPlayerOf(character)->IsPlaying(clip);
    }
    static std::string ModelAt(Ptr<CharacterBase> character, EquipmentSocket socket) {
        auto worn = character->GetEquipment(socket);
        return worn && worn->Model() ? worn->Model()->name : "";
    }
    static void Take(Ptr<CharacterBase> character, int32_t tool, bool playAnim = false) {
        CharacterHelper::EquipTool(character, Row<Blueprint::Equipment>(tool), playAnim);
    }
};

// The variadic part lets a braced position such as Vec3{1, 0, 2} pass, whose commas would
// otherwise split it into several macro arguments.
#define EXPECT_AT(place, ...) EXPECT_LT(Length((place) - (__VA_ARGS__)), 0.02f)
