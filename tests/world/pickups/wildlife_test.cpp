// Wild animals, flowers and shellfish, on the real map.
#include "core/events/timer_manager.h"
#include "core/events/world_event_manager.h"
#include "core/game/server_clock.h"
#include "core/resources/resource_helper.h"
#include "core/resources/resource_manager.h"
#include "engine/render/renderer.h"
#include "jobs/production/wildlife_jobs.h"
#include "protocol/farm.h"
#include "protocol/ranch.h"
#include "state/production/wildlife_data.h"
#include "state/town/field_object_data.h"
#include "state/town/resident_data.h"
#include "town_map_test.h"
#include "world/creatures/animal_controller.h"
#include "world/creatures/animal_manager.h"
#include "world/effects/level_lock.h"
#include "world/pickups/flower_manager.h"
#include "world/pickups/shellfish_manager.h"
#include "world/sites/field_slot.h"

namespace {
// Uses the animal and flower slots of the real map. The constructor enters them in DataManager by
// their index and then has the managers load them. Tests add records with a due time, let time
// pass with Live and look at the controllers, the cells and the materials.
struct WildlifeTest : TownMapTest {
    static constexpr int32_t Rabbit = 1, Fox = 2, LevelOfFox = 8, Daisy = 30201, LevelOfDaisy = 9;
    DataManager& data = DataManager::Instance();
    AnimalManager& animals = AnimalManager::Instance();
    FlowerManager& flowers = FlowerManager::Instance();

    WildlifeTest() {
        // The player is at home in this town, not a visitor.
        me->HomeTownID = data.Town->ID;
        data.Town->SetTownRefID(MainMap);
        ResourceHelper::Initialize();
        ResourceManager::Instance().Activate();
        WorldEventManager::Instance().Awake();
        for (auto& slot : scene.FieldSlot->GetAllInChildren<FieldSlot>()) data.FieldSlots[slot->slotIndex] = slot;
        for (auto& slot : scene.FieldSlot->GetAllInChildren<AnimalSlot>()) data.AnimalSlots[slot->slotIndex] = slot;
        animals.LoadSlots();
        flowers.LoadSlots();
    }

    // Lets time pass with working timers and loads all models as soon as they are requested.
    static void Live(float seconds) {
        // One round lasts 0.05 s. Timers run first, so a model that a timer requests is loaded
        // before the frame of the same round.
        for (float time = 0; time < seconds; time += 0.05f) {
            TimerManager::Instance().Update();
            ResourceManager::Instance().Flush();
            ResourceManager::Instance().Update();
            RunFrames(1, 0.05f);
        }
    }
    void LevelUpTo(int level) {
        // The level is stored before the event is sent, and the events are flushed here, so
        // listeners have reacted with the new level when the call returns.
        data.Resident->Level = level;
        WorldEventManager::Instance().SendEvent(E_WORLD_EVENT::PLAYER_LEVEL_UP, {int16_t(level)});
        WorldEventManager::Instance().FlushEvents();
    }
    // Reads 1, fully opaque, if the material has no such value. ShadowOf does the same for the
    // strength of the shadow.
    static float AlphaOf(Ptr<SceneObject> model) {
        return model->GetInChildren<Renderer>()->Materials()[0]->GetFloat("_Alpha", 1);
    }
    static float ShadowOf(Ptr<AnimalObject> animal) {
        return animal->object->Find("FX_Shadow")->Get<Renderer>()->Materials()[0]->GetFloat("_Share", 1);
    }

    // Enters an animal in the data without showing it; ApplyAnimal or AddToFreeSlot does that. The
    // number is the size of the map plus one, so it is unique as long as no entry has been erased.
    // A positive dueIn puts the creation time into the future.
    Ref<AnimalData> NewAnimal(int32_t kind, float dueIn = 0) {
        auto animal = New<Orvo::Animal>();
        animal->AnimalNo = int32_t(data.Animals.size()) + 1;
        animal->AnimalRef = kind;
        animal->CreatedAt = ServerClock->Now() + Seconds(dueIn);
        return data.Animals[animal->AnimalNo] = New<AnimalData>(animal);
    }
    // Waits 1.5 s, which is enough for the animal to fade in completely. It returns whichever
    // controller the manager gives, so call it while no other animal is shown.
    Ref<AnimalController> GrownAnimal() {
        animals.AddToFreeSlot(NewAnimal(Rabbit));
        Live(1.5f);
        return animals.GetAnimalController();
    }

    // Plants a daisy that blooms after dueIn seconds. The manager chooses the place itself, so
    // slotNo identifies the flower and not its position.
    void Plant(int16_t slotNo, float dueIn = 0) {
        auto slot = New<Orvo::FlowerSlot>();
        slot->SlotNo = slotNo;
        slot->FlowerRef = Daisy;
        slot->GrowAt = ServerClock->Now() + Seconds(dueIn);
        flowers.Plant(slot);
    }
    bool IsTaken(GridPos cell) const { return grids.GetGrid(true, cell)->TestOccupant(GridOccupants::Relic); }
};

TEST_F(WildlifeTest, AnimalsUseTheSlotsOfTheirLevelAndStayOnLandNearThem) {
    constexpr size_t slotsOfANewcomer = 6;
    // Two more rabbits than there are slots for this level; the surplus ones must get no
    // controller.
    for (size_t i = 0; i < slotsOfANewcomer + 2; ++i) NewAnimal(Rabbit);
    Jobs::ApplyAnimal();
    ASSERT_EQ(animals.Ctrls.size(), slotsOfANewcomer);
    std::set<int> slots, moved;
    std::map<int, std::optional<Vec2>> setOutFrom; // where walking animals have started
    // 2000 rounds of 0.05 s are 100 s, time enough for the animal of each slot to leave its home
    // cell at least once.
    for (int frame = 0; frame < 2000; ++frame) {
        Live(0.05f);
        for (auto& [id, animal] : animals.Ctrls) {
            GridPos home = data.AnimalSlots.at(animal->Data->SlotID)->GetGridPos(),
                    at = animal->Object->CurrentGridPos();
            // An animal may roam from its slot's cell up to 3 cells further on both axes.
            ASSERT_TRUE(GridRect({home.gridX, home.gridX + 3, home.gridY, home.gridY + 3})
                    .IsInRectPos(animal->Object->currentPosition));
            ASSERT_TRUE(grids.IsWalkable(true, at.gridX, at.gridY)) << at.gridX << ", " << at.gridY;
            slots.insert(animal->Data->SlotID);
            if (at != home) moved.insert(animal->Data->SlotID);
            // Holds the position where the current walk began, and is empty while the animal isn't
            // walking.
            auto& from = setOutFrom[animal->Data->SlotID];
            auto state = animal->GetAnimalCurrentState();
            if (state != E_ANIMAL_STATE::WALK && state != E_ANIMAL_STATE::RUN) {
                // An empty optional differs from any position, so this can fail only for an animal
                // that has just ended a walk.
                EXPECT_NE(animal->Object->currentPosition, from) << "it has walked to where it already was";
                from.reset();
            } else if (!from)
                from = animal->Object->currentPosition;
        }
    }
    EXPECT_EQ(slots.size(), slotsOfANewcomer);
    EXPECT_EQ(moved, slots);
}

TEST_F(WildlifeTest, AnAnimalAppearsAtItsLevelAndTimeUnlessItIsRemoved) {
    // The fox has to wait for its level and its time, 5 s from now. The other two are removed
    // while they still wait, one for its level and one for its time, and must not appear later.
    auto fox = NewAnimal(Fox, /*dueIn=*/5), removedFox = NewAnimal(Fox), removedRabbit = NewAnimal(Rabbit, /*dueIn=*/1);
    Jobs::ApplyAnimal();
    animals.Despawn(removedFox->InstanceID);
    animals.Despawn(removedRabbit->InstanceID);
    LevelUpTo(LevelOfFox - 1);
    Live(2);
    LevelUpTo(LevelOfFox);
    // The level is reached after 2 s, and after 4 s the fox still isn't due. The next 1.5 s take
    // it 0.5 s past its time, in the middle of the fade.
    Live(2);
    EXPECT_TRUE(animals.Ctrls.empty());
    Live(1.5f);
    ASSERT_EQ(animals.Ctrls.size(), 1u);
    EXPECT_EQ(animals.FindByRefID(Fox), animals.Ctrls.at(fox->InstanceID)->GetSceneObject());
    auto appearing = animals.GetAnimalController()->Object;
    EXPECT_LT(AlphaOf(appearing->Model()), 0.5f) << "it fades in";
    EXPECT_EQ(ShadowOf(appearing), AlphaOf(appearing->Model()));
    Live(1);
    EXPECT_EQ(ShadowOf(appearing), 1);
}

TEST_F(WildlifeTest, AnAnimalThatIsRemovedBeforeItAppearsGivesItsSlotBack) {
    // Each of the three waits for something else: its time, its level, or the end of hiding.
    auto early = NewAnimal(Rabbit, /*dueIn=*/60), locked = NewAnimal(Fox), hidden = NewAnimal(Rabbit);
    Jobs::ApplyAnimal();
    animals.HideAll();
    // Uses up the free slots until the result is no longer positive. After that, a slot can be
    // popped only if a Despawn has given it back.
    while (animals.PopEmptySlot() > 0) {}
    for (auto& animal : {early, locked, hidden}) {
        animals.Despawn(animal->InstanceID);
        EXPECT_EQ(animals.PopEmptySlot(), animal->SlotID);
    }
}

TEST_F(WildlifeTest, AStoppedAnimalStaysUntilTheTownIsShownAgain) {
    auto rabbit = GrownAnimal();
    // Forces the animal to stand on guard. It stays there for the 40 s below and sets out again
    // only after the town has been left and shown once more.
    rabbit->UpdateIdleStateForce();
    EXPECT_EQ(rabbit->GetAnimalCurrentState(), E_ANIMAL_STATE::GUARD);
    Vec2 place = rabbit->Object->currentPosition;
    Live(40);
    EXPECT_EQ(rabbit->Object->currentPosition, place);
    scene.SetIndoorMode(true);
    scene.SetIndoorMode(false);
    // Ends as soon as the animal has moved; 200 s is just the limit.
    for (int second = 0; second < 200 && rabbit->Object->currentPosition == place; ++second) Live(1);
    EXPECT_NE(rabbit->Object->currentPosition, place);
}

TEST_F(WildlifeTest, AChasedAnimalDisappearsAfterASecondAndItsModelCanBeReused) {
    auto rabbit = GrownAnimal();
    auto model = rabbit->Object->Model();
    // With no slot left, the next animal can only get the one that this rabbit gives back.
    while (animals.PopEmptySlot() > 0) {}
    rabbit->Disappear();
    Live(0.5f);
    EXPECT_LT(AlphaOf(model), 0.5f);
    EXPECT_EQ(ShadowOf(rabbit->Object), AlphaOf(model));
    // Neither a forced state nor a change between indoors and outdoors may stop the disappearance.
    // It is over after 0.5 + 0.7 = 1.2 s.
    rabbit->UpdateIdleStateForce();
    scene.SetIndoorMode(true);
    scene.SetIndoorMode(false);
    Live(0.7f);
    EXPECT_TRUE(animals.Ctrls.empty() && scene.AnimalGroup->Children().empty());
    EXPECT_EQ(AlphaOf(model), 1) << "models in the pool must be opaque";

    auto next = GrownAnimal();
    EXPECT_EQ(next->Data->SlotID, rabbit->Data->SlotID);
    // The second rabbit reuses the model from the pool and has to be fully visible again after the
    // first one's fade.
    EXPECT_EQ(next->Object->Model(), model);
    EXPECT_EQ(AlphaOf(model), 1);
}

TEST_F(WildlifeTest, HiddenAnimalsComeBackToTheirSlots) {
    int slot = GrownAnimal()->Data->SlotID;
    animals.HideAll();
    Live(0.2f);
    EXPECT_TRUE(scene.AnimalGroup->Children().empty());
    animals.UnhideAll();
    // A hidden animal keeps its slot and comes back on the slot's own cell, wherever it was
    // before.
    EXPECT_EQ(animals.GetAnimalController()->Object->CurrentGridPos(), data.AnimalSlots.at(slot)->GetGridPos());

    animals.HideAll();
    // Unloading while the animals are hidden must also clear the list from which UnhideAll brings
    // them back.
    animals.UnloadTown(/*switchTown=*/false);
    animals.UnhideAll();
    EXPECT_FALSE(animals.GetAnimalController()) << "they belonged to another town";
}

TEST_F(WildlifeTest, AFlowerBloomsOnTimeIsLockedByLevelAndFadesWhenPicked) {
    Plant(1, /*dueIn=*/2);
    Live(1.5f);
    EXPECT_FALSE(flowers.Find(1));
    Live(1);
    // Reshowing the town must not break the fade that began 0.5 s ago, nor lose the flower.
    scene.SetIndoorMode(true); // while it fades in
    scene.SetIndoorMode(false);
    Live(1);
    auto daisy = flowers.Find(1);
    ASSERT_TRUE(daisy);
    auto lock = daisy->Object->Get<LevelLock>()->Icon();
    // The lock hangs 1.5 above the flower until the player reaches the flower's level.
    EXPECT_EQ(lock->WorldPosition(), (daisy->Object->object->WorldPosition() + Vec3{0, 1.5f, 0}));
    LevelUpTo(LevelOfDaisy);
    EXPECT_EQ(AlphaOf(daisy->Object->Model()), 1);

    daisy->OnPickUpField();
    Live(1.2f);
    EXPECT_FALSE(lock);
    auto model = daisy->Object->Model();
    EXPECT_EQ(AlphaOf(model), 0);
    // Picking fades the flower out but leaves its cell taken. Despawn frees the cell, removes the
    // object and makes the model opaque again for its next use.
    EXPECT_TRUE(IsTaken(daisy->Data->GridPos));
    flowers.Despawn(1);
    RunFrames(1);
    EXPECT_TRUE(!IsTaken(daisy->Data->GridPos) && scene.WildGroup->Children().empty());
    EXPECT_EQ(AlphaOf(model), 1);
}

TEST_F(WildlifeTest, FlowersFreeTheirPlacesAndDoNotAppearInTheNextTown) {
    constexpr int16_t places = 20;
    // The second round plants the same numbers again, so the places of the first have to be freed.
    // Number 21 finds no place. Odd numbers bloom after 1 s and even ones at once, so both ways
    // are mixed.
    for (int round = 0; round < 2; ++round)
        for (int16_t no = 1; no <= places + 1; ++no) Plant(no, /*dueIn=*/no % 2);
    Live(1.5f);
    std::set<int> taken;
    for (auto [id, flower] : flowers.Ctrls) taken.insert(flower->Data->FieldSlotNo);
    EXPECT_EQ(taken.size(), size_t(places));

    // This flower is still waiting for its time when the town is unloaded, and its timer must not
    // show it in the next one. The flower planted after the switch finds no place there.
    Plant(1, /*dueIn=*/1);
    flowers.UnloadTown(/*switchTown=*/true);
    data.Town->TownRefID = 2;
    flowers.LoadSlots();
    Plant(2);
    Live(2);
    EXPECT_TRUE(flowers.Ctrls.Count() == 0 && scene.WildGroup->Children().empty());
}

TEST_F(WildlifeTest, ShellfishAreHiddenDuringAGameAndReturnToTheirPlaces) {
    auto& beach = ShellfishManager::Instance();
    // Returns the data if the shellfish got a place, and null if the beach is full, which ends the
    // loop at the end of the test.
    auto settle = [&](int32_t no, float dueIn) {
        auto record = New<Orvo::Shellfish>();
        record->ShellfishNo = no;
        record->CreatedAt = ServerClock->Now() + Seconds(dueIn);
        auto shellfish = New<ShellfishData>(record);
        return beach.AddToFreeSlot(shellfish) ? shellfish : nullptr;
    };
    beach.LoadSlots();
    // One lies on the beach already, one will be removed while hidden, and one becomes due while
    // the beach is hidden.
    auto lying = settle(1, 0), removed = settle(2, 0), coming = settle(3, 2);
    beach.HideAll();
    beach.Despawn(removed->InstanceID);
    Live(3);
    EXPECT_EQ(beach.Ctrls.Count(), 0);
    EXPECT_FALSE(IsTaken(lying->GridPos));

    beach.UnhideAll();
    // The shellfish whose time came during hiding must appear now, together with the one that was
    // there before.
    EXPECT_EQ(beach.Ctrls.Count(), 2);
    EXPECT_TRUE(IsTaken(lying->GridPos) && IsTaken(coming->GridPos));
    auto [x, y] = lying->GridPos;
    EXPECT_EQ(beach.FindInRect({x, x, y, y}).size(), 1u);

    bool isPlaceFreeAgain = false;
    // Fills the beach with shellfish that aren't due for 60 s, so they just reserve places. One of
    // them must get the place of the removed one.
    for (int32_t no = 4; auto next = settle(no, 60); ++no) isPlaceFreeAgain |= next->SlotID == removed->SlotID;
    EXPECT_TRUE(isPlaceFreeAgain);
}
}
