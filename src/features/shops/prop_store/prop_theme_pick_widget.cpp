/*
 * Presents the prizes of a draw. AnnounceItem clears the panel for a single prize and RevealItem
 * fills it. ShowAllRewards then starts a routine that places a slot for each prize on an arc,
 * offers the buttons for another draw and, a second later, lets a touch close the screen. Touches
 * don't interrupt that routine: they set a flag, which it reads before each pause. Every way out
 * runs finishAction, which is emptied first, so the button handlers use it to tell whether the
 * screen is already closing.
 */
#include "features/shops/prop_store/prop_theme_pick_widget.h"
#include "core/audio/sound_manager.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/object/template.h"
#include "engine/ui/ui_touches.h"
#include "features/shops/offers/offer_payment.h"
#include "features/shops/prop_store/prop_store_theme_pick.h"
#include "features/shops/prop_store/prop_store_widget.h"
#include "protocol/artifact.h"
#include "protocol/lookup.h"
#include "protocol/money.h"
#include "protocol/shop.h"
#include "protocol/specialty.h"
#include "ui/framework/items/price_view.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(PropThemePickWidget, WidgetBase, (), (OnTouchForSkip, OnClickPickButton, OnClickCompleteButton))

using Blueprint::ThemeShopItemType;

static void PlaySound(const char* sound, float volume) {
    SoundManager::Instance().PlayUI(0, sound, volume, /*loop=*/false);
}

void PropThemePickWidget::Start() {
    WidgetBase::Start();
    PlaySound("2D-Gacha-WizSpawn", 0.6f);
    SoundManager::Instance().PlayTheme(Ptr(this), "BGM-Gacha-New", /*volume=*/0.3f);
}

void PropThemePickWidget::Hide() {
    WidgetBase::Hide();
    SoundManager::Instance().EndTheme(Ptr(this));
}

void PropThemePickWidget::SetPickSceneObject(Ptr<PropStoreThemePick> stage) {
    pickObject = stage;
    scene->texture = stage->Picture();
}

// ---- one after another

void PropThemePickWidget::AnnounceItem(bool isRare) {
    // Hides the previous prize, so that it isn't on view while the next one is announced.
    item->SetActive(false);
    info->SetActive(false);
    PlaySound(isRare ? "2D-Gacha-Crystal" : "2D-Gacha-Buble", 0.5f);
}

static std::string DescOf(const Blueprint::ThemeShopPickSet& prize) {
    switch (prize.RewardType) {
    case ThemeShopItemType::Artifact: return L10N(Row<Blueprint::Artifact>(prize.RewardID))->Desc;
    case ThemeShopItemType::Specialty: return L10N(Row<Blueprint::Specialty>(prize.RewardID))->Desc;
    case ThemeShopItemType::Ticket: return L10N(Row<Blueprint::Ticket>(prize.RewardID))->Desc;
    default: return "";
    }
}

void PropThemePickWidget::RevealItem(const Blueprint::ThemeShopPickSet& prize, int count) {
    PlaySound("2D-Gacha-WizPick", 0.9f);
    if (prize.RewardType == ThemeShopItemType::Specialty) PlaySound("2D-Gacha-Special", 0.5f);
    TItem won = ThemeStore::ItemOf(prize.RewardType, prize.RewardID, count);
    item->SetActive(true);
    itemView->SetItem(won);
    info->SetActive(true);
    name->text = won.Name();
    desc->text = DescOf(prize);
    int stored = won.OwnedCount(), needed = ThemeStore::PiecesPerExchange(prize.RewardID);
    gauge->SetActive(needed > 0); // a whole item has no gauge
    // The bar stops at full while the text shows the real count: 3 of 10 pieces give 0.3, and 12
    // of 10 give 1 with "12/10".
    gauge->value = needed > 0 ? std::min(1.f, float(stored) / float(needed)) : 0;
    rate->text = ToNumberString(stored) + "/" + ToNumberString(needed);
}

// ---- all together

void PropThemePickWidget::ShowAllRewards(ThemePrizes prizes) {
    item->SetActive(false);
    info->SetActive(false);
    StartRoutine(AllRewardsEffect(prizes));
    CallScript("ShowAllRewards", {int64_t(prizes.size()), isAllRewardSkip});
}

// The angles are spread evenly around zero, so the arc stays centred for any total. With three
// prizes they are -0.33, 0 and 0.33, which gives (-163, 553), (0, 580) and (163, 553). A single
// prize lands at (0, 580).
Vec3 PropThemePickWidget::CalcPosByRewardCount(int total, int index) {
    constexpr float step = 0.33161256f, radius = 500, height = 80;
    float angle = (float(index) - float(total - 1) / 2) * step;
    return {std::round(std::sin(angle) * radius), std::round(std::cos(angle) * radius) + height, 0};
}

Routine PropThemePickWidget::AllRewardsEffect(ThemePrizes prizes) {
    YIELD(StartRoutine(LayOut(prizes)));
    ShowButtons();
    YIELD(WaitForSeconds(1));
    // Set only after the extra second, so that taps meant to speed up the layout don't close the
    // screen before the player has seen the prizes.
    isAllReward = true;
    close->SetActive(true);
}

Routine PropThemePickWidget::LayOut(ThemePrizes prizes) {
    PlaySound("2D-Gacha-Stop", 0.2f);
    int index = 0;
    for (auto& [prize, count] : prizes) {
        auto slot = Instantiate(LoadTemplate("Theme Pick Slot"), all);
        slot->position = CalcPosByRewardCount(int(prizes.size()), index++);
        slot->Get<TItemView>()->SetItem(ThemeStore::ItemOf(prize->RewardType, prize->RewardID, count));
        PlaySound(prize->RewardType == ThemeShopItemType::Specialty ? "2D-Gacha-Special" : "2D-Gacha-Buble", 0.5f);
        // The flag is read anew for each prize. A touch halfway leaves the current pause running
        // but drops the later ones.
        YIELD(WaitForSeconds(isAllRewardSkip ? 0 : 0.6f));
    }
}

void PropThemePickWidget::ShowButtons() {
    buttons->SetActive(true);
    for (int grade : {1, 2}) {
        auto again = draw;
        again.grade = grade;
        auto button = buttons->object->Find(std::to_string(grade));
        bool isTutorial = UIManager::Instance().IsTutorialMode() || !again.Pick();
        // Price() may dereference Pick(), so it is called only when the pick is known to exist.
        TItem price = isTutorial ? TItem() : again.Price();
        // This is the check of the player's means that SendDraw leaves to its caller.
        // OnClickPickButton doesn't repeat it.
        button->SetActive(!isTutorial && price.PlayerHasEnough());
        if (!button->ActiveSelf()) continue;
        UITouches->IgnoreClicksUntilCalm(button); // the player may still be tapping to skip the animation
        button->Get<PriceView>()->Set(price);
        button->Find("Quantity")->Get<TextLabel>()->text =
            StringUtil::GetUIString("ThemeStore_Again", ToNumberString(again.Pick()->RewardQty));
        OfferPayment::UpdatePriceButton(button->Get<PriceView>());
    }
    exchange->SetActive(ThemeStore::CanExchange(draw.shopID));
    buttons->Reposition();
}

// ---- touches

// Ends the animation, which also destroys this screen.
void PropThemePickWidget::Finish() { Call(std::exchange(finishAction, nullptr)); }

// What a touch does depends on the progress. It is passed on to the stage if there is one; once
// the first slot or the buttons exist, it also shortens the layout; once isAllReward is set, it
// closes the screen. A touch before the first slot therefore doesn't speed up the layout.
void PropThemePickWidget::OnTouchForSkip() {
    if (pickObject) pickObject->SetSkip();
    if (buttons->object->ActiveSelf() || !all->Children().empty()) isAllRewardSkip = true;
    if (isAllReward) Finish();
}

void PropThemePickWidget::OnClickPickButton(Ptr<SceneObject> button) {
    // Finish() empties finishAction, so a second tap can't send another draw.
    if (!finishAction) return;
    // Copied before Finish(), because that destroys this screen and its draw member.
    auto again = draw;
    again.grade = button->name == "1" ? 1 : 2;
    Finish();
    if (auto store = WidgetManager::Instance().Get<PropStoreWidget>()) store->SendDraw(again);
}

void PropThemePickWidget::OnClickCompleteButton() {
    if (!finishAction) return;
    Finish();
    if (auto store = WidgetManager::Instance().Get<PropStoreWidget>()) store->OnChangePickSetView();
}
