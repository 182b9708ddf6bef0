/*
 * Registers samples that show the speech bubble and the dialog window directly with fixed texts
 * and speakers, without a running script or a Talk behind them.
 */
#include "characters/dialogs/script_dialog.h"
#include "characters/dialogs/talk/dialog_widget.h"
#include "ui/framework/samples/sample.h"
#include "ui/framework/widget_manager.h"

static Ptr<DialogWidget> SampleWindowOf(int32_t npcRefID) {
    auto window = WidgetManager::Instance().Show<DialogWidget>();
    window->speakerRefID = npcRefID;
    window->SetEmptyView();
    return window;
}

static constexpr int32_t SampleJames = 1000, SampleWiz = 2001;

SAMPLE("Bubble Widget") {
    WidgetManager::Instance().SayBubble(/*speaker=*/nullptr, ScriptDialog::TextOfKey("James_Passing1"), Pivot::Bottom,
        /*offset=*/{}, /*timeOut=*/0, Color());
}

SAMPLE("Dialog Widget") { SampleWindowOf(SampleWiz)->SetText(ScriptDialog::TextOfKey("Wiz_Tour"), /*isFinal=*/true); }

SAMPLE("Dialog Widget: a choice") {
    auto window = SampleWindowOf(SampleJames);
    // The number beside each label is the option's index, the same pairing that
    // WindowDialog::ShowChoices passes to the window.
    window->SetChooseMode(
        {{ScriptDialog::TextOfKey("James_Option1a"), 0}, {ScriptDialog::TextOfKey("James_Option1b"), 1}},
        /*shuffle=*/false);
    // As in WindowDialog::ShowChoices, the text of a question isn't final, since the player's
    // answer is still to come.
    window->SetText(ScriptDialog::TextOfKey("James_Question1"), /*isFinal=*/false);
}

SAMPLE("Dialog Widget: a name") {
    auto window = SampleWindowOf(SampleJames);
    window->isPhone = true;
    window->SetText(ScriptDialog::TextOfKey("Sample_AskName"), /*isFinal=*/true);
}
