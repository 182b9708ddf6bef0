// The first evening: a new player follows the tutorials and the main quests, and gets nothing from the test but time.
#include "characters/players/player_character.h"
#include "features/factory/factory_widget.h"
#include "features/fields/crop_seed_widget.h"
#include "features/placement/place_indoor_widget.h"
#include "features/quests/quest_manager.h"
#include "foundation/math/math_functions.h"
#include "foundation/text/format.h"
#include "play/play_test.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/mail.h"
#include "protocol/quest.h"
#include "protocol/ranch.h"
#include "protocol/storage.h"
#include "protocol/town.h"
#include "services/rules/rule.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/shortfall.h"
#include "state/avatar/storage_data.h"
#include "state/production/facility_data.h"
#include "state/production/factory_data.h"
#include "state/production/farm_data.h"
#include "state/production/ranch_data.h"
#include "state/production/tree_data.h"
#include "state/town/town_data.h"
#include "ui/framework/overlays/arrow_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/placement/ui_state_place_outdoor.h"
#include "world/buildings/facility_manager.h"
#include "world/grid/grid_system.h"
#include "world/production/factories/factory_manager.h"
#include "world/production/ranches/livestock_manager.h"
#include "world/production/ranches/ranch_manager.h"

namespace {
// New main quests are played automatically. Only a new kind of action needs a case of its own in WorkOn.
// EVENING_TRACE=1 prints what the player has after each quest.
class EveningPlay : public PlayTest {
protected:
    using enum Blueprint::MainQuestActionType;
    using Kind = IdentifierType;

    // Talks to the character who has the quest, does what it asks for, and collects the reward.
    void PlayQuest(int refId) {
        // Stuck thrown by any step below is caught here and thrown again with the quest, its
        // current action and the purse put before the original reason, so a failure deep inside a
        // chain of goods still tells how far the player came.
        try {
            Proceed();
            // The game itself must have moved on to this quest. The test never sets the current
            // quest, so the ids have to be played in the order in which the game offers them.
            if (QuestManager::Instance().MainQuestRef() != refId || Quest().state == Orvo::MainQuestState::Closed)
                GiveUp("It isn't offered");
            // After Accept the quest is open. PlayAction returns when the current action changes
            // or the quest stops being open, so this loop runs about once for each action.
            Accept();
            while (Quest().IsOpened()) PlayAction();
            // The slot that led to the character and to the actions now opens the screen where the
            // reward is collected.
            Choose(slot);
            CheckScreen(Format("{0} is done", refId));
            Choose(Labelled("Collect"));
            Proceed();
        } catch (const Stuck& reason) {
            throw Stuck(Format("The road is blocked at main quest {0}, action {1} ({2}).\n", refId,
                            Quest().currentActionId, Purse()) +
                        reason.what());
        }
        // Only the presence of the variable counts, not its value, so EVENING_TRACE=0 prints as
        // well.
        if (std::getenv("EVENING_TRACE")) std::printf("%d: %s\n", refId, Purse().c_str());
        // The purse is sampled once for each quest, after its reward. A low point in the middle of
        // a quest isn't seen.
        fewestCoins = std::min(fewestCoins, MyAvatar().Money->Coin());
    }

    // minutesWaited grows only in Wait, by one for each skipped minute. fewestCoins starts at the
    // largest int so that the first finished quest always replaces it. The test reads both at the
    // end.
    int minutesWaited = 0, fewestCoins = std::numeric_limits<int>::max();

private:
    const Spot slot = "Quest Widget/Main";
    const GridPos farmyard{-28, 15}; // everything is built around it

    // Looked up at each call, because the manager may hold another quest's data after a reward has
    // been collected.
    static MainQuestData& Quest() { return *QuestManager::Instance().MainQuestData; }
    static int Held(int goods) { return MyAvatar().GetStuffCount(goods); }
    std::string Purse() const {
        return Format("level {0} and {1} exp, {2} coins, {3} crystals, {4} hearts, {5} minutes waited",
            MyAvatar().Level, MyAvatar().Stat->FxExp, MyAvatar().Money->Coin(), MyAvatar().Money->Crystal(),
            MyAvatar().Money->Heart(), minutesWaited);
    }

    // ---- quests

    void Accept() {
        // A quest that is open already needs no talk, and only its screen is checked.
        if (!Quest().IsOpened()) { // the last of the first tutorials has opened the first quest
            Choose(slot);          // leads to the character who has it
            // An offer may have come up in place of the way to the character. It is left, and the
            // slot is chosen a second time.
            if (IsOffered()) {
                LeaveScreens();
                Choose(slot);
            }
            Tap(ActionButtonID::QuestTalk);
            HearOut();
        }
        CheckScreen(Format("{0} is accepted", Quest().refId));
        LeaveScreens();
        Proceed();
    }
    void HearOut() { // listens to the end and agrees to everything
        // Without this wait the loop below could see the state before the dialogue begins and end
        // at once, with nothing heard.
        WaitFor(UIState::Dialog);
        WaitUntilCalm();
        while (State() == UIState::Dialog) {
            CheckScreen("what is said");
            Choose("Dialog Widget/Frame");
        }
    }
    // Follows the button Go once, then works on the action in rounds until the quest goes on to
    // another action or is no longer open. The id is kept in a local because the quest's own one
    // changes under the loop.
    void PlayAction() {
        const int action = Quest().currentActionId;
        FollowTheWay();
        while (Quest().IsOpened() && Quest().currentActionId == action) {
            // Each round must raise the success count or finish the action, or the player gives up
            // instead of looping for ever. Several rounds are normal: Manufacture makes at most
            // three batches, so ten goods from a recipe that yields one take rounds of 3, 3, 3 and
            // 1.
            const int before = Quest().GetActionSuccessCount(action);
            WorkOn(Quest().GetActionData(action));
            Proceed();
            bool isSame = Quest().IsOpened() && Quest().currentActionId == action;
            if (isSame && Quest().GetActionSuccessCount(action) == before) GiveUp("The action doesn't count");
        }
    }
    // Only checks that the game shows the way. The screens are left afterwards, and WorkOn finds
    // its own way from the plain town.
    void FollowTheWay() {
        Choose(slot);
        Choose(Labelled("Go"));
        CheckScreen(Format("the way to action {0}", Quest().currentActionId));
        auto& widgets = WidgetManager::Instance();
        // Any one sign is enough: another state than the normal one, a selected target, or an
        // arrow in the town or on a widget.
        bool leads = State() != UIState::Normal || UIManager::Instance().GetSelectedTarget() ||
                     widgets.IsActive(ArrowWidget::InTown) || widgets.IsActive(ArrowWidget::OnWidget);
        if (!leads) GiveUp("The button Go doesn't lead anywhere");
        LeaveScreens();
        // Leaving the screens may keep the target selected, so it is dropped here and the next
        // step starts without a selection.
        UIManager::Instance().DeselectObject();
    }

    // Turns the goal's text into an action and picks the step for it. It is called again as long
    // as the action goes on, so the amount is what is still missing: with a goal of 5 and 2
    // counted, the step is asked for 3.
    void WorkOn(const QuestActionData& goal) {
        Blueprint::MainQuestActionType action;
        Parse(goal.strAction, action);
        const int missing = goal.count - Quest().GetActionSuccessCount(Quest().currentActionId);
        switch (action) {
        case NpcTalk: return TalkTo(goal.refId);
        // Obtains one more than the order takes, so that one stays behind. Sow needs at least one
        // of a crop in the storage to grow more of it. Here refId is the goods and npcId the
        // character who receives them.
        case FixedNpcOrderSupply: Obtain(goal.refId, goal.count + 1); return TalkTo(goal.npcId);
        case FarmCropAdd: return Sow(goal.refId, missing);
        case FarmPossess: return Build(CatalogueTab::FarmTree, /*plot*/ 1009);
        case LivestockPossess: return BuyAnimals(*Row<Blueprint::Livestock>(goal.refId), missing);
        case LivestockFeedPut: return Feed(*Row<Blueprint::Livestock>(goal.refId));
        case FactoryCompletePossess: return BuildFactory(goal.refId);
        case FacilityCompletePossess: return BuildFacility(goal.refId);
        case FurnitureBuy: return BuyFurniture();
        case FacilityAction: return TryFacility(goal.refId);
        case FieldPointPossess: return DecorateTown();
        case InteriorPointPossess: return FurnishHouse();
        case WildAnimalKick: return ChaseAnimal();
        case WildShellfishCollect: return Dig();
        case Fishing: return Fish();
        // An action without a case of its own ends up here too, with its refId read as goods.
        default: return Produce(goal.refId, missing); // crops, fruit, products of animals and factories
        }
    }

    // ---- steps

    void Proceed() { // closes or follows what the game shows on its own
        auto& widgets = WidgetManager::Instance();
        WaitUntilCalm();
        do { // the level-up screen may open after the tutorial has closed another one
            while (widgets.IsActive("Level Up Widget")) Choose("Level Up Widget/Ok");
        } while (DoNextTutorialStep());
        // Offers are looked for last, once the level-up screens and the tutorial have come to
        // rest, since either may be followed by one.
        WaitUntilCalm();
        if (IsOffered()) LeaveScreens();
    }
    static bool IsOffered() { // events are shown once, and some levels bring an offer
        auto& widgets = WidgetManager::Instance();
        return widgets.IsActive("Login Event Widget") || widgets.IsActive("LevelChanceShop Widget");
    }
    // Skips game time one minute at a time. The condition is tested before each skip, so one that
    // holds already costs nothing, and it is tested a last time after the thirtieth minute before
    // the player gives up.
    void Wait(const std::string& what, Fn<bool()> holds) {
        constexpr int patience = 30;
        for (int minutes = 0; !holds(); ++minutes, ++minutesWaited) {
            if (minutes == patience) GiveUp("Half an hour isn't enough until " + what);
            SkipTime(Minutes(1));
        }
    }
    void TalkTo(int npc) {
        Tap(Thing(Kind::Npc, npc));
        Tap(ActionButtonID::QuestTalk);
        HearOut();
    }

    // Tries the farmyard first. If the thing doesn't fit there, it is put back and dragged out
    // again to a free cell.
    void Build(CatalogueTab tab, int refId) { // builds it where there is room
        DragFromCatalogue(tab, refId, farmyard);
        // Reads the state that is current at each call, because the second drag starts placing
        // anew.
        auto inHand = [] { return As<UIStatePlaceOutdoor>(UIManager::Instance().GetUIStateBase()); };
        if (!inHand()->IsPlaceable()) {
            // Has to come before the cancel, since the size, direction and pivot are read from the
            // thing in hand.
            GridPos free = FreeCellFor(inHand()->PosData());
            Choose("MoveOutdoor Widget/Cancel");
            DragFromCatalogue(tab, refId, free);
            if (!inHand()->IsPlaceable()) GiveUp("The town has no room for it");
        }
        EndPlacing();
    }
    GridPos FreeCellFor(const PlacementData& thing) const { // the nearest to the farmyard that leaves a way around it
        constexpr int farthest = 40;
        // Walks square rings outwards. The centre is left out because Build has tried it already.
        // On the left and right edges y goes up by 1, and elsewhere it jumps by 2 * ring from the
        // bottom edge to the top. Ring 2 thus gives 5 + 5 cells at its sides and 2 for each of the
        // three columns between, 16 in all.
        for (int ring = 1; ring < farthest; ++ring)
            for (int x = -ring; x <= ring; ++x)
                for (int y = -ring; y <= ring; y += std::abs(x) == ring ? 1 : 2 * ring) {
                    GridPos cell(farmyard.gridX + x, farmyard.gridY + y);
                    GridRect rect = MathFunctions::GetGridRectBySize(cell.gridX, cell.gridY, thing.Direction,
                        thing.AreaSize, Vec2{thing.PivotOffset->X, thing.PivotOffset->Y});
                    // The area must be free with a border of one cell on each side, so that
                    // buildings don't wall each other in.
                    GridRect withWay{rect.xMin - 1, rect.xMax + 1, rect.yMin - 1, rect.yMax + 1};
                    if (GridSystem::Instance().IsPlaceable(/*outdoor=*/true, withWay)) return cell;
                }
        // Nothing was free. The farmyard is known to be taken, so Build finds the thing
        // unplaceable again and gives up with its own message.
        return farmyard;
    }
    void EndPlacing() {
        Choose("MoveOutdoor Widget/Place");
        if (State() == UIState::PlaceOutdoor) Choose("MoveOutdoor Widget/Cancel"); // the bar offers to place another
        Choose("PropSelect Widget/Close");
    }

    // ---- goods

    void Obtain(int goods, int count) {
        while (Held(goods) < count) Produce(goods, count - Held(goods));
    }
    // Finds out from the tables how the goods come about, with recipes first and crops as what
    // remains. The count is only a wish: Gather and Pick ignore it, and Manufacture is limited by
    // its slots. Obtain therefore repeats the call until the storage holds enough.
    void Produce(int goods, int count) {
        auto animal = FindRow<Blueprint::Livestock>([=](auto& row) { return row.Product->ItemRef == goods; });
        if (auto recipe = Row<Blueprint::FactoryRecipe>(goods))
            Manufacture(*recipe, count);
        else if (animal)
            Gather(*animal);
        else if (auto tree = Rules::RowWith(&Blueprint::Tree::FruitID, goods))
            Pick(*tree);
        else
            Grow(goods, count);
    }

    static std::vector<Spot> PlotsWhere(Fn<bool(const FarmData&)> holds) {
        std::vector<Spot> plots;
        for (auto& [no, farm] : Data().Farms)
            if (holds(*farm)) plots.push_back(InstanceID{Kind::Farm, no});
        return plots;
    }
    void Grow(int crop, int count) {
        // Reckons on two from each plot, rounded up: for 5 crops it sows 3 plots. If that brings
        // too few, Obtain grows more.
        Sow(crop, (count + 1) / 2);
        // The wait covers the whole farm, not only the plots sown just now. Harvest asks for
        // HasCrop as well, to leave the empty plots out.
        Wait("the crops are ripe", [] { return PlotsWhere([](auto& farm) { return !farm.CanHarvest(); }).empty(); });
        Harvest();
    }
    void Harvest() {
        auto ripe = PlotsWhere([](auto& farm) { return farm.HasCrop() && farm.CanHarvest(); });
        if (ripe.empty()) return;
        // Choosing one ripe plot brings up the tool, which is then drawn over all of them in a
        // single drag.
        Choose(ripe[0]);
        Drag(ActionButtonID::FarmHarvest, ripe);
        Proceed();
    }
    void Sow(int crop, int plots) {
        // Ripe crops are taken in first, which frees their plots and may add seeds to the storage.
        Harvest();
        auto empty = PlotsWhere([](auto& farm) { return !farm.HasCrop(); });
        if (empty.empty()) GiveUp("No plot is free");
        // A crop is its own seed, one for each plot, so the list is cut to the smaller of what is
        // asked and what is held. With 6 empty plots, 4 asked and 3 held, 3 are sown.
        if (!Held(crop)) GiveUp(Format("There is no seed of {0}", crop));
        while (int(empty.size()) > std::min(plots, Held(crop))) empty.pop_back();
        Choose(empty[0]);
        const Spot seed = WidgetManager::Instance().Get<CropSeedWidget>()->GetButton(crop);
        // The seed's button may be out of reach in a list that scrolls. An arrow is chosen only
        // while the button can't be touched and the arrow can. If the left one has uncovered it,
        // the right one is left alone.
        for (const Spot arrow : {"Crop Seed Widget/ArrowL", "Crop Seed Widget/ArrowR"})
            if (!seed.AimToTouch().obstacle.empty() && arrow.AimToTouch().obstacle.empty()) Choose(arrow);
        Drag(seed, empty);
        Proceed();
    }

    void Manufacture(const Blueprint::FactoryRecipe& recipe, int count) {
        constexpr int slots = 3;
        // Rounds up to whole batches and stops at the number of slots. Five goods at two a batch
        // need 3 batches, while nine at one a batch are cut to 3 and Obtain asks again for the
        // rest.
        const int batches = std::min(slots, (count + recipe.Quantity - 1) / recipe.Quantity);
        // Obtaining a material may lead back into Manufacture, for any depth of recipes. Each
        // amount covers all batches and one more, so 2 a batch for 3 batches means 7, and a crop
        // used as material keeps a seed. Where enough is held, the second round does nothing.
        for (int round = 0; round < 2; ++round) // a later material may have used an earlier one up
            for (auto& material : {recipe.Material1, recipe.Material2, recipe.Material3})
                if (material) Obtain(material->ItemRef, material->Count * batches + 1);
        const Spot factory = Thing(Kind::Factory, recipe.Factory);
        // Read again at each call, because the queue changes while the time is skipped and the
        // products are collected.
        auto queue = [&] { return FactoryManager::Instance().FindByRefID(recipe.Factory)->Data->ReadQueue(); };
        auto screen = [] { return WidgetManager::Instance().Get<FactoryWidget>(); };
        Choose(factory);
        for (int i = 0; i < batches; ++i) {
            Drag(screen()->GetButton(recipe.ID), "Factory Widget/Slots/1");
            WaitUntilCalm();
        }
        // Once nothing is waiting, the products are taken from the front of the completed ones.
        // Each choice has to take one out, or the loop wouldn't end.
        Wait("the factory is done", [&] { return queue().waiting.empty(); });
        while (!queue().complete.empty()) Choose(screen()->ProductOrRecipeSlotOf(queue().complete.front()->ItemRef));
        Back();
        Proceed();
    }

    // ---- animals

    static Ref<RanchController> RanchFor(const Blueprint::Livestock& animal) {
        // Goes from the animal's type to the kind of ranch and then to the one in town. It gives
        // null while that ranch isn't built, which BuyAnimals relies on.
        return RanchManager::Instance().FindByRefID(Rules::RowWith(&Blueprint::Ranch::Type, animal.Type)->ID);
    }
    void DragOverAnimals(ActionButtonID tool, const Blueprint::Livestock& kind) {
        auto ranch = RanchFor(kind);
        std::vector<Spot> way;
        // The way leads over the animals themselves, wherever they stand now, so it is put
        // together right before the drag.
        for (int16_t no : ranch->Data->Livestocks)
            way.push_back(LivestockManager::Instance().Find(ranch->ID().No, no)->GetSceneObject());
        Choose(ranch->ID());
        Drag(tool, way);
        Proceed();
    }
    void BuyAnimals(const Blueprint::Livestock& kind, int count) {
        // Animals can only be put into a ranch of their type, so that is built and finished first.
        if (!RanchFor(kind)) {
            Build(CatalogueTab::Ranch, Rules::RowWith(&Blueprint::Ranch::Type, kind.Type)->ID);
            FinishBuilding(RanchFor(kind)->ID(), *RanchFor(kind)->Data);
        }
        // The drag only takes the first animal in hand. The loop places all but one, and
        // EndPlacing places the last: for a count of 3 that is 2 + 1.
        DragFromCatalogue(CatalogueTab::Ranch, kind.ID, RanchFor(kind)->Data->GridPos);
        while (--count > 0) Choose("MoveOutdoor Widget/Place");
        EndPlacing();
    }
    void Feed(const Blueprint::Livestock& kind) {
        // One portion for each hungry animal. If none is hungry, nothing has to be obtained.
        Obtain(kind.Feed, RanchFor(kind)->Data->CalcHungryLivestockCount());
        DragOverAnimals(ActionButtonID::RanchFeed, kind);
    }
    void Gather(const Blueprint::Livestock& kind) {
        auto ranch = RanchFor(kind);
        if (ranch->Data->CalcHungryLivestockCount() > 0) Feed(kind);
        // One animal with a product is enough to go on. What the others bring later is gathered
        // when Obtain calls again.
        Wait("the animals are done", [&] { return ranch->Data->CalcLivestockCountHasProduct() > 0; });
        DragOverAnimals(ActionButtonID::RanchGather, kind);
    }

    // ---- buildings

    void FinishBuilding(InstanceID building, const Construction& site) {
        // Building has two stages. First the time must pass, and then a building that waits for
        // its completion has to be touched once. The site is a reference, so both checks see its
        // present state.
        Wait("the building is finished", [&] { return !site.IsWaitForBuild(); });
        if (site.IsWaitForBuildComplete()) Choose(building);
        Proceed();
    }
    void BuildFactory(int kind) {
        Build(CatalogueTab::Factory, kind);
        // Can only be looked up after Build, which puts the factory into the town.
        auto factory = FactoryManager::Instance().FindByRefID(kind);
        FinishBuilding(factory->ID(), *factory->Data);
    }
    void BuildFacility(int kind) {
        Build(CatalogueTab::Facility, kind);
        auto facility = FacilityManager::Instance().FindByRefID(kind);
        FinishBuilding(facility->ID(), *facility->Data);
        // A new facility asks for two kinds of goods before it works, and both are supplied from
        // what the player has.
        for (auto* need : {"Facility Widget/Needs/0/Supply", "Facility Widget/Needs/1/Supply"}) Choose(need);
        Proceed();
    }
    void TryFacility(int kind) {
        if (!FacilityManager::Instance().FindByRefID(kind)) BuildFacility(kind);
        Tap(Thing(Kind::Facility, kind));
        // Waits for the quest as a whole to be closable, not for the count of this one action.
        WaitUntil("the action counts", [] { return Quest().IsClosable(); });
    }
    void BuyFurniture() {
        auto goToShop = [this] {
            Choose(slot);
            Choose(Labelled("Go"));
        };
        // Goes to the shop twice by way of the quest: the first time to open the closed building,
        // the second to enter it.
        goToShop();
        Choose(ActionButtonID::BuildingRepair);
        CheckScreen("the closed shop");
        Choose("Building Open Widget/Button");
        goToShop();
        Choose(ActionButtonID::BuildingEnter);
        Choose(Thing(Kind::Display));
        Choose("DisplayFurniture Widget/Buy");
        Choose(Thing(Kind::Warp));
    }
    void DecorateTown() {
        constexpr int scarecrow = 50602;
        // Places one scarecrow for each call. If the points don't suffice yet, PlayAction comes
        // back for another.
        Build(CatalogueTab::ArtifactShop, scarecrow);
    }
    void FurnishHouse() {
        constexpr int bed = 80001, closet = 80018, shelf = 80006;
        Enter(Thing(Kind::House));
        Choose("Main HUD Widget/HomeDeco");
        for (auto [piece, cell] : {std::pair(bed, GridPos(1, -2)), {closet, GridPos(2, 1)}, {shelf, GridPos(-1, -2)}}) {
            if (MyAvatar().Furniture->GetCount(piece) == 0) continue; // already placed in a tutorial
            Drag(WidgetManager::Instance().Get<PlaceIndoorWidget>()->FindSlot(piece), cell);
            Choose("MoveIndoor Widget/Place");
        }
        Choose("Place Indoor Widget/Close");
        Choose(Thing(Kind::Warp));
    }

    // ---- the land

    void WaitForWork() { // the work may also bring a new level
        WaitUntil("the work is done", [] {
            return UIManager::Instance().IsBasicState() || WidgetManager::Instance().IsActive("Level Up Widget");
        });
    }
    void Pick(const Blueprint::Tree& kind) {
        if (!Thing(Kind::Tree, kind.ID).Object()) Build(CatalogueTab::FarmTree, kind.ID);
        const auto tree = Data().Trees.begin()->second;
        Wait("the tree bears fruit", [&] { return tree->State() == TreeData::TreeState::HasFruit; });
        Choose(Thing(Kind::Tree, kind.ID));
        Drag(ActionButtonID::TreeHarvest, Thing(Kind::Tree, kind.ID));
        WaitForWork();
        Proceed();
    }
    void ChaseAnimal() {
        Wait("a wild animal comes", [] { return bool(Thing(Kind::Animal).Object()); });
        Tap(Thing(Kind::Animal));
        // Unlike the wait above, this one skips no game time, so it isn't counted in
        // minutesWaited.
        WaitUntil("the animal has fled", [] { return !Thing(Kind::Animal).Object(); });
        Proceed();
    }
    void Dig() {
        Wait("the tide brings a shell", [] { return bool(Thing(Kind::Shellfish).Object()); });
        Choose(Thing(Kind::Shellfish));
        Drag(ActionButtonID::WildShellfishGather, Thing(Kind::Shellfish));
        WaitForWork();
        Proceed();
    }
    void Fish() { // casts until a fish is caught
        constexpr int plainFloat = 20601;
        const GridPos cove{-4, 28};
        do {
            // Inside the loop, since a cast may use the float up. The rod's widget below names the
            // same float by its number, so the two must be changed together.
            Obtain(plainFloat, 1);
            Choose(cove);
            Drag("Fishing Rod Widget/20601", Thing(Kind::FishingSpot));
            WaitUntil("the cast is over", [] { return State() != UIState::FishingFloatThrow; });
            // Only after things have calmed down does the state tell a catch from a miss. Any
            // state but the result means another cast.
            WaitUntilCalm();
        } while (State() != UIState::FishingResult);
        Tap("Fishing Result Widget/FilletButton");
        WaitForText("Catch fish"); // the quest's progress is shown after the fish
        Proceed();
    }
};
}

// Plays the main quests in the order of their table, in one town and without a break. A quest that
// can't be done throws Stuck, and the later ones aren't tried. The limits at the end guard the
// balance of levels, coins and waiting.
TEST_F(EveningPlay, TheMainQuestsLeadANewPlayerToTheLanternFair) {
    StartAsNewcomer();
    auto largerBarn = Row<Blueprint::WareHouse>(302);
    int barnGrowsAt = 0; // the level
    for (auto [id, row] : Table<Blueprint::MainQuest>()) {
        PlayQuest(id);
        // Notes the level at the first quest after which the player holds all the materials for
        // the larger barn. It stays 0 if that never happens, which the check below counts as a
        // failure.
        if (barnGrowsAt == 0 && Shortfall::Of(MaterialsOf(*largerBarn)).IsNone()) barnGrowsAt = MyAvatar().Level;
    }
    EXPECT_TRUE(barnGrowsAt > 0 && barnGrowsAt <= 7) << barnGrowsAt;
    // Coming out too high is as wrong as too low, so a change to the rewards of experience shows
    // up in both directions.
    EXPECT_TRUE(MyAvatar().Level == 10 || MyAvatar().Level == 11) << MyAvatar().Level;
    EXPECT_GE(fewestCoins, 500);
    EXPECT_LE(minutesWaited, 120);
}
