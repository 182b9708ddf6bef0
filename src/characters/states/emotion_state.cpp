/*
 * Shows an emotion's clip and returns to the default emotion once its time is up.
 */
#include "characters/states/emotion_state.h"
#include "characters/base/character_base.h"
#include <algorithm>
#include <cctype>

std::string ClipOfEmotion(E_EMOTION_STATE emotion) {
    std::string name = Name(emotion);
    std::ranges::transform(name, name.begin(), [](unsigned char c) { return char(std::tolower(c)); });
    return name + "01";
}

float EmotionState::CalculateStateLength(float animLength) const {
    // With DEFAULT, a length of 3 and a clip of 2 seconds give 3; a length of 0 gives 2.
    return loopType == E_EMOTION_LOOP_TYPE::DEFAULT && length > 0 ? length : animLength;
}

Routine EmotionState::Run() {
    float animLength = character->ChangeCharacterAnimation(
        ClipOfEmotion(E_EMOTION_STATE(ID)), /*reset=*/false, /*allowSameAnim=*/false);
    // A looping emotion stays until the state is changed from outside.
    if (loopType == E_EMOTION_LOOP_TYPE::LOOP) co_return;
    YIELD(WaitForSeconds(CalculateStateLength(animLength)));
    manager->ChangeState(New<EmotionStateDefault>());
}
