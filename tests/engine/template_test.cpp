/*
 * Parses templates from indented text, checks them or builds scene objects from them, and compares
 * the resulting fields, references and error messages. The components below are registered with
 * COMPONENT, which lets template text name their fields and methods. Errors of syntax, pieces and
 * parameters already surface in ParseTemplate; unknown components, fields and paths are found by
 * CheckTemplate, which returns them as texts, or by Instantiate, which throws them together.
 */
#include "engine/assets/assets.h"
#include "engine/object/component_type.h"
#include "engine/object/layers.h"
#include "engine/object/template.h"
#include "game_test.h"
#include "protocol/names.h"
#include <stdexcept>

namespace {
// Huge follows Large and is therefore 6, so names and numbers can't be matched by position.
NAMED_ENUM(Girth, Small, Large = 5, Huge)

struct Lamp : Component {
    int hp = 0, pings = 0;

    void Ping() { ++pings; }
};

struct Robot : Lamp {
    Ptr<Lamp> friendly;
    Action<> onDone;
    float speed = 0;
    std::vector<int> list;
    Girth girth = Girth::Small;
    Blueprint::MailType mail{};
};

// The lid is required and must be a child named Lid with a Lamp; extra may be missing. OnPick
// takes a number, so a handler in a template has to supply one.
struct Needy : Component {
    Child<Lamp> lid{"Lid"};
    Child<SceneObject> extra{"Extra", optional};
    Ref<Template> cell;
    int picked = 0;

    void OnPick(int n) { picked = n; }
};
// Lists the base, the fields that templates may set and the methods they may call. Robot gets hp
// and Ping through Lamp.
COMPONENT(Lamp, Component, (hp), (Ping))
COMPONENT(Robot, Lamp, (friendly, onDone, speed, list, girth, mail))
COMPONENT(Needy, Component, (cell), (OnPick))

TEST_F(GameTest, ATemplateSetsFieldsHandlersAndReferences) {
    // The root refers to A/B, which appears further down, so references have to be resolved after
    // the whole tree exists.
    auto o = Instantiate(
        ParseTemplate("Root @Robot speed=1.5 list=1,2,3 friendly=A/B onDone=A/B:Ping girth=Huge mail=PenaltyAlert\n"
                      "  A 1,2,3 off layer=Water\n    \"B\" @Lamp hp=9\n"));
    auto robot = o->Get<Robot>();
    auto lamp = o->Find("A/B")->Get<Lamp>();
    EXPECT_EQ(robot->speed, 1.5f);
    EXPECT_EQ(robot->list, (std::vector<int>{1, 2, 3}));
    EXPECT_EQ(robot->friendly, lamp);
    EXPECT_EQ(robot->girth, Girth(6));
    // A number without a name is printed as it is, which gives "Huge" followed by "9".
    EXPECT_EQ(Name(robot->girth) + Name(Girth(9)), "Huge9");
    EXPECT_EQ(robot->mail, Blueprint::MailType::PenaltyAlert);
    robot->onDone();
    EXPECT_EQ(lamp->pings, 1);
    EXPECT_EQ(o->Find("A")->position, (Vec3{1, 2, 3}));
    // A template has a single root.
    EXPECT_THROW(ParseTemplate("A\nB\n"), std::runtime_error);
}

TEST_F(GameTest, PiecesTakeParametersAndAdditions) {
    // The line "." stands for the object that uses the piece. Here w is 7 and h keeps its default
    // 20, so Lid lies at (20 - 4) / 2 * -1 = -8.
    auto t =
        ParseTemplate("piece Box w h=20 on=\n  .  scale=2 @Robot hp=$w onDone=$on\n  Lid 0,$((h-4)/2*-1)  @Lamp hp=$h\n"
                      "Root\n  A 5,0 +Box w=7 @Robot speed=2\n    Lid  @Lamp hp=9\n    New\n");
    auto o = Instantiate(t)->Find("A");
    // The @Robot of A adds speed to the piece's Robot instead of creating a second one. In the
    // same way Lid's own hp=9 replaces the 20, while New becomes a second child.
    EXPECT_EQ(o->Components().size(), 1u);
    EXPECT_EQ(o->Get<Robot>()->hp, 7);
    EXPECT_EQ(o->Get<Robot>()->speed, 2);
    EXPECT_EQ(o->scale, (Vec3{2, 2, 2})) << "one number applies to all three axes";
    EXPECT_EQ(o->Children().size(), 2u);
    EXPECT_EQ(o->Find("Lid")->position.y, -8);
    EXPECT_EQ(o->Find("Lid")->Get<Lamp>()->hp, 9);
    // A piece that contains itself would expand without end.
    EXPECT_THROW(ParseTemplate("piece A\n  B +A\nR +A"), std::runtime_error);
    // In turn: a required parameter left out, an unknown parameter, an unknown piece, and an
    // unknown parameter on a child.
    for (auto bad : {"R +Box", "R +Box w=1 z=2", "R +Bax w=1", "R\n  A +Box w=1 colour=3"})
        EXPECT_THROW(ParseTemplate(std::string("piece Box w\n  A\n") + bad), std::runtime_error) << bad;
}

TEST_F(GameTest, ACheckFindsEveryMistakeInATemplate) {
    // The tested line becomes the fifth, hence "t:5". Its paths and handlers start at R, which
    // offers Lid and OnPick.
    auto check = [](std::string line) {
        return CheckTemplate(ParseTemplate("piece Cell\n  .  @Needy\nR  @Needy\n  Lid @Lamp\n  A  " + line, "t"));
    };
    EXPECT_EQ(check("@Robot onDone=OnPick(3) friendly=Lid"), Texts());
    for (auto [line, error] : {
             std::pair{"@Robt", "t:5: Robt: no such component"},
             {"@Robot hpp=1", "t:5: Robot: no field hpp"},
             {"@Robot hp=1x", "t:5: Robot: hp: expected number, found '1x'"},
             {"@Robot girth=6", "t:5: Robot: girth: expected Girth, found '6'"},
             {"@Robot friendly=Lod", "t:5: Robot: friendly: expected path in the template, found 'Lod'"},
             {"@Robot onDone=OnPock", "t:5: Robot: onDone: expected method of the template, found 'OnPock'"},
             {"@Robot onDone=OnPick", "t:5: Robot: onDone: expected call with an argument, found 'OnPick'"},
             {"@Robot onDone=OnPick(x)", "t:5: Robot: onDone: expected number, found 'x'"},
             {"@PushButton onClick=.:OnClick", "t:5: PushButton: onClick: leave out .:OnClick, which is called anyway"},
             {"@Needy", "t:5: Needy: no child 'Lid' of that type in A"},
         })
        EXPECT_EQ(check(line), Texts{error});
    // A piece is checked once a field refers to it. The same faulty Cell raised no error above,
    // where nothing used it.
    EXPECT_EQ(CheckTemplate(ParseTemplate("piece Cell\n  .  @Needy\nR  @Needy cell=Cell\n  Lid @Lamp")),
        Texts{"template:1: Needy: no child 'Lid' of that type in Cell"});
}

TEST_F(GameTest, AnInvalidTemplateIsRejectedCompletely) {
    auto parent = SceneObject::Create("parent");
    auto t = ParseTemplate("R @Lamp hp=1\n  A @Lamp hpp=1\n  B @Lomp", "t.txt");
    try {
        Instantiate(t, parent);
        FAIL();
    } catch (const std::runtime_error& e) {
        EXPECT_EQ(std::string(e.what()), "t.txt:3: Lomp: no such component\nt.txt:2: Lamp: no field hpp");
    }
    EXPECT_TRUE(parent->Children().empty());
}

// Replaces the content of a template for this test.
void Rewrite(const std::string& name, const std::string& text) { *LoadTemplate(name) = *ParseTemplate(text, name); }

TEST_F(GameTest, AnIncludedTemplateKeepsItsOwnPathsAndPieces) {
    // Names inside Stage are looked up in Stage, even though Outer has a Lid and a Ping of its
    // own. The including line wins where both set something: A has scale 5, while B keeps Stage's
    // 2.
    Rewrite("Stage", "piece Cell\n  .  @Lamp hp=4\n"
                     "Stage layer=Water scale=2 @Robot friendly=Lid onDone=Ping @Needy cell=Cell\n"
                     "  Lid @Robot friendly=Lid onDone=Ping\n");
    auto outer = Instantiate(ParseTemplate("Outer @Lamp\n  Lid @Lamp\n"
                                           "  A 1,2,3 scale=5 +Stage @Robot speed=3\n"
                                           "  B +Stage\n    Lid @Robot friendly=Lid\n"));
    auto a = outer->Find("A");
    EXPECT_EQ(a->position, (Vec3{1, 2, 3}));
    EXPECT_EQ(a->scale.x, 5);
    EXPECT_EQ(outer->Find("B")->scale.x, 2);
    EXPECT_EQ(a->layer, Layers::Number("Water"));
    EXPECT_EQ(a->Get<Robot>()->speed, 3);
    EXPECT_EQ(a->Get<Robot>()->friendly->object, a->Find("Lid"));
    EXPECT_EQ(a->Get<Needy>()->cell->root.name, "Cell");
    // Lid's handler calls the Robot at Stage's root, which is now A, and not the Lamp of Outer.
    a->Find("Lid")->Get<Robot>()->onDone();
    EXPECT_EQ(a->Get<Robot>()->pings, 1);
    EXPECT_EQ(outer->Get<Lamp>()->pings, 0);
    // This friendly=Lid was written in the outer text, so it means Outer's Lid although it sits on
    // an object from Stage.
    EXPECT_EQ(outer->Find("B/Lid")->Get<Robot>()->friendly->object, outer->Find("Lid")) << "of the outer template";
}

TEST_F(GameTest, AnErrorInAnIncludedTemplateIsReportedWithItsFile) {
    Rewrite("Stage", "Stage\n  A @Lomp");
    EXPECT_EQ(CheckTemplate(ParseTemplate("Outer +Stage")), Texts{"Stage:2: Lomp: no such component"});
    // Stage declares no parameter w.
    EXPECT_THROW(ParseTemplate("Outer +Stage w=3"), std::runtime_error);
}

// A prototype is built once per template and reused. Loading a scene must leave it alone, and
// neither its components nor Scene::Find may treat it as part of the scene; a clone of one of its
// children is active again.
TEST_F(GameTest, APrototypeIsInactiveAndOutlastsItsScene) {
    auto t = ParseTemplate("Root @Robot speed=2\n  Bone 0,1,0 @Lamp");
    auto prototype = PrototypeOf(t);
    Scene::Load(ParseTemplate("Next"));
    RunFrames(2);
    ASSERT_TRUE(prototype);
    EXPECT_EQ(PrototypeOf(t), prototype);
    EXPECT_EQ(prototype->Get<Robot>()->speed, 2);
    EXPECT_FALSE(prototype->Get<Robot>()->On() || Scene::Find("Bone"));
    EXPECT_TRUE(Clone(prototype->Find("Bone"))->Get<Lamp>()->On());
    EXPECT_FALSE(PrototypeOf(nullptr));
}

TEST_F(GameTest, EveryTemplateIsValid) {
    // Goes by the asset list, so a new template is covered without a change here.
    for (auto& name : Assets::Names("templates")) {
        if (name == "pieces") continue;
        EXPECT_EQ(CheckTemplate(LoadTemplate(name)), Texts()) << name;
    }
}
}
