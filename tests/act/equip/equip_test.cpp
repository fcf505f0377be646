/*
 * Builds the characters and records for the equipment tests and turns what is drawn into lines of
 * text. LookAt() walks the renderers of a character, then those of its guard, and joins path,
 * shape, paint and layer into one line each. Places pairs each part with two records and the
 * beginnings of their lines, some of which depend on the copies made in the constructor. Loading
 * ends in Finish(), so Load(), WearAllOnce() and TakeStock() call it before they rely on a result.
 */
#include "act/equip/equip_test.h"

#include <fmt/ranges.h>

#include <algorithm>

#include "act/system/act_system_adapter.h"
#include "act/system/act_system_driver.h"
#include "act/system/act_system_tools.h"
#include "platform/render/mesh_renderer.h"
#include "platform/scene/scene.h"
#include "resource/pool/asset_status.h"

namespace act {
using namespace platform;

namespace {
using All = ACTEquipController;

// The path from the top of `tree` to the object.
std::string PathOf(const SceneObject& object, const SceneObject& tree) {
  const Ref<SceneObject> parent = object.GetParent();
  // The top itself gives an empty path, which the caller below leaves out. An object outside the
  // tree climbs to a root without a parent, so its path begins with "elsewhere".
  if (&object == &tree || !parent) return &object == &tree ? "" : "elsewhere";
  const std::string above = PathOf(*parent, tree);
  return above.empty() ? object.GetName() : above + '/' + object.GetName();
}

// Empty if the renderer draws nothing.
std::string ShapeOf(const Renderer& renderer, const SceneObject& tree) {
  if (const auto* skin = dynamic_cast<const SkinnedMeshRenderer*>(&renderer)) {
    std::vector<std::string> bones;
    // The bones keep their order, and a missing one still takes a place as "none", so a shift in
    // the list can be seen.
    for (const Ref<Transform>& bone : skin->bones)
      bones.push_back(bone ? PathOf(bone->GetOwner(), tree) : "none");
    return skin->mesh ? fmt::format("{} along {}", skin->mesh->name, fmt::join(bones, " ")) : "";
  }
  const auto* rigid = dynamic_cast<const MeshRenderer*>(&renderer);
  // A renderer that is neither skinned nor rigid has no mesh to ask for and always counts as
  // drawn.
  return rigid ? (rigid->mesh ? rigid->mesh->name : "") : "an effect";
}

std::string PaintOf(const Ref<Material>& material) {
  if (!material) return "nothing";
  std::string paint = fmt::format("{} of {}", material->name, material->shader->name);
  for (const char* name : {"_Color", "_ColorR", "_ColorG", "_ColorB"}) {
    const Color color = material->GetColor(name);
    // Rounds to the nearest step: 0.5 gives 127.5, then 128, which is printed as 80. Colours that
    // the material lacks are left out.
    const auto part = [](float value) { return std::lround(value * 255); };
    if (material->HasProperty(name))
      paint += fmt::format(" {:02X}{:02X}{:02X}", part(color.r), part(color.g), part(color.b));
  }
  return fmt::format("{} {}", paint, fmt::join(material->keywords.ListOn(), " "));
}

void LookAt(const SceneObject& tree, std::vector<std::string>& lines) {
  for (const Ref<Renderer>& renderer : tree.GetAllInChildren<Renderer>()) {
    const SceneObject& object = renderer->GetOwner();
    const std::string shape = ShapeOf(*renderer, tree), path = PathOf(object, tree);
    // Something switched off or without a mesh is not seen, so it gets no line.
    if (shape.empty() || !renderer->IsEnabled()) continue;
    const bool isHidden = object.GetLayer() == ACTLayerUtils::Instance().TransparentFX;
    const bool isLit = renderer->propertyBlock.GetFloat("_HighLight") > 1;
    lines.push_back(fmt::format("{}: {} in {} {}{}", path.empty() ? object.GetName() : path, shape,
                                PaintOf(renderer->GetSharedMaterial()), isLit ? "lit up " : "",
                                isHidden ? "out of sight" : ACTSystemTools::LayerToName(object.GetLayer())));
  }
}
}  // namespace

// The looks are prefixes. The space after the last bone matters: "along bone_root " does not match
// a line that goes on with "bone_root/bone_spine". The two weapon places both use the sword 103,
// in opposite roles, so either place shows it on the same slot.
const std::array<EquipTest::Place, 9> EquipTest::Places = {{
    {"cloth", [](All& all) -> ACTEquip& { return all.equipCloth; }, 110, 301,
     "body: FeastCloth along bone_root bone_root/bone_spine ", "body: CallerCloth along bone_root "},
    {"head", [](All& all) -> ACTEquip& { return all.equipHead; }, 102, 302,
     "head: GuardHelmet along bone_root/bone_spine/bone_head in Cloth",
     "head: CallerHat along bone_root/bone_spine/bone_head in Cloth"},
    {"hair", [](All& all) -> ACTEquip& { return all.equipHair; }, 120, 9120,
     "hair: Ponytail along bone_root/bone_spine/bone_head in Cloth",
     "hair: CallerHat along bone_root/bone_spine/bone_head in Cloth"},
    {"manteau", [](All& all) -> ACTEquip& { return all.equipManteau; }, 130, 9130,
     "manteau: Cape along bone_root/bone_spine in Cape", "manteau: GuardCloth along bone_root "},
    {"weapon", [](All& all) -> ACTEquip& { return all.equipWeapon; }, 103, 104,
     "bone_root/bone_spine/slot_weapon_right_back/Sword(Clone): Sword in",
     "bone_root/bone_spine/slot_weapon_left_back/FrostDagger(Clone): FrostDagger in"},
    {"second weapon", [](All& all) -> ACTEquip& { return all.equipDeputyWeapon; }, 105, 103,
     "bone_root/bone_spine/slot_weapon_left_back/FrostDagger(Clone): FrostDagger in",
     "bone_root/bone_spine/slot_weapon_right_back/Sword(Clone): Sword in"},
    {"wing", [](All& all) -> ACTEquip& { return all.equipWing; }, 901, 902,
     "bone_root/bone_spine/slot_wing/FeatherWing(Clone): FeatherWing along",
     "bone_root/bone_spine/slot_wing/BatWing(Clone): BatWing along"},
    {"effect", [](All& all) -> ACTEquip& { return all.equipEffect; }, 701, 9701,
     "bone_root/bone_spine/slot_effect/Fireflies(Clone): an effect in",
     "bone_root/bone_spine/slot_effect/IceWing(Clone): IceWing along"},
    {"guard", [](All& all) -> ACTEquip& { return all.equipGuard; }, 801, 9801, "Owlet(Clone): Owlet along",
     "BatWing(Clone): BatWing along"},
}};

EquipTest::EquipTest() {
  // These copies wear the mesh or prefab of another piece, so that the second choice of a place
  // looks different from the first.
  MakeRecord(9120, 120).MeshPath = "Assets/Resources/Equipment/Head/CallerHat.prefab";
  MakeRecord(9130, 130).MeshPath = "Assets/Resources/Equipment/Cloth/GuardCloth.prefab";
  MakeRecord(9701, 701).PrefabPath = "Assets/Resources/Equipment/Wing/IceWing.prefab";
  MakeRecord(9801, 801).PrefabPath = "Assets/Resources/Equipment/Wing/BatWing.prefab";
}

void EquipTest::WearAllOnce() {
  const Ref<ACTActor> model = Load(Guard);
  for (const Place& place : Places) {
    for (const int32_t record : {place.first, place.second}) {
      place.part(*model->equipController).PutOn({.equipID = record});
      // Waits after every piece, as the next choice could otherwise replace it before its assets
      // are loaded.
      Finish();
    }
  }
  Destroy(Ref(model->GetOwner()));
}

Ref<ACTActor> EquipTest::Load(int32_t record) {
  Ref<ACTActor> loaded;
  // The callback writes to a local variable by reference, so it has to come before this function
  // returns. Finish() sees to that; without a call the result stays empty.
  const auto take = Action<Ref<ACTActor>>::Unowned([&](Ref<ACTActor> actor) { loaded = actor; });
  ACTSystemAdapter::CreateActor(record, take, true);
  Finish();
  return loaded;
}

ACTDataEquipment& EquipTest::MakeRecord(int32_t id, int32_t like) {
  ACTDataEquipmentList& records = ACTSystemDriver::GetInstance()->SystemData.EquipmentList;
  const std::shared_ptr<ACTDataEquipment> record = records.LoadOrCreate(id);
  *record = *records.Get(like);
  // The copy above also took over the ID of `like`. A second call with the same id resets the
  // record, so earlier changes to it are lost.
  record->ID = id;
  return *record;
}

std::vector<std::string> EquipTest::LookAt(const ACTActor& actor) {
  std::vector<std::string> lines;
  act::LookAt(actor.GetOwner(), lines);
  // The guard's objects are looked at as trees of their own, so their lines begin with their own
  // names, such as "Owlet(Clone)".
  for (const Ref<SceneObject>& guard : actor.equipController->equipGuard.GetObjects()) {
    if (guard) act::LookAt(*guard, lines);
  }
  std::ranges::sort(lines);
  return lines;
}

std::map<std::string, int32_t> EquipTest::TakeStock() {
  Finish();
  // Assets without references would blur the comparison, so they go first. The step after it lets
  // pending destruction happen before the objects are counted.
  Pool().DeleteZeroReferencedAsset();
  Step();
  std::map<std::string, int32_t> stock = AssetStatus::GetAssetReferenceCountDict();
  stock["assets"] = static_cast<int32_t>(platform::Asset::CountLiving());
  stock["objects"] = static_cast<int32_t>(Scenes::FindAll<Transform>().size());
  return stock;
}
}  // namespace act
