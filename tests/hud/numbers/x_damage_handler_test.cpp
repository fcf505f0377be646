#include "hud/numbers/x_damage_handler.h"

#include "engine/core/utilities/screen_utils.h"
#include "foundation/system/random_utils.h"
#include "hud/numbers/number_layout.h"
#include "platform/core/device.h"
#include "platform/core/display.h"
#include "support/allocations.h"
#include "support/near.h"
#include "support/script_test.h"
#include "view/camera/camera_manager.h"

namespace hud {
namespace {
using namespace platform;
using test::IsNear, test::Lines;
using testing::ElementsAre, testing::IsEmpty, testing::SizeIs;

constexpr AttackType Hit = AttackType::ATTACK_HIT;
constexpr Vector3 Ahead{0, 0, 10};

// It sees 1280 x 720 pixels, 100 of them to a metre.
void MakeCamera() {
  SceneObject& eye = *SceneObject::Create(CameraManager::GetInstance().MAIN_CAMERA_NAME);
  const Ref<Camera> camera = eye.Add<Camera>();
  camera->isOrthographic = true;
  camera->orthographicSize = 3.6f;
  CameraManager::GetInstance().mainCamera = eye.Add<VornMainCamera>();
}

void Strike(int64_t damage, AttackType type = Hit, AttackType subType = AttackType::NONE,
            bool isPlayer = false, Vector3 place = Ahead) {
  PerformaceManager::ShowDamageNumber({place, {}, damage, type, subType, isPlayer});
}

// Scripts know the handler as `numbers`. A float takes a step in each frame.
struct FloatingNumbers : test::ScriptTest {
  FloatingNumbers() {
    RunMain("Hear('CSCALL_PLAYER_RECOVER')");
    MakeCamera();
    layout.panel.SetActive(false);  // as a panel comes from its asset: all at once
    layout.panel.Add("XDamageHandler");
    layout.panel.SetActive(true);
    Run("numbers = XDamageHandler.instance");
    Step(0);
  }

  static void Run(std::string_view script) { LuaDriver::Instance()->DoString(script); }
  static void TakeSteps(int count) { Step(0.04, count); }
  std::vector<Ref<Image>> FindShown() const { return layout.FindShown(); }
  std::string Read() const { return layout.Read(); }

  const NumberLayout layout;
};

TEST_F(FloatingNumbers, ShowAttacksByTheirType) {
  using enum AttackType;
  constexpr auto Unknown = static_cast<AttackType>(99);
  constexpr const char* Nothing = "nothing";
  constexpr float ByHit = 3.4f, ByCritical = 7, ByHeal = 1, ByPlayer = 0.7f;  // the scale in the first step
  struct Case {
    AttackType type, subType;
    bool isPlayer;
    int64_t damage;
    std::string_view pieces;
    float scale = 0;
  };
  for (const auto& [type, subType, isPlayer, damage, pieces, scale] : std::initializer_list<Case>{
           {ATTACK_HIT, NONE, false, -50, "direndiaoxuejian direndiaoxue5 direndiaoxue0", ByHit},
           {ATTACK_HIT, NONE, true, 50, "wanjiadiaoxuejian wanjiadiaoxue5 wanjiadiaoxue0", ByPlayer},
           {GET_HIT, NONE, true, 7, "wanjiadiaoxuejian wanjiadiaoxue7", ByPlayer},
           {ATTACK_CRITICAL, NONE, false, -1234, "baoji baojijian baoji1 baoji2 baoji3 baoji4", ByCritical},
           {ATTACK_CRITICAL, PET_HIT, false, 1, "baoji chongwuicon baojijian baoji1", ByCritical},
           {ATTACK_CRITICAL, NONE, true, 1, "baoji baojijian baoji1", 1},
           {DEADLY, NONE, false, 2, "huixin huixinjian huixin2", ByHit},
           {PET_HIT, NONE, false, 3, "chongwuicon chongwujian chongwu3", ByHit},
           {TREASURE_HIT, NONE, false, 4, "fabaoicon fabaojian fabao4", ByHit},
           {BACKFIRE, NONE, true, 5, "fanshang wanjiadiaoxuejian wanjiadiaoxue5", ByPlayer},
           {TREAT, NONE, false, 300, "zhiliao huixue3 huixue0 huixue0", ByHeal},
           {ATTACK_MISS, NONE, false, 0, "shanbi", ByHit},
           {ABSORB, NONE, true, 9, "xishou", ByPlayer},
           {INVINCIBLE, NONE, false, 9, "wudi", ByHit},
           {UNYIELDING, NONE, false, 9, "wudi", ByHit},
           {ATTACK_MISS, PARRY, true, 0, "gedang", ByHit},
           {PARRY, ABSORB, true, 0, "gedang", ByHit},
           {ATTACK_STRIKE, PARRY, false, 9, "gedang", ByHit},
           {ATTACK_STRIKE, NONE, false, 9, Nothing},
           {Unknown, Unknown, false, 9, Nothing},
           {ATTACK_HIT, NONE, false, 0, Nothing},
           {ATTACK_HIT, PARRY, true, 0, Nothing},
           {ATTACK_CRITICAL, NONE, false, 0, Nothing},
           {GET_HIT, NONE, false, 0, Nothing},
           {ATTACK_HIT, NONE, false, INT64_MIN,
            "direndiaoxuejian direndiaoxue9 direndiaoxue2 direndiaoxue2 direndiaoxue3 direndiaoxue3 "
            "direndiaoxue7 direndiaoxue2 direndiaoxue0 direndiaoxue3 direndiaoxue6 direndiaoxue8 "
            "direndiaoxue5 direndiaoxue4 direndiaoxue7 direndiaoxue7 direndiaoxue5 direndiaoxue8 "
            "direndiaoxue0 direndiaoxue8",
            ByHit}}) {
    SCOPED_TRACE(fmt::format("{}, {}", static_cast<int>(type), static_cast<int>(subType)));
    Strike(damage, type, subType, isPlayer);
    EXPECT_EQ(Read(), pieces);
    TakeSteps(1);
    for (const Ref<Image>& image : FindShown()) EXPECT_EQ(image->GetTransform().GetLocalScale().x, scale);
    TakeSteps(25);
  }
}

TEST_F(FloatingNumbers, KeepTheirSpritesOffTheScreen) {
  for (const Ref<Image>& image : layout.panel.GetAllInChildren<Image>()) {
    const Vector3 upperRight = image->GetUiRect().GetWorldCorners()[2];
    EXPECT_TRUE(upperRight.x < 0 && upperRight.y < 0) << image->GetOwner().GetName();
  }
}

TEST_F(FloatingNumbers, GrowAsOne) {
  RandomUtils::Shared().Foretell({0.5});
  Strike(42, AttackType::ATTACK_CRITICAL);
  const std::vector<Ref<Image>> shown = FindShown();
  ASSERT_THAT(shown, SizeIs(4));  // 70, 70, 20 and 20 units wide
  const Vector3 start{640, 510, 0};
  for (const auto& [step, scale, way] :
       {std::tuple{0, 1.0f, Vector3()}, {1, 7.0f, {8, 7.6f, 0}}, {5, 1.8f, {40, 30, 0}}}) {
    const Vector3 middle = start + way;
    float left = -90;
    for (const Ref<Image>& image : shown) {
      const auto corners = image->GetUiRect().GetWorldCorners();
      EXPECT_THAT(corners[0], IsNear(middle + Vector3{left, -20, 0} * scale, 0.01f)) << "step " << step;
      left += image->GetPreferredSize().x;
      EXPECT_THAT(corners[2], IsNear(middle + Vector3{left, 20, 0} * scale, 0.01f)) << "step " << step;
    }
    TakeSteps(step == 0 ? 1 : 4);
  }
}

TEST_F(FloatingNumbers, StandOverWhoeverIsStruck) {
  const auto middle = [&](Vector3 place, bool isPlayer) {
    RandomUtils::Shared().Foretell({0});  // as far to the left as chance may take it
    Strike(1, AttackType::ABSORB, AttackType::NONE, isPlayer, place);
    const Vector3 position = FindShown().at(0)->GetTransform().GetPosition();
    TakeSteps(21);
    return position + Vector3{35, 0, 0};
  };
  EXPECT_THAT(middle({-2, 1, 5}, false), IsNear({440, 610, 0}, 0.01f));
  for (const float scatter : {50, -60, 70, -80, -40, 50})
    EXPECT_THAT(middle({0, 0, 5}, true), IsNear({640 + scatter, 510 + scatter, 0}, 0.01f));

  ScreenUtils::Instance() = {Display::Instance().width = 5120, Display::Instance().height = 1440};
  EXPECT_THAT(middle({-2, 1, 5}, false), IsNear({540, 610, 0}, 0.01f)) << "in a field of 1280 x 720";
}

TEST_F(FloatingNumbers, FlyAwayFromTheAttacker) {
  for (const auto& [attacker, way] : {std::pair{-1.0f, 8.0f}, {1.0f, -8.0f}}) {
    PerformaceManager::ShowDamageNumber({Ahead, {attacker, 0, 0}, 0, AttackType::ATTACK_MISS, {}, false});
    const Transform& word = FindShown().at(0)->GetTransform();
    const float start = word.GetPosition().x;
    TakeSteps(1);
    EXPECT_NEAR(word.GetPosition().x, start + way, 0.01f);
    TakeSteps(20);
  }
}

TEST_F(FloatingNumbers, WaitForNoRoomAndUseTheirPiecesAgain) {
  const auto count = [&] { return layout.panel.GetTreeSize(); };
  const auto burst = [&] {
    for (int i = 0; i < 20; ++i) Strike(12345678);
    EXPECT_THAT(FindShown(), SizeIs(11 * 9));
    TakeSteps(21);
    EXPECT_EQ(Read(), "nothing") << "the others don't come later";
  };
  burst();
  const int size = count();
  burst();
  for (int i = 0; i < 11; ++i) Strike(12345678, AttackType::ATTACK_CRITICAL);
  EXPECT_EQ(count(), size + 11) << "only for the words";
}

TEST_F(FloatingNumbers, AllocateNothingOnceThereAreEnough) {
  const auto strikeInEachFrame = [] {
    for (int i = 0; i < 50; ++i) {
      const bool isPlayer = i % 2 == 0;
      Strike(1000 + i, i % 3 == 0 ? AttackType::ATTACK_CRITICAL : Hit, AttackType::NONE, isPlayer);
      Step(0.04);
    }
  };
  for (int i = 0; i < 3; ++i) strikeInEachFrame();
  EXPECT_EQ(test::CountAllocations(strikeInEachFrame), 0u);
}

TEST_F(FloatingNumbers, EndWhenScriptsFreeThem) {
  Run(R"(
    under = SceneObject.Find('Container_Under')
    holder = SceneObject.Find('Container_Item')
    function ForEach(object, class, call)
      for _, found in ipairs(object:GetAllInChildren(class)) do call(found) end
    end
    function FreeRows() ForEach(under, 'XDamageGrid', function(row) numbers:RemoveDamageGrid(row) end) end
    function FreeItems() numbers:RemoveItemFormList(holder:GetAllInChildren('XDamageItem')) end)");
  for (const char* free : {"FreeRows()", "FreeItems()", "FreeRows() FreeItems() FreeRows()"}) {
    SCOPED_TRACE(free);
    for (int i = 0; i < 11; ++i) Strike(12);
    TakeSteps(5);
    Run(free);
    EXPECT_EQ(Read(), "nothing");
    Strike(34);
    Run("ForEach(under, 'XDamageGrid', function(row) numbers:CancelShowGridList(row) end)");
    Strike(5);
    TakeSteps(20);
    EXPECT_THAT(FindShown(), SizeIs(3 + 2)) << "none of them has a piece of another";
    TakeSteps(1);
    EXPECT_EQ(Read(), "nothing");
  }

  Strike(12);
  const Ref<XDamageItem> first = FindShown().at(0)->GetOwner().Get<XDamageItem>();
  XDamageHandler::Shared().instance->RemoveItemFormList({first});
  Strike(34);
  EXPECT_THAT(FindShown(), SizeIs(2 + 3)) << "the rest of a number stays";

  Run("XDamageHandler.HIDE_POSITION = {x=-9, y=-8, z=0} FreeItems()");
  EXPECT_EQ(layout.holder.GetChild(0)->GetTransform().GetLocalPosition(), Vector3(-9, -8, 0));
  Run("numbers:RemoveDamageGrid(nil) numbers:RemoveItemFormList({}) numbers:CancelShowGridList(nil)");
  Strike(12);
  Run("ForEach(holder, 'XDamageItem', function(item) item.owner:Destroy() end)");
  Strike(12);
  Run("ForEach(under, 'XDamageGrid', function(row) row.owner:Destroy() end)");
  TakeSteps(1);
  for (int i = 0; i < 20; ++i) Strike(34);
  EXPECT_THAT(FindShown(), SizeIs(3 + 11 * 3)) << "there are new ones";
  TakeSteps(21);
  Run("ForEach(holder, 'XImageFloat', function(float) LuaFacade.Destroy(float) end)");
  TakeSteps(1);
  Strike(34);
  EXPECT_THAT(FindShown(), SizeIs(3)) << "what cannot float any more is left out";
}

TEST_F(FloatingNumbers, AreToldToScriptsIfThePlayerIsHealed) {
  const auto heal = [](int64_t amount, Vector3 place) {
    Strike(amount, AttackType::TREAT, AttackType::NONE, true, place);
  };
  heal(300, Ahead);
  heal(-5, Ahead);
  EXPECT_THAT(TakeCalls(), ElementsAre("CSCALL_PLAYER_RECOVER(300)", "CSCALL_PLAYER_RECOVER(5)"));
  EXPECT_EQ(Read(), "nothing");
  heal(300, {0, 0, -10});
  for (int i = 0; i < 11; ++i) Strike(1);
  heal(300, Ahead);
  EXPECT_THAT(TakeCalls(), IsEmpty());
}

TEST_F(FloatingNumbers, NeedSomebodyInSight) {
  for (const Vector3 place :
       {Vector3{0, 0, -10}, {6.5f, 0, 10}, {-6.5f, 0, 10}, {0, 3.7f, 10}, {0, -3.7f, 10}}) {
    Strike(1, Hit, AttackType::NONE, false, place);
    EXPECT_EQ(Read(), "nothing");
  }
  Run("numbers:CreateDamageNumber({x=0/0, y=0, z=10}, {x=0, y=0, z=0}, 1, 1, 0, false)");
  EXPECT_EQ(Read(), "nothing");
  CameraManager::GetInstance().mainCamera = nullptr;
  Strike(1);
  EXPECT_EQ(Read(), "nothing");
}

TEST_F(FloatingNumbers, ShowInTheYoungestPanelUnlessScriptsChooseAnother) {
  const NumberLayout other;
  other.panel.Add("XDamageHandler");
  Strike(1);
  EXPECT_EQ(other.Read(), "direndiaoxuejian direndiaoxue1");
  EXPECT_EQ(Read(), "nothing");
  Run("XDamageHandler.instance = numbers");
  Strike(2);
  EXPECT_EQ(Read(), "direndiaoxuejian direndiaoxue2");
  TakeSteps(21);
  Run("XDamageHandler.instance = nil");
  Strike(3);
  EXPECT_EQ(Read() + other.Read(), "nothingnothing");
}

TEST_F(FloatingNumbers, DoNotWaitBehindAHiddenPanel) {
  layout.panel.SetActive(false);
  for (int i = 0; i < 11; ++i) Strike(12);
  layout.panel.SetActive(true);
  EXPECT_EQ(Read(), "nothing");
}

// The same in the editor, without a layout.
struct NumbersInTheEditor : test::ScriptTest {
  NumbersInTheEditor() {
    client.options.platform = static_cast<int32_t>(RuntimePlatform::WindowsEditor);
    Restart();
    MakeCamera();
  }
};

TEST_F(NumbersInTheEditor, ShowWhatTheyHave) {
  const NumberLayout layout;
  DestroyNow(layout.digits.FindChild("Number_direndiaoxue2"));
  layout.digits.FindChild("Number_direndiaoxue3")->SetName("Number_");
  layout.digits.FindChild("Number_direndiaoxue4")->Get<Image>()->SetSprite(nullptr);
  layout.panel.Add<XDamageHandler>();
  EXPECT_THAT(TakeLog(), Lines("Panel_Number has a sprite \"Number_\" without a key",
                               "direndiaoxue2 is not exist in panel", "direndiaoxue3 is not exist in panel"));
  Strike(12345);
  EXPECT_EQ(layout.Read(), "direndiaoxuejian direndiaoxue1 direndiaoxue5");
}

TEST_F(NumbersInTheEditor, NeedAllTheirParts) {
  for (const char* name : {"Panel_Number", "Panel_Word", "Container_Grid", "Container_Item",
                           "Container_Under", "Container_Top"}) {
    const NumberLayout layout;
    DestroyNow(layout.panel.FindChild(name));
    const Ref<XDamageHandler> handler = layout.panel.Add<XDamageHandler>();
    EXPECT_THAT(TakeLog(), Lines(fmt::format("has no child \"{}\"", name)));
    Strike(1);
    handler->CreateDamageNumber({Ahead, {}, 1, Hit, AttackType::NONE, false});
  }
}
}  // namespace
}  // namespace hud
