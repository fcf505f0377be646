#include "act/equip/equip_test.h"

#include <fmt/ranges.h>

#include <algorithm>

#include "act/system/act_system_adapter.h"
#include "act/system/act_system_driver.h"
#include "act/system/act_system_tools.h"
#include "platform/render/mesh_renderer.h"
#include "platform/scene/scene.h"

namespace act {
using namespace platform;

namespace {
// From the top of that tree down.
std::string PathOf(const SceneObject& object, const SceneObject& tree) {
  const Ref<SceneObject> parent = object.GetParent();
  if (&object == &tree || !parent) return &object == &tree ? "" : "elsewhere";
  const std::string above = PathOf(*parent, tree);
  return above.empty() ? object.GetName() : above + '/' + object.GetName();
}

// Empty if it draws nothing.
std::string ShapeOf(const Renderer& renderer, const SceneObject& tree) {
  if (const auto* skin = dynamic_cast<const SkinnedMeshRenderer*>(&renderer)) {
    std::vector<std::string> bones;
    for (const Ref<Transform>& bone : skin->bones)
      bones.push_back(bone ? PathOf(bone->GetOwner(), tree) : "none");
    return skin->mesh ? fmt::format("{} along {}", skin->mesh->name, fmt::join(bones, " ")) : "";
  }
  const auto* rigid = dynamic_cast<const MeshRenderer*>(&renderer);
  return rigid ? (rigid->mesh ? rigid->mesh->name : "") : "an effect";
}

std::string PaintOf(const Ref<Material>& material) {
  if (!material) return "nothing";
  std::string paint = fmt::format("{} of {}", material->name, material->shader->name);
  for (const char* name : {"_Color", "_ColorR", "_ColorG", "_ColorB"}) {
    const Color color = material->GetColor(name);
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
    if (shape.empty() || !renderer->IsEnabled()) continue;
    const bool isHidden = object.GetLayer() == ACTLayerUtils::Instance().TransparentFX;
    lines.push_back(fmt::format("{}: {} in {} {}", path.empty() ? object.GetName() : path, shape,
                                PaintOf(renderer->GetSharedMaterial()),
                                isHidden ? "out of sight" : ACTSystemTools::LayerToName(object.GetLayer())));
  }
}
}  // namespace

EquipTest::EquipTest() {
  for (const int32_t record : {Guard, Caller}) {
    const Ref<Object> model = Get(ACTSystemAdapter::GetActorModelPath(record));
    model.As<SceneObject>()->SetLayer(ACTLayerUtils::Instance().Actor, true);
  }
}

Ref<ACTActor> EquipTest::Load(int32_t record) {
  Ref<ACTActor> loaded;
  const auto take = Action<Ref<ACTActor>>::Unowned([&](Ref<ACTActor> actor) { loaded = actor; });
  ACTSystemAdapter::CreateActor(record, take, true);
  Finish();
  return loaded;
}

ACTDataEquipment& EquipTest::MakeRecord(int32_t id, int32_t like) {
  ACTDataEquipmentList& records = ACTSystemDriver::GetInstance()->SystemData.EquipmentList;
  const std::shared_ptr<ACTDataEquipment> record = records.LoadOrCreate(id);
  *record = *records.Get(like);
  record->ID = id;
  return *record;
}

std::vector<std::string> EquipTest::LookAt(const ACTActor& actor) {
  std::vector<std::string> lines;
  act::LookAt(actor.GetOwner(), lines);
  for (const Ref<SceneObject>& guard : actor.equipController->equipGuard.GetObjects()) {
    if (guard) act::LookAt(*guard, lines);
  }
  std::ranges::sort(lines);
  return lines;
}

std::map<std::string, int32_t> EquipTest::TakeStock() {
  Finish();
  Pool().DeleteZeroReferencedAsset();
  Step();
  std::map<std::string, int32_t> stock = Pool().GetAssetReferenceCountDict();
  stock["assets"] = static_cast<int32_t>(platform::Asset::CountLiving());
  stock["objects"] = static_cast<int32_t>(Scenes::FindAll<Transform>().size());
  return stock;
}
}  // namespace act
