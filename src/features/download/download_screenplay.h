#pragma once
#include "engine/object/component.h"

// The scenes of the story that two neighbours tell while new assets arrive; it stands beside the DownloadScreen on which
// they play. What they do is written in assets/screenplays/Download.txt.
class DownloadScreenplay final : public Component {
public:
    Routine Scene1() { return Play(1); }
    Routine Scene2() { return Play(2); } // goes on from the first
    Routine Scene3() { return Play(3); }
    Routine Scene4() { return Play(4); } // goes on from the third
    Routine Scene5() { return Play(5); }
    Routine Scene6() { return Play(6); }
    Routine Scene7() { return Play(7); }

private:
    Routine Play(int number);
};
