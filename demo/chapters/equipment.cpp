// A creature is dressed by the text of its look, and then by another. It changes its clothes three times in
// one frame and in the midst of a change of material, is struck, rides with its weapons on its back, and
// hides its wing. Its guard follows it over a hill. At the end all assets are given back.

#include <fmt/ranges.h>

#include "act/system/act_system_driver.h"
#include "combat/equipment/equip_manager.h"
#include "config/lookups/global_params_helper.h"
#include "demo/cast.h"
#include "demo/chapters.h"
#include "demo/phone.h"
#include "demo/sample.h"
#include "demo/stage.h"
#include "engine/core/constants/entity_config.h"
#include "engine/core/entity/entity_mgr.h"
#include "platform/render/mesh_renderer.h"
#include "resource/pool/asset_status.h"
#include "resource/pool/object_pool.h"
#include "world/entity/entity_creature.h"
#include "world/entity/game_object_pool_manager.h"

namespace demo {
namespace {
using namespace platform;

// Wearer and horse are both placed here, so he mounts where he stands.
constexpr Vector3 InTheCamp{0, 0, -4};

// A feast dress with a cape, a flaming sword, wings and an owlet.
constexpr std::string_view FeastLook = "1:110,1,0,7,8,9;61:130,0,0,3,8,0;11:103,1,1;21:901,1,1;81:801,0,0";
// A mage's dress with two daggers, wings of ice and fireflies.
constexpr std::string_view MageLook =
    "1:301,0,0;31:302,0,0;61:0,0,0;11:104,0,0;21:903,0,0;71:701,0,0;81:801,0,0";

// The assets in use.
struct Stock {
  // Compares the table, with each name and count, and the number of living assets. Two stocks are
  // equal when both agree.
  bool operator==(const Stock&) const = default;

  // The initializers of the members do the counting, so each Stock made without arguments is a
  // picture of that moment.
  std::map<std::string, int32_t> references = AssetStatus::GetAssetReferenceCountDict();
  size_t assets = Asset::CountLiving();
};

// The assets in use, without those that have been given back.
Stock TakeStock(Tour& tour) {
  // One step lets pending destruction give its references back. Then the assets without references
  // can be deleted, and a second step lets that take effect as well.
  tour.Step();
  ObjectPool::Instance().DeleteZeroReferencedAsset();
  tour.Step();
  // The Stock is built here, after the clearing, and so it counts what is left.
  return {};
}

// As ", dyed in ff4040, ffd24a and 203890"; empty for a material that can't be dyed.
std::string DyesOf(const Material& material) {
  const auto hex = [&](std::string_view name) {
    // Rounds to the nearest of 256 steps: 0.25 * 255 is 63.75, becomes 64 and is written as 40,
    // while 1 becomes ff.
    const auto byte = [](float channel) { return static_cast<int>(std::lround(channel * 255)); };
    const Color color = material.GetColor(name);
    return fmt::format("{:02x}{:02x}{:02x}", byte(color.r), byte(color.g), byte(color.b));
  };
  // The first colour stands for all three. Asking for it here keeps hex from reading colours that
  // the material doesn't have.
  if (!material.HasProperty("_ColorR")) return "";
  return fmt::format(", dyed in {}, {} and {}", hex("_ColorR"), hex("_ColorG"), hex("_ColorB"));
}

// The creature that is dressed.
class Wearer {
 public:
  // Type, vocation and model are set before the manager gets its owner, so it meets a complete
  // creature. As the manager is declared after the creature, it is also destroyed before it.
  explicit Wearer(Tour& tour) : tour(tour) {
    creature.entityType = EntityConfig::Instance().ENTITY_TYPE_NAME_AVATAR;
    creature.vocation = 1;
    creature.actor = Take(tour, GuardRecord, InTheCamp, 145);
    manager.SetOwner(creature);
  }

  ACTActor& Model() const { return *creature.actor; }
  ACTEquipController& Equipment() const { return *Model().equipController; }

  // Takes a look as the server tells it.
  void TakeLook(std::string_view facade) {
    // The look goes in as an attribute of the creature, and the manager is not called from here.
    // So the chapter tests the whole way from a changed attribute to the clothes.
    EntityMgr::Instance().SetAttrDelegate(creature, "facade", facade);
  }
  void WaitForAssets() {
    // A look may ask for its assets in the next frame. Without this step the wait could find
    // nothing to load and end too early.
    tour.Step();
    tour.StepUntil("the assets", [] { return !AssetStatus::IsNeedLoadingAsset(); });
    // Leaves some frames after loading for the parts to be put on.
    tour.Step(10);
  }

  // All that follows is read from the scene.
  std::string Cloth() const {
    // Reads mesh and material from the renderer of the body, as in "GuardCloth in Cloth". A
    // missing material is told as "nothing".
    const auto skin = Model().boneController->GetHumanBody()->GetOwner().Get<SkinnedMeshRenderer>();
    const Ref<Material> material = skin->GetSharedMaterial();
    return fmt::format("{} in {}", skin->mesh->name, material ? material->name : "nothing");
  }
  void TellSkins() const {
    for (const Ref<SkinnedMeshRenderer>& skin : Equipment().GetSkinnedMeshRenderers()) {
      const Ref<Material> material = skin->GetSharedMaterial();
      // A renderer without a mesh or material shows nothing, and the line below reads the names of
      // both.
      if (!skin->mesh || !material) continue;
      const auto isThere = [](const Ref<Transform>& bone) { return bool(bone); };
      // Counts the bones that exist, since entries in the list may be null.
      tour.Tell("  {:8} {} on {} bones, in {}{}", skin->GetOwner().GetName(), skin->mesh->name,
                std::ranges::count_if(skin->bones, isThere), material->name, DyesOf(*material));
    }
  }
  void TellObjects() const {
    const ACTEquipController& worn = Equipment();
    // The list names its element type, so that the four parts can all be read as the
    // ACTEquipComponent they share.
    for (const ACTEquipComponent* part : std::initializer_list<const ACTEquipComponent*>{
             &worn.equipWeapon, &worn.equipWing, &worn.equipEffect, &worn.equipGuard}) {
      for (const Ref<SceneObject>& object : part->GetObjects()) {
        const Ref<SceneObject> bone = object->GetParent();
        // An object without a parent hangs on no bone. It stands free in the scene and moves after
        // its wearer.
        tour.Tell("  {:24} {}", object->GetName(), bone ? bone->GetName() : "follows him");
      }
    }
  }

  EntityCreature creature;
  EquipManager manager;

 private:
  Tour& tour;
};

void Dress(Tour& tour, Wearer& wearer, std::string_view look, std::string_view picture) {
  tour.Tell("The server says that he wears {}.", look);
  wearer.TakeLook(look);
  wearer.WaitForAssets();
  wearer.TellSkins();
  wearer.TellObjects();
  tour.TakePicture(picture);
}

void ChangeInAHurry(Tour& tour, Wearer& wearer) {
  // There is no step between the three, so the later ones arrive before the first can be finished,
  // and the last must win. They name the clothes alone; the wings and the owlet have to stay on,
  // because HideTheWing and WalkTheOwl still use them.
  for (const char* look : {"1:101,0,0", "1:301,0,0", "1:110,0,0"}) wearer.TakeLook(look);
  wearer.WaitForAssets();
  tour.Tell("He changes his clothes three times in one frame, and wears {}.", wearer.Cloth());
  Tour::Expect("the last choice", wearer.Cloth().starts_with("FeastCloth"));

  ACTEventChangeMaterial fire;
  fire.MaterialID = 1;
  fire.MaterialAnimationList = {
      {.ValueName = "_HighLight", .StartValue = 1, .EndValue = 2, .Duration = 0.5f}};
  wearer.Model().materialAnimationController->PlayMaterialAnimation(fire);
  wearer.WaitForAssets();
  tour.Tell("A spell changes his skin: {}.", wearer.Cloth());
  tour.TakePicture("spell");
  // Dresses him anew while the material of the spell is still on his skin.
  wearer.TakeLook("1:101,0,0");
  wearer.WaitForAssets();
  // Ends the spell. What comes back must be the material of the new cloth and not the one he wore
  // when the spell began.
  wearer.Model().materialAnimationController->Reset();
  tour.Tell("He changes again in its midst, and at its end he wears {}.", wearer.Cloth());
  Tour::Expect("his own material", wearer.Cloth() == "GuardCloth in Cloth");
}

void Strike(Tour& tour, Wearer& wearer) {
  const std::vector<float> light = global_params_helper::GetHighLightSetting();
  const size_t materials = Asset::CountLiving();
  wearer.Equipment().HighLight(light[0], light[1]);
  tour.Step();
  tour.TakePicture("blow");
  tour.Tell("A blow makes him {} times as bright for {} s.", light[1], light[0]);
  // The glow has to come from the existing materials. A copy made for it would raise the number of
  // living assets.
  Tour::Expect("no new material", Asset::CountLiving() == materials);
  tour.Step(10);
}

void Ride(Tour& tour, Stage& stage, Wearer& wearer) {
  const Ref<ACTActor> horse = Take(tour, HorseRecord, InTheCamp, 180);
  wearer.Model().rideController->Mount(horse);
  // The seat is reached when the animation state says so, and that takes some frames after the
  // call to Mount.
  tour.StepUntil("his seat", [&] { return StateOf(wearer.Model()) == "ride_idle"; });
  tour.Step(15);
  tour.Tell("He mounts a horse, and his weapons go to his back:");
  wearer.TellObjects();
  stage.LookAt(InTheCamp + Vector3::Up * 1.5f, 140, 6, 10);
  tour.TakePicture("mount");
  // He leaves the horse before it is given back, so that he isn't tied to a model that is gone.
  wearer.Model().rideController->Dismount();
  GiveBack(*horse);
  tour.Step();
  // PlayEquipment unpacked the weapons before the first look. Mounting packs them up, and
  // dismounting must undo that by itself.
  Tour::Expect("his weapons in his hands", !wearer.Equipment().IsPackedUp());
}

void HideTheWing(Tour& tour, Stage& stage, Wearer& wearer) {
  const auto isSeen = [&] {
    // Visibility is read two frames after the last change, so each call tells the state of its own
    // moment.
    tour.Step(2);
    return wearer.Equipment().equipWing.GetObjects().front()->GetInChildren<Renderer>()->IsVisible();
  };
  stage.LookAt(InTheCamp + Vector3::Up, 0, 5, 10);
  wearer.Equipment().SetWingShow(false);
  // Hiding and showing the whole model must not bring back the wings that were hidden by
  // themselves.
  wearer.Model().SetVisible(false);
  wearer.Model().SetVisible(true);
  // Has to be read before the wings are switched on again. The second call to isSeen, in the check
  // at the end, then sees them shown.
  const bool isHidden = !isSeen();
  wearer.Equipment().SetWingShow(true);
  tour.Tell(
      "He hides his wings, himself, and shows himself again: his wings stay hidden until he wants them.");
  Tour::Expect("the wings", isHidden && isSeen());
}

// At low quality wings have fewer details, and the cloth has another material.
void LowerTheQuality(Tour& tour, Wearer& wearer) {
  const auto countDetails = [&] {
    // The wing is fetched at each count, because the change of quality may put another object in
    // its place.
    const Ref<SceneObject> wing = wearer.Equipment().equipWing.GetObjects().front();
    return wing->GetAllInChildren<Renderer>().size();
  };
  const size_t details = countDetails();
  const std::string cloth = wearer.Cloth();
  // The setting is shared by the whole action system. Wings and cloth are then each told to follow
  // it, and the assets for that are awaited.
  ACTSystemDriver::GetInstance()->CurVisualQuality = 0;
  wearer.Equipment().equipWing.UpdateSettingType();
  wearer.Equipment().equipCloth.ChangeQuality(false);
  wearer.WaitForAssets();
  tour.Tell("At low quality {} parts of his wings are left of {}, and he wears {} in place of {}.",
            countDetails(), details, wearer.Cloth(), cloth);
  Tour::Expect("less to see", countDetails() < details && wearer.Cloth() != cloth);
}

void WalkTheOwl(Tour& tour, Stage& stage, Wearer& wearer) {
  wearer.Model().SetPosition(BehindTheHill);
  LetPlayerSteer(wearer.Model());
  tour.Step(2);
  const Ref<SceneObject> owl = wearer.Equipment().equipGuard.GetObjects().front();
  const auto distance = [&] {
    return Distance(owl->GetTransform().GetPosition(), wearer.Model().GetPosition());
  };
  float farthest = 0, top = 0;
  bool isSeen = false;
  RunTo(tour, wearer.Model(), BeforeTheHill, 5, [&] {
    farthest = std::max(farthest, distance());
    // The height is taken from the owlet and not from the runner, so a top above 3 shows that it
    // has crossed the hill as well.
    top = std::max(top, owl->GetTransform().GetPosition().y);
    const Vector3 place = wearer.Model().GetPosition();
    stage.LookAt(place + Vector3{1.5f, 1, 0}, 20, 8, 10);
    // The exchange runs when he has passed x = 30 and sets the flag as it reads it. So one picture
    // is taken, at the first such frame.
    if (place.x < 30 && !std::exchange(isSeen, true)) tour.TakePicture("hill");
  });
  tour.Tell("He runs over a hill of {:.1f} m, and his owlet is never more than {:.1f} m away.", top,
            farthest);
  Tour::Expect("a faithful owlet", top > 3 && farthest < 3.3f);
}
}  // namespace

void PlayEquipment(Tour& tour) {
  tour.ShowOnly({"no plain line"});
  Phone phone(tour);
  phone.StartPastTheBar();
  Stage stage(tour);
  stage.LoadCamp();
  // Taken with the camp loaded and before the wearer exists, so the camp is part of both stocks
  // and cancels out.
  const Stock before = TakeStock(tour);
  {
    Wearer wearer(tour);
    stage.LookAt(InTheCamp + Vector3::Up, 0, 5, 10);
    wearer.Equipment().PackUpWeapon(false);
    Dress(tour, wearer, FeastLook, "feast");
    Dress(tour, wearer, MageLook, "mage");
    ChangeInAHurry(tour, wearer);
    Strike(tour, wearer);
    Ride(tour, stage, wearer);
    HideTheWing(tour, stage, wearer);
    LowerTheQuality(tour, wearer);
    WalkTheOwl(tour, stage, wearer);
    // The manager lets go of the equipment while the model is still his. After that the model can
    // be given back.
    wearer.manager.Release();
    GiveBack(wearer.Model());
  }
  // Objects kept in the pool still hold their assets, so it is emptied before the second count.
  GameObjectPoolManager::GetInstance().Clear();
  const Stock after = TakeStock(tour);
  tour.Tell("He is gone. {} assets are in use, as before.", after.references.size());
  Tour::Expect("all assets back", after == before);
}
}  // namespace demo
