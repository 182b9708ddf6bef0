/*
 * Opens the factory screens with made-up player data, so that each state can be looked at without
 * playing up to it. A sample first puts a bakery into DataManager, optionally with a running skill
 * and queued products, then opens a widget that reads the data from there. Actions that need an
 * open screen are passed along and run when it has finished expanding. The samples write to the
 * shared DataManager, so the setup has to come before the widget.
 */
#include "core/game/server_clock.h"
#include "features/factory/factory_complete_widget.h"
#include "features/factory/factory_function_widget.h"
#include "features/factory/factory_recipe_slot.h"
#include "features/factory/factory_widget.h"
#include "jobs/town/town_bag_jobs.h"
#include "protocol/factory.h"
#include "protocol/table.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/production/factory_data.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/samples/sample_things.h"
#include "ui/states/manager/ui_manager.h"

using SampleThings::Bread;

static constexpr int32_t SampleBakery = 1012, SampleBakerySkill = 10120, SampleBakerySkin = 10121;
static constexpr int32_t SampleCornBread = 20301, SamplePizza = 20304;
static constexpr int LevelOfSkills = 25;

// Sets the player's level and goods, then registers an empty bakery with four places as factory 1.
// The skill is added to the player's list before FindActiveSkill is called at the end.
static Ref<FactoryData> OwnSampleBakery(int level, bool withSkill = false) {
    auto& data = DataManager::Instance();
    data.MyAvatar->Level = level;
    SampleThings::SetOwnedCount(SampleThings::GoodsOf(SampleThings::Wheat, 12));
    SampleThings::SetOwnedCount(SampleThings::GoodsOf(Bread, 4));
    SampleThings::SetOwnedCount(TItem::Coins(6000));
    SampleThings::SetOwnedCount(TItem::Crystals(20));
    SampleThings::SetOwnedCount({TItemType::Ticket, FactoryWidget::LightningTicketRef, 2});
    if (withSkill) {
        auto skill = New<Orvo::FactorySkill>();
        skill->SkillRef = SampleBakerySkill;
        // Ten hours is less than the day that FactorySkillBar compares with, so the icon's frame
        // is visible too.
        skill->EndAt = ServerClock->Now() + Minutes(600);
        data.MyAvatar->FactorySkills.push_back(New<FactorySkillData>(skill));
    }
    Jobs::SetFactorySkinData(nullptr);
    auto bakery = data.Factories[1] = New<FactoryData>();
    bakery->Set(/*factoryID=*/1, SampleBakery, /*townRefID=*/1);
    bakery->SetCapacity(4);
    bakery->SetProductList(New<List<Ref<Orvo::FactoryProduct>>>());
    bakery->FindActiveSkill();
    return bakery;
}

// Queues two products with times in the past and two with times ahead, so that finished and
// waiting ones appear together. They are numbered 1 to 4 in this order, and the sample for
// removing relies on number 4 being Bread.
static Ref<FactoryData> Busy(Ref<FactoryData> bakery) {
    int64_t no = 0;
    for (auto [product, minutes] :
        {std::pair<int32_t, int>{Bread, -9}, {SampleCornBread, -2}, {SamplePizza, 14}, {Bread, 15}})
        bakery->AddProductItem(++no, product, ServerClock->Now() + Minutes(minutes), {});
    return bakery;
}

// Waits for the end of the expansion because FactoryWidget skips its updates and refreshes until
// then.
template<class Screen> static void CallWhenOpen(Ptr<Screen> screen, Action<Ptr<Screen>> then) {
    screen->On(WidgetMoment::OnEndExpand).Subscribe(screen.get(), [=](auto) { Call(then, screen); });
}

static void ShowSampleFactory(Ref<FactoryData> factory, Action<Ptr<FactoryWidget>> then = nullptr) {
    UIManager::Instance().ChangeToGUIView<FactoryWidget>(GUIViewOption::Default, [=](Ptr<FactoryWidget> screen) {
        // The screen looks the factory up by this ID in DataManager, so the object passed in has
        // to be registered there already.
        screen->SetFactoryWidgetData(factory->FactoryID);
        CallWhenOpen(screen, then);
    });
}

SAMPLE("Factory Widget") { ShowSampleFactory(Busy(OwnSampleBakery(/*level=*/14))); }
SAMPLE("Factory Widget: empty") { ShowSampleFactory(OwnSampleBakery(/*level=*/2)); }

SAMPLE("Factory Widget: full of goods") {
    auto bakery = OwnSampleBakery(/*level=*/14);
    int most = BlueprintStorage::GetConstantInt(Blueprint::ConstantType::FactoryProductQueueMax);
    for (int no = 1; no <= most; ++no) bakery->AddProductItem(no, Bread, ServerClock->Now() - Minutes(1), {});
    // One product more than the queue's maximum, in the Hold state and with an empty time. It
    // takes the number after the last finished one, so that the numbers stay unique.
    bakery->AddProductItem(most + 1, SamplePizza, DateTime(), Orvo::FactoryProductState::Hold);
    ShowSampleFactory(bakery);
}

SAMPLE("Factory Widget: a recipe") {
    ShowSampleFactory(OwnSampleBakery(/*level=*/14), [](auto screen) {
        // GetButton returns null for a recipe that the strip leaves out, so the sample's level has
        // to be high enough for the pizza to appear.
        screen->ShowTooltipView(screen->GetButton(SamplePizza)->template Get<FactoryRecipeSlot>());
    });
}

SAMPLE("Factory Widget: its skill") {
    ShowSampleFactory(Busy(OwnSampleBakery(LevelOfSkills)), [](Ptr<FactoryWidget> screen) {
        auto bar = screen->object->GetInChildren<FactorySkillBar>();
        // The bar compares the name of the clicked object with the skill types, so passing the
        // child with that name acts like a tap on the icon.
        bar->OnClickSkillIcon(bar->object->Find("ProductReorder"));
    });
}

SAMPLE("Factory Widget: reordering") {
    // The skill has to be running, as the screen breaks off reordering in its next update when
    // CanReorder() is false.
    ShowSampleFactory(Busy(OwnSampleBakery(LevelOfSkills, /*withSkill=*/true)),
        [](auto screen) { screen->ChangeProductOrderMode(true); });
}

SAMPLE("Factory Widget: removing") {
    ShowSampleFactory(Busy(OwnSampleBakery(LevelOfSkills, /*withSkill=*/true)),
        [](auto screen) { screen->RemoveProductSlot(/*no=*/4, Bread); });
}

static void ShowSampleFunctions(bool withSkill, Action<Ptr<FactoryFunctionWidget>> then = nullptr) {
    OwnSampleBakery(/*level=*/8, withSkill);
    UIManager::Instance().ChangeToGUIView<FactoryFunctionWidget>(
        GUIViewOption::Default, [=](Ptr<FactoryFunctionWidget> screen) {
            screen->SetExternalFactory(SampleBakery);
            CallWhenOpen(screen, then);
        });
}

SAMPLE("Factory Function Widget") { ShowSampleFunctions(/*withSkill=*/false); }
SAMPLE("Factory Function Widget: running") { ShowSampleFunctions(/*withSkill=*/true); }

SAMPLE("Factory Function Widget: prolonging") {
    auto skill = Row<Blueprint::FactorySkill>(SampleBakerySkill);
    // Gives the player the skill's second material in the amount that the row asks for. The row
    // must have one, since it is dereferenced here.
    SampleThings::SetOwnedCount(TItem::Of(TItemType::Stuff, *skill->Material2));
    ShowSampleFunctions(/*withSkill=*/true, [=](auto screen) { screen->OnClickSkillBuy(skill, /*isRenew=*/true); });
}

SAMPLE("Factory Function Widget: skins") {
    ShowSampleFunctions(/*withSkill=*/false, [](Ptr<FactoryFunctionWidget> screen) {
        // Index 1 is the second tab. It is selected before OnClickTab runs, and the skin is
        // clicked last.
        screen->object->GetInChildren<TabBar>()->Select(1);
        screen->OnClickTab();
        screen->OnClickSkinSlot(Row<Blueprint::FactorySkin>(SampleBakerySkin));
    });
}

SAMPLE("FactoryComplete Widget") {
    Ptr<SceneObject> bubble;
    FactoryCompleteWidget::UpdateBubble(SampleThings::SpawnTargetInTown(), {Bread, SampleThings::Cake}, bubble);
}
