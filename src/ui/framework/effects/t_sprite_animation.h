#pragma once
#include "engine/object/component.h"
#include "engine/object/enum_type.h"

class Material;
class MeshRenderer;
namespace gfx {
class Image;
}

// Plays an animation from a sprite sheet on a card in the world. The sheet consists of one or more sets of frames:
//   Fire  @TSpriteAnimation spriteTexture=Fire tilingX=4 tilingY=2 framesPerSet=3,5 fps=12
class TSpriteAnimation : public Component {
public:
    NESTED_ENUM(TilingDirection, BottomToTop, TopToBottom) // the order of the rows in the sheet
    NESTED_ENUM(PlayMode, Loop, Once)
    NESTED_ENUM(LoopMode, Forward, PingPong)

    Ref<gfx::Image> spriteTexture;
    int fps = 0;
    float frameTime = 0; // seconds per image; above 0, it replaces `fps`
    float delayTime = 0; // seconds until the animation starts
    int currentSet = 0;
    std::vector<int> framesPerSet;
    int tilingX = 1, tilingY = 1; // columns and rows
    TilingDirection tilingDirection = TilingDirection::BottomToTop;
    bool ignoreMatTiling = false; // keeps the texture scale of the material
    PlayMode playMode = PlayMode::Loop;
    LoopMode loopMode = LoopMode::Forward;
    bool autoDestruct = false; // destroys the object when the animation ends
    Ptr<SceneObject> root;     // the object that `autoDestruct` destroys; null: this object
    Ref<Material> material;    // null: SpriteDefault

    void Play();
    void SelectSet(int spriteSet);
    void SetTexture(Ref<gfx::Image> texture) { spriteTexture = std::move(texture); } // applied by the next Play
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
