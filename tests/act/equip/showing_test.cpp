/*
 * Dresses loaded characters by record number and checks the lines that LookAt gives for them, or
 * the parents and positions of the pieces themselves. Two tests are tables whose rows are strings
 * of steps, one call for each letter or sign, with the outcome gathered in a short string as well.
 * Clothes are loaded after the call that puts them on, so Finish comes between dressing and
 * looking. Guards have a fixture of their own, which moves the hero frame by frame and reads where
 * the guard has got to.
 */
#include "act/equip/equip_test.h"
#include "act/skill/state_change.h"
#include "act/system/act_system_driver.h"
#include "engine/core/constants/entity_config.h"
#include "platform/scene/scene.h"

// Where the pieces are that a character wears, and whether one sees them.
namespace act {
namespace {
using namespace platform;
using testing::AllOf, testing::AnyOf, testing::Contains, testing::ElementsAre, testing::EndsWith,
    testing::HasSubstr, testing::Not, testing::StartsWith;

using All = ACTEquipController;

class Showing : public EquipTest {
 protected:
  // The first line that names the piece decides. A piece that is missing altogether fails the test
  // here, so it can't pass for one that is merely hidden.
  static bool IsSeen(const ACTActor& who, const char* piece) {
    for (const std::string& line : LookAt(who))
      if (line.find(piece) != line.npos) return !line.ends_with("out of sight");
    ADD_FAILURE() << piece << "is not there";
    return false;
  }
};

// Each record is taken off first, so that adding it dresses the hero anew even if it is worn
// already. The caller must run Finish before looking.
void DressAll(ACTEquipController& all) {
  for (const int32_t record : {110, 901, 130, 801}) {
    all.RemoveEquip(record);
    all.AddEquip(record, 0, 0);
  }
}

// A small letter hides the wings, the manteau, the guard or the whole hero, and a capital shows that again.
// At "+" the hero is dressed anew.
TEST_F(Showing, HidesWhatHasASwitchOfItsOwnWhateverHappensToTheCharacter) {
  // The switches are independent. In "whH" the wings stay hidden after the hero is shown again,
  // which leaves "cmg". In "whW" the wings are switched on while the hero is hidden, so only the
  // guard is seen, as hiding the hero doesn't touch it.
  const struct {
    std::string_view steps;
    const char* seen;  // of cloth, wings, manteau and guard, by their letters
  } cases[] = {
      {"", "cwmg"},   {"w", "cmg"},   {"m", "cwg"},    {"g", "cwm"},     {"wW", "cwmg"}, {"h", "g"},
      {"whH", "cmg"}, {"mhH", "cwg"}, {"hwH", "cmg"},  {"hmMH", "cwmg"}, {"whW", "g"},   {"whWH", "cwmg"},
      {"wmg+", "c"},  {"h+", "g"},    {"hw+H", "cmg"}, {"gh+H", "cwm"},
  };
  const Ref<ACTActor> hero = Load(Guard);
  ACTEquipController& all = *hero->equipController;
  for (const auto& [steps, seen] : cases) {
    SCOPED_TRACE(steps);
    DressAll(all);
    Finish();
    for (const char step : steps) {
      switch (step) {
        case 'w':
        case 'W': all.SetWingShow(step == 'W'); break;
        case 'm':
        case 'M': all.SetManteauShow(step == 'M'); break;
        case 'g':
        case 'G': all.SetGuardShow(step == 'G'); break;
        case 'h':
        case 'H': hero->SetVisible(step == 'H'); break;
        default: DressAll(all); Finish();
      }
    }
    // Letters are added in the order cloth, wings, manteau, guard, so `seen` must keep that order
    // too.
    std::string isSeen;
    for (const auto& [piece, letter] : {std::pair("body: ", 'c'),
                                        {"FeatherWing(Clone): ", 'w'},
                                        {"manteau: ", 'm'},
                                        {"Owlet(Clone): ", 'g'}}) {
      if (IsSeen(*hero, piece)) isSeen += letter;
    }
    EXPECT_EQ(isSeen, seen);
    // One hero serves all rows, so every switch goes back on before the next row.
    for (const auto show : {&All::SetWingShow, &All::SetManteauShow, &All::SetGuardShow}) (all.*show)(true);
    hero->SetVisible(true);
  }

  // The layer of the character itself doesn't count for its clothes.
  for (const int layer : {ACTLayerUtils::Instance().ActorFly, ACTLayerUtils::Instance().Default}) {
    hero->SetLayer(layer, false);
    DressAll(all);
    Finish();
    for (const char* piece : {"body: ", "manteau: "})
      EXPECT_THAT(LookAt(*hero), Contains(AllOf(StartsWith(piece), EndsWith(" Actor"))));
  }
}

TEST_F(Showing, HasItsWeaponsInItsHandsOrOnItsBack) {
  // `isOnBack` has one digit for the place after each step, 1 for the back. In "-md" the weapon is
  // drawn (0), goes to the back on the mount (1) and returns to the hand afterwards (0).
  const struct {
    std::string_view steps;
    std::string_view isOnBack;
    const char* what;
  } cases[] = {
      {"", "1", "at first"},
      {"-", "0", "the first wish counts"},
      {"-+", "01", "packed up, and before that drawn"},
      {"-m", "01", "on a mount"},
      {"-m-", "011", "where nobody can draw them"},
      {"-md", "010", "and down again"},
      {"-smd", "0011", "which in a safe area changes nothing"},
      {"a", "0", "added for a fight"},
  };
  const Ref<ACTActor> horse = Load(Horse);
  for (const auto& [steps, isOnBack, what] : cases) {
    SCOPED_TRACE(fmt::format("{}: {}", steps, what));
    const Ref<ACTActor> hero = Load(Guard);
    All& all = *hero->equipController;
    all.equipWeapon.PutOn({.equipID = 104});
    Finish();
    std::string wasOnBack;
    // A row without steps still takes one round with a blank, which calls nothing and records the
    // place at first.
    for (const char step : steps.empty() ? " " : steps) {
      switch (step) {
        case '+': all.PackUpWeapon(true); break;
        case '-': all.PackUpWeapon(false); break;
        case 'm': hero->rideController->Mount(horse); break;
        case 'd': hero->rideController->Dismount(); break;
        case 's': hero->inSafeArea = true; break;
        case 'a': all.AddEquip(104, 0, 0); break;
      }
      // Object 1 is the weapon of the left hand. A parent other than its two slots gives "?",
      // which no row expects.
      const std::string_view place = all.equipWeapon.GetObjects()[1]->GetParent()->GetName();
      wasOnBack += place == "slot_weapon_left_back" ? '1' : place == "slot_weapon_left" ? '0' : '?';
    }
    EXPECT_EQ(wasOnBack, isOnBack);
    Destroy(Ref(hero->GetOwner()));
    Step();
  }

  const Ref<ACTActor> hero = Load(Guard);
  MakeRecord(9000, 103).CitySlot = "tail";
  hero->equipController->equipWeapon.PutOn({.equipID = 9000});
  Finish();
  EXPECT_TRUE(IsSeen(*hero, "slot_weapon_right/Sword(Clone): ")) << "its model has no other place";
}

TEST_F(Showing, HidesItsSkinAndWeaponsWhateverComesLater) {
  const Ref<ACTActor> hero = Load(Guard);
  // Skin hidden in this way gives no line at all, unlike the pieces that IsSeen finds "out of
  // sight".
  const auto cloth = Contains(HasSubstr("body: "));
  const auto sword = Contains(HasSubstr("Sword(Clone): "));
  // Set before the clothes are asked for, so pieces that load later must come hidden too. The end
  // of a skill that wants to show the body must not undo it either.
  hero->SetHideSkin(true);
  for (const int32_t record : {103, 110}) hero->equipController->AddEquip(record, 0, 0);
  Finish();
  ACTEventStateChange endOfSkill;
  endOfSkill.SkinnedSlot = "body";
  endOfSkill.ShowSkinned = true;
  ChangeState(*hero, endOfSkill);
  EXPECT_THAT(LookAt(*hero), Not(AnyOf(cloth, sword)));
  hero->SetHideSkin(false);
  EXPECT_THAT(LookAt(*hero), AllOf(cloth, sword));
}

TEST_F(Showing, HasTheDetailsOfWingsAndTheEffectsThatThePlayerWants) {
  const Ref<ACTActor> hero = Load(Guard);
  All& all = *hero->equipController;
  all.equipWing.PutOn({.equipID = 901});
  all.equipEffect.PutOn({.equipID = 701});
  // Must come before Finish: the effect is still to be loaded and is expected to have this order
  // once it is there.
  hero->GetOwner().FindChild("body")->Get<Renderer>()->sortingOrder = 7;
  Finish();
  EXPECT_EQ(all.equipEffect.GetObjects()[0]->Get<Renderer>()->sortingOrder, 7) << "it is drawn with the body";
  const auto list = [&] {
    std::string shown;
    for (const auto& [piece, letter] :
         {std::pair(": Fx_Low ", 'l'), {": Fx_Middle ", 'm'}, {": Fx_High ", 'h'}, {"Fireflies", 'f'}})
      if (testing::Matches(Contains(HasSubstr(piece)))(LookAt(*hero))) shown += letter;
    return shown;
  };
  // The quality alone is just a number until UpdateSettingType applies it. Level 0 leaves the low
  // details and level 1 adds the middle ones; the fireflies belong to another piece and stay.
  const auto change = [&](int quality) {
    ACTSystemDriver::GetInstance()->CurVisualQuality = quality;
    all.equipWing.UpdateSettingType();
    return list();
  };
  EXPECT_EQ(list(), "lmhf");
  EXPECT_EQ(change(0), "lf");
  EXPECT_EQ(change(1), "lmf");
  // The new name no longer tells a level, so this detail follows Fx_Middle before it and shows at
  // level 1. `list` still finds it, because the letter depends on the text after the colon.
  all.equipWing.GetObjects()[0]->FindChild("Fx_Wing/Fx_High")->SetName("more");
  EXPECT_EQ(change(1), "lmhf") << "it goes with the one before it";

  const auto wearAnew = [&] {
    all.equipEffect.TakeOff();
    all.equipEffect.PutOn({.equipID = 701});
    Finish();
    return list();
  };
  all.canEquipFxShow = false;
  EXPECT_EQ(list(), "lmhf") << "what is worn stays";
  EXPECT_EQ(wearAnew(), "lmh");
  all.canEquipFxShow = true;
  // Hides nothing by itself: the fireflies go only when HideFxType also names the type of the
  // hero.
  ACTActor::Shared().ForceHideFx = true;
  EXPECT_EQ(wearAnew(), "lmhf");
  ACTActor::Shared().HideFxType = {EntityConfig::Instance().ENTITY_TYPE_NAME_AVATAR};
  EXPECT_EQ(wearAnew(), "lmh");
  // These settings are shared by all characters and would otherwise reach into whatever comes
  // next.
  ACTActor::Shared() = {};

  all.equipWeapon.PutOn({.equipID = 103, .particleID = 1});
  Finish();
  std::string hasSparks;
  for (const bool canShow : {true, false, true}) {
    all.canEquipFxShow = canShow;
    // Turns the packed state around each time, so that the weapon really changes places and
    // canEquipFxShow is asked again.
    all.PackUpWeapon(!all.IsPackedUp());
    hasSparks += testing::Matches(Contains(HasSubstr("Sparks")))(LookAt(*hero)) ? '1' : '0';
  }
  EXPECT_EQ(hasSparks, "101") << "weapons ask again when they change places";
}

class GuardsOfOthers : public Showing {
 protected:
  // Puts the hero at each place for a frame, and gives where the guard is then.
  std::vector<float> Follow(std::initializer_list<float> places) {
    std::vector<float> seen;
    for (const float place : places) {
      hero->SetPosition({place, 0, 0});
      Step();
      seen.push_back(Guard()->GetTransform().GetPosition().x);
    }
    return seen;
  }
  // Hides the constant of the same name in the base class, which is why `hero` is loaded with a
  // qualified name.
  Ref<SceneObject> Guard() const { return part.GetObjects().empty() ? nullptr : part.GetObjects().front(); }
  void PutOn(int32_t record) {
    part.PutOn({.equipID = record});
    Finish();
  }
  // Changes the scene as the game does.
  static void ChangeScene() {
    const Ref<Scene> old = Scenes::Active();
    const Ref<Scene> next = Scenes::Open("next", *SceneObject::CreateTemplate("layout"));
    Scenes::SetActive(*next);
    // The old scene goes only after the next one is active. Characters still in it end with it,
    // and the step lets that finish.
    Scenes::Unload(old);
    Step();
  }

  // Must stay above `part`, which refers into its controller. Once this hero is destroyed `part`
  // must not be used, so the last test goes through `hero` again.
  Ref<ACTActor> hero = Load(PooledCharactersTest::Guard);
  ACTEquipGuard& part = hero->equipController->equipGuard;
};

TEST_F(GuardsOfOthers, ComeNearerWhenTheyAreTooFarAway) {
  MakeRecord(9801, 801);
  PutOn(801);
  // The usual distance is 3. At 2 and 3 the guard stays at 0, at 4 and 5 it is drawn to 1 and 2,
  // at 3 it is near enough, and at -2 it comes to 1.
  EXPECT_THAT(Follow({2, 3, 4, 5, 3, -2}), ElementsAre(0, 0, 1, 2, 2, 1));
  EXPECT_EQ(Guard()->GetTransform().GetRotation(), Quaternion());
  hero->TurnTo({0, 90, 0});
  EXPECT_THAT(Follow({-3}), ElementsAre(0));
  const float angle = Guard()->GetTransform().GetLocalEulerAngles().y;
  EXPECT_TRUE(angle > 10 && angle < 80) << angle;

  part.SetGuardFollowFrame(2);
  // It now moves in every second frame. Which frame comes first depends on the count so far, so
  // both rhythms are right: from 0 it reaches 2 and 4, or 1 and 3.
  EXPECT_THAT(Follow({4, 5, 6, 7}), testing::AnyOf(ElementsAre(0, 2, 2, 4), ElementsAre(1, 1, 3, 3)));
  part.SetGuardFollowFrame(0);
  // With 0 it stands still, so both rounds agree. A guard that followed would be at 6 for the
  // first 9, but at 12 for the second, coming back from 17.
  EXPECT_EQ(Follow({9, 20}), Follow({9, 20}));
  part.SetGuardFollowFrame(1);
  part.SetGuardFollowDis(5);
  EXPECT_THAT(Follow({20}), ElementsAre(15));
  PutOn(9801);
  EXPECT_THAT(Follow({30}), ElementsAre(27)) << "a new one keeps the usual distance";
}

TEST_F(GuardsOfOthers, GoWhereverTheirCharactersGo) {
  PutOn(801);
  // Takes the hero out of the scene that is about to be unloaded. Follow then proves that the
  // guard has come along, 3 behind.
  hero->GetOwner().Persist();
  ChangeScene();
  EXPECT_THAT(Follow({5}), ElementsAre(2));
  hero->GetOwner().MoveToScene(Scenes::Active());
  const Ref<SceneObject> owl = Guard();
  ChangeScene();
  EXPECT_FALSE(hero || owl);

  hero = Take(PooledCharactersTest::Guard);
  hero->equipController->equipGuard.PutOn({.equipID = 801});
  Finish();
  const Ref<SceneObject> next = hero->equipController->equipGuard.GetObjects().front();
  EXPECT_TRUE(next);
  // The hero lives on in the pool, but its guard must be gone.
  GiveBack(hero);
  EXPECT_FALSE(next);
}
}  // namespace
}  // namespace act
