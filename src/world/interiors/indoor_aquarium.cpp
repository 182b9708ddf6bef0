/*
 * Switches the aquarium's room between grades and between its sea and river cameras.
 * SetCurrentGrade remembers the two tanks that it shows, and CurrentTank and CurrentBoundary read
 * them, so it must have accepted a grade before either is called.
 */
#include "world/interiors/indoor_aquarium.h"
#include "engine/animation/clip_player.h"
#include "engine/object/component_type.h"
#include "engine/physics/collider.h"
#include "world/objects/identity.h"

COMPONENT(AquariumTank, Component, (feedObj, feedAnim))
COMPONENT(IndoorAquarium, Component, (seaTanks, riverTanks, seaCameras, riverCameras))

void AquariumTank::Start() {
    GetOrAdd<Identity>()->Set(InstanceID{IdentifierType::AquariumTank, 0}, 0);
    feedObj->GetOrAdd<Identity>()->Set(InstanceID{IdentifierType::AquariumFeed, 0}, 0);
}

static void ShowOnlyGrade(const std::vector<Ptr<SceneObject>>& byGrade, int grade) {
    // Grades start at 1 and indices at 0: grade 2 shows index 1 and hides the rest. Grade 0
    // matches no index, so it hides everything.
    for (size_t i = 0; i < byGrade.size(); ++i) byGrade[i]->SetActive(int(i) + 1 == grade);
}

void IndoorAquarium::SetCurrentGrade(int grade) {
    // Only seaTanks is checked, so riverTanks must be at least as long, or at() throws below.
    if (grade < 1 || grade > std::ssize(seaTanks)) return;
    ShowOnlyGrade(seaTanks, grade);
    ShowOnlyGrade(riverTanks, grade);
    currentSea = seaTanks.at(size_t(grade - 1));
    currentRiver = riverTanks.at(size_t(grade - 1));
}

Ptr<AquariumTank> IndoorAquarium::CurrentTank(Habitat habitat) const {
    return (habitat == Habitat::Sea ? currentSea : currentRiver)->Get<AquariumTank>();
}

Ptr<BoxCollider> IndoorAquarium::CurrentBoundary(Habitat habitat) const {
    return CurrentTank(habitat)->Get<BoxCollider>();
}

void IndoorAquarium::ActiveCamera(Habitat habitat, int grade) {
    constexpr int none = 0;
    // The parent is shared, so this also lets the river cameras work. DeactiveCamera switches off
    // only the parent and leaves the choice of camera as it was.
    seaCameras.at(0)->Parent()->SetActive(true);
    ShowOnlyGrade(seaCameras, habitat == Habitat::Sea ? grade : none);
    ShowOnlyGrade(riverCameras, habitat == Habitat::River ? grade : none);
}

void IndoorAquarium::DeactiveCamera() { seaCameras.at(0)->Parent()->SetActive(false); }
