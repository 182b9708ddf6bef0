/*
 * Turns raw fish data, such as grams, grades and habitats, into localized text, sprite names and
 * star states, and keeps no state of its own.
 */
#include "ui/framework/items/fish_facts.h"
#include "core/locale/string_util.h"
#include "foundation/text/format.h"
#include "protocol/fish.h"
#include "state/avatar/fishing_records.h"

namespace FishFacts {
// Dividing as a float keeps the fraction: 1250 grams are passed on as 1.25.
std::string Weight(int32_t grams) { return StringUtil::GetWeight(float(grams) / 1000); }

std::string WeightOrDash(int32_t grams) {
    return grams > 0 ? Weight(grams) : StringUtil::GetUIString("Unit_Kilogram", "- ");
}

std::string Rarity(const Blueprint::Fish& fish) {
    return StringUtil::GetUIString(Format("FGB_Rarity{0}", fish.FishRarity));
}

std::string WaterSprite(Blueprint::FishHabitat habitat) { return Name(habitat) + "Water"; }

std::string HourlyIncome(int32_t fishRefID, int grade, std::string_view format) {
    return Format(format, FishingRecords::CoinsPerHour(fishRefID, grade), StringUtil::GetUIString("Time_Hour"));
}

void ShowStars(Ptr<SceneObject> stars, int grade) {
    if (grade < 1 || grade > FishingRecords::Grades) return;
    // Each star is set either way, so a reused widget also loses stars: going from grade 3 to 1
    // leaves only "0/on" active.
    for (int star = 0; star < FishingRecords::Grades; ++star)
        stars->Find(Format("{0}/on", star))->SetActive(star < grade);
}
}
