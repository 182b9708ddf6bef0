#pragma once
#include "engine/object/template.h"
#include "engine/ui/element.h"
#include "platform/console/console.h"

// Shows the lines of a developer console. The newest line is at the bottom, unless the view is scrolled back.
class ConsoleView : public Component {
public:
    Ref<Template> lineTemplate;
    int lineCount = 28;

    virtual void UpdateView();
    void ResetScroll(); // scrolls to the oldest lines at the next redraw
    void ScrollUp() { ScrollTo(Shown().StartLine + 1); }
    void ScrollDown() { ScrollTo(Shown().StartLine - 1); }
    void PageUp() { ScrollTo(Shown().StartLine + lineCount); }
    void PageDown() { ScrollTo(Shown().StartLine - lineCount); }

    void Start() override;
    void Update() override;

protected:
    virtual Console& Shown() = 0;

private:
    int MaxStartLine() { return std::max(0, Shown().buffer.GetCount() - lineCount); }
    void ScrollTo(int startLine);

    Child<SceneObject> lines{"Lines"};
    DateTime lastUpdatedAt; // the console's UpdatedAt when its lines were last drawn
};
