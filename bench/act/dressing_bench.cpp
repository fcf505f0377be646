#include "act/actor/act_actor.h"
#include "act/equip/model_equip_tools.h"
#include "act/system/act_layer_utils.h"
#include "act/system/act_runtime_loader.h"
#include "act/system/act_system_adapter.h"
#include "act/system/act_system_driver.h"
#include "engine/core/world/async_mgr.h"
#include "engine/start/bare_driver.h"
#include "foundation/system/system_config.h"
#include "foundation/text/a10001.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/scene/frame.h"
#include "resource/pool/asset_manifest.h"
#include "resource/pool/asset_status.h"
#include "resource/pool/object_pool.h"
#include "support/comparison.h"
#include "support/world.h"

namespace {
using namespace platform;

constexpr int32_t Record = 1;
constexpr int Crowd = 100;
constexpr int Frames = 3;  // until all people are dressed

// Two looks that share no asset.
constexpr std::string_view Looks[] = {"1:110,0,0,7,8,9;31:102,0,0;11:103,0,0;21:902,0,0",
                                      "1:301,0,0,3,4,5;31:302,0,0;11:303,0,0;21:903,0,0"};

// People of the content, in the first of the looks. The assets of both looks are loaded.
class DressingRoom {
 public:
  DressingRoom() {
    engine::BareDriver::Create();
    a10001::LoadLocal();
    ReadContent();
    ACTLayerUtils::Init();
    AsyncMgr::Instance().IsAsync = false;
    ACTSystemAdapter::InitACTSystem({});
    const auto take = [this](Ref<ACTActor> person) { people.push_back(person); };
    for (int i = 0; i < Crowd; ++i)
      ACTSystemAdapter::CreateActor(Record, Action<Ref<ACTActor>>::Unowned(take), true);
    Settle();
    for (const int look : {1, 0}) {
      Dress(look);
      Settle();
    }
  }

  void Dress(int look) const {
    for (const Ref<ACTActor>& person : people) {
      const AvatarModelData data = ModelEquipTools::CreateNpcModelData(Looks[look]);
      for (const EquipSlot& slot : EquipSlots)
        person->equipController->FindPart(slot.kind)->PutOn(slot.Choose(data.GetEquipInfo(slot.kind)));
    }
  }
  static void Step() {
    for (int frame = 0; frame < Frames; ++frame) Frame::Step(0.03);
  }
  // The first load of an asset takes longer.
  void Settle() const {
    do Step();
    while (AssetStatus::IsNeedLoadingAsset());
  }

 private:
  void ReadContent() const {
    SystemConfig& config = SystemConfig::Instance();
    config.ResPath = config.RuntimeResourcePath = Folders::Instance().application + "/files/";
    const auto read = [folder = config.ResPath](std::string_view name) {
      return Files::Read(folder + std::string(name)).value_or("");
    };
    pool.Initialize(config.ResPath, read("Resources/_resources.mk"), 60, false);
    pool.GetJson = decltype(pool.GetJson)::Unowned(read);
  }

  const bench::World world;

 public:
  ObjectPool& pool = ObjectPool::Instance();
  std::vector<Ref<ACTActor>> people;
};

void DressPeople(benchmark::State& state) {
  const DressingRoom room;
  int look = 0;
  for (auto _ : state) {
    look = 1 - look;
    room.Dress(look);
    DressingRoom::Step();
  }
  const int32_t cloth = room.people.back()->equipController->equipCloth.GetChoice().equipID;
  if (AssetStatus::IsNeedLoadingAsset() || cloth != (look ? 301 : 110)) state.SkipWithError("not dressed");
}

// What somebody wears, as plain values.
struct Worn {
  struct Skin {
    Ref<SkinnedMeshRenderer> renderer;
    Ref<Mesh> mesh;
    std::vector<Ref<Transform>> bones;
    Ref<Material> material;
  };
  struct Thing {
    Ref<SceneObject> model, bone;
  };

  std::vector<Skin> skins;
  std::vector<Thing> things;
};

Ref<SceneObject> ModelOf(const ACTEquip& part) {
  const EquipChoice& choice = part.GetChoice();
  const EquipSlot& slot = *EquipSlot::Find(part.GetRecord()->EquipType);
  const std::string path =
      ACTRuntimeLoader::transformPath(slot.GetPaths({.equipID = choice.equipID}).front());
  ObjectPool& pool = ObjectPool::Instance();
  return pool.GetAssemblyObject(AssetManifest::Instance().ConvertPathToPhysicalPath(path)).As<SceneObject>();
}

Worn ReadWorn(const ACTActor& person) {
  const ACTEquipController& parts = *person.equipController;
  Worn worn;
  for (const char* name : {"body", "head"}) {
    const auto skin = person.boneController->GetBoneByName(name)->GetOwner().Get<SkinnedMeshRenderer>();
    worn.skins.push_back({skin, skin->mesh, skin->bones, Material::Copy(*skin->GetSharedMaterial())});
  }
  for (const ACTEquipComponent* part : {static_cast<const ACTEquipComponent*>(&parts.equipWeapon),
                                        static_cast<const ACTEquipComponent*>(&parts.equipWing)})
    worn.things.push_back({ModelOf(*part), part->GetObjects().front()->GetParent()});
  return worn;
}

void SetByHand(benchmark::State& state) {
  const DressingRoom room;
  std::vector<Worn> worn[2];
  for (const int look : {0, 1}) {
    room.Dress(look);
    DressingRoom::Step();
    for (const Ref<ACTActor>& person : room.people) worn[look].push_back(ReadWorn(*person));
  }
  for (const Ref<ACTActor>& person : room.people) {
    for (const EquipSlot& slot : EquipSlots) person->equipController->FindPart(slot.kind)->TakeOff();
  }

  int look = 0;
  std::vector<Ref<SceneObject>> objects;
  std::vector<Ref<Material>> materials;
  for (auto _ : state) {
    look = 1 - look;
    for (const Ref<SceneObject>& object : std::exchange(objects, {})) Destroy(object);
    for (const Ref<Material>& material : std::exchange(materials, {})) DestroyNow(material);
    for (const Worn& person : worn[look]) {
      for (const auto& [renderer, mesh, bones, material] : person.skins) {
        renderer->mesh = mesh;
        renderer->bones = bones;
        renderer->SetSharedMaterial(material);
        materials.push_back(renderer->GetOwnMaterial());
      }
      for (const auto& [model, bone] : person.things) objects.push_back(SceneObject::Copy(*model, bone));
    }
    DressingRoom::Step();
  }
}

const bench::Row ActorDress({.name = "actor_dress",
                             .measured = DressPeople,
                             .atMost = 2.5,
                             .baseline = SetByHand,
                             .baselineText = "a loop that makes the same copies and sets the same meshes"});
}  // namespace
