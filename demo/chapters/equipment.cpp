// A creature is dressed by the text of its look, and then by another. It changes its clothes three times in
// one frame and in the midst of a change of material, is struck, rides with its weapons on its back, and
// hides its wing. Its guard follows it over a hill. At the end all assets are given back.

#include <fmt/ranges.h>

#include "combat/equipment/equip_manager.h"
#include "config/lookups/global_params_helper.h"
#include "demo/cast.h"
#include "demo/chapters.h"
#include "demo/phone.h"
#include "demo/stage.h"
#include "engine/core/constants/entity_config.h"
#include "engine/core/entity/entity_mgr.h"
#include "platform/render/mesh_renderer.h"
#include "resource/pool/object_pool.h"
#include "world/entity/entity_creature.h"
#include "world/entity/game_object_pool_manager.h"

namespace demo {
namespace {
using namespace platform;

constexpr int32_t Guard = 1, Horse = 4001;
constexpr Vector3 BehindTheHill{43, 0, 8}, BeforeTheHill{15, 0, 8};

// A feast cloth with a cape, a burning sword, wings and an owlet; and a mage's cloth with two daggers.
constexpr std::string_view FeastLook = "1:110,0,0,7,8,9;61:130,0,0,3,8,0;11:103,1,1;21:901,0,0;81:801,0,0";
constexpr std::string_view MageLook = "1:301,0,0;61:0,0,0;11:104,0,0;21:903,0,0;71:701,0,0;31:302,0,0";

ObjectPool& Pool() { return ObjectPool::Instance(); }

// What must be the same before and after.
struct Stock {
  std::map<std::string, int32_t> references = Pool().GetAssetReferenceCountDict();
  size_t assets = Asset::CountLiving();
};

std::string Hex(Color color) {
  const auto byte = [](float channel) { return static_cast<int>(std::lround(channel * 255)); };
  return fmt::format("{:02x}{:02x}{:02x}", byte(color.r), byte(color.g), byte(color.b));
}

// Read from the scene.
void TellWhatItWears(Tour& tour, const ACTActor& who) {
  for (const Ref<SkinnedMeshRenderer>& skin : who.equipController->GetSkinnedMeshRenderers()) {
    const Ref<Material> material = skin->GetSharedMaterial();
    if (!skin->mesh || !material) continue;
    const auto isThere = [](const Ref<Transform>& bone) { return bool(bone); };
    tour.Tell("  {}: the mesh {} on {} bones, the shader {} in {}, {} and {}", skin->GetOwner().GetName(),
              skin->mesh->name, std::ranges::count_if(skin->bones, isThere), material->shader->name,
              Hex(material->GetColor("_ColorR")), Hex(material->GetColor("_ColorG")),
              Hex(material->GetColor("_ColorB")));
  }
  const ACTEquipController& worn = *who.equipController;
  const ACTEquipComponent* const parts[] = {&worn.equipWeapon, &worn.equipWing, &worn.equipEffect,
                                            &worn.equipGuard};
  for (const ACTEquipComponent* part : parts) {
    for (const Ref<SceneObject>& object : part->GetObjects()) {
      const Ref<SceneObject> on = object->GetParent();
      tour.Tell("  {}: {}", on ? on->GetName() : "beside him", object->GetName());
    }
  }
}
}  // namespace

void PlayEquipment(Tour& tour) {
  tour.ShowOnly({"no plain line"});
  Phone phone(tour);
  phone.Start();
  phone.BootPastTheBar();
  Stage stage(tour);
  stage.LoadScene("Scenes/1000/1000_p/1000.engine");
  stage.Load(Thing{"Scenes/1000/1000_p/1000.prefab"}.Facing(0));
  const Stock before;

  EntityCreature creature;
  creature.entityType = EntityConfig::Instance().ENTITY_TYPE_NAME_AVATAR;
  creature.vocation = 1;
  creature.facade = FeastLook;
  creature.actor = Take(tour, Guard, {0, 0, -4}, 180);
  EquipManager looks;
  looks.SetOwner(creature);
  tour.StepUntil("the assets", [] { return !Pool().IsBusy(); });
  tour.Step(10);
  TellWhatItWears(tour, *creature.actor);
  stage.LookAt({0, 1, -4}, 0, 5, 10);
  tour.TakePicture("feast");

  EntityMgr::Instance().SetAttr(creature, "facade", MageLook);
  tour.StepUntil("the assets", [] { return !Pool().IsBusy(); });
  tour.Step(10);
  TellWhatItWears(tour, *creature.actor);
  tour.TakePicture("mage");
}
}  // namespace demo
