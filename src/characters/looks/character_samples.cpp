/*
 * Shows the rows of the Emotion table side by side, with one character for each. The sample
 * removes the template's other rows, then StandInGallery creates and dresses the characters, and
 * each of them repeats its emotion in a routine of its own.
 */
#include "characters/base/character_base.h"
#include "characters/base/character_helper.h"
#include "characters/looks/character_outfit.h"
#include "engine/object/template.h"
#include "protocol/avatar.h"
#include "protocol/outfit.h"
#include "protocol/table.h"
#include "state/avatar/character_appearence_data.h"
#include "ui/framework/samples/sample.h"

// Creates the gallery's character with this number. There are ten in a row, dressed as in the presets.
static Ptr<CharacterBase> StandInGallery(Ptr<SceneObject> gallery, int number) {
    // Presets repeat once they run out: with 4 of them, number 5 gets ID 1 + 5 % 4 = 2. This
    // relies on IDs that run from 1 without gaps.
    auto look =
        CharacterHelper::LookOfPreset(*Row<Blueprint::PcPreset>(1 + number % int(Table<Blueprint::PcPreset>().size())));
    auto character = SceneObject::Create("Character", gallery)->Add<CharacterBase>();
    // Number 12 stands in column 2 of row 1: x = 5.2 - 2.3 = 2.9 and y = 1.1 - 1.85 = -0.75.
    character->object->position = {5.2f - 1.15f * float(number % 10), 1.1f - 1.85f * float(number / 10), 0};
    character->fixedPosition = character->ImmediatePartsLoading = true;
    character->InitBones("human", look->Gender);
    character->InitAnimation({"human", "human_emotion"});
    CharacterHelper::ApplyOutfit(look, character);
    return character;
}

static Routine ExpressAgainAndAgain(Ptr<CharacterBase> character, Ref<Blueprint::Emotion> emotion) {
    for (;;) {
        character->StopFacialExpression();
        CharacterHelper::ExpressEmotion(character, emotion, /*lookAtCamera=*/false);
        YIELD(WaitForSeconds(3.5f));
    }
}

SAMPLE("Character Gallery: emotions") {
    auto gallery = Instantiate(LoadTemplate("Character Gallery"));
    for (auto row : {"Looks", "Accessories", "Tools"}) DestroyNow(gallery->Find(row));
    for (int number = 0; auto [id, emotion] : Table<Blueprint::Emotion>()) {
        auto character = StandInGallery(gallery, number++);
        character->StartRoutine(ExpressAgainAndAgain(character, emotion));
    }
}
