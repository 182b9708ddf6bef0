#pragma once

// The scene in which the game begins: the title, and the road to the servers.
namespace FrontendSceneMain {           // TODO
inline void ContinueOnCheckVersion() {} // the player goes on with an older client
}
