/*
 * Groups boxes into as few requests as the questions about last seeds allow. FillBoxes gathers
 * them in a Choice, and SendChosen sends and empties it, both before such a question and at the
 * end. The routines share the Choice by reference because they pause, and a box's state is asked
 * of BoxFilling again after an answer, as it can change during the wait.
 */
#include "features/orders/box_filling.h"
#include "net/net_message_context.h"
#include "protocol/factory.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_helper.h"
#include "state/data_manager.h"
#include "ui/framework/widget_manager.h"
#include <map>
#include <optional>
#include <set>

Ref<NetMessageContext> AlertIfRefused(Ref<NetMessageContext> request) {
    const std::pair<const char*, const char*> alertFor[] = {{"AlreadyHelpedBox", "Alert_AlreadyHelped"},
        {"BadBoxState", "Alert_AlreadyHelped"}, {"BadBoxHelpState", "Alert_AlreadyHelped"},
        {"BadBoatState", "Alert_GoneMeanwhile"}, {"BadRaftState", "Alert_GoneMeanwhile"},
        {"OverflowNeedHelpCount", "Alert_BoxHelpCountMax"}};
    // `text` is captured by value: it points to a string literal, so it stays valid after the
    // local table is gone.
    for (auto [result, text] : alertFor)
        request->OnCatch(result, Action<>([text] { WidgetManager::Instance().Alert(AlertMessageType::Info, text); }));
    return request;
}

namespace {
struct Choice final : Obj {
    List<int16_t> boxes = New<List<int16_t>>();
    std::map<int32_t, int32_t> promised; // how many of each kind of goods these boxes take

    void Clear() {
        boxes = New<List<int16_t>>();
        promised.clear();
    }
};

struct Answer final : Obj {
    std::optional<bool> value;
};
}

static Routine SendChosen(Ref<Choice> choice, Ref<BoxFilling> filling) {
    if (choice->boxes.empty()) co_return;
    // If Send returns null, the choice is still cleared: these boxes are dropped, and their goods
    // are free for later ones.
    if (auto request = filling->Send(choice->boxes)) YIELD(request->ToRoutine());
    choice->Clear();
}

static Ref<Answer> AskForLastSeeds(const DeliveryBox& box) { // answered immediately if there is nothing to ask
    auto answer = New<Answer>();
    WidgetManager::Instance().CropSeedConfirm(
        {box.Goods()}, [answer] { answer->value = true; }, [answer] { answer->value = false; });
    return answer;
}

Routine FillBoxes(std::vector<DeliveryBox> boxes, Ref<BoxFilling> filling) {
    auto choice = New<Choice>();
    std::set<int32_t> kept;
    for (auto& box : boxes) {
        if (!filling->IsOpen(box.no) || kept.contains(box.itemRef)) continue;
        if (DataHelper::IsEmptyCropAfterSupply(box.itemRef, box.count, choice->promised[box.itemRef])) {
            YIELD(SendChosen(choice, filling));
            auto answer = AskForLastSeeds(box);
            while (!answer->value) YIELD();
            // Only a refusal is remembered. After a yes, a later box of the same crop can bring up
            // the question again.
            if (!*answer->value) kept.insert(box.itemRef);
            if (!*answer->value || !filling->IsOpen(box.no)) continue;
        }
        // Looked up only now, as SendChosen may have cleared the map. With 10 owned and boxes of
        // 4, 5 and 3, the first two raise this to 9, and the third is skipped because 10 - 9 < 3.
        int32_t& promised = choice->promised[box.itemRef];
        if (DataManager::Instance().MyAvatar->GetStuffCount(box.itemRef) - promised < box.count) continue;
        promised += box.count;
        choice->boxes.push_back(box.no);
    }
    YIELD(SendChosen(choice, filling));
}
