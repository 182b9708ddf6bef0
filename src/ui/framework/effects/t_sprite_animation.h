#pragma once
#include "engine/object/component.h"
#include "engine/object/enum_type.h"

class Material;
class MeshRenderer;
namespace gfx {
class Image;
}

// Plays a sheet of pictures on a card in the world. The sheet holds sets that follow one another:
//   Fire  @TSpriteAnimation spriteTexture=Fire tilingX=4 tilingY=2 framesPerSet=3,5 fps=12
class TSpriteAnimation : public Component {
public:
    NESTED_ENUM(TilingDirection, BottomToTop, TopToBottom) // where the first row is
    NESTED_ENUM(PlayMode, Loop, Once)
    NESTED_ENUM(LoopMode, Forward, PingPong)

    Ref<gfx::Image> spriteTexture;
    int fps = 0;
    float frameTime = 0; // seconds; above 0 it counts instead of `fps`
    float delayTime = 0; // before it begins
    int currentSet = 0;
    std::vector<int> framesPerSet;
    int tilingX = 1, tilingY = 1; // columns and rows
    TilingDirection tilingDirection = TilingDirection::BottomToTop;
    bool ignoreMatTiling = false; // the material knows the size of a picture
    PlayMode playMode = PlayMode::Loop;
    LoopMode loopMode = LoopMode::Forward;
    bool autoDestruct = false; // after its end
    Ptr<SceneObject> root;     // goes then in place of the own object
    Ref<Material> material;    // none: SpriteDefault

    void Play();
    void SelectSet(int spriteSet);
    void SetTexture(Ref<gfx::Image> texture) { spriteTexture = std::move(texture); } // from the next Play on
    bool IsPlaying() const { return playing; }
    int CurrentFrame() const { return shownFrame; }

    void Awake() override;
    void Start() override;
    void Update() override;

private:
    Routine Begin();
    void NextFrame();
    void ShowFrame(int frame);
    void End();

    Ptr<MeshRenderer> renderer;
    int startFrame = 0, endFrame = 0, currentFrame = 0, shownFrame = 0, frameInc = 1;
    int playingSet = 0;
    float delta = 0;
    bool playing = false, destroyOnNextFrame = false;
};
