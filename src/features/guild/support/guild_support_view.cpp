#include "features/guild/support/guild_support_view.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/ui/ui_touches.h"
#include "features/guild/support/guild_support_item_widget.h"
#include "foundation/text/format.h"
#include "net/net_message_context.h"
#include "protocol/factory.h"
#include "protocol/guild.h"
#include "protocol/guild_storage.h"
#include "protocol/lookup.h"
#include "requests/guild/guild_goods_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/guild/guild_data.h"
#include "ui/framework/popups/handing_over.h"
#include "ui/framework/popups/message_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/screens/messages.h"

COMPONENT(GuildSupportView, Component, (), (OnClickRequest))
COMPONENT(GuildSupportSlot, Component, (), (OnClickSupport, OnClickGet))

static bool IsMine(const Orvo::GuildSupport& wish) { return IsMe(wish.MemberId); }

// ---- the board

// Returns whether to list a request: the player's own until everything is collected, and those of other members until
// they are complete. Refresh keeps the player's own one even longer, until the page is opened again. Otherwise the next
// request would take its place, and a player who taps "Collect" once too often would give something away.
static bool IsListed(const Orvo::GuildSupport& wish) {
    bool isFull = wish.StockCount >= wish.WantCount;
    return wish.WantCount > 0 && GuildData::Mine()->GetMember(wish.MemberId) && (IsMine(wish) || !isFull);
}

void GuildSupportView::Refresh() {
    std::vector<Ref<Orvo::GuildSupport>> shown;
    for (auto& wish : GuildData::Mine()->GuildSupportList)
        if (IsListed(*wish) || (IsMine(*wish) && showsMine)) shown.push_back(wish);
    std::ranges::stable_partition(shown, [](auto& wish) { return IsMine(*wish); });
    showsMine = !shown.empty() && IsMine(*shown.front());
    wishes->Fill(shown, [](Ptr<SceneObject> slot, auto& wish) { slot->Get<GuildSupportSlot>()->Show(wish); });
}

void GuildSupportView::OnEnable() {
    GuildPanel::OnEnable();
    showsMine = false;
}

void GuildSupportView::Update() {
    GuildPanel::Update();
    UpdateTopView();
}

static std::string TimeUntil(DateTime moment) {
    return StringUtil::GetShortTimeSpanString(moment - ServerClock->Now());
}

void GuildSupportView::UpdateTopView() {
    auto guild = GuildData::Mine();
    auto mine = guild->AvatarGuildSupport;
    int donationsLeft = guild->GetDonationsLeft();
    request->text = guild->CanAskForGoods()
                        ? StringUtil::GetUIString("GuildSupport_Requestable")
                        : StringUtil::GetUIString("GuildSupport_RequestableTime", TimeUntil(mine->AddResetAt));
    support->text = donationsLeft > 0
                        ? StringUtil::GetUIString("GuildSupport_SupportableCount", std::to_string(donationsLeft))
                        : StringUtil::GetUIString("GuildSupport_SupportableTime", TimeUntil(mine->DonateResetAt));
}

void GuildSupportView::OnDisable() { WidgetManager::Instance().Hide(GuildSupportItemWidget::Id); }

static void OpenRequest() { WidgetManager::Instance().Show<GuildSupportItemWidget>(); }

void GuildSupportView::OnClickRequest() {
    auto mine = GuildData::Mine()->SupportRequestOf(DataManager::Instance().MyAvatarID);
    if (!mine || mine->WantCount < 1) return OpenRequest();
    if (mine->StockCount > 0) return MessageWidget::Tell("", StringUtil::GetUIString("GuildSupport_PopupExistDonate"));
    MessageWidget::Ask("", StringUtil::GetUIString("GuildSupport_PopupExistRequest"), [](MessageWidget::Result answer) {
        if (answer == MessageWidget::Result::Yes && GuildData::Mine()->HasJoinGuild()) OpenRequest();
    });
}

// ---- a request

void GuildSupportSlot::Show(Ref<Orvo::GuildSupport> shownWish) {
    // If this slot now shows another request, ignores taps that are still meant for the previous one. This happens when
    // the list moves up, or when a member asks for something else, as simulated members do at midnight.
    if (wish && (wish->MemberId != shownWish->MemberId || wish->ItemRef != shownWish->ItemRef)) {
        constexpr double onTheWay = 0.5; // seconds
        UITouches->IgnoreClicks(give->object, onTheWay);
        UITouches->IgnoreClicksUntilCalm(give->object);
    }
    wish = shownWish;
    TItem good{TItemType::Stuff, wish->ItemRef, 0};
    item->SetItem(good);
    gauge->SetActive(wish->WantCount > 0);
    gauge->value = float(wish->StockCount) / float(std::max<int>(wish->WantCount, 1));
    count->text = Format("{0}/{1}", wish->StockCount, wish->WantCount);
    auto member = GuildData::Mine()->GetMember(wish->MemberId);
    portrait->SetHead(member->MemberId, member->MemberHead);
    portrait->SetLevel(member->LevelPoint);
    userName->text = member->Nickname;
    myCount->SetActive(!IsMine(*wish));
    myCount->text = StringUtil::GetUIString("GuildSupport_MyCount", std::to_string(good.OwnedCount()));
    give->SetActive(!IsMine(*wish));
    give->enableButton = wish->StockCount < wish->WantCount && GuildData::Mine()->GetDonationsLeft() > 0;
    collect->SetActive(IsMine(*wish));
    collect->enableButton = wish->StockCount > 0;
}

// Gives the member one of the requested items. If the player had to buy it first, the member may be asking for
// something else by now. In that case, only alerts the player.
static void GiveOne(Ref<Orvo::GuildSupport> wish) {
    auto guild = GuildData::Mine();
    auto present = guild->SupportRequestOf(wish->MemberId);
    if (!present || present->ItemRef != wish->ItemRef)
        return WidgetManager::Instance().Alert(AlertMessageType::Info, "Alert_TryAgain");
    if (guild->TryLock()) NetworkHelper::SendGuildSupportDonate(guild->Id(), wish->MemberId, 1)->Unlock(guild);
}

void GuildSupportSlot::OnClickSupport() {
    auto one = New<Orvo::MaterialItem>();
    one->ItemRef = wish->ItemRef;
    one->Count = 1;
    AskBeforeHandingOver({one}, [wish = wish] { GiveOne(wish); });
}

void GuildSupportSlot::OnClickGet() {
    auto row = Row<Blueprint::Stuff>(wish->ItemRef);
    auto& me = *DataManager::Instance().MyAvatar;
    auto store = row->Type == Blueprint::StuffType::Barn ? me.Stuff : me.Seed;
    if (!store->CanInsertToStorage(wish->StockCount)) return Screens::StorageFullOnGUI(row->Type);
    auto guild = GuildData::Mine();
    if (guild->TryLock()) NetworkHelper::SendGuildSupportCollect(guild->Id())->Unlock(guild);
}
