/*
 * Runs one form for two tasks: with `guild` set it edits that guild, and without it it founds a
 * new one. OnClickOk checks the input and, for a new guild, the price and the waiting time, and
 * then starts Submit. Submit has the words checked, which takes time, and passes the texts to
 * Send, which takes the lock of GuildData::Mine() and makes the request. The name field, name
 * label and price are optional children, so code that both tasks share tests them for null.
 */
#include "features/guild/guild_create_view.h"
#include "core/locale/locale.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/object/parse.h"
#include "features/guild/guild_edit_widget.h"
#include "features/guild/guild_emblem_widget.h"
#include "features/guild/guild_widget.h"
#include "foundation/log/log_channels.h"
#include "net/net_message_context.h"
#include "platform/text/text_service.h"
#include "protocol/guild.h"
#include "protocol/table.h"
#include "requests/guild/guild_requests.h"
#include "state/guild/guild_data.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/currency_shops.h"

COMPONENT(GuildCreateView, Component, (), (OnClickOk, OnClickEditEmblem))

namespace {
// Stores the keys of the limits, not their values, so the constants below can be constexpr while
// the numbers are looked up at each use.
struct LengthOfText {
    GuildData::Key least, most;
    const char* textKey; // the message that names both limits

    std::string Text() const { return StringUtil::GetUIString(textKey, Limit(least), Limit(most)); }
    bool Allows(const TextInput& input) const {
        // Spaces around the text don't count: with a minimum of 2, " A " has length 1 and is
        // refused. Text equal to the prompt is refused too, whatever its length.
        int length = StringUtil::GetUtf16Length(Trimmed(input.value));
        return length >= GuildData::GetGuildConstantInt(least) && length <= GuildData::GetGuildConstantInt(most) &&
               input.value != input.defaultText;
    }
    void Prepare(TextInput& input) const {
        input.defaultText = Text();
        input.characterLimit = GuildData::GetGuildConstantInt(most);
    }

private:
    static std::string Limit(GuildData::Key key) { return std::to_string(GuildData::GetGuildConstantInt(key)); }
};
constexpr LengthOfText lengthOfName{
    GuildData::Key::GuildNameLengthMin, GuildData::Key::GuildNameLengthMax, "Alert_BadNameUnicodeLength"},
    lengthOfPromotion{GuildData::Key::GuildPromotionLengthMin, GuildData::Key::GuildPromotionLengthMax,
        "Alert_BadPromotionUnicodeLength"};

// Carries the answer of the word filter from its callback back to Submit. mayBeRead starts as
// false, so without an answer nothing is sent.
struct CheckedWords final : Obj {
    bool mayBeRead = false;
    std::string text;
};
}

static void AlertWithProhibition(std::string text) {
    WidgetManager::Instance().AlertWithString(AlertMessageType::Prohibition, text);
}

// ---- the form

void GuildCreateView::Start() {
    Component::Start();
    lengthOfPromotion.Prepare(*promotionInput);
    if (nameInput) lengthOfName.Prepare(*nameInput);
    // The order matters: ShowGuild and Send take option 0 as Auto and option 1 as Manual.
    joinType->SetOptions(
        {StringUtil::GetUIString("Guild_JoinType_Auto"), StringUtil::GetUIString("Guild_JoinType_Manual")});
    joinLevel->minValue = BlueprintStorage::GetActionPermitLevel(Blueprint::PermitActionType::Guild);
    joinLevel->maxValue = GuildData::GetGuildConstantInt(GuildData::Key::GuildLevelLimitMax);
    joinLevel->SetValue(joinLevel->minValue);
    if (price) price->Set(TItem::Coins(GuildData::GetGuildConstantInt(GuildData::Key::GuildAddCostCoin)));
    // Comes last, because the guild's own join level has to replace the minimum set above.
    if (guild) ShowGuild();
}

void GuildCreateView::ShowGuild() {
    if (guildName) guildName->text = guild->Name;
    promotionInput->Set(guild->Promotion);
    joinLevel->SetValue(guild->JoinLevel);
    joinType->Select(guild->JoinType == Orvo::GuildJoinType::Manual ? 1 : 0);
    emblemView->UpdateView(guild->Emblem);
}

// The emblem screen was opened for this form and hands its result back to it, so it goes when the
// form does.
void GuildCreateView::OnDisable() { WidgetManager::Instance().Hide(GuildEmblemWidget::Id); }

void GuildCreateView::OnClickEditEmblem() {
    WidgetManager::Instance().Show<GuildEmblemWidget>([me = Ptr(this)](auto screen) {
        screen->emblem = me->emblemView->GetEmblem();
        screen->onClickOK = [me](Ref<Orvo::GuildEmblem> emblem) {
            // The form may be gone by the time the player confirms the emblem.
            if (me) me->emblemView->UpdateView(emblem);
        };
    });
}

// ---- checking the input

bool GuildCreateView::HasValidInputOrAlert() const {
    if (!lengthOfPromotion.Allows(*promotionInput)) return AlertWithProhibition(lengthOfPromotion.Text()), false;
    // A colour without a row in the table can't be sent. As the player can't correct this by
    // typing, the form is left altogether.
    int color = emblemView->GetEmblem()->ColorRef;
    if (!Row<Blueprint::GuildEmblemColor>(color)) {
        AlertWithProhibition(StringUtil::GetUIString("Alert_TryAgain"));
        LCon::LogError("BadEmblemColorRef {0}", color);
        UIManager::Instance().ChangeToBasicState();
        return false;
    }
    // An existing guild keeps its name, so nameInput is needed only for founding.
    if (!guild && !lengthOfName.Allows(*nameInput)) return AlertWithProhibition(lengthOfName.Text()), false;
    return true;
}

bool GuildCreateView::CanCreateGuildOrAlert() const {
    // Reads `price` without a null test, so it may be called only when founding. Too few coins
    // lead to the shop before the waiting time is looked at.
    if (!price->CanPay()) return Screens::ShowCoinShopWidget(), false;
    return !GuildWidget::AlertIfTooEarlyToJoin();
}

void GuildCreateView::OnClickOk() {
    // The tests run from left to right and stop at the first failure, so the player gets one
    // message at a time. Editing skips the price and the waiting time.
    if (HasValidInputOrAlert() && (guild || CanCreateGuildOrAlert())) StartUnlessRunning(submitting, Submit());
}

// ---- sending the form

static Routine CheckWords(std::string typed, Ref<CheckedWords> words) {
    // The parameters are taken by value, so the coroutine owns them while it waits; the callback
    // holds its own reference to `words`.
    YIELD(StringUtil::FilterText(
        typed,
        [words](int64_t code, std::string text) {
            words->mayBeRead = !StringUtil::AlertIfForbiddenWords(code);
            words->text = text;
        },
        /*isStop=*/true));
}

Routine GuildCreateView::Submit() {
    // Copies the input, because the player can continue typing.
    std::string name = guild ? guild->Name : nameInput->value, typed = promotionInput->value;
    // A refused name ends the routine before the promotion is checked.
    if (!guild) {
        auto checked = New<CheckedWords>();
        YIELD(CheckWords(name, checked));
        if (!checked->mayBeRead) co_return;
    }
    auto promotion = New<CheckedWords>();
    YIELD(CheckWords(typed, promotion));
    // The player may have closed the screen while the filter was at work; then nothing is sent.
    bool isGivenUp = !object->GetInParents<WidgetBaseEx>()->IsExpanded();
    if (promotion->mayBeRead && !isGivenUp) Send(name, promotion->text);
}

void GuildCreateView::Send(std::string name, std::string promotion) {
    auto type = joinType->Current() == 0 ? Orvo::GuildJoinType::Auto : Orvo::GuildJoinType::Manual;
    auto level = int16_t(joinLevel->value());
    // An edited guild keeps its chat language. A new guild, or one whose code is empty, gets the
    // player's current language.
    std::string language = guild ? guild->ChatLangCode : "";
    if (language.empty()) language = Locale::Current()->Lang();
    auto mine = GuildData::Mine();
    // If another guild request holds the lock, this one is dropped. Past this point both branches
    // must pass `mine` to Unlock, or later guild requests would stay blocked.
    if (!mine->TryLock()) return;
    if (guild)
        NetworkHelper::SendGuildModify(guild->GuildId, promotion, emblemView->GetEmblem(), language, level, type)
            ->Unlock(mine)
            ->Then([] { WidgetManager::Instance().Hide(GuildEditWidget::Id); });
    else
        NetworkHelper::SendGuildAdd(name, promotion, emblemView->GetEmblem(), language, level, type)->Unlock(mine);
}
