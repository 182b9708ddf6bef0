// The jobs for the clothes bags, the cabinet and the collections.
#include "core/jobs/change_job.h"
#include "core/jobs/job_helper.h"
#include "features/rewards/reward_test.h"
#include "foundation/text/format.h"
#include "protocol/interior.h"
#include "protocol/lookup.h"
#include "protocol/outfit.h"

namespace wardrobe_jobs_test {
using namespace Orvo;

// Applies one change at a time and compares the entire wardrobe as a single line of text, so an
// effect on the wrong list shows up as well.
class WardrobeJobsTest : public RewardTest {
protected:
    // Static, so that each instance can be stored as a plain function pointer in the table of
    // steps.
    template<class Change> static void Apply(const std::string& change) {
        JobHelper::Run(Jobs::ApplyChanges(MakeRecords<Change>({change})));
    }

    // Lists that are null are read as empty. The order of the parts is fixed, as the expected
    // texts depend on it.
    std::string Wardrobe() const {
        std::string all;
        for (auto& bag : me->ClothBagList) {
            all += Format("bag{0} ", bag->ClothBagRef);
            for (auto& item : OrEmpty(bag->ItemList)) all += Format("{0}x{1} ", item->EquipmentRef, item->ItemCount);
        }
        for (auto& item : OrEmpty(me->ClothCabinetItemList))
            all += Format("cabinet:{0}x{1} ", item->EquipmentRef, item->ItemCount);
        auto add = [&](std::string name, List<int32_t> refs) {
            for (int32_t ref : OrEmpty(refs)) all += Format("{0}:{1} ", name, ref);
        };
        add("had", OrNew(me->ClothRecord)->ClothList);
        add("clothes", OrNew(me->ClothCollection)->RewardedList);
        add("furniture", OrNew(me->FurnitureCollection)->RewardedList);
        // A stamp is shown only if it carries the current time. This works because the clock is
        // moved on before each step.
        if (me->ClothCollectionUpdatedAt.Get() == LocalClock::Now()) all += "clothes-stamped ";
        if (me->FurnitureCollectionUpdatedAt.Get() == LocalClock::Now()) all += "furniture-stamped ";
        // Drops the space after the last part. The text must not be empty here, so at least one
        // bag has to exist.
        all.pop_back();
        return all;
    }
};

TEST_F(WardrobeJobsTest, EachChangeTouchesOnlyItsOwnList) {
    auto bag = Apply<ClothBagChangeBase>, cabinet = Apply<ClothCabinetChangeBase>;
    auto clothes = Apply<ClothCollectionChangeBase>, furniture = Apply<FurnitureCollectionChangeBase>;
    struct Step {
        void (*apply)(const std::string&);
        std::string change, wardrobe;
    };
    // The steps build on each other, so their order matters. There is no BodyAcc bag, and its
    // change does nothing. A count of 0 removes an item or adds none. The cabinet takes the new
    // count 1 and disregards the difference of 4. Rewarding collection 7 again renews the stamp
    // without a second entry, whereas the record of clothes keeps duplicates: 5, then 6 and 5.
    const Step steps[] = {
        {bag, "'ClothBagChangeCapacity':{'ClothBagType':'Body','NewClothBagRef':21}", "bag10 bag21"},
        {bag, "'ClothBagChangeCapacity':{'ClothBagType':'BodyAcc','NewClothBagRef':31}", "bag10 bag21"},
        {bag, "'ClothBagChangeItemCount':{'ClothBagType':'Body','EquipmentRef':5,'NewItemCount':2}", "bag10 bag21 5x2"},
        {bag, "'ClothBagChangeItemCount':{'ClothBagType':'Body','EquipmentRef':5}", "bag10 bag21"},
        {cabinet, "'ClothCabinetChangeItemCount':{'EquipmentRef':5,'NewItemCount':2}", "bag10 bag21 cabinet:5x2"},
        {cabinet, "'ClothCabinetChangeItemCount':{'EquipmentRef':5,'NewItemCount':1,'DeltaItemCount':4}",
            "bag10 bag21 cabinet:5x1"},
        {cabinet, "'ClothCabinetChangeItemCount':{'EquipmentRef':6}", "bag10 bag21 cabinet:5x1"},
        {cabinet, "'ClothCabinetChangeItemCount':{'EquipmentRef':5}", "bag10 bag21"},
        {clothes, "'ClothCollectionChangeRewarded':{'CollectionRef':7}", "bag10 bag21 clothes:7 clothes-stamped"},
        {clothes, "'ClothCollectionChangeRewarded':{'CollectionRef':7}", "bag10 bag21 clothes:7 clothes-stamped"},
        {furniture, "'FurnitureCollectionChangeRewarded':{'CollectionRef':8}",
            "bag10 bag21 clothes:7 furniture:8 furniture-stamped"},
        {bag, "'ClothBagChangeRecordAdd':{'AddClothList':[5]}",
            "bag10 bag21 had:5 clothes:7 furniture:8 clothes-stamped"},
        {cabinet, "'ClothCabinetChangeRecordAdd':{'AddClothList':[6,5]}",
            "bag10 bag21 had:5 had:6 had:5 clothes:7 furniture:8 clothes-stamped"},
    };
    // The HeadAcc bag is there as a witness: no step concerns it, so it has to stay bag10
    // throughout.
    me->ClothBagList =
        MakeRecords<ClothBag>({"'ClothBagType':'HeadAcc','ClothBagRef':10", "'ClothBagType':'Body','ClothBagRef':20"});
    // The first change to the cabinet has to create the list.
    me->ClothCabinetItemList = nullptr;
    for (auto& step : steps) {
        // Makes the stamps of earlier steps old, so that the text shows just those of the current
        // one.
        LocalClock::Set(LocalClock::Now() + Minutes(1));
        step.apply(step.change);
        EXPECT_EQ(Wardrobe(), step.wardrobe) << step.change;
    }
}
}
