/*
 * Fills a mail box from a server record and then empties it, checking who shares its list of mails
 * and when it expires.
 */
#include "protocol/mail.h"
#include "state/player_test.h"
#include "state/social/mail_boxes.h"

using MailBoxesTest = PlayerTest;

TEST_F(MailBoxesTest, AnEmptyMailBoxIsSoonFetchedAgain) {
    auto record = New<Orvo::AvatarMail>();
    record->MailList = {New<Orvo::Mail>()};
    record->WillUpdateAt = noon + Minutes(90);
    MailBoxData box(record);
    EXPECT_EQ(box.Items.size(), 1u);
    EXPECT_EQ(box.WillExpireAt, noon + Minutes(90));
    auto onScreen = box.Items;
    box.Set(nullptr);
    // Set empties the list in place, so a copy of the handle sees it too. The record's own list is
    // a separate one and keeps its mail.
    EXPECT_EQ(onScreen.size(), 0u);
    EXPECT_EQ(record->MailList.size(), 1u);
    // Without a record there is no WillUpdateAt, so the box expires ten minutes from now.
    EXPECT_EQ(box.WillExpireAt, noon + Minutes(10));
}
