#pragma once
#include "engine/object/fn.h"
#include "protocol/record.h"
#include <string>
#include <vector>

// A sample shows a template as a player would see it. It fills the data that it needs from the starter tables, then
// opens its screen as the game would. Every screen has a sample, in the file SUBJECT_samples.cpp of its folder:
//   SAMPLE("MailBox Widget") { FillMailBoxes(); WidgetManager::Instance().Show<MailBoxWidget>(); }
//   SAMPLE("MailBox Widget: empty") { WidgetManager::Instance().Show<MailBoxWidget>(); }
// `./run --template "MailBox Widget: empty"` shows it. The tests run each sample in both languages, check its text, and
// press everything that can be pressed. So write a sample for each state that has different buttons or text. A sample
// starts with an empty town and a new player without belongings (app/sample_game.h), and can run many times in a game.
class Sample {
public:
    Sample(std::string name, void (*show)());
    static const std::vector<const Sample*>& All();
    static const Sample* Find(const std::string& name); // null if no sample has this name

    const std::string& Name() const { return name; }
    std::string TemplateName() const { return name.substr(0, name.find(':')); }
    void Show() const { show(); }

    // Requests get an empty response of the right type, which counts as a success. If a screen needs more, define the
    // response:
    //   Sample::RespondTo<Orvo::MailReadReq>([](auto& req) { auto ack = New<Orvo::MailReadAck>(); ...; return ack; });
    template<class Request, class F> static void RespondTo(F respond) {
        SetResponse(New<Request>()->type(),
            [respond](const Record& request) -> Ref<Record> { return respond(static_cast<const Request&>(request)); });
    }
    static Ref<Record> ResponseTo(const Record& message); // null for messages that expect no response

private:
    static void SetResponse(const RecordType& request, Fn<Ref<Record>(const Record&)> respond);
    std::string name;
    void (*show)();
};

#define SAMPLE(name) SAMPLE_NUMBERED(name, __COUNTER__)
#define SAMPLE_NUMBERED(name, number) SAMPLE_DEFINED(name, number)
#define SAMPLE_DEFINED(name, number)                                                                                   \
    static void ShowSample##number();                                                                                  \
    static const Sample sample##number(name, ShowSample##number);                                                      \
    static void ShowSample##number()
