#pragma once
#include "engine/object/template.h"
#include "engine/ui/element.h"
#include "platform/console/console.h"

// The lines of one of the developers' consoles: the newest at the bottom, unless it is scrolled back.
class ConsoleView : public Component {
public:
    Ref<Template> lineTemplate;
    int lineCount = 28;

    virtual void UpdateView();
    void ResetScroll(); // to the oldest lines, from the next drawing on
    void ScrollUp() { ScrollTo(Shown().StartLine + 1); }
    void ScrollDown() { ScrollTo(Shown().StartLine - 1); }
    void PageUp() { ScrollTo(Shown().StartLine + lineCount); }
    void PageDown() { ScrollTo(Shown().StartLine - lineCount); }

    void Start() override;
    void Update() override;

protected:
    virtual Console& Shown() = 0;

private:
    int LastStartLine() { return std::max(0, Shown().buffer.GetCount() - lineCount); }
    void ScrollTo(int startLine);

    Child<SceneObject> lines{"Lines"};
    DateTime lastUpdatedAt; // of the console, when it was drawn
};
