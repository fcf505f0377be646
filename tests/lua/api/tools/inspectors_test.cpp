#include "lua/api/tools/inspectors.h"

#include "combat/buff/buffer_manager.h"
#include "combat/skill/skill_manager.h"
#include "foundation/time/timer_heap.h"
#include "net/proxy/connection_test.h"
#include "view/camera/camera_test.h"
#include "view/input/stick_states.h"
#include "world/player/players_test.h"

namespace {
using namespace platform;
using testing::_, testing::AllOf, testing::ElementsAre, testing::EndsWith, testing::HasSubstr,
    testing::IsEmpty, testing::StartsWith;

// Each section as a text, with its title in the first line.
std::vector<std::string> Read(BeInspectedObject& inspector) {
  std::vector<std::string> sections;
  for (const InspectingData& section : inspector.GetInspectingData())
    sections.push_back(fmt::format("{}\n{}", section.title, fmt::join(section.value, "\n")));
  return sections;
}

struct CreatureInspectors : world::PlayersTest {};

TEST_F(CreatureInspectors, TellAllOfOneWhoHasEverything) {
  const Ref<EntityPlayer> player = Enter();
  Dress(player, Guard);
  player->SetRide(Horse, -1);
  Finish();
  player->SetPosition({1, 2, 3});
  player->speed = 450;
  player->state_cell = 5;
  player->max_hp = 300;
  player->facade = "1:101";
  player->AddBuffer(1001, 10'000);
  player->skillManager->SetLearnedSkillList({1001});
  player->skillManager->PlaySkillBySkillPlayer(1001);
  InspectingCreature inspector(*player);
  EXPECT_THAT(Read(inspector),
              ElementsAre(StartsWith(R"(Creature State:
state cell:101
current state:0
speed:450, base speed:0, move speed:4.5, speed factors:1
default move mode:AccordingStick
move mode:AccordingTouchInSkill
max HP:300, HP:0
target id:0
faction id:0
facade:1:101
pet id:0
fabao id:0
hidden entity:False
hidden monster:False
fight idle state:0
model position:(0, 0, 0), entity position:(1, 2, 3)
0:True
1:True
)"),
                          "Skill Slots:\nserver mode:False\nslot&skill id: 1:1001 ",
                          "Running Skills:\n1001:ACTIVE", "Buffs:\nbuff id:1001, remaining:10.00s : True",
                          R"(Animator:
last action:42
gravity:20
static:False
movement:(0, 0, 0):0:0
animation speed:1
sinking:False
sink speed:0.3
player controller:True
vertical speed:0
on ground:True
ground height:0
in air:False
Slash
Slash)",
                          "Mount:\nactor ride ID:2\nride model id:2\nactor id:4001\nriding:True"));
}

TEST_F(CreatureInspectors, LeaveOutWhatACreatureLacks) {
  const std::pair<const char*, const char*> cases[] = {
      {"Monster", "\ndelegate id:0\n"}, {"Pet", "\nowner id:0\n"}, {"NPC", "\nfight idle state:0\n0:True\n"}};
  for (const auto& [type, line] : cases) {
    InspectingCreature inspector(*Arrive(type));
    EXPECT_THAT(Read(inspector),
                ElementsAre(HasSubstr(line), "Skill Slots:\nserver mode:True\nslot&skill id: ",
                            "Running Skills:\n", "Buffs:\n"));
  }
}

TEST_F(CreatureInspectors, FallSilentWithTheirCreature) {
  const Ref<EntityCreature> pooled = Arrive("Monster", {}, Wolf), gone = Arrive("NPC");
  InspectingCreature ofPooled(*pooled), ofGone(*gone);
  Leave(pooled);
  Leave(gone);
  ASSERT_TRUE(pooled && !gone);
  EXPECT_THAT(Read(ofPooled), IsEmpty());
  EXPECT_THAT(Read(ofGone), IsEmpty());

  const Ref<ACTActor> model = Take(Wolf);
  model->GetOwner().Add<BeInspectedBehaviour>();
  GiveBack(model);
  EXPECT_FALSE(model->GetOwner().Get<BeInspectedBehaviour>());
}

TEST_F(CreatureInspectors, TellOfThePlayerAndHisStick) {
  const Ref<EntityPlayer> player = Enter();
  InspectingPlayer inspector(*player);
  EXPECT_THAT(Read(inspector), IsEmpty());
  Dress(player, Guard);
  player->actor->SetPosition({1, 0, 2.5f});
  ControlStickState& stick = ControlStickState::Instance();
  stick.direction = {0.5f, 0};
  stick.strength = 1;
  stick.isDragging = true;
  stick.fingerId = 3;
  constexpr const char* Told = R"(Player:
stick direction:(0.5, 0):2
stick strength:1
stick dragging:True
stick finger id:3
position:(1, 0, 2.5)
server combat:True
 i:{}
in safe area:False
attack state:False)";
  for (const int i : {1, 2}) EXPECT_THAT(Read(inspector), ElementsAre(fmt::format(fmt::runtime(Told), i)));
}

TEST_F(CreatureInspectors, TellWhichAssetsAreLoadedAndHeld) {
  Dress(Enter(), Guard);
  InspectingObjectPool inspector;
  EXPECT_THAT(Read(inspector), ElementsAre(AllOf(HasSubstr("Assets Loading:\nassets being loaded:0\n"),
                                                 HasSubstr("\nEquipment$Head$GuardHelmet.prefab.u:1\n")),
                                           AllOf(HasSubstr("Asset References:\n"),
                                                 HasSubstr("\nEquipment:\nEquipment$Cloth$"))));
}

struct CameraInspectors : view::CameraTest {};

TEST_F(CameraInspectors, TellOfItsMotionWhileItHasOne) {
  InspectingCamera inspector;
  EXPECT_THAT(Read(inspector), ElementsAre("Camera Manager:\nmotion type:ROTATION_TARGET"));
  camera.ChangeMotion(CameraMotionType::ROTATION_TARGET, {.target = target});
  EXPECT_THAT(Read(inspector), ElementsAre(_, EndsWith("\nrotation duration:0")));
  camera.StopCurrentCameraMotion();
  camera.ChangeMotion(CameraMotionType::TWO_TARGET,
                      {.target = target, .lockTarget = Place("wolf", {0, 0, 5}), .distance = 7.5f});
  Step(0, 2);
  EXPECT_THAT(Read(inspector), ElementsAre("Camera Manager:\nmotion type:TWO_TARGET", R"(Camera Motion:
target distance:7.5
target position:(0, 0, 0)
target rotation:(30, 0, 0)
distance duration:0
focus point:(0, 0, 0)
lock target:wolf
position duration:0
rotation duration:0
lock point on screen:(0, 0, 0)
player on screen:(0, 0, 0))"));
}

struct NetInspectors : test::ConnectionTest {};

TEST_F(NetInspectors, TellOfTheLineTheTimersAndTheUpdates) {
  InspectingNetState inspector;
  const auto isLineOpen = [&] {
    const std::string line = Read(inspector).at(0);
    const bool isOpen = line == "Net State:\ntcp Connected:True\ntcp isReceiving:True";
    EXPECT_TRUE(isOpen || line == "Net State:\ntcp Connected:False\ntcp isReceiving:False") << line;
    return isOpen;
  };
  EXPECT_FALSE(isLineOpen());
  ConnectToLogin();
  EXPECT_TRUE(isLineOpen());
  ServerProxy::Instance().Disconnect();
  EXPECT_FALSE(isLineOpen());

  for (const char* name : {"rain", "rain", "snow", "hail"}) TimerHeap::OnAddTimerData(name, 50);
  TimerHeap::OnAddTimerData("once", 0);
  TimerHeap::OnDelTimerData("hail");
  EXPECT_THAT(Read(inspector),
              ElementsAre(_, "Timer State remaincount > 0:\nrain : (2/2)50",
                          "Timer State v.interval > 0 && v.remaincount != 0:\nsnow : (1/1) 50",
                          "Timer State used:\nhail : (0/ 1) 50\nonce : (1/ 1) 0",
                          HasSubstr("UpdateRegister State:\nConnection:1")));
}

struct Inspectors : test::GameTest {};

TEST_F(Inspectors, HangOnlyInAnEditor) {
  using enum RuntimePlatform;
  for (const RuntimePlatform platform : {Android, WindowsPlayer, WindowsEditor, MacEditor}) {
    client.options.platform = static_cast<int32_t>(platform);
    Restart();
    const Ref<SceneObject> object = SceneObject::Create("camera");
    InspectingTool::Inspect(std::make_unique<InspectingNetState>(), *object);
    EXPECT_EQ(bool(object->Get<BeInspectedBehaviour>()), platform == WindowsEditor || platform == MacEditor);
  }
}

TEST_F(Inspectors, FillOneListAgainAndAgain) {
  InspectingNetState inspector;
  const BeInspectedObject::List& list = inspector.GetInspectingData();
  const size_t sections = list.size();
  EXPECT_EQ(&inspector.GetInspectingData(), &list);
  EXPECT_EQ(list.size(), sections);
}
}  // namespace
