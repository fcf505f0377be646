// The camp in three builds. The cfg makes the second another game, where it is winter: with other colours,
// larger beasts and a filter over the picture. In the third it is damaged, so that one looks like the first.

#include <fmt/ranges.h>

#include <algorithm>
#include <array>

#include "act/actor/act_actor.h"
#include "demo/chapters.h"
#include "demo/game.h"
#include "platform/core/display.h"
#include "platform/picture/copies.h"
#include "platform/picture/pictures.h"
#include "platform/render/renderer.h"
#include "platform/render/terrain.h"
#include "platform/scene/scene.h"
#include "view/camera/camera_manager.h"

namespace demo {
namespace {
using namespace platform;

// Visits the same camp three times with different settings in the cfg and compares what can be
// seen. Visit starts the client, waits until the scene is at rest and returns an Appearance with
// tints, the wolf's scale and the filter. PlayReskin takes the first visit as its measure: winter
// must differ from it in every tint, in the scale and in the filter, while damaged settings must
// give exactly the same. The phone is shared, and each visit serves its own cfg before the start.
constexpr std::string_view Winter = R"({
  "colorMain": "FFFFFFFF",
  "colorShader": {"Diffuse": "E8606CFF", "Player": "FFD080FF", "VestTerrain": "F2F4FAFF1", "FakeShadow": "00000080"},
  "actorScale": {"Monster": "1.5,1.5,1.5"},
  "postEffect": {"time": "0", "dotSize": "3", "color": "C4D8FFFF", "hue": "-14", "saturation": "0.9", "value": "1"}
})";
constexpr std::string_view Damaged = R"({"colorMain": "FFFFFFFF", "actorScale": {"Monster": "large"}})";

// The tints are kept as rounded text, but the scale is compared as an exact float.
struct Appearance {
  std::array<std::string, 3> tints;  // of tents, clothes and ground
  float wolf;                        // its scale
  std::string filter;

  bool operator==(const Appearance&) const = default;
};

std::string TintOf(const Material& material) {
  const Color tint = material.GetColor("_Color");
  // Two decimals, so a red of 232 out of 255 reads 0.91. Alpha is left out, and a change in it
  // alone goes unnoticed.
  return fmt::format("({:.2f} {:.2f} {:.2f})", tint.r, tint.g, tint.b);
}

// The first renderer whose shared material has this name decides. The reference does not keep the
// material alive, so it is for use at once.
const Material& FindMaterial(std::string_view name) {
  for (const Ref<Renderer>& renderer : Scenes::FindAll<Renderer>()) {
    const Ref<Material> material = renderer->GetSharedMaterial();
    if (material && material->name == name) return *material;
  }
  throw Error("nothing is made of {}", name);
}

// The step that gives the picture other colours.
std::string DescribeFilter() {
  // The wish for pictures is switched on just for the listing below and then put back to what it
  // was.
  const bool areWanted = std::exchange(Pictures::Instance().areWanted, true);
  std::string filter = "none";
  for (const CopyStep& step :
       ListCopies(Pass::OfScreen(), Display::Instance().width, Display::Instance().height)) {
    // A step without a shader is skipped. If several steps match, the last one is described, and
    // if none does the filter stays none.
    if (step.draw.shader && step.draw.shader->name == "VestPostEffect") filter = step.ToText();
  }
  Pictures::Instance().areWanted = areWanted;
  return filter;
}

// Plays the camp's sample, and shows it from above.
Appearance Visit(Phone& phone, std::string_view setting, std::string_view picture) {
  Tour& tour = phone.tour;
  // Must come before Start, so that the client finds this setting when it asks for its cfg. An
  // empty setting leaves the element empty.
  phone.ServeCfg("common.xml", fmt::format("<VestSetting>{}</VestSetting>", setting));
  phone.Start();
  // Lives only as long as this visit, so each one boots a game of its own.
  Game game(phone, "creatures");
  game.tellsPlaces = false;
  game.Boot();
  game.WatchForOthers({"Avatar", "Monster", "Monster", "NPC"});
  // Clothes and scale are read from the models, so all five must have replaced their default ones
  // first. The test for an actor comes before the one for its model.
  game.WatchUntil("the models", [] {
    return std::ranges::all_of(std::array{"Ann", "Ben", "Wolf", "Toad", "Guard"}, [](const char* name) {
      return Find(name).actor && !Find(name).IsDefaultModel();
    });
  });
  CameraManager& manager = CameraManager::GetInstance();
  manager.SetMapCameraArgs(1);
  manager.ResetCameraInfo();
  game.WatchUntil("the end of the greeting", After(6));

  // Read only after both waits. A missing material or terrain throws here instead of giving an
  // empty tint.
  const Appearance now{.tints = {TintOf(FindMaterial("Canvas")), TintOf(FindMaterial("Cloth")),
                                 TintOf(*Scenes::FindAll<Terrain>().at(0)->material)},
                       .wolf = Find("Wolf").actor->GetBody().GetLocalScale().y,
                       .filter = DescribeFilter()};
  tour.Tell("The tints of tents, clothes and ground: {}.", fmt::join(now.tints, ", "));
  tour.Tell("The scale of the wolf: {}. The filter: {}.", now.wolf, now.filter);
  tour.TakePicture(picture);
  return now;
}
}  // namespace

void PlayReskin(Tour& tour) {
  tour.ShowOnly({"no plain line"});
  Phone phone(tour);
  const Appearance own = Visit(phone, "", "own");
  const Appearance winter = Visit(phone, Winter, "winter");
  // Every single tint has to change, so one part of the setting that has no effect is enough to
  // fail.
  for (size_t thing = 0; thing < own.tints.size(); ++thing)
    Tour::Expect("another colour", winter.tints[thing] != own.tints[thing]);
  Tour::Expect("a larger wolf", winter.wolf > own.wolf);
  Tour::Expect("a filter", winter.filter != own.filter);

  // Allowed before the visit, because the complaint is made during it.
  tour.Allow("VestSetting is damaged");
  // The word large is no scale of three numbers. The whole Appearance must then equal that of the
  // first visit, not just the wolf.
  Tour::Expect("the game's own colours and sizes", Visit(phone, Damaged, "damaged") == own);
  tour.ExpectLine("VestSetting is damaged: actorScale: Monster: ");
  // The line above has been accounted for, so a second complaint about the same setting would show
  // here.
  Tour::Expect("one line", !tour.HasLine("VestSetting is damaged"));
  // The objects are counted only after the stop, as the running client still holds its scene.
  tour.Stop();
  Tour::Expect("no object left", Object::Count() == 0);
}
}  // namespace demo
