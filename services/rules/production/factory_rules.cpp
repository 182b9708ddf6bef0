// Factories: building them, their queues, their skins and their skills.
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/constant.h"
#include "protocol/factory.h"
#include "protocol/money.h"
#include "protocol/order.h"
#include "protocol/town.h"
#include "services/rules/avatar/skills.h"
#include "services/rules/player.h"
#include <array>
#include <utility>

namespace Rules {
static Ref<Factory> MyFactory(int no) {
    return Need(Find(MyTown().FactoryList, &Factory::FactoryNo, no), FactoryResult::BadFactoryNo);
}

// For adding products and buying slots, which need a finished building. The other rules for the
// queue use MyFactory, as they need a product that is already in it.
static Ref<Factory> MyBuiltFactory(int no) {
    auto factory = MyFactory(no);
    Need(factory->State == FactoryState::Normal, FactoryResult::BadFactoryState);
    return factory;
}

// Players up to the level in the constant `freeLevel` pay nothing.
static void PayUnlessBeginner(Blueprint::ConstantType freeLevel, int crystals, int shownPrice) {
    if (MyLevel() > Constant(freeLevel)) PayCrystals(crystals, shownPrice);
}

// ---- the queue
// ProductList has the finished products first, and then the others in their order.

namespace {
// A product that isn't finished, with the time it needs. Changes to the queue follow one pattern:
// get the tasks, change the list, and let Schedule turn the tasks into new finishing times.
struct FactoryTask {
    Ref<FactoryProduct> product;
    TimeSpan timeLeft; // for this product alone, without waiting for those before it
};
}

static bool IsOnHold(const FactoryProduct& product) { return product.State == FactoryProductState::Hold; }

static TimeSpan TimeOfRecipe(int recipeRef) {
    // The skill is applied when this is called. The time of a product on hold is therefore
    // calculated anew at each change of the queue, until the product is scheduled.
    return TimeWithSkill(Blueprint::SkillType::Factory, Seconds(Row<Blueprint::FactoryRecipe>(recipeRef)->ProcessTime));
}

// FinishAt includes the wait for earlier products, so each task's time is the difference from the
// one before. Products that finish in 10 and 25 minutes give tasks of 10 and 15. Finished products
// are left out.
static std::vector<FactoryTask> TasksOf(const Factory& factory) {
    std::vector<FactoryTask> tasks;
    DateTime start = Now();
    for (auto& product : factory.ProductList) {
        // Has to be tested first: Schedule gives products on hold an empty FinishAt, so by their
        // time alone they would look finished.
        if (IsOnHold(*product))
            tasks.push_back({product, TimeOfRecipe(product->ItemRef)});
        else if (product->FinishAt > Now())
            tasks.push_back({product, product->FinishAt - std::exchange(start, product->FinishAt)});
    }
    return tasks;
}

// Sets when each task finishes. Products that the factory has no room for are on hold until others are collected.
static void Schedule(const Factory& factory, const std::vector<FactoryTask>& tasks) {
    // Finished products take up room until they are collected. With a maximum of 6 and a list of 7
    // that has 3 tasks, 4 are finished, which leaves room for 2 tasks and puts the third on hold.
    auto room = Constant(Blueprint::ConstantType::FactoryProductQueueMax) -
                (std::ssize(factory.ProductList) - std::ssize(tasks));
    DateTime end = Now();
    for (auto& [product, timeLeft] : tasks) {
        // Once the room is used up, no later task fits either, so the products on hold are always
        // the last ones.
        bool fits = room-- > 0;
        end = end + timeLeft;
        product->State = fits ? FactoryProductState::WaitOrComplete : FactoryProductState::Hold;
        product->FinishAt = fits ? end : DateTime();
    }
}

// Removes products from the list, finished or not. The others keep their progress.
static void RemoveProducts(Ref<Factory> factory, List<int64_t> numbers) {
    auto isMeant = [&](const Ref<FactoryProduct>& product) { return std::ranges::count(numbers, product->ProductNo); };
    // The tasks are taken before anything is erased, because their times depend on their
    // neighbours. If products finish in 10, 25 and 40 minutes and the second is removed, the third
    // keeps its 15 minutes and finishes in 25. Taken afterwards, its task would have 30 minutes.
    auto tasks = TasksOf(*factory);
    std::erase_if(tasks, [&](auto& task) { return isMeant(task.product); });
    erase_if(factory->ProductList, isMeant);
    Schedule(*factory, tasks);

    auto update = Make<FactoryProductChangeUpdate>(factory->FactoryNo);
    update->RemoveNoList = numbers;
    // All remaining tasks are sent, because the removal can change the time of each, and can end
    // the hold of some.
    for (auto& [product, timeLeft] : tasks)
        Add(update->UpdateList, Make<FactoryProductSimple>(product->ProductNo, product->FinishAt, product->State));
    TellTown(update);
}

static Ref<FactoryProduct> ProductOf(const Factory& factory, int64_t no) {
    return Need(Find(factory.ProductList, &FactoryProduct::ProductNo, no), FactoryResult::BadProductNo);
}

static Ref<FactoryProduct> WorkingProductOf(const Factory& factory, int64_t no) {
    auto product = ProductOf(factory, no);
    Need(!IsOnHold(*product), FactoryResult::BadProductState);
    Need(product->FinishAt > Now(), FactoryResult::AlreadyFinishProduct);
    // Only the first unfinished product is being made, and only that one can be sped up. The
    // checks above ensure that there is at least one task here.
    Need(TasksOf(factory).front().product == product, FactoryResult::BadProductNo);
    return product;
}

// Moves all scheduled products by the same time, so the time that each needs stays the same.
// Products on hold have no time to move. The client gets the change as a negative time.
static void BringForward(const Factory& factory, TimeSpan saved) {
    for (auto& product : factory.ProductList)
        if (product->FinishAt > Now()) product->FinishAt = product->FinishAt - saved;
    TellTown(Make<FactoryProductChangeTimeSkip>(factory.FactoryNo, TimeSpan() - saved));
}

static void FinishAtOnce(const Factory& factory, Ref<FactoryProduct> working) {
    // Saves just what the working product still needs, so the next one starts now with its full
    // time. If they finish in 10 and 25 minutes, the second then finishes in 15.
    BringForward(factory, working->FinishAt - Now());
    working->FinishAt = JustNow();
}

static TimeSpan SpendLightning(int ticketRef, int count) { // returns the time that the tickets save
    auto ticket = Row<Blueprint::Ticket>(ticketRef);
    Need(ticket && ticket->Type == Blueprint::TicketType::Lightning, FactoryResult::BadTicket);
    Need(count > 0, FactoryResult::BadTicketCount);
    // The tickets are spent before the caller knows whether the time that they save is enough.
    Spend(Stock::Ticket, ticketRef, count);
    return Minutes(count * Constant(Blueprint::ConstantType::LightningTicketFactorySkipTimeMinute));
}

static Ref<FactoryProduct> Enqueue(Ref<Factory> factory, int recipeRef, TimeSpan time) {
    // Taken before the new product is added, because that has no FinishAt yet and TasksOf couldn't
    // tell its time. Its task is added by hand below.
    auto tasks = TasksOf(*factory);
    auto queue = factory->ProductList;
    auto product = Add(queue, Make<FactoryProduct>(NextNo(queue, &FactoryProduct::ProductNo), recipeRef));
    tasks.push_back({product, time});
    Schedule(*factory, tasks);
    return product;
}

RULE(FactoryProductAdd) {
    auto factory = MyBuiltFactory(req.FactoryNo);
    auto recipe = Need(Row<Blueprint::FactoryRecipe>(req.ItemRef), FactoryResult::BadRecipeRef);
    Need(recipe->Factory == factory->FactoryRef, FactoryResult::BadRecipeFactory);
    NeedLevel(recipe->LevLimit);
    // Capacity limits the unfinished products only. With a capacity of 3, a factory with 2
    // finished and 2 unfinished products accepts another, but not one with 3 unfinished. How many
    // are scheduled is a separate limit, in Schedule.
    Need(std::ssize(TasksOf(*factory)) < factory->Capacity, FactoryResult::OverflowQueue);
    SpendMaterials(recipe);
    TellTown(Make<FactoryProductChangeAdd>(req.FactoryNo, Enqueue(factory, recipe->ID, TimeOfRecipe(recipe->ID))));
    AnnounceDeed(Blueprint::MainQuestActionType::FactoryProductAdd, recipe->ID);
}

static void CollectProducts(const FactoryProductCollect& wanted) {
    auto factory = MyFactory(wanted.FactoryNo);
    for (int64_t no : wanted.ProductNoList) {
        auto product = ProductOf(*factory, no);
        // The products stay in the list until the loop is over, so a number that is sent twice
        // would be found twice and rewarded twice.
        Need(std::ranges::count(wanted.ProductNoList, no) == 1, FactoryResult::BadProductNoList);
        Need(!IsOnHold(*product) && product->FinishAt <= Now(), FactoryResult::NotFinishProduct);
        int count = Row<Blueprint::FactoryRecipe>(product->ItemRef)->Quantity;
        Gain(product->ItemRef, count);
        AddProductionExp(Blueprint::SkillType::Factory, product->ItemRef);
        AnnounceDeed(Blueprint::MainQuestActionType::FactoryProductCollect, product->ItemRef, count);
    }
    // Collecting makes room, so this also schedules products that were on hold.
    RemoveProducts(factory, wanted.ProductNoList);
}

RULE(FactoryProductCollect) { CollectProducts(*req.Product); }

RULE(FactoryProductCollectMulti) {
    for (auto& wanted : req.ProductList) CollectProducts(*wanted);
}

RULE(FactoryProductFinishNow) {
    auto factory = MyFactory(req.FactoryNo);
    auto product = WorkingProductOf(*factory, req.ProductNo);
    // The price is for the rest of the working product alone, and has to be calculated before
    // FinishAtOnce changes its time.
    PayUnlessBeginner(Blueprint::ConstantType::FreePlayFactoryProductFinishNowLevel,
        PriceOfWait(product->FinishAt, &Blueprint::TimeCost::FactoryProductionTime), req.CostCrystalSum);
    FinishAtOnce(*factory, product);
}

RULE(FactoryProductFinishNowByTicket) {
    auto factory = MyFactory(req.FactoryNo);
    auto product = WorkingProductOf(*factory, req.ProductNo);
    // The tickets have to cover all the time that is left, and what they save beyond it is lost.
    // If a ticket saves 10 minutes and 12 are left, one ticket is refused, and two finish the
    // product without speeding up the next.
    Need(Now() + SpendLightning(req.TicketRef, req.TicketCount) >= product->FinishAt, FactoryResult::BadTicketCount);
    FinishAtOnce(*factory, product);
}

RULE(FactoryProductTimeSkip) { // a ticket can't save more than the working product's time
    auto factory = MyFactory(req.FactoryNo);
    auto product = WorkingProductOf(*factory, req.ProductNo);
    BringForward(*factory, std::min(SpendLightning(req.TicketRef, 1), product->FinishAt - JustNow()));
}

static void NeedReorderSkill(const Factory& factory) {
    bool isRunning = std::ranges::any_of(Me().FactorySkillList, [&](auto& skill) {
        // The skill belongs to a kind of factory, so it is valid for all factories of that kind
        // until it ends.
        return Row<Blueprint::FactorySkill>(skill->SkillRef)->Factory == factory.FactoryRef && skill->EndAt > Now();
    });
    Need(isRunning, FactoryResult::BadFactorySkillState);
}

RULE(FactoryProductRemove) {
    auto factory = MyFactory(req.FactoryNo);
    NeedReorderSkill(*factory);
    auto product = ProductOf(*factory, req.ProductNo);
    Need(IsOnHold(*product) || product->FinishAt > Now(), FactoryResult::AlreadyFinishProduct);
    auto recipe = Row<Blueprint::FactoryRecipe>(product->ItemRef);
    // All materials come back, even if the product is already being made.
    for (auto& material : {recipe->Material1, recipe->Material2, recipe->Material3})
        if (material) Gain(material->ItemRef, material->Count);
    RemoveProducts(factory, {req.ProductNo});
}

// The client sorts products by number, so they all get new ones. A product that is moved back keeps its progress.
RULE(FactoryProductReorder) {
    auto factory = MyFactory(req.FactoryNo);
    NeedReorderSkill(*factory);
    auto oldTasks = TasksOf(*factory);
    // Together with the search and the erasing below, this ensures that each unfinished product is
    // named exactly once. For products 4 and 5, the list 4, 4 has the right size, but the second 4
    // is no longer found.
    Need(req.ProductNoList.size() == oldTasks.size(), FactoryResult::BadProductNoList);
    auto change = Make<FactoryProductChangeReorder>(req.FactoryNo);
    change->RemoveNoList = req.ProductNoList;

    std::vector<FactoryTask> tasks;
    int64_t nextNo = NextNo(factory->ProductList, &FactoryProduct::ProductNo);
    for (int64_t no : req.ProductNoList) {
        auto task = std::ranges::find(oldTasks, no, [](auto& old) { return old.product->ProductNo; });
        Need(task != oldTasks.end(), FactoryResult::BadProductNoList);
        // The new products are added at the end in the wanted order, and the old ones removed. So
        // they follow the finished products, which keep their places and numbers.
        auto renumbered = Add(factory->ProductList, Make<FactoryProduct>(nextNo++, task->product->ItemRef));
        // The message and the factory share the same product. The times that Schedule sets below
        // are therefore in the message, too, which is why it is sent last.
        tasks.push_back({Add(change->AddProductList, renumbered), task->timeLeft});
        Remove(factory->ProductList, task->product);
        oldTasks.erase(task);
    }
    Schedule(*factory, tasks);
    TellTown(change);
}

RULE(FactoryCapacityUpgrade) {
    auto factory = MyBuiltFactory(req.FactoryNo);
    auto kind = Row<Blueprint::Factory>(factory->FactoryRef);
    // Slots are bought one at a time.
    Need(req.Capacity == factory->Capacity + 1, FactoryResult::BadCapacity);
    Need(req.Capacity <= kind->MaxSlot, FactoryResult::OverflowCapacity);
    std::array prices{kind->Slot1, kind->Slot2, kind->Slot3, kind->Slot4, kind->Slot5, kind->Slot6, kind->Slot7};
    // The index is the number of slots bought so far. A factory that began with 2 slots and now
    // has 4 pays the third price, Slot3.
    Pay(Crystal, prices.at(size_t(factory->Capacity - kind->DefaultSlot)));
    factory->Capacity = req.Capacity;
    TellTown(From<FactoryChangeCapacity>(factory));
}

// ---- building

// Adds a factory in the main town, already built.
static Ref<Factory> AddFactory(Ref<Blueprint::Factory> kind, Ref<GrPos> pos) {
    auto factories = MyTown().FactoryList;
    return Add(factories, Make<Factory>(NextNo(factories, &Factory::FactoryNo), kind->ID, MainTownRef, pos,
                              Blueprint::Direction::South, kind->DefaultSlot, FactoryState::Normal));
}

namespace {
struct FactoryOffer {
    int level = 0; // 0: a town can't have any more
    int coins = 0, crystals = 0, minutes = 0;
};
}

// The terms depend on how many factories of this kind the town has, including those still being
// built. The first costs only coins, and after three there is no further offer.
static FactoryOffer OfferOfNext(const Blueprint::Factory& kind) {
    switch (std::ranges::count(MyTown().FactoryList, kind.ID, [](auto& factory) { return factory->FactoryRef; })) {
    case 0: return {kind.LevLimit1, kind.Price1, 0, kind.BuildTime1};
    case 1: return {kind.LevLimit2, kind.Price2, kind.CrystalPrice2, kind.BuildTime2};
    case 2: return {kind.LevLimit3, kind.Price3, kind.CrystalPrice3, kind.BuildTime3};
    default: return {};
    }
}

RULE(FactoryAdd) {
    auto kind = Need(Row<Blueprint::Factory>(req.FactoryRef), FactoryResult::BadFactoryRef);
    auto offer = OfferOfNext(*kind);
    // A level of 0 counts as a failure for Need, so it refuses a fourth factory before its level
    // is compared.
    NeedLevel(Need(offer.level, FactoryResult::OverflowFactory));
    // A price in crystals replaces the one in coins, and the two are never paid together.
    offer.crystals > 0 ? Pay(Crystal, offer.crystals) : Pay(Coin, offer.coins);
    auto factory = AddFactory(kind, req.Pos);
    Place(*factory, req);
    // AddFactory creates a factory that is already built, as new players get them, so the building
    // has to begin here before the town is told.
    BeginToBuild(*factory, offer.minutes);
    TellTown(From<FactoryChangeAdd>(factory));
}

RULE(FactoryMove) {
    auto factory = MyFactory(req.FactoryNo);
    Place(*factory, req);
    TellTown(From<FactoryChangeMove>(factory));
}

RULE(FactoryRemove) { // also removes everything in it
    auto factory = MyFactory(req.FactoryNo);
    Remove(MyTown().FactoryList, factory);
    TellTown(From<FactoryChangeRemove>(factory));
}

// Returns true if the player has more factories than ever before. Replacing a removed one isn't a new achievement.
static bool HasMoreFactoriesThanEver() {
    auto row = RowWith(&Blueprint::Achievement::AchievementAction, Blueprint::AchievementAction::FactoryComplete);
    auto most = Find(Me().AchievementList, &Achievement::GroupRef, row->GroupID)->Value;
    auto open = std::ranges::count(MyTown().FactoryList, FactoryState::Normal, [](auto& each) { return each->State; });
    // The factories that everyone begins with don't count. With 4 of them and 7 open ones, the
    // result is 3, which is an achievement only if the stored value is lower.
    return open - std::ssize(Presets(Blueprint::PresetType::Factory)) > most;
}

static void OpenFactory(Ref<Factory> factory) {
    Complete(*factory);
    TellTown(From<FactoryChangeState>(factory));
    AnnounceDeed(Blueprint::MainQuestActionType::FactoryCompletePossess, factory->FactoryRef);
    // Has to follow Complete, because only open factories are counted, and the new one should be
    // among them.
    if (HasMoreFactoriesThanEver()) AnnounceDeed(Blueprint::AchievementAction::FactoryComplete, factory->FactoryRef);
}

RULE(FactoryComplete) { OpenFactory(MyFactory(req.FactoryNo)); }

RULE(FactoryCompleteNow) {
    auto factory = MyFactory(req.FactoryNo);
    // The price depends on BuildAt, so it is paid before the next step ends the wait.
    PayUnlessBeginner(Blueprint::ConstantType::FreePlayFactoryCompleteNowLevel, PriceOfBuilding(factory->BuildAt),
        req.CostCrystalSum);
    factory->BuildAt = JustNow();
    OpenFactory(factory);
}

// ---- skins and skills
// The town stores the skins that were bought. If none is applied to a kind of factory, it has the default one.

RULE(FactorySkinBuy) {
    auto row = Need(Row<Blueprint::FactorySkin>(req.SkinRef), FactorySkinResult::BadSkinRef);
    // Default skins are never in the town's list, so FactorySkinApply accepts them without looking
    // there.
    Need(!row->Default, FactorySkinResult::BadDefaultSkin);
    Need(!Find(MyTown().FactorySkinList, &FactorySkin::SkinRef, row->ID), FactorySkinResult::AlreadyOwn);
    NeedPermit(Blueprint::PermitActionType::FactoryFunction);
    Pay(Coin, row->Coin);
    SpendMaterials(row);
    TellTown(From<FactorySkinChangeAdd>(Add(MyTown().FactorySkinList, Make<FactorySkin>(row->ID, /*apply=*/false))));
}

RULE(FactorySkinApply) {
    auto row = Need(Row<Blueprint::FactorySkin>(req.SkinRef), FactorySkinResult::BadSkinRef);
    auto skins = MyTown().FactorySkinList;
    Need(row->Default || Find(skins, &FactorySkin::SkinRef, row->ID), FactorySkinResult::BadSkinState);
    for (auto& skin : skins) {
        bool isWanted = skin->SkinRef == row->ID;
        // Leaves out the skins of other kinds of factories and those that are already right, so
        // the town hears only of changes. For a default skin no entry matches, and the loop just
        // takes off the one that was applied.
        if (Row<Blueprint::FactorySkin>(skin->SkinRef)->Factory != row->Factory || skin->Apply == isWanted) continue;
        skin->Apply = isWanted;
        TellTown(From<FactorySkinChangeState>(skin));
    }
}

RULE(FactorySkillAdd) { // extends the skill if it is still active
    auto row = Need(Row<Blueprint::FactorySkill>(req.SkillRef), FactorySkillResult::BadSkillRef);
    Need(Find(MyTown().FactoryList, &Factory::FactoryRef, row->Factory), FactorySkillResult::BadFactoryRef);
    NeedPermit(Blueprint::PermitActionType::FactoryFunction);
    Pay(Coin, row->Coin);
    SpendMaterials(row);
    auto skill = Find(Me().FactorySkillList, &FactorySkill::SkillRef, row->ID);
    if (!skill) skill = Add(Me().FactorySkillList, Make<FactorySkill>(row->ID));
    // If 10 minutes are left and the duration is 30, the skill ends in 40 minutes. If it has
    // already ended, it runs for 30 from now, and the gap isn't counted.
    skill->EndAt = std::max(skill->EndAt, Now()) + Minutes(row->DurationMinute);
    Tell(From<FactorySkillChangeEndAt>(skill));
}

// ---- the towns that the service sets up

ON(NewPlayer) {
    for (auto& preset : Presets(Blueprint::PresetType::Factory))
        AddFactory(Row<Blueprint::Factory>(preset->ID), preset->Pos);
}

ON(GrownPlayer) {
    // Adds only kinds that the player doesn't have yet, because NewPlayer comes first and has
    // already placed the presets. The size of the place comes from a skin of the factory.
    for (auto [id, kind] : Table<Blueprint::Factory>())
        if (kind->LevLimit1 <= MyLevel() && !Find(MyTown().FactoryList, &Factory::FactoryRef, id))
            AddFactory(kind, event.land.Take(RowWith(&Blueprint::FactorySkin::Factory, id)->Area, District::Workshops));
}

ON(Renewal) {                            // gives idle factories something to make
    constexpr int longerThanAVisit = 60; // minutes
    for (auto& factory : Town().FactoryList) {
        if (!TasksOf(*factory).empty()) continue;
        // Only finished products can be left here. Without them, the new one has room and is the
        // only one in the list.
        factory->ProductList.clear();
        // Takes a recipe that belongs to this kind of factory, but not its time, so that guests
        // find the factory at work during their whole visit.
        Enqueue(
            factory, RowWith(&Blueprint::FactoryRecipe::Factory, factory->FactoryRef)->ID, Minutes(longerThanAVisit));
    }
    // A town is renewed again and again, and the check for an empty list keeps the skin from being
    // added each time.
    if (TownId() == Neighbours[1] && Town().FactorySkinList.empty()) { // Oskar, whose letters are about his mill
        auto windmill = RowWith(&Blueprint::FactorySkin::Name, "FeedWindmill");
        Add(Town().FactorySkinList, Make<FactorySkin>(windmill->ID, /*apply=*/true));
    }
}
}
