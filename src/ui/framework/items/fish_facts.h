// How the screens of fishing and of the aquarium put what is known of a fish.
#pragma once
#include "engine/object/scene_object.h"
#include "protocol/names.h"

namespace FishFacts {
std::string Weight(int32_t grams);
std::string WeightOrNone(int32_t grams); // "- kg" while nothing was caught
std::string Rarity(const Blueprint::Fish& fish);
std::string WaterOf(Blueprint::FishHabitat habitat); // the sprite behind its picture
std::string Fee(int32_t fishRefID, int grade, std::string_view format = "{0:0.#} / {1}"); // coins in an hour
void ShowStars(Ptr<SceneObject> stars, int grade); // of the piece FishStars; a grade that there is not changes nothing
}
