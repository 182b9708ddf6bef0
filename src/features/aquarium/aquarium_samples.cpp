/*
 * Puts a made-up aquarium into the town and opens its screens on it. Each sample builds the
 * aquarium first, because the widgets read the tanks from the town's data.
 */
#include "features/aquarium/aquarium_samples.h"
#include "features/aquarium/aquarium_widget.h"
#include "jobs/town/town_bag_jobs.h"
#include "protocol/fish.h"
#include "protocol/table.h"
#include "protocol/town.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/widget_manager.h"

// Derives distinct values from `number`: 2 gives FishNo 3, FishRef 15002, grade 3 and size 1674.
// Grades repeat as 1, 2, 3.
static Ref<Orvo::Fish> SampleFish(int number) {
    constexpr int32_t firstRiverFish = 15000;
    auto fish = New<Orvo::Fish>();
    fish->FishNo = number + 1;
    fish->FishRef = firstRiverFish + number;
    fish->Grade = int16_t(number % 3 + 1);
    fish->FishSize = 640 + number * 517;
    return fish;
}

void BuildSampleAquarium() {
    auto row = Row<Blueprint::Aquarium>(802);
    auto aquarium = New<Orvo::Aquarium>();
    aquarium->AquariumRef = row->ID;
    aquarium->Pos = New<Orvo::GrPos>();
    aquarium->State = Orvo::AquariumState::Normal;
    aquarium->FishList = New<List<Ref<Orvo::Fish>>>();
    // One fish for each place in the river tank, so its counter shows it as full.
    for (int number = 0; number < row->RiverFishTank; ++number) aquarium->FishList.push_back(SampleFish(number));
    Jobs::SetAquariumData(aquarium);
}

SAMPLE("Aquarium Widget") {
    BuildSampleAquarium();
    AquariumWidget::Open(Blueprint::FishHabitat::River);
}

SAMPLE("Aquarium Widget: no fish") {
    BuildSampleAquarium();
    // The same aquarium on its sea tab, to show the list without cards.
    AquariumWidget::Open(Blueprint::FishHabitat::Sea);
}

SAMPLE("Aquarium Release Widget") {
    BuildSampleAquarium();
    // The popup gets a separate fish object with FishNo 3, not the one stored in the tank.
    WidgetManager::Instance().Show<AquariumReleaseWidget>([](auto popup) { popup->targetFish = SampleFish(2); });
}
