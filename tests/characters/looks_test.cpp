// The clothes, tools, animation clips and faces of characters.
#include "characters/attachments/character_tail.h"
#include "characters/character_test.h"
#include "characters/looks/character_face.h"
#include "characters/looks/equip_by_hand.h"
#include "characters/looks/equip_parts.h"
#include "characters/looks/setup_animation.h"
#include "core/resources/resource_helper.h"
#include "engine/render/mesh_renderer.h"
#include "protocol/avatar.h"
#include "state/tables/blueprint_storage.h"
#include "world/traits/character_traits.h"

namespace {
// Collects the warnings that the console receives, so that a test can demand that loading looks
// caused none, or an exact number.
struct LooksTest : CharacterTest {
    using enum EquipmentSocket;
    using Gender = Blueprint::Gender;
    Meadow meadow = Meadow::Open(5);
    Texts warnings;

    LooksTest() {
        ResourceHelper::Initialize();
        // The second capture copies the present console before the assignment replaces it. Reading
        // Log::console inside the lambda instead would make it call itself without end.
        Log::console = [this, console = Log::console](const LogLine& line) {
            if (line.type == LogType::Warning) warnings.push_back(line.text);
            console(line);
        };
    }
    // The lambda holds `this`, so it must not stay installed after the fixture is gone.
    ~LooksTest() override { Log::console = nullptr; }

    // Looks at the first material of the first renderer in the part. Something has to be worn at
    // the socket, because the result of GetEquipment isn't checked.
    static Ref<Material> MaterialOf(Ptr<CharacterBase> character, EquipmentSocket socket) {
        return character->GetEquipment(socket)->Model()->GetInChildren<Renderer>()->Materials()[0];
    }
    static Ref<Material> FeaturesOf(Ptr<CharacterBase> character) { // the current features of the face
        auto face = character->GetEquipment(Face)->Model();
        // A face has its features in two child objects, and whichever is switched on holds the
        // material to look at.
        return face->Find(face->Find("on")->ActiveSelf() ? "on" : "off")->Get<Renderer>()->Materials()[0];
    }
};

TEST_F(LooksTest, ClipNamesContainGenderAndAnimationSet) {
    struct Case {
        std::string name, shortName, fullName, actualName;
    };
    // The rows cover a name with neither prefix, with a gender, with a set, and with both. A
    // missing set goes behind the gender, so m_walk01 becomes m_rod@walk01, while a set already in
    // the name isn't replaced by rod: net@walk01 stays as it is in the last column.
    for (auto& [name, shortName, fullName, actualName] : {Case{"walk01", "m_walk01", "m_rod@walk01", "rod@walk01"},
             {"m_walk01", "m_walk01", "m_rod@walk01", "m_rod@walk01"},
             {"net@walk01", "m_walk01", "m_walk01", "net@walk01"},
             {"m_net@walk01", "walk01", "m_net@walk01", "m_net@walk01"}}) {
        EXPECT_EQ(CharacterBase::GetShortAnimName(Gender::Male, name), shortName);
        EXPECT_EQ(CharacterBase::GetFullAnimName(Gender::Male, "rod", name), fullName);
        EXPECT_EQ(CharacterBase::GetActualAnimName("rod", name), actualName);
    }
}

TEST_F(LooksTest, EveryClipThatTheGameUsesExists) {
    Texts loops{
        "idle01", "walk01", "run01", "row01", "dance01", "sit_idle01", "sunbed_idle01", "lie_idle01", "bench_idle01"};
    Texts others{"dooropen01", "bench_start01", "bench_end01", "talk01", "sell01", "buy01", "welcome01", "welcome02",
        "levelup01", "notallowed01", "lookaround01", "lookaround02", "change01", "chang01", "equip01", "storage01",
        "beauty_wait01", "pose1", "pose2", "pose3", "ax_strike01", "treeshake01", "pot_spray01", "pick01",
        "trowel_plant01", "clamhoe", "slingshot_fire", "pickax_mining01_start", "pickax_mining01_idle",
        "pickax_mining01_end", "fish_storage01"};
    // Three seats, three sides and two phases make 18 names, such as sit_l_start01 or lie_end01.
    // `seat` is a std::string so that + joins text and doesn't add pointers.
    for (std::string seat : {"sit_", "sunbed_", "lie_"})
        for (auto side : {"", "l_", "r_"})
            for (auto phase : {"start01", "end01"}) others.push_back(seat + side + phase);
    // Relies on the emotion states being numbered without gaps from 1 to GO.
    for (int emotion = 1; emotion <= int(E_EMOTION_STATE::GO); ++emotion)
        others.push_back(ClipOfEmotion(E_EMOTION_STATE(emotion)));

    for (int32_t preset : {Girl, Boy}) {
        auto mira = NewCharacter({}, preset);
        // The fishing steps below need the rod in the hand, because its own clips are played as
        // well.
        Take(mira, Rod);
        // Looping clips are checked for their wrap mode too, since one that stopped at its end
        // would freeze the character. For the others it is enough that they exist.
        for (auto& clip : loops) EXPECT_EQ(ClipPlayerOf(mira)->State(clip)->Wrap(), WrapMode::Loop) << clip;
        for (auto& clip : others) EXPECT_TRUE(mira->HasAnimation("", clip)) << clip;
        // Each step needs two clips, one for the character and one for the rod. Their names differ
        // by an underscore: fish_casting01 and fishcasting01. A length of 0 means that the clip
        // wasn't found.
        for (std::string step : {"casting", "hold", "fight", "looping", "strike", "nice", "release", "releasestrike"}) {
            EXPECT_GT(mira->ChangeCharacterAnimation("fish_" + step + "01", false, false), 0) << step;
            EXPECT_GT(mira->ChangeItemAnimation(RightHand, "fish" + step + "01", false), 0) << step;
        }
    }
}

TEST_F(LooksTest, HandsAndToolsStayOutOfTheFaceAndOfABobHaircut) {
    constexpr int32_t pickaxe = 22003, hoe = 21001, stick = 21014, none = 0;
    struct Case {
        int32_t tool;
        Texts clips; // played in this order, as in the game
    };
    // The clips of a row are played one after another on the same character, so the change from
    // one pose to the next is measured as well.
    for (auto& [tool, clips] :
        {Case{none, {"levelup01", "boring01", "confusion01", "tease01", "sad01", "handkiss01", "apology01"}},
            {pickaxe, {"run01", "pickax_mining01_start", "pickax_mining01_idle", "pickax_mining01_end", "walk01"}},
            {Axe, {"run01", "ax_strike01", "walk01"}}, {hoe, {"clamhoe", "run01"}}, {stick, {"treeshake01", "idle01"}},
            {Phone, {"talk01", "idle01"}},
            {Rod, {"equip01", "fish_casting01", "fish_hold01", "fish_fight01", "fish_looping01", "fish_strike01",
                      "fish_nice01", "fish_storage01"}}}) {
        auto mira = NewCharacter();
        auto head = mira->GetSocket(HeadAcc);
        // Measures a point against an ellipsoid in the head's own space, with its centre at (0,
        // 0.26, -0.04) and half-axes of 0.41, 0.34 and 0.36. Values below 1 are inside. For
        // example, the point (0.82, 0.26, -0.04) gives 0.82 / 0.41 = 2. The result is a ratio and
        // not a length, because each axis has its own scale.
        auto nearness = [&](const SceneObject& thing, Vec3 point) { // 1: on the face or the hair
            Vec3 place = head->ToLocal(thing.ToWorld(point)) - Vec3{0, 0.26f, -0.04f};
            return Length({place.x / 0.41f, place.y / 0.34f, place.z / 0.36f});
        };
        if (tool) Take(mira, tool);
        for (auto& clip : clips) {
            // Both minima start at 9, which is far above the limits checked below. Without a tool,
            // `lowest` keeps this value and its check passes.
            float seconds = mira->ChangeCharacterAnimation(clip, false, false), nearest = 9, lowest = 9;
            // The rod has to bend along with the character, or its corners would be measured in
            // the wrong pose. Cutting off the first five letters turns fish_hold01 into
            // fishhold01. For fish_storage01 the character moves alone.
            if (clip.starts_with("fish_") && clip != "fish_storage01")
                mira->ChangeItemAnimation(RightHand, "fish" + clip.substr(5), false);
            for (float t = 0; t < seconds; t += 0.05f) {
                Scene::RunFrame(0.05f);
                // The point measured is where a tool sits in the hand, with the same offset of
                // -0.075 that AToolThatIsTakenAgainIsPutAway expects for the axe.
                for (auto hand : {RightHand, LeftHand})
                    nearest = std::min(nearest, nearness(*mira->GetSocket(hand), {-0.075f, 0, 0}));
                for (auto& part : mira->GetSocket(RightHand)->GetAllInChildren<MeshFilter>()) {
                    auto& corners = part->mesh->vertices;
                    // In the character's own space the ground is at y = 0, so a negative value
                    // means that the tool dips into it.
                    for (auto& corner : corners)
                        lowest = std::min(lowest, mira->object->ToLocal(part->object->ToWorld(corner)).y);
                    // Points between neighbouring corners are measured as well, since a long
                    // handle can cross the face while both of its ends are outside. Starting at 1
                    // keeps corners[i - 1] valid and skips an empty mesh.
                    for (size_t i = 1; i < corners.size(); ++i)
                        for (float share : {0.f, 0.25f, 0.5f, 0.75f})
                            nearest =
                                std::min(nearest, nearness(*part->object, Lerp(corners[i - 1], corners[i], share)));
                }
            }
            EXPECT_GT(nearest, 1) << clip << " with " << tool;
            // Tools may touch the ground in other clips, such as a strike, but not while the
            // character walks or runs.
            const bool goesOverGround = clip == "walk01" || clip == "run01";
            EXPECT_TRUE(lowest > 0 || !goesOverGround) << clip << " with " << tool;
        }
    }
}

TEST_F(LooksTest, EveryRowHasAnIconAndAModelThatFitsTheSkeleton) {
    auto mira = NewCharacter();
    for (auto [id, row] : Table<Blueprint::Equipment>()) {
        auto item = EquipmentItem::New(row);
        // Each item is put on over the default look and taken off again below, so one row can't
        // hide a problem of the next.
        CharacterHelper::ChangeOutfit(mira, id, {}, {}, 0, /*playAnim=*/false);
        // Just the beginning is compared, because the name of a model can go on after that of its
        // row.
        EXPECT_TRUE(ModelAt(mira, item->Socket).starts_with(row->Name)) << row->Name;
        EXPECT_TRUE(ResourceHelper::GetEquipmentIconTextureById(id));
        CharacterHelper::ChangeEmptyOutfit(mira, row->Socket);
    }
    // A part that can't be loaded is replaced by a default and logged as a warning, so an empty
    // list shows that no replacement was needed.
    EXPECT_EQ(warnings, Texts());
}

TEST_F(LooksTest, EveryFaceCanShowEveryExpression) {
    for (auto [id, preset] : Table<Blueprint::PcPreset>()) {
        auto mira = NewCharacter({}, id);
        // Relies on the expressions being numbered without gaps from 1 to Follow.
        for (int expr = 1; expr <= int(Blueprint::FacialExpressions::Follow); ++expr) {
            mira->ChangeFacialExpression(Blueprint::FacialExpressions(expr));
            EXPECT_TRUE(FeaturesOf(mira)->GetTexture("_ExprTex"));
            if (id == Girl) Run(2.5f); // long enough for all frames; one character is enough
        }
    }
    EXPECT_EQ(warnings, Texts());
}

TEST_F(LooksTest, PlayingAClipReturnsItsLengthOrZeroForTheOtherGender) {
    auto ben = NewCharacter({}, Boy);
    EXPECT_FLOAT_EQ(ben->ChangeCharacterAnimation("walk01", false, false), 0.6f);
    EXPECT_FLOAT_EQ(ben->ChangeCharacterAnimation("change01", false, false), 1.3f);
    Run(0.5f);
    // The clip is already half a second in. With `reset` it has to start again from 0, although it
    // is the same clip.
    ben->ChangeCharacterAnimation("change01", /*reset=*/true, false);
    EXPECT_EQ(ClipPlayerOf(ben)->State("change01")->time, 0);
    // A clip for the other gender returns 0 and leaves the current clip running, so a wrong name
    // doesn't stop the character.
    EXPECT_EQ(ben->ChangeCharacterAnimation("w_pose1", false, false), 0);
    EXPECT_TRUE(Plays(ben, "change01"));
    ben->ChangeCharacterAnimation("walk01", false, false);
    // Changing the gender swaps the available clips, from m_pose1 to w_pose1, but must not
    // interrupt the walk.
    ben->ResetGender(Gender::Female);
    EXPECT_TRUE(Plays(ben, "walk01"));
    EXPECT_TRUE(ben->HasAnimation("w_pose1") && ben->HasAnimation("smile01"));
    EXPECT_FALSE(ben->HasAnimation("m_pose1"));
}

TEST_F(LooksTest, AToolsOwnClipPlaysOnAfterTheToolIsPutAway) {
    auto mira = NewCharacter();
    Take(mira, Phone);
    mira->ResetGender(Gender::Male);
    // While the phone is held, the plain name talk01 leads to the tool's own clip, phone@talk01.
    mira->ChangeCharacterAnimation("talk01", false, false);
    CharacterHelper::UnequipTool(mira, /*playAnim=*/false);
    Run(1);
    EXPECT_TRUE(Plays(mira, "phone@talk01"));
    // The same request now finds the plain clip, because the phone is gone. Only with this change
    // may the tool's clip be removed from the player, as the lines below check: before, it was
    // still playing.
    mira->ChangeCharacterAnimation("talk01", false, false);
    Run(1);
    EXPECT_TRUE(Plays(mira, "talk01"));
    EXPECT_FALSE(ClipPlayerOf(mira)->State("phone@talk01"));
    EXPECT_FALSE(mira->HasAnimation("phone", "talk01"));
}

TEST_F(LooksTest, AToolThatIsTakenAgainIsPutAway) {
    auto mira = NewCharacter();
    Take(mira, Axe, /*playAnim=*/true);
    EXPECT_EQ(mira->GetCurrentCharacterState(), EQUIP);
    // The tool is already in the hand while the clip for taking it plays, shifted by -0.075 along
    // x from the socket.
    EXPECT_EQ(mira->GetEquippedTool()->SceneObject->position, (Vec3{-0.075f, 0, 0}));
    ASSERT_TRUE(RunUntilState(mira, IDLE));
    Take(mira, Axe);
    CharacterHelper::UnequipTool(mira, /*playAnim=*/true);
    EXPECT_EQ(ModelAt(mira, RightHand), "Tool_Axe");
    CharacterHelper::UnequipTool(mira, /*playAnim=*/true);
    // The hand is empty at once, although the clip for putting the tool away has just begun.
    EXPECT_TRUE(mira->GetSocket(RightHand)->Children().empty());
    EXPECT_EQ(mira->GetCurrentCharacterState(), EQUIP_RELEASE);
    // The axe isn't destroyed but goes to the pool under the hash of its name, where the next user
    // can find it.
    EXPECT_TRUE(
        ResourceHelper::ContainsInPool(E_POOL_TYPE::CharacterPart, ResourceHelper::GetResourceHash("Tool_Axe")));
}

TEST_F(LooksTest, AHatFlattensTheHairUntilItIsTakenOff) {
    auto avatar = New<AvatarData>(1);
    // The avatar's data has to match what Ben already wears. Otherwise putting on the hat would
    // change his body too, and the check for an unchanged part would fail.
    avatar->Appearence->CopyFrom(*LookOfPreset(Boy));
    auto ben = avatar->Character = NewCharacter({}, Boy);
    // This pointer tests as false once its object is destroyed, so it tells whether the body was
    // replaced.
    auto body = ben->GetEquipment(Body)->SceneObject;
    CharacterHelper::EquipItem(avatar, StrawHat, /*playAnim=*/true);
    // Hair has a second shape for use under a hat: Hair_Short_1 while the hat is on and
    // Hair_Short_0 without it.
    EXPECT_EQ(ModelAt(ben, Hair), "Hair_Short_1");
    EXPECT_EQ(ben->GetCurrentCharacterState(), CHANGE_PART);
    EXPECT_TRUE(body) << "an unchanged part isn't loaded again";
    CharacterHelper::UnequipItem(avatar, StrawHat, /*playAnim=*/false);
    EXPECT_EQ(ModelAt(ben, HeadAcc), "");
    EXPECT_EQ(ModelAt(ben, Hair), "Hair_Short_0");
}

TEST_F(LooksTest, NoHairSticksThroughTheBrimOfAHat) {
    // `place` is relative to the head. At the back, the straw hat's brim is lower and bends around a crown.
    auto isThrough = [](Vec3 place) {
        return Length(Vec2{place.x, place.z + 0.06f}) > 0.43f && place.y > 0.55f + 0.25f * place.z;
    };
    auto mira = NewCharacter();
    // The hat goes on first, so that each hair is loaded in the shape it has under a hat.
    CharacterHelper::ChangeOutfit(mira, StrawHat, {}, {}, 0, /*playAnim=*/false);
    for (auto [id, row] : Table<Blueprint::Equipment>()) {
        if (row->Socket != Blueprint::Socket::Hair) continue;
        CharacterHelper::ChangeOutfit(mira, id, {}, {}, 0, /*playAnim=*/false);
        // Corners are compared as they are stored in the mesh, without a transform, so hair has to
        // be modelled relative to the head.
        for (auto& part : mira->GetEquipment(Hair)->Model()->GetAllInChildren<SkinnedMeshRenderer>())
            EXPECT_TRUE(std::ranges::none_of(part->mesh->vertices, isThrough))
                << row->Name << ": " << part->object->name;
    }
}

TEST_F(LooksTest, TheClothesDefineWhereABagSits) {
    constexpr int32_t rucksack = 10500, otherClothes = 10310;
    auto mira = NewCharacter();
    // The trait is added by hand to the clothes already worn, before the bag is put on, because
    // the bag takes its place from them.
    mira->GetEquipment(Body)->Model()->Add<TraitCharacterAccSocket>([](auto& place) { place.offset = {0, 0, -0.1f}; });
    CharacterHelper::ChangeOutfit(mira, rucksack, {}, {}, 0, /*playAnim=*/false);
    EXPECT_EQ(mira->GetEquipment(BodyAcc)->SceneObject->position, (Vec3{0, 0, -0.1f}));
    // The rucksack stays on while the clothes under it change, so a bag that is already worn has
    // to move too. These clothes set no offset, and it goes back to zero.
    CharacterHelper::ChangeOutfit(mira, otherClothes, {}, {}, 0, /*playAnim=*/false);
    EXPECT_EQ(mira->GetEquipment(BodyAcc)->SceneObject->position, Vec3());
}

TEST_F(LooksTest, EachCharacterHasItsOwnColours) {
    // Both start with the same look and so with the same models. Mira's hair must keep its colour
    // when her twin's changes, which fails if they share a material.
    auto mira = NewCharacter(), twin = NewCharacter();
    auto look = LookOfPreset(Girl);
    look->SetHairColor(3);
    look->SetSkinColor(5);
    CharacterHelper::ApplyOutfit(look, twin);
    EXPECT_EQ(MaterialOf(twin, Hair)->GetColor("_Color"), Color::Of(0xF6C862));
    EXPECT_EQ(MaterialOf(mira, Hair)->GetColor("_Color"), Color::Of(0x8A5233));
    // The skin colour has to reach both the face and the body, or a seam would show at the neck.
    for (auto socket : {Face, Body}) EXPECT_EQ(MaterialOf(twin, socket)->GetColor("_SkinTint"), Color::Of(0xA4704E));
}

TEST_F(LooksTest, UnknownPartsAreLoggedAndReplacedByTheDefault) {
    auto ben = NewCharacter({}, 4);
    auto outfit = LookOfPreset(4)->GetAvatarOutfit();
    // These four references match no row. The body is wrong in another way: its row exists, but
    // its name leads to no model. Both cases have to end with a default.
    outfit->HairRef = outfit->HairColorRef = outfit->SkinColorRef = outfit->HeadAccRef = 99999;
    Row<Blueprint::Equipment>(outfit->BodyRef)->Name = "M_NotShipped";
    auto look = New<CharacterAppearenceData>();
    look->CopyFrom(Gender::Male, outfit);
    CharacterHelper::ApplyOutfit(look, ben);
    EXPECT_EQ(ModelAt(ben, Hair), "Hair_Short_0");
    EXPECT_EQ(ModelAt(ben, Body), "M_Dungarees");
    // The reference of the face wasn't touched, so the face has to stay while the parts around it
    // are replaced.
    EXPECT_EQ(ModelAt(ben, Face), "Face_Keen");
    EXPECT_EQ(MaterialOf(ben, Hair)->GetColor("_Color"), Color::Of(0x8A5233));
    EXPECT_EQ(MaterialOf(ben, Face)->GetColor("_SkinTint"), Color::Of(0xFFD8B8));
    // Counted before the portrait is loaded, because that goes through the same look again.
    EXPECT_EQ(warnings.size(), 4u);
    // A portrait is dressed by LoadEquip and not by ApplyOutfit, so the default skin colour is
    // checked on this path as well.
    auto portrait = SceneObject::Create("Portrait")->Add<EquipParts>();
    CharacterHelper::LoadEquip(portrait, look, /*useGradeFx=*/false);
    EXPECT_EQ(portrait->colorSkinTint, Color::Of(0xFFD8B8));
}

TEST_F(LooksTest, APlainBodyIsShownUntilTheClothesAreLoaded) {
    // From here on, loading waits until Flush(), which gives the test time to look at the
    // character in between.
    ResourceManager::Instance().Activate();
    // Built by hand because NewCharacter() dresses a character immediately, as the next test
    // shows. Bones and clips have to be set up before the clothes.
    auto mira = SceneObject::Create("Mira")->Add<CharacterBase>();
    mira->InitBones("human", Gender::Female);
    mira->InitAnimation({"human"});
    RunFrames(1);
    EXPECT_FALSE(mira->IsLoaded());
    CharacterHelper::ApplyOutfit(LookOfPreset(Girl), mira, Blueprint::Socket::Body);
    // A second look is applied while the body of the first is still being loaded. The result after
    // Flush() shows which of the two counts.
    CharacterHelper::ApplyOutfit(LookOfPreset(3), mira);
    RunFrames(1);
    // A character counts as loaded as soon as the plain body can be shown, even though the real
    // one is still on its way.
    EXPECT_TRUE(mira->IsLoaded() && mira->IsPartLoadingScheduled(Body));
    EXPECT_TRUE(mira->Find("+Character"));

    ResourceManager::Instance().Flush();
    EXPECT_FALSE(mira->IsPartLoadingScheduled(Body));
    EXPECT_FALSE(mira->Find("+Character"));
    EXPECT_EQ(ModelAt(mira, Body), "W_GardenShorts");
    EXPECT_EQ(mira->GetCurrentCharacterState(), INVALID) << "dressing for the first time plays no animation";
    EXPECT_EQ(mira->GetSkin()->Color1, Color::Of(0xFFE2CE));
}

TEST_F(LooksTest, ACharacterThatIsDressedImmediatelyNeverShowsThePlainBody) {
    auto mira = NewCharacter();
    RunFrames(1);
    EXPECT_FALSE(mira->Find("+Character"));
}

TEST_F(LooksTest, FreedModelsAreReusedByTheNextCharacter) {
    auto mira = NewCharacter();
    auto dress = mira->GetEquipment(Body)->Model();
    // The models have to be handed back before the character is destroyed, since child objects are
    // destroyed with their parent.
    mira->OnFreeResource();
    EXPECT_TRUE(mira->object->GetAllInChildren<Renderer>().empty());
    DestroyNow(mira->object);
    auto next = NewCharacter({2, 0});
    // The same model object is expected and not just an equal one. Both characters are made with
    // the same default preset, so they need the same body.
    ASSERT_EQ(next->GetEquipment(Body)->Model(), dress);
    // A reused model must follow the bones of its new wearer. If it were still tied to the old
    // ones, its centre wouldn't be at x = 2.
    EXPECT_NEAR(dress->GetInChildren<Renderer>()->WorldBounds().Center().x, 2, 0.05f);
}

TEST_F(LooksTest, ANewSkeletonHasNoClothesAndCanBeDressedAgain) {
    auto mira = NewCharacter();
    // Belongs to the first skeleton, so it has to test as false once InitBones() has replaced the
    // bones.
    auto neck = mira->GetNeckTransform();
    mira->InitBones("human", Gender::Male);
    EXPECT_EQ(ModelAt(mira, Body), "");
    EXPECT_TRUE(!neck && mira->GetNeckTransform() != mira->object);
    // The new skeleton needs its clips and clothes again, in the same order as a new character.
    mira->InitAnimation({"human"});
    CharacterHelper::ApplyOutfit(LookOfPreset(Boy), mira);
    EXPECT_EQ(ModelAt(mira, Body), "M_Dungarees");
}

TEST_F(LooksTest, AHiddenCharacterStaysHiddenWhenDressedAndMovesAgainWhenShown) {
    auto mira = NewCharacter();
    mira->Hide();
    CharacterHelper::ApplyOutfit(LookOfPreset(3), mira);
    RunFrames(1);
    // The new parts are there, but none may be active: parts that arrive during hiding must not
    // show up by themselves.
    EXPECT_TRUE(mira->object->GetAllInChildren<Renderer>(/*activeOnly=*/true).empty());
    mira->Show();
    EXPECT_TRUE(mira->GetEquipment(Body)->Model()->Active() && Plays(mira, "w_idle01"));
}

TEST_F(LooksTest, PreciousClothesGlitter) {
    constexpr int Raincoat = 10320;
    auto mira = NewCharacter();
    CharacterHelper::ChangeOutfit(mira, Raincoat, {}, {}, 0, /*playAnim=*/false);
    EXPECT_TRUE(mira->GetSocket(BodyAcc)->Find("FX_BuffA01_A"));
    // Another look has to remove the effect along with the raincoat.
    CharacterHelper::ApplyOutfit(LookOfPreset(Girl), mira);
    EXPECT_FALSE(mira->GetSocket(BodyAcc)->Find("FX_BuffA01_A"));
}

TEST_F(LooksTest, AFaceBlinksByItselfAndShowsTheFramesOfAnExpression) {
    auto mira = NewCharacter();
    auto face = mira->Get<CharacterFace>();
    auto offset = [&] { return FeaturesOf(mira)->GetVector("_UVOffset"); };
    // The steps are as short as 0.02 seconds because a blink is brief and longer ones could miss
    // it.
    EXPECT_TRUE(RunUntil([&] { return offset().y == -0.5f; }, 3, 0.02f)) << "the eyes are closed";
    EXPECT_TRUE(RunUntil([&] { return face->GetCurrentFacialExpr() == "Idle" && offset().y == 0; }, 0.3f, 0.02f));

    face->Express(Blueprint::FacialExpressions::Love); // frame 11 of the eyes, 2 of the mouth
    Run(4);
    // The first two values move the eyes and the last two the mouth, as fractions of a texture 512
    // wide and high. Rows of eyes are 64 high and rows of the mouth 32, so the vertical shifts are
    // -3 * 64 / 512 = -0.375 and -2 * 32 / 512 = -0.125.
    EXPECT_EQ(offset(), (Vec4{102 / 512.f, -3 * 64 / 512.f, 0, -2 * 32 / 512.f}));
}

TEST_F(LooksTest, ATailMovesInSyncWithItsWearer) {
    auto mira = NewCharacter();
    auto tail = SceneObject::Create("Tail", mira->GetSocket(Tail));
    // The trait names the animation set and has to be in place before CharacterTail is added. The
    // tail uses the same set as a human, so it can play a clip of the same name as its wearer.
    tail->Add<TraitCharacterTail>([](auto& trait) {
        trait.animSetName = "AnimSet_human";
        trait.bundleNumber = -1;
    });
    tail->Add<CharacterTail>();
    RunFrames(2);
    EXPECT_TRUE(tail->Get<ClipPlayer>()->IsPlaying("w_idle01"));
    mira->UpdateTargetPosition(Vec2{2, 0});
    RunFrames(3);
    EXPECT_TRUE(tail->Get<ClipPlayer>()->IsPlaying("walk01"));
}

TEST_F(LooksTest, AMannequinWearsTheLastItemOfEachKindAndIdlesAfterAGesture) {
    // The mannequin takes its gender from the player's own avatar, which is why the models below
    // start with M_.
    me->Appearence->Gender = Gender::Male;
    auto figure = SceneObject::Create("Preview")->Add<EquipParts>();
    // The first and the last item compete for the body, and just one may be worn. The number 99999
    // matches no item and must not stop the others. The hat brings the flat shape of the hair with
    // it.
    CharacterHelper::LoadEquipOnMannequin(figure, {10300, 99999, StrawHat, 10301}, /*useGradeFx=*/false);
    EXPECT_TRUE(figure->Find("M_Waistcoat") && figure->Find("Hair_Short_1") && !figure->Find("M_Hoodie"));

    auto clips = figure->object->Add<SetupAnimation>();
    CharacterHelper::SetupAnimation(clips, -1, "AnimSet_human", Gender::Male);
    // Called before the first frame has run, so the default idle clip must not replace the gesture
    // when the figure starts up.
    clips->PlayOnce("m_chang01");
    RunFrames(3);
    EXPECT_TRUE(clips->animation->IsPlaying("m_chang01")) << "a dweller who has just risen shows their new clothes";
    Run(2);
    EXPECT_TRUE(figure->BoneParent()->Get<ClipPlayer>()->IsPlaying("m_idle01"));
    // From idle, a gesture has to start at once, without waiting for a frame.
    clips->PlayOnce("m_chang01");
    EXPECT_TRUE(clips->animation->IsPlaying("m_chang01"));
}

TEST_F(LooksTest, HairAndClothesAddedAsChildObjectsAreWorn) {
    auto figure = SceneObject::Create("Figure")->Add<Stroller>();
    figure->InitBones("human", Blueprint::Gender::Female);
    auto hair = Instantiate(LoadTemplate("Hair_Bob_0"), figure->object)->Add<EquipHair>();
    auto body = Instantiate(LoadTemplate("W_SummerDress"), figure->object)->Add<EquipBody>();
    hair->color1 = {1, 0, 0, 1};
    // The colour is set before the frame in which updateNow lets the figure pick up both parts, so
    // it is taken over together with the hair.
    hair->updateNow = body->updateNow = true;
    RunFrames(1);
    EXPECT_EQ(figure->GetEquipment(EquipmentSocket::Hair)->Colors.Color1, hair->color1);
    // The child object itself is worn, not a copy of it, so a scene can contain characters that
    // are already dressed.
    EXPECT_EQ(figure->GetEquipment(EquipmentSocket::Body)->SceneObject, body->object);
}

TEST_F(LooksTest, ASequencePlaysItsClipsInOrderStartingWithTheSecond) {
    auto figure = Instantiate(ParseTemplate(
        "Figure @ClipPlayer clips=Human @SetupAnimationSequence playClips=[idle01,[2,2]],[chang01],[missing01]"));
    auto plays = [&](const char* clip) { return figure->Get<ClipPlayer>()->IsPlaying(clip); };
    Run(0.4f);
    EXPECT_TRUE(plays("chang01") && !plays("idle01"));
    Run(2.1f);
    EXPECT_TRUE(plays("idle01") && !plays("chang01"));
    Run(0.5f);
    EXPECT_TRUE(plays("chang01"));
}
}
