/*
 * Draws a line of chat and a floating comment, and handles the clicks on both. ChatSlot gets its
 * message through UpdateView, keeps it, and refreshes its age as the seconds pass. CommentSlot
 * lays itself out in Start and looks for a position that is clear of its neighbours. Both share
 * OpenTooltip and Visit, and both report the original text, not the translation.
 */
#include "features/chat/chat_slot.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/chat/chat_widget.h"
#include "features/profile/report_widget.h"
#include "foundation/math/random.h"
#include "foundation/text/format.h"
#include "jobs/session/scene_helper.h"
#include "platform/text/text_service.h"
#include "state/data_helper.h"
#include "state/data_manager.h"
#include "state/town/visiting.h"
#include "ui/framework/tooltips/text_tooltips.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(ChatSlot, Component,
    (defaultColor, mineColor, megaphoneColor, systemColor, specMegaphoneColor, specMegaphoneOutlineColor),
    (OnClickInfo, OnClickTranslate, OnClickReport, VisitTown))
COMPONENT(CommentSlot, WidgetBase, (margin), (OnClickInfo, OnClickTranslate, OnClickReport, VisitTown))

static void OpenTooltip(Ptr<SceneObject> slot, int64_t writerID) {
    // An ID of 0 stands for no player, and players get no tooltip for themselves. A tooltip that
    // is already open is hidden first, so that it opens afresh for the new slot.
    if (writerID == 0 || IsMe(writerID)) return;
    WidgetManager::Instance().Hide(TooltipChat::Id);
    WidgetManager::Instance().Show<TooltipChat>()->UpdateView(slot, writerID);
}

static void Visit(int64_t avatarID) {
    UIManager::Instance().ChangeToBasicState();
    SceneHelper::LeaveTown(avatarID, /*tryVisitHouse=*/false);
}

// ---- a line of chat

bool ChatSlot::IsSystem() const {
    using enum ChatType;
    return line->chatType == TOWN_SYSTEM || line->chatType == GLOBAL_SYSTEM || line->chatType == GUILD_SYSTEM;
}

void ChatSlot::UpdateView(Ref<ChatMessage> msg) {
    line = msg;
    ShowSpeaker();
    ShowText();
    ShowAge();
    constexpr float lineHeight = 24, frame = 48;
    // ShowText must have run by now, because TextSize measures the text it sets. A text 20 high
    // gets the minimum of 48 + 24 = 72, and one 60 high gets 48 + 60 = 108.
    background->size.y = frame + std::max(lineHeight, text->TextSize().y);
}

void ChatSlot::ShowAge() { time->text = StringUtil::GetPastTimeSpanString(ServerClock->Now(), line->chatAddAt); }

void ChatSlot::Update() {
    Component::Update();
    int64_t second = ServerClock->Now().ticks / Seconds(1).ticks;
    // Rewrites the age only when the whole second changes, not at each update. The slot may have
    // no line yet, and ShowAge would then read through null.
    if (std::exchange(shownSecond, second) != second && line) ShowAge();
}

// Shows the speaker's level and name. Adds the end of their ID, because players can have the same name: "Ann [3JUK]".
void ChatSlot::ShowSpeaker() {
    constexpr size_t shown = 4;
    std::string code = DataHelper::ChangeLongToBase32(line->senderID);
    if (code.size() > shown) code = code.substr(code.size() - shown);
    speaker->text = line->senderID ? Format("{0} [{1}]", line->nickname, code) : "";
    star->SetActive(line->senderID && line->level > 0);
    level->text = std::to_string(line->level);
}

void ChatSlot::ShowText() {
    using enum ChatType;
    text->text = line->isTranslate ? line->translateMsg : line->message;
    bool isSpecial = line->chatType == SPECIALMEGAPHONE;
    text->effect = isSpecial || IsSystem() ? gfx::TextEffect::Outline8 : gfx::TextEffect::None;
    text->effectColor = isSpecial ? specMegaphoneOutlineColor : Color{1, 1, 1, 1};
    // The order matters: the kind of line comes before its writer, so the player's own megaphone
    // line gets megaphoneColor, not mineColor.
    text->color = IsSystem()                    ? systemColor
                  : isSpecial                   ? specMegaphoneColor
                  : line->chatType == MEGAPHONE ? megaphoneColor
                  : IsMe(line->senderID)        ? mineColor
                                                : defaultColor;
}

void ChatSlot::OnClickInfo() {
    if (UIManager::Instance().GetCurrentState() == UIState::PondFishing)
        return WidgetManager::Instance().Alert(AlertMessageType::Info, "PondFishing_Alert_ChangeState");
    OpenTooltip(object, line->senderID);
}

// The ChatWidget above this slot does the translation, so the slot has to sit inside one.
void ChatSlot::OnClickTranslate() { object->GetInParents<ChatWidget>()->TranslateChatMessage(line); }
void ChatSlot::OnClickReport() { ReportWidget::OpenForText(line->senderID, line->message); }

void ChatSlot::VisitTown() {
    if (auto* alert = Visiting::WhyNotTravel(line->level))
        return WidgetManager::Instance().Alert(AlertMessageType::Info, alert);
    Visit(line->senderID);
}

// ---- a comment

void CommentSlot::Start() {
    WidgetBase::Start();
    if (avatarId != 0 && IsMe(avatarId)) commentBG->color = Color::Of(0xFFEB04);
    commentBG->depth = depth;
    labelComment->depth = depth + 1;
    // ShowText also sizes and places the bubble, so the comment's text has to be set before Start,
    // as do avatarId and depth.
    ShowText(/*translated=*/false);
    commentBG->SetActive(true); // hidden until now, because it had no size or position yet
}

void CommentSlot::ShowText(bool translated) {
    // An empty translation falls back to the original and leaves isTranslate false, so the next
    // click asks for a translation again.
    isTranslate = translated && !strTranslate.empty();
    labelComment->text = isTranslate ? strTranslate : strComment;
    UpdateLayout();
}

bool CommentSlot::CoversAnother() const {
    // Two bubbles overlap if, on both axes, their centres are closer than half the sum of their
    // sizes: widths of 200 and 100 are clear of each other from 150 apart. Neighbours without
    // staticPos are skipped, because they have not chosen a position yet.
    for (auto& neighbour : object->Parent()->Children()) {
        auto other = neighbour->Get<CommentSlot>();
        if (neighbour == object || !other || !other->staticPos) continue;
        Vec3 apart = neighbour->position - object->position, room = (commentBG->size + other->commentBG->size) * 0.5f;
        if (std::abs(apart.x) < room.x && std::abs(apart.y) < room.y) return true;
    }
    return false;
}

// Fits the bubble to its text and chooses its position. Long comments wrap, so they all fit in the hall. A comment
// keeps its position when it is translated.
void CommentSlot::UpdateLayout() {
    constexpr int MarginX = 20, MarginY = 40, LeftMin = -270, RightMin = 430, Lowest = -30, Highest = 170;
    Vec3 printed = labelComment->TextSize();
    int width = margin + int(printed.x) + MarginX, height = int(printed.y) + MarginY;
    commentBG->size = {float(width), float(height), 0};
    if (std::exchange(staticPos, true)) return;
    // Keeps the whole bubble between x = -270 and 430: a width of 200 gives centres from -170 to
    // 330. A width of 800 would give 130 to 30, so right is raised to 131 to keep the range in
    // order.
    int left = LeftMin + width / 2, right = std::max(left + 1, RightMin - width / 2);
    int tries = 300; // if none of them finds a free position, the comment overlaps others
    // Each position is picked first and checked afterwards, and the 300th is kept without a check.
    do object->position = {float(Random::Range(left, right)), float(Random::Range(Lowest, Highest)), 0};
    while (--tries > 0 && CoversAnother());
}

void CommentSlot::OnClickInfo() { OpenTooltip(object, avatarId); }

void CommentSlot::OnClickTranslate() {
    // Once a translation has arrived it is kept, so further clicks only switch between the two
    // texts and send no new request.
    if (isTranslate || !strTranslate.empty()) return ShowText(!isTranslate);
    StartRoutine(StringUtil::GetTranslateString(strComment, [SELF](std::string translation) {
        strTranslate = translation;
        ShowText(/*translated=*/true);
    }));
}

void CommentSlot::OnClickReport() { ReportWidget::OpenForText(avatarId, strComment); }
void CommentSlot::VisitTown() { Visit(avatarId); }
