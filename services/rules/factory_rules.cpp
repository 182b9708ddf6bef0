#include "protocol/factory.h"
#include "protocol/town.h"
#include "services/rules/player.h"

namespace Rules {
static Ref<Factory> MyFactory(int no) {
    return Need(Find(MyTown().FactoryList, &Factory::FactoryNo, no), FactoryResult::BadFactoryNo);
}

RULE(FactoryProductAdd) {
    auto factory = MyFactory(req.FactoryNo);
    auto recipe = Need(Row<Blueprint::FactoryRecipe>(req.ItemRef), FactoryResult::BadRecipeRef);
    Need(recipe->Factory == factory->FactoryRef, FactoryResult::BadRecipeFactory);
    NeedLevel(recipe->LevLimit);
    auto queue = factory->ProductList;
    Need(std::ranges::count_if(queue, [](auto& p) { return p->FinishAt > Now(); }) < factory->Capacity,
        FactoryResult::OverflowQueue);
    for (auto& material : {recipe->Material1, recipe->Material2, recipe->Material3}) Spend(material);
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
