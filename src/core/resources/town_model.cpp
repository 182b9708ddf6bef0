/*
 * Finds something to show for a named thing, trying the template first, then an empty object for
 * holders, then a library mesh. StandInFor only picks a model name, and MakeOfMesh builds an
 * object with a collider around the mesh. A missing template is logged and the work goes on.
 */
#include "core/resources/town_model.h"
#include "core/resources/layer_def.h"
#include "core/resources/resource_helper.h"
#include "engine/object/guard.h"
#include "engine/object/template.h"
#include "engine/physics/collider.h"
#include "engine/render/library.h"
#include "engine/render/mesh_renderer.h"

static const char* StandInFor(E_POOL_TYPE poolType, E_BUNDLE_TYPE bundleType) {
    switch (poolType) {
    case E_POOL_TYPE::Creature: return "Chicken";
    case E_POOL_TYPE::Animal: return "Sheep";
    case E_POOL_TYPE::Fish: return "Fish";
    case E_POOL_TYPE::Tree: return "Tree";
    case E_POOL_TYPE::Site: return "Bush";
    case E_POOL_TYPE::Farm: return "Field";
    case E_POOL_TYPE::Crop: return "Sprout";
    case E_POOL_TYPE::Ranch: return "Coop";
    case E_POOL_TYPE::WildObject: return "Mushroom";
    case E_POOL_TYPE::Factory: return "Factory";
    case E_POOL_TYPE::FloorTile: return "Path";
    case E_POOL_TYPE::Building: return "House";
    // Only props go on to the second switch, where the bundle type picks the model.
    case E_POOL_TYPE::Prop: break;
    default: return "";
    }
    switch (bundleType) {
    case E_BUNDLE_TYPE::Furniture: return "Chair";
    case E_BUNDLE_TYPE::FieldDeco: return "Lamp";
    case E_BUNDLE_TYPE::Scaffolding: return "Fence";
    default: return "Parcel";
    }
}

static Ptr<SceneObject> MakeOfMesh(Ref<Mesh> mesh) {
    auto object = SceneObject::Create(mesh->name);
    object->layer = LayerDef::collision_touchable;
    object->Add<MeshFilter>([&](auto& filter) { filter.mesh = mesh; });
    object->Add<MeshRenderer>();
    object->Add<BoxCollider>([&](auto& box) {
        // The centre is needed besides the size, because the bounds of a mesh needn't be centred
        // on its origin.
        box.center = mesh->LocalBounds().Center();
        box.size = mesh->LocalBounds().Size();
    });
    return object;
}

static Ptr<SceneObject> MakeBareHolder(const std::string& name) {
    LogException("holder", ("there is no template " + name).c_str());
    return SceneObject::Create(name);
}

Ptr<SceneObject> MakeTownModel(
    E_POOL_TYPE poolType, E_BUNDLE_TYPE bundleType, int bundleNumber, const std::string& resName) {
    Ptr<SceneObject> object;
    // The template is tried before the '+' is looked at, so a holder that has a template gets it.
    if (auto made = ResourceHelper::LoadTemplate(bundleType, bundleNumber, resName))
        object = Instantiate(made);
    else if (resName.starts_with('+'))
        object = MakeBareHolder(resName);
    else {
        LogException("town", ("there is no template " + resName).c_str());
        auto standIn = Library::Model(resName);
        // The name joins the kind and the wanted name: a tree called "Oak" gives "Tree@Oak".
        if (!standIn) standIn = Library::Model(StandInFor(poolType, bundleType) + ("@" + resName));
        if (standIn) object = MakeOfMesh(standIn);
    }
    // Replaces the name that came from the mesh, so a simple model also goes by the requested
    // name.
    if (object) object->name = resName;
    return object;
}
