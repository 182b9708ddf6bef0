#pragma once
#include "platform/eventlog/event_log_manager.h"
#include <algorithm>
#include <memory>

// Keeps the records of the analytics log away from the hub, so that a test can read them:
//   CoinChanged SourceRef:MailRead,Delta:10,Total:25
class LoggedEvents {
public:
    LoggedEvents() {
        EventLogManager::Instance().listener = [kept = records](const EventLog& record) { kept->push_back(record); };
    }
    std::vector<EventLog> TakeRecords() { return std::exchange(*records, {}); }
    std::vector<std::string> Take() { // without their numbers and quotes
        std::vector<std::string> lines;
        for (auto& record : TakeRecords()) {
            std::string json = record.ToJson(), source = Name(record.source);
            std::erase(json, '"');
            json.pop_back();
            std::string rest = json.substr(json.find(source, json.find("Source:") + 7) + source.size());
            lines.push_back(rest.empty() ? source : source + " " + rest.substr(1));
        }
        return lines;
    }

private:
    std::shared_ptr<std::vector<EventLog>> records = std::make_shared<std::vector<EventLog>>();
};
