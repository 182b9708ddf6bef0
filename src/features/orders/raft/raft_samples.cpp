/*
 * Registers two samples that open the raft screens on made-up data. Both build a raft with
 * SampleRaft, and the first then changes some boxes to show their different states. The raft goes
 * to DataManager before the view changes, because the screens take the current raft from there
 * when they are set up.
 */
#include "core/game/server_clock.h"
#include "features/orders/raft/raft_wait_widget.h"
#include "features/orders/raft/raft_widget.h"
#include "protocol/avatar.h"
#include "protocol/boat.h"
#include "state/data_manager.h"
#include "state/orders/raft_data.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/samples/sample_things.h"
#include "ui/states/manager/ui_manager.h"

namespace {
using SampleThings::GoodsOf;

Ref<Orvo::Raft> SampleRaft(int boxesInLine3) {
    auto raft = New<Orvo::Raft>();
    raft->RaftOrderRef = 1;
    raft->WillOpenAt = ServerClock->Now() + Minutes(17);
    raft->WillCloseAt = ServerClock->Now() + Hours(9);
    raft->ColumnList = New<List<Ref<Orvo::RaftColumn>>>();
    raft->BoxList = New<List<Ref<Orvo::RaftBox>>>();
    int16_t number = 0;
    for (auto kind : {SampleThings::Wheat, SampleThings::Cake, SampleThings::Egg}) {
        auto column = New<Orvo::RaftColumn>();
        column->ColumnNo = ++number;
        column->ItemRef = kind;
        column->ItemCount = 4;
        raft->ColumnList.push_back(column);
        for (int16_t line = 1; line <= RaftData::Lines; ++line) {
            // The last line gets boxes only in its first boxesInLine3 columns. With 1, columns 2
            // and 3 have none there, and RaftWidget shows locked slots instead.
            if (line == RaftData::Lines && number > boxesInLine3) continue;
            auto box = New<Orvo::RaftBox>();
            box->BoxNo = int16_t(line * RaftData::NumbersPerLine + number);
            raft->BoxList.push_back(box);
        }
    }
    // A box takes 4 of its goods, so 30 wheat is enough for a box, while 3 eggs leave it one
    // short.
    SampleThings::SetOwnedCount(GoodsOf(SampleThings::Wheat, 30));
    SampleThings::SetOwnedCount(GoodsOf(SampleThings::Egg, 3));
    return raft;
}

Ref<Orvo::AvatarBaseInfo> Helper() {
    auto helper = New<Orvo::AvatarBaseInfo>();
    helper->AvatarID = 7;
    return helper;
}
}

SAMPLE("Raft Widget") {
    auto raft = SampleRaft(/*boxesInLine3=*/1);
    raft->RaftState = Orvo::RaftState::Playing;
    for (auto& box : raft->BoxList) {
        if (box->BoxNo / RaftData::NumbersPerLine == 1) box->BoxState = Orvo::RaftBoxState::Closed;
        if (box->BoxNo == 13 || box->BoxNo == 22) box->HelperInfo = Helper();
        if (box->BoxNo == 31) box->HelpState = Orvo::RaftBoxHelpState::NeedHelp;
    }
    DataManager::Instance().NewRaft(raft);
    UIManager::Instance().ChangeToGUIView<RaftWidget>(GUIViewOption::Default);
}

SAMPLE("Raft Wait Widget") {
    DataManager::Instance().NewRaft(SampleRaft(/*boxesInLine3=*/3));
    UIManager::Instance().ChangeToGUIView<RaftWaitWidget>(GUIViewOption::Default);
}
