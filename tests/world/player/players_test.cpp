#include "world/player/players_test.h"

#include "act/actor/act_actor.h"
#include "act/system/act_system_driver.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "net/log/rpc_msg_log_manager.h"
#include "platform/files/files.h"
#include "platform/render/skinned_mesh_renderer.h"
#include "platform/types/type_registry.h"
#include "support/assets_test.h"
#include "support/data_path.h"
#include "view/camera/camera_manager.h"

namespace world {
namespace {
using namespace platform;
using test::AssetsTest;

void PrepareAssets() {
  AssetsTest::Put("Stage.u", BundleWriter().Add("SkillPreviewStage", "template", "{}"));
  AssetsTest::Put("Spot.u", BundleWriter().Add("Spot", "template", "{}"));
  AssetsTest::Start({{"Stage.u"}, {"Spot.u"}},
                    {{"Characters/SkillPreview/SkillPreviewStage.prefab", {"Stage.u"}},
                     {"Characters/Shadow/Projection.prefab", {"Spot.u"}}});
}

void MakeCamera() {
  const Ref<SceneObject> camera = SceneObject::Create(a10001::GetString(11037));  // so none is loaded
  camera->Persist();
  camera->Add<Camera>();
  CameraManager::GetInstance().mainCamera = camera->Add<VornMainCamera>();
}
}  // namespace

PlayersTest::PlayersTest() {
  RunMain(R"(
    local function record(self, name)
      return function(_, ...) Record(self.type .. ':' .. name, ...) end
    end
    function CSCALL_CREATE_ENTITY(type) return setmetatable({type = type}, {__index = record}) end
    function CSCALL_ON_TOUCH_TERRAIN(point) Record('touch', point.x, point.y, point.z) end)");
  const TypeRegistry& types = TypeRegistry::Instance();
  registry.RegisterEntityType("PlayerAvatar", types.Get("EntityPlayer"));
  registry.RegisterDefaultEntityType(types.Get("EntityCreature"));
  PrepareAssets();
  ACTLayerUtils::Init();
  SceneObject::Create("system")->Add<ACTSystemDriver>();
  MakeCamera();
  RPCMsgLogManager::SetRecord(true);
  Step(0);
}

Ref<EntityPlayer> PlayersTest::Enter() {
  registry.CreateEntity(PlayerId, "PlayerAvatar",
                        EntityMgr::AttrSet::Unowned([](Entity& player) { player.dbid = 77; }));
  AssetsTest::Finish();
  return EntityPlayer::Shared().Player;
}

Ref<EntityCreature> PlayersTest::MakeMonster() const {
  return Ref(registry.CreateClientEntity("Monster", {})).As<EntityCreature>();
}

void PlayersTest::GiveModel(EntityCreature& creature) {
  const Ref<SceneObject> model = SceneObject::Create("model");
  model->Add<SkinnedMeshRenderer>();
  creature.actor = ACTSystemDriver::actorManager().CreateActor(*model, 0);
  creature.actor->owner = creature;
}

void PlayersTest::Call(std::string_view method, const Value& argument) {
  EventDispatcher::TriggerEvent(RPCEvents::Instance().RPCResp, method, List{argument});
}

std::vector<std::string> PlayersTest::TakeProblems() {
  std::vector<std::string> lines = TakeLog();
  std::erase_if(lines, [](const std::string& line) { return line.find("not built yet") != line.npos; });
  return lines;
}

std::string PlayersTest::TakeMessages() {
  RPCMsgLogManager::DoRecord();
  std::string text;
  const std::string folder = test::DataPath("RuntimeResource/log2/");
  for (const std::string& file : Files::List(folder)) text += Files::Read(folder + file).value();
  return text.substr(std::exchange(readMessages, text.size()));
}
}  // namespace world
