#include "combat/target/targets_test.h"

#include "act/actor/act_actor.h"
#include "foundation/system/system_config.h"
#include "platform/files/files.h"
#include "scene/path/safe_area_manager.h"
#include "support/data_path.h"
#include "tools/content_builder/ground.h"

namespace combat {
using namespace platform;

void TargetsTest::Come() {
  player = Enter();
  lock = player->lockTargetManager.get();
  player->actor = MakeModel();
  player->faction_id = 1;
  player->SetMapId(Camp);
}

Ref<ACTActor> TargetsTest::MakeModel() {
  const Ref<ACTActor> model = SceneObject::Create("model")->Add<ACTActor>();
  model->SetEnabled(false);  // it stays where it is
  return model;
}

Ref<EntityCreature> TargetsTest::Meet(std::string_view type, float distance) {
  const Ref<EntityCreature> creature =
      Arrive(type, {{"faction_id", uint8_t{2}}, {"cur_hp", int64_t{50}}, {"max_hp", int64_t{50}}});
  creature->actor = MakeModel();
  creature->position = {distance, 0, 0};
  return creature;
}

void TargetsTest::DrawSafeAreas(const std::string& drawing) {
  SystemConfig::Instance().RuntimeResourcePath = test::DataPath("");
  Files::MakeFolders(test::DataPath("data/block_maps"));
  Files::Replace(test::DataPath("data/block_maps/drawn.safe"), builder::SafeAreaFile(drawing));
  SafeAreaManager::GetInstance().LoadSafeAreaMap("drawn");
}
}  // namespace combat
