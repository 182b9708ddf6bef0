/*
 * Tests the popup that offers crystals for goods the player lacks. The fixture answers purchases
 * for barn and silo separately, so one can fail while the other succeeds. AskForWheatAndEggs opens
 * the popup with callbacks that write "ok" or "cancel" into a list, which shows whether the
 * interrupted action went on. The requests in sent show what was bought.
 */
#include "core/config/game_config.h"
#include "features/rewards/reward_test.h"
#include "features/shops/currency/crystal_payment_widget.h"
#include "protocol/factory.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/samples/sample_things.h"

class CrystalPaymentTest : public RewardTest {
protected:
    Texts told;
    Ptr<CrystalPaymentWidget> question;
    // Read when a barn request is answered, so a test can change it between two attempts.
    Orvo::BarnResult barnResult = Orvo::BarnResult::Success;

    CrystalPaymentTest() {
        me->Money->SetCrystal(20);
        SampleThings::SetOwnedCount({TItemType::Stuff, wheat, 2});
        Sample::RespondTo<Orvo::BarnItemBuyNowReq>([this](auto&) {
            auto ack = New<Orvo::BarnItemBuyNowAck>();
            ack->Result = barnResult;
            // A rejected purchase brings no eggs, so they still count as lacking at the next
            // attempt.
            if (barnResult == Orvo::BarnResult::Success) ack->BarnChangeList = InBarn(egg, 2, 2);
            return ack;
        });
        Sample::RespondTo<Orvo::SiloItemBuyNowReq>([](auto&) {
            auto ack = New<Orvo::SiloItemBuyNowAck>();
            // The player owns 2 wheat and buys 3, which makes 5.
            ack->SiloChangeList = InSilo(wheat, 5, 3);
            return ack;
        });
    }
    Action<> Tell(std::string what) {
        return [this, what] { told.push_back(what); };
    }
    void AskForWheatAndEggs() {
        // The player lacks 3 of the 5 wheat and both eggs. The third entry adds nothing to the
        // price and appears in neither request.
        auto needs = MakeRecords<Orvo::MaterialItem>(
            {"'ItemRef':20101,'Count':5", "'ItemRef':20112,'Count':2", "'ItemRef':1,'Count':9"});
        Await(WidgetManager::Instance().CrystalPayment(needs, Tell("ok"), Tell("cancel")));
    }
    void Await(Ptr<SceneObject> popup) {
        question = popup->Get<CrystalPaymentWidget>();
        Play(1);
    }
    int Price() const { return question->Find("Child/Buttons/Count")->Get<PriceView>()->Price().count; }
};

TEST_F(CrystalPaymentTest, OnlyMissingGoodsAreBoughtAndThenTheActionContinues) {
    AskForWheatAndEggs();
    // Three wheat at 1 crystal and two eggs at 2 crystals make 7.
    EXPECT_EQ(Price(), 3 * 1 + 2 * 2);
    question->OnOkClick();
    // A second click while the purchase is under way must not send the requests again.
    question->OnOkClick();
    Play(1);
    EXPECT_EQ(sent, (Texts{"Orvo.BarnItemBuyNowReq {ItemList: [{ItemRef: 20112, Count: 2}], CostCrystal: 4}",
                        "Orvo.SiloItemBuyNowReq {ItemList: [{ItemRef: 20101, Count: 3}], CostCrystal: 3}"}));
    EXPECT_EQ(told, Texts{"ok"});
    EXPECT_FALSE(question || me->Stuff->IsLocked() || me->Seed->IsLocked());
}

TEST_F(CrystalPaymentTest, IfOneStoreRejectsThePurchaseOnlyItsGoodsAreOfferedAgain) {
    barnResult = Orvo::BarnResult::UnderflowCrystal;
    AskForWheatAndEggs();
    question->OnOkClick();
    Play(1);
    EXPECT_EQ(told, Texts());
    // The wheat has been bought, so the two eggs remain, at 2 crystals each. The action must wait
    // until they are bought as well.
    EXPECT_EQ(Price(), 4);
    barnResult = Orvo::BarnResult::Success;
    question->OnOkClick();
    Play(1);
    // Two requests from the first attempt and one from the second, for the barn alone.
    EXPECT_EQ(sent.size(), 3u);
    EXPECT_EQ(told, Texts{"ok"});
}

TEST_F(CrystalPaymentTest, TooFewCrystalsBuyNothingAndCancellingIsReportedOnce) {
    // One crystal less than the price of 7.
    me->Money->SetCrystal(6);
    AskForWheatAndEggs();
    question->OnOkClick();
    EXPECT_TRUE(question->IsExpanded());
    question->OnNavigateBack();
    // Going back twice must not report the cancellation twice.
    question->OnNavigateBack();
    EXPECT_EQ(sent, Texts());
    EXPECT_EQ(told, Texts{"cancel"});
}

TEST_F(CrystalPaymentTest, ASeedHasTheCallersPriceAndIsBoughtByTheCaller) {
    auto seed = MakeRecord<Orvo::MaterialItem>("'ItemRef':20102,'Count':1");
    me->Level = 30;
    Await(WidgetManager::Instance().CrystalPaymentForCrop(seed, /*crystalCosts=*/9, Tell("ok")));
    EXPECT_EQ(Price(), 9);
    EXPECT_TRUE(question->Find("Child/Buttons/Purchase")->Active());
    // For a crop the popup sends no request: it reports "ok" and leaves the purchase to the
    // caller.
    question->OnOkClick();
    EXPECT_EQ(sent, Texts());
    EXPECT_EQ(told, Texts{"ok"});
}
