#include "state/data_helper.h"
#include "protocol/chat.h"
#include "protocol/table.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"

static constexpr std::string_view digits = "23456789ABCDEFGHJKLMNPQRSTUVWXYZ";

std::string DataHelper::ChangeLongToBase32(int64_t value) {
    std::string text;
    uint64_t rest = uint64_t(value);
    do {
        text.insert(text.begin(), digits[rest % digits.size()]);
        rest /= digits.size();
    } while (rest);
    return text;
}

int64_t DataHelper::ChangeBase32ToLong(std::string_view text) {
    uint64_t value = 0;
    for (unsigned char c : text) {
        size_t digit = digits.find(char(std::toupper(c)));
        if (digit == digits.npos) return -1;
        value = value * digits.size() + digit;
    }
    return int64_t(value);
}

int16_t DataHelper::CheckChatChannel() {
    int channel = DataManager::Instance().Local->Get(PlayerLocalData::Key::ChatChannel, 0);
    return Row<Blueprint::ChatChannel>(channel) ? int16_t(channel) : int16_t(0);
}
