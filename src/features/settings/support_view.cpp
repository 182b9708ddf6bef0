/*
 * Fills the help page with the player's IDs and shows only those buttons that lead somewhere.
 * ResetContactView does this each time the settings are updated, using the build's configuration,
 * the avatar's market options and the table of community pages. Afterwards only the icon for
 * unread answers is kept current, by Update. The community buttons carry their table ID as their
 * object name, which links UpdateCommunityIcon to OnClickSNS.
 */
#include "features/settings/support_view.h"
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "core/locale/locale.h"
#include "engine/app/application.h"
#include "engine/object/component_type.h"
#include "engine/object/parse.h"
#include "engine/ui/grid_layout.h"
#include "features/settings/coupon_widget.h"
#include "features/settings/faq_widget.h"
#include "foundation/text/format.h"
#include "platform/native/t_native_calls.h"
#include "platform/publisher/zentro_adapter.h"
#include "platform/publisher/zentro_adapter_delegate.h"
#include "protocol/constant.h"
#include "protocol/login.h"
#include "protocol/lookup.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_helper.h"
#include "state/data_manager.h"
#include "state/session/account_info.h"
#include "state/town/resident_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(SupportView, Component, (),
    (OnClickCopy, OnClickCoupon, OnClickFAQ, OnClickCSInquire, OnClickSNS, OnClickFacebookUrl, OnClickPrivacy,
        OnClickTerms))

static int64_t MyUserID() { return GameManager->Account->UserID(); }

static bool CanRedeemCoupons() {
    auto isOfThisStore = [](auto& option) {
        return option.MarketType == GameConfig::Build->MarketType &&
               option.OptionType == Orvo::MarketOptionType::Coupon;
    };
    // Only the first coupon option of this store counts. If there is none, or if it is inactive,
    // the button stays hidden.
    auto option = FindFirst(DataManager::Instance().MyAvatar->MarketOptions, isOfThisStore);
    return option && option->Active;
}

void SupportView::ResetContactView() {
    version->text = GameConfig::GetVersionString();
    // The same number appears twice: in base 32, which is also the form that OnClickCopy copies,
    // and below in decimal.
    id->text = "ID : " + DataHelper::ChangeLongToBase32(MyUserID());
    userID->text = Format("({0})", MyUserID());
    auto resident = DataManager::Instance().Resident;
    // The resident data can be missing, in which case the name is left blank.
    shardName->text = resident ? resident->ShardName : "";
    coupon->SetActive(CanRedeemCoupons());
    // Must follow the change of visibility, so that the grid closes or opens the gap.
    coupon->GetInParents<GridLayout>()->Reposition();
    UpdateHelpshiftNewIcon();
    UpdateCommunityIcon();
    // A page without a configured address gets no button, so the click handlers at the end don't
    // check for an empty one.
    page->SetActive(!GameConfig::Build->ZentroFacebookUrl.empty());
    policy->SetActive(!GameConfig::Build->ZentroPrivacyUrl.empty());
    terms->SetActive(!GameConfig::Build->ZentroTermsUrl.empty());
    // The three buttons have the same parent, so arranging the grid once, after the last of them
    // has been set, is enough.
    policy->GetInParents<GridLayout>()->Reposition();
}

void SupportView::OnClickCopy() {
    TNativeCalls::CopyToClipboard(DataHelper::ChangeLongToBase32(MyUserID()));
    WidgetManager::Instance().Alert(AlertMessageType::Info, "Friend_ID_Copied");
}

void SupportView::OnClickCoupon() { WidgetManager::Instance().Show<CouponWidget>(); }

void SupportView::OnClickFAQ() { UIManager::Instance().ChangeToGUIView<FAQWidget>(GUIViewOption::Default); }

// ---- the help desk

void SupportView::UpdateHelpshiftNewIcon() {
    hsUnreadCount = ZentroAdapter::UnreadHelpshiftMessageCount();
    newAnswer->SetActive(hsUnreadCount > 0);
}

void SupportView::Update() {
    // Compares with the count that was last shown, so the icon is touched only when the number has
    // changed.
    if (hsUnreadCount != ZentroAdapter::UnreadHelpshiftMessageCount()) UpdateHelpshiftNewIcon();
}

void SupportView::OnClickCSInquire() {
    ZentroAdapter::OpenConversation();
    // Reports that nothing is unread. If this changes the adapter's count, the next Update hides
    // the icon.
    ZentroAdapter::sdkDelegate->ztDidReceiveUnreadMessagesCount(0);
    WidgetManager::Instance().Alert(AlertMessageType::Info, "Alert_NoHelpDesk");
}

// ---- pages outside of the game

// Updates the buttons that open community pages. A button's position, counted from 1, is the ID of its table row.
void SupportView::UpdateCommunityIcon() {
    for (int place = 1; auto& button : community->Children()) {
        auto link = Row<Blueprint::CommunityList>(place);
        // A button is hidden if its row is missing or if the row doesn't list the current
        // language. A row without a language list is offered to nobody.
        bool isOffered = link && std::ranges::count(OrEmpty(link->Language), Locale::Current()->Lang()) > 0;
        // The row may be null for a button that isn't offered, so it is read only here.
        if (isOffered) button->Get<SpriteView>()->spriteName = link->IconName;
        // Hidden buttons are numbered too. If the second is hidden, the third is still named "3"
        // and opens row 3.
        button->name = std::to_string(place++);
        button->SetActive(isOffered);
    }
    community->Get<GridLayout>()->Reposition();
}

void SupportView::OnClickSNS(Ptr<SceneObject> link) {
    int32_t number = 0;
    // Relies on the names that UpdateCommunityIcon has assigned. A name that isn't a number, or a
    // number without a row, does nothing.
    if (auto row = Parse(link->name, number) ? Row<Blueprint::CommunityList>(number) : nullptr)
        Application::OpenURL(row->Link);
}

void SupportView::OnClickFacebookUrl() { Application::OpenURL(GameConfig::Build->ZentroFacebookUrl); }
void SupportView::OnClickPrivacy() { Application::OpenURL(GameConfig::Build->ZentroPrivacyUrl); }
void SupportView::OnClickTerms() { Application::OpenURL(GameConfig::Build->ZentroTermsUrl); }
