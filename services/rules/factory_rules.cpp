/*
 * Gives players their workshops, at the start and as their level rises, and runs each workshop's
 * queue of products. Adding a product takes its materials and fixes its finishing time at once, so
 * the clock alone decides when it is done. Collecting takes finished products out of the queue by
 * number and hands over goods and experience.
 */
#include "protocol/avatar.h"
#include "protocol/factory.h"
#include "protocol/town.h"
#include "services/rules/player.h"

namespace Rules {
static Ref<Factory> MyFactory(int no) {
    return Need(Find(MyTown().FactoryList, &Factory::FactoryNo, no), FactoryResult::BadFactoryNo);
}

static void AddBuiltFactory(Ref<Blueprint::Factory> kind, Ref<GrPos> pos) {
    auto factories = MyTown().FactoryList;
    Add(factories, Make<Factory>(NextNo(factories, &Factory::FactoryNo), kind->ID, MainTownRef, pos,
                       Blueprint::Direction::South, kind->DefaultSlot, FactoryState::Normal));
}

ON(NewPlayer) {
    for (auto& preset : Presets(Blueprint::PresetType::Factory))
        AddBuiltFactory(Row<Blueprint::Factory>(preset->ID), preset->Pos);
}

ON(Grown) {
    for (auto [id, kind] : Table<Blueprint::Factory>())
        if (kind->LevLimit1 <= MyLevel() && !Find(MyTown().FactoryList, &Factory::FactoryRef, id))
            AddBuiltFactory(
                kind, event.land.Take(RowWith(&Blueprint::FactorySkin::Factory, id)->Area, District::Workshops));
}

RULE(FactoryProductAdd) {
    auto factory = MyFactory(req.FactoryNo);
    auto recipe = Need(Row<Blueprint::FactoryRecipe>(req.ItemRef), FactoryResult::BadRecipeRef);
    Need(recipe->Factory == factory->FactoryRef, FactoryResult::BadRecipeFactory);
    NeedLevel(recipe->LevLimit);
    auto queue = factory->ProductList;
    // Finished products that wait to be collected take up no capacity.
    Need(std::ranges::count_if(queue, [](auto& p) { return p->FinishAt > Now(); }) < factory->Capacity,
        FactoryResult::OverflowQueue);
    SpendMaterials(recipe);
    // Products are made one after another. If it is 12:00 and the last one finishes at 12:10, a
    // recipe of 300 seconds is done at 12:15; behind an idle queue, at 12:05. This relies on the
    // last entry being the latest.
    DateTime done = std::max(Now(), queue.empty() ? Now() : queue.back()->FinishAt) + Seconds(recipe->ProcessTime);
    auto product = Add(queue, Make<FactoryProduct>(NextNo(queue, &FactoryProduct::ProductNo), recipe->ID, done));
    Show(Make<FactoryProductChangeAdd>(req.FactoryNo, product));
    Did(Blueprint::MainQuestActionType::FactoryProductAdd, recipe->ID);
}

RULE(FactoryProductCollect) {
    auto factory = MyFactory(req.Product->FactoryNo);
    for (int64_t no : req.Product->ProductNoList) {
        auto product = Need(Find(factory->ProductList, &FactoryProduct::ProductNo, no), FactoryResult::BadProductNo);
        Need(product->FinishAt <= Now(), FactoryResult::NotFinishProduct);
        // Removed at once, so a number listed twice isn't found the second time and is refused.
        Remove(factory->ProductList, product);
        int count = Row<Blueprint::FactoryRecipe>(product->ItemRef)->Quantity;
        Gain(product->ItemRef, count);
        AddExp(Row<Blueprint::Stuff>(product->ItemRef)->Exp);
        Did(Blueprint::MainQuestActionType::FactoryProductCollect, product->ItemRef, count);
    }
    auto update = Make<FactoryProductChangeUpdate>(factory->FactoryNo);
    update->RemoveNoList = req.Product->ProductNoList;
    Show(update);
}
}
