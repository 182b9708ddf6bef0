#pragma once
#include "engine/object/component.h"

// Plays the scenes of the story that two neighbours tell while new assets are downloaded. Must be on the same object as
// the DownloadScreen. The script is assets/screenplays/Download.txt.
class DownloadScreenplay final : public Component {
public:
    Routine Scene1() { return Play(1); }
    Routine Scene2() { return Play(2); } // continues the first scene
    Routine Scene3() { return Play(3); }
    Routine Scene4() { return Play(4); } // continues the third scene
    Routine Scene5() { return Play(5); }
    Routine Scene6() { return Play(6); }
    Routine Scene7() { return Play(7); }

private:
    Routine Play(int number);
};
