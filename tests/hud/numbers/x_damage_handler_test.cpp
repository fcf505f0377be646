#include "hud/numbers/x_damage_handler.h"

#include <algorithm>

#include "foundation/system/random_utils.h"
#include "hud/numbers/number_layout.h"
#include "platform/core/display.h"
#include "support/allocations.h"
#include "support/near.h"
#include "support/script_test.h"
#include "ui/widgets/screen_utils.h"
#include "view/camera/camera_manager.h"

namespace hud {
namespace {
using namespace platform;
using test::IsNear, test::Lines;
using testing::ElementsAre, testing::IsEmpty, testing::SizeIs;

constexpr AttackType Hit = AttackType::ATTACK_HIT;
constexpr Vector3 Ahead{0, 0, 10};

// A screen of 1280 x 720 pixels, 100 of them to a metre. Scripts know the handler as `numbers`. A float takes
// a step in each frame.
struct FloatingNumbers : test::ScriptTest {
  FloatingNumbers() {
    RunMain("Hear('CSCALL_PLAYER_RECOVER')");
    SceneObject& eye = *SceneObject::Create(CameraManager::GetInstance().MAIN_CAMERA_NAME);
    camera = eye.Add<Camera>();
    camera->isOrthographic = true;
    camera->orthographicSize = 3.6f;
    CameraManager::GetInstance().mainCamera = eye.Add<VornMainCamera>();
    layout.panel.SetActive(false);  // as a panel comes from its asset: all at once
    LuaDriver::Instance()->GetState().Globals().Set("numbers", layout.panel.Add("XDamageHandler"));
    layout.panel.SetActive(true);
    Step(0);
  }

  static void Run(std::string_view script) { LuaDriver::Instance()->DoString(script); }
  static void TakeSteps(int count) { Step(0.04, count); }
  static void Strike(int64_t damage, AttackType type = Hit, AttackType subType = AttackType::NONE,
                     bool isPlayer = false, Vector3 place = Ahead) {
    PerformaceManager::ShowDamageNumber({place, {}, damage, type, subType, isPlayer});
  }

  // Of what floats, from left to right.
  std::vector<Ref<Image>> FindShown() const {
    std::vector<Ref<Image>> shown;
    for (const Ref<XImageFloat>& piece : layout.holder.GetAllInChildren<XImageFloat>()) {
      if (piece->isFloat) shown.push_back(piece->GetOwner().Get<Image>());
    }
    std::ranges::sort(shown, {}, [](const Ref<Image>& image) { return LeftOf(*image); });
    return shown;
  }
  static float LeftOf(const Image& image) { return image.GetUiRect().GetWorldCorners()[0].x; }
  std::string Read() const {
    std::string text;
    for (const Ref<Image>& image : FindShown()) text += " " + image->GetSprite()->name;
    return text.empty() ? "nothing" : text.substr(1);
  }

  const NumberLayout layout;
  Ref<Camera> camera;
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
    RandomUtils::Shared().Foretell({0.5});
    Strike(1, AttackType::ABSORB, AttackType::NONE, isPlayer, place);
    const Vector3 position = FindShown().at(0)->GetTransform().GetPosition();
    TakeSteps(21);
    return position;
  };
  EXPECT_THAT(middle({-2, 1, 5}, false), IsNear({440, 610, 0}, 0.01f));
  for (const float scatter : {50, -60, 70, -80, -40, 50})
    EXPECT_THAT(middle({0, 0, 5}, true), IsNear({640 + scatter, 510 + scatter, 0}, 0.01f));

  ScreenUtils::Instance() = {Display::Instance().width = 2560, Display::Instance().height = 720};
  EXPECT_THAT(middle({-2, 1, 5}, false), IsNear({540, 610, 0}, 0.01f)) << "in a field of 1280 x 720";
}
}  // namespace
}  // namespace hud
