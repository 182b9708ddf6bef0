// Formats facts about fish for the fishing and aquarium screens.
#pragma once
#include "engine/object/scene_object.h"
#include "protocol/names.h"

namespace FishFacts {
std::string Weight(int32_t grams);
std::string WeightOrDash(int32_t grams); // "- kg" if nothing has been caught
std::string Rarity(const Blueprint::Fish& fish);
std::string WaterSprite(Blueprint::FishHabitat habitat); // the sprite behind the fish's icon
std::string HourlyIncome(int32_t fishRefID, int grade, std::string_view format = "{0:0.#} / {1}"); // coins per hour
// Shows the grade on a widget made from the FishStars template piece. An unknown grade changes nothing.
void ShowStars(Ptr<SceneObject> stars, int grade);
}
