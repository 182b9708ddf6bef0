// The two mailboxes, one for the game's own mail and one for mail from other players, and the weekly notices.
#include "protocol/avatar.h"
#include "protocol/chat.h"
#include "protocol/constant.h"
#include "protocol/mail.h"
#include "services/rules/calendar.h"
#include "services/rules/people/friends.h"
#include "services/rules/player.h"

namespace Rules {
void SendMail(int64_t player, Blueprint::MailType kind, Ref<Mail> mail) {
    auto owner = FindStored<AvatarBag>(player);
    // Callers needn't check the recipient: mail to a simulated player, or to one without a record,
    // is dropped.
    if (!owner || IsSimulated(player)) return;
    // A caller that needs one particular row sets MailRef beforehand, and `kind` is then ignored.
    // Otherwise `kind` chooses the row, which also sets how long the mail lasts.
    auto row = mail->MailRef ? Row<Blueprint::Mail>(mail->MailRef) : RowWith(&Blueprint::Mail::Type, kind);
    auto box = owner->AvatarMail->MailList;
    mail->MailNo = NextNo(box, &Mail::MailNo);
    mail->MailRef = row->ID;
    mail->ExpireAt = Now() + Minutes(row->Time);
    Add(box, mail);
    // Mail for somebody else just waits in their box.
    if (player == MyId() && CanTell<MailChangeAdd>()) Tell(Make<MailChangeAdd>(mail));
}

// Works like the function above for the other mailbox, but sends no message to the client. The
// mail is seen when the client next gets the box.
void SendMail(int64_t player, Blueprint::SocialMailType kind, Ref<SocialMail> mail, int64_t sender) {
    auto owner = FindStored<AvatarBag>(player);
    if (!owner || IsSimulated(player)) return;
    auto row = mail->SocialMailRef ? Row<Blueprint::SocialMail>(mail->SocialMailRef)
                                   : RowWith(&Blueprint::SocialMail::Type, kind);
    auto box = owner->AvatarSocialMail->SocialMailList;
    mail->SocialMailNo = NextNo(box, &SocialMail::SocialMailNo);
    mail->SocialMailRef = row->ID;
    mail->ExpireAt = Now() + Minutes(row->Time);
    // RemoveOutdatedFollowers needs the sender later, to find out whether they still follow the
    // player.
    mail->SenderId = sender;
    mail->SenderHead = InfoOf(sender)->Head;
    Add(box, mail);
}

// Renews both boxes even if the client asked for one, so both update times start again together.
static void RenewMailBoxes() {
    using enum Blueprint::ConstantType;
    auto hasExpired = [](auto& mail) { return mail->ExpireAt <= Now(); };
    erase_if(Me().AvatarMail->MailList, hasExpired);
    erase_if(Me().AvatarSocialMail->SocialMailList, hasExpired);
    Me().AvatarMail->WillUpdateAt = Now() + Minutes(Constant(MailUpdateCoolTimeMinute));
    Me().AvatarSocialMail->WillUpdateAt = Now() + Minutes(Constant(SocialMailUpdateCoolTimeMinute));
}

// Removes mail that only announces a follower, if they don't follow MyId() any more. Call this only when the client gets
// the whole box, otherwise its next "Collect all" could name a removed mail, and would be refused.
static void RemoveOutdatedFollowers() {
    const int notice = RowWith(&Blueprint::SocialMail::Type, Blueprint::SocialMailType::NewFollower)->ID;
    erase_if(Me().AvatarSocialMail->SocialMailList, [&](auto& mail) {
        // Mail with a heart stays, because it also brings a reward. The order of the arguments
        // matters: this asks whether the sender has added MyId(), not the reverse.
        return mail->SocialMailRef == notice && mail->Heart == 0 && !IsFriend(mail->SenderId, MyId());
    });
}

// Opens the mails one after the other, and removes each once its rewards are given. A number that
// occurs twice is therefore refused: with 4, 4 the second search finds nothing.
template<class M> static void OpenMails(List<Ref<M>> box, int32_t M::* key, List<int32_t> numbers) {
    for (int no : numbers) {
        auto mail = Find(box, key, no);
        // Both names are listed here and below because the template serves both mailboxes.
        if (!mail) throw Refusal{{"BadMailNo", "BadSocialMailNo"}};
        // Expired mail stays in the box until RenewMailBoxes runs, so it can still be found here.
        if (mail->ExpireAt <= Now()) throw Refusal{{"MailExpired", "SocialMailExpired"}};
        GainRewards(*mail);
        Remove(box, mail);
    }
}

static void ReadMails(List<int32_t> numbers) {
    OpenMails(Me().AvatarMail->MailList, &Mail::MailNo, numbers);
    auto removal = New<MailChangeRemove>();
    removal->RemovedMailNoList = numbers;
    // One message covers the whole list, and goes out only after every mail in it has been opened.
    Tell(removal);
}

static void ReadSocialMails(List<int32_t> numbers) {
    OpenMails(Me().AvatarSocialMail->SocialMailList, &SocialMail::SocialMailNo, numbers);
    auto removal = New<SocialMailChangeRemove>();
    removal->RemovedSocialMailNoList = numbers;
    Tell(removal);
}

RULE(MailRead) { ReadMails({req.MailNo}); }
RULE(MailReadAll) { ReadMails(req.MailNoList); }
RULE(SocialMailRead) { ReadSocialMails({req.SocialMailNo}); }
RULE(SocialMailReadAll) { ReadSocialMails(req.SocialMailNoList); }

RULE(Mail) {
    RenewMailBoxes();
    ack.Mail = Me().AvatarMail;
}

RULE(SocialMail) {
    RenewMailBoxes();
    // Allowed here because the answer holds the whole box. The Mail rule above doesn't do it, as
    // its answer leaves out the social box.
    RemoveOutdatedFollowers();
    ack.SocialMail = Me().AvatarSocialMail;
}

// Each neighbour introduces themselves by mail. A tap on the portrait in the mail opens their profile, from which the
// player can visit them.
ON(NewPlayer) {
    constexpr int rosasWelcome = 7; // the row of Rosa's mail; those of the others follow
    if (event.isSimulated) return;
    // Rows are matched to neighbours by position: Neighbours[0] gets row 7, the next one row 8.
    // Whoever reorders Neighbours must reorder the rows too, or the mails come from the wrong
    // senders.
    for (int row = rosasWelcome; int64_t neighbour : Neighbours) {
        auto welcome = Make<SocialMail>();
        // The heart is a reward, and also keeps RemoveOutdatedFollowers from deleting the mail.
        welcome->Heart = 1;
        welcome->SocialMailRef = row++;
        SendMail(MyId(), Blueprint::SocialMailType::NewFollower, welcome, /*sender=*/neighbour);
    }
}

// Puts one mail with a reward into each mailbox. Simulated players can be announced as grown too,
// but need no check here, because SendMail drops their mail.
ON(GrownPlayer) {
    auto gift = Make<Mail>();
    gift->Crystal = 10;
    SendMail(MyId(), Blueprint::MailType::Coupon, gift);

    auto thanks = Make<SocialMail>();
    thanks->Coin = 50;
    SendMail(MyId(), Blueprint::SocialMailType::FarmCropWaterThanks, thanks, /*sender=*/Neighbours[0]);
}

// ---- weekly notices

// A different notice each week. `code` is a gift code from setting_rules.cpp: players who have redeemed it see another
// notice instead, the one half a round later.
static constexpr struct {
    // Title and message hold both languages, and Translated picks one. The code is in lower case
    // here but in capitals in the message, so change both together.
    const char *title, *message, *code = nullptr;
} notices[] = {
    {"Letters on your street | 街上的来信",
        "Neighbours leave letters, parcels and small gifts on your street. Walk up to one, and see who has "
        "thought of you. They won't be there forever! | "
        "邻居们会把信、包裹和小礼物放在你家街上。走过去看看是谁惦记着你吧，它们可不会一直放在那里！"},
    {"A gift code for you | 送你一个兑换码",
        "It is WELCOME. You can redeem it in the settings, under Help, and its gift comes by mail. | "
        "兑换码是 WELCOME。打开设置，在“帮助”里兑换，礼物会通过邮件送达。",
        "welcome"},
    {"Orders that don't suit you | 不合适的订单",
        "You needn't fill every order. Throw a note away with the bin beside it, and a few minutes later the board has "
        "another one. | "
        "订单不必每张都完成。点旁边的垃圾桶丢掉它，几分钟后订单板上就会换上新的。"},
    {"Friendship pays | 友情有回报",
        "Fill a box that asks for help on a neighbour's raft or dragon boat, or feed their fish: each brings a "
        "friendship ticket. Ten of them buy a lucky ticket for the capsule machine. | "
        "帮邻居装满木筏或龙舟上求助的箱子，或者去水族馆帮忙喂鱼，每次都能得到一张友情券。十张友情券可以换一张扭蛋券。"},
    {"A kind word | 一句问候",
        "Leave a letter or a gift when you visit your neighbours. They'll be glad of it, and thank you by mail. | "
        "去邻居家做客时，留下一封信或一份小礼物吧。他们会很高兴，还会写信感谢你。"},
    {"Something that sparkles | 亮晶晶的礼物",
        "This week's gift code is LANTERN. You can redeem it in the settings, under Help. | "
        "本周的兑换码是 LANTERN。打开设置，在“帮助”里兑换。",
        "lantern"},
    {"Roses for crystals | 玫瑰换水晶",
        "Red rosebuds that are given to you open in your hands. Have a look at your roses in the menu: ten red "
        "ones are worth a crystal. | "
        "别人送你的红玫瑰花苞会在你手中绽放。去菜单里看看你的玫瑰吧，十朵红玫瑰可以换一颗水晶。"},
    {"Left something behind? | 还有奖励没领？",
        "Most rewards that you leave behind come by mail. But the month's calendar ends with the month, and contest "
        "prizes don't wait for long. | "
        "没领的奖励大多会寄到邮箱。不过本月日历到月底就结束，比赛的奖励也要尽快领取。"},
    {"Who needs a box? | 谁需要帮忙？",
        "On your neighbours' rafts some boxes ask for help. Fill one, and you get coins, hearts and their thanks. | "
        "邻居的木筏上有些箱子需要帮忙。装满一个，就能得到金币、爱心和他们的感谢。"},
    {"For good neighbours | 送给好邻居",
        "You have earned some hearts. Redeem the code GOODNEIGHBOUR in the settings, under Help. | "
        "送你一些爱心！打开设置，在“帮助”里输入兑换码 GOODNEIGHBOUR。",
        "goodneighbour"},
    {"Room in the barn | 给货仓腾地方", "Does your barn overflow with planks, clams or flowers? Sell them at your "
                                        "stall: they'll be gone within the hour. | "
                                        "货仓里堆满了木板、蛤蜊或鲜花？放到你的路边小店里，一小时内就会有人买走。"},
    {"Seeds for tomorrow | 明天的种子",
        "Keep two of each crop when you fill your orders: each field needs one to be sown again. | "
        "交订单时，每种作物留下两份吧：每块田重新播种都要用掉一份。"},
};

// Runs at each arrival and builds the notice afresh, so a change of language or a code redeemed
// since last time takes effect during the week.
static void UpdateWeeklyNotice() {
    constexpr int firstLevel = 5;
    if (IsSimulated(MyId()) || MyLevel() < firstLevel) return;
    const int64_t week = WeekNo();
    size_t no = size_t(week) % std::size(notices);
    // There are 12 notices, so half a round is 6. In week 2917 the remainder is 1, the WELCOME
    // notice, and players who have redeemed it see number 7 instead. The codes are at 1, 5 and 9,
    // and their substitutes 7, 11 and 3 have none. Keep it so when adding notices, because the
    // substitute's own code isn't checked.
    if (notices[no].code && HasRedeemed(notices[no].code)) no = (no + std::size(notices) / 2) % std::size(notices);
    // Replaces the list, so last week's notice goes and there is never more than one. The week
    // serves as the number, which stays the same until the next week starts.
    Me().NoticeMailList = {
        Make<NoticeMail>(week, Translated(notices[no].title), Translated(notices[no].message), StartOfWeek(week + 1))};
}

// Arrive puts the player's whole bag into its answer after this event, so the client gets the
// boxes as they are left here. That is why outdated followers can be removed.
ON(Arrival) {
    RenewMailBoxes();
    RemoveOutdatedFollowers();
    UpdateWeeklyNotice();
}
}
