#include "demo/game.h"

#include <fmt/ranges.h>

#include <utility>

#include "engine/core/entity/entity_mgr.h"
#include "foundation/text/format.h"
#include "loader/screens/progress_bar.h"
#include "platform/core/clock.h"
#include "platform/script/lua_state.h"
#include "resource/pool/asset_status.h"

namespace demo {
using namespace platform;

Game::Game(Phone& phone, std::string_view serverScript)
    : tour(phone.tour), servers(tour.ContentFolder()), phone(phone) {
  LuaState::Printed().Add<&Game::OnPrint>(this);
  // The port is known here because servers is built before the constructor's body runs.
  phone.ServeCfg("channel.xml", fmt::format("<LoginServer>127.0.0.1:{}</LoginServer>", servers.LoginPort()));
  servers.RunFile("login");
  servers.RunFile("battle");
  servers.RunFile(serverScript);
}

void Game::Boot() {
  // After another boot the talk of the login is held back again until a scene stands.
  isInScene = false;
  phone.Boot([this] { servers.Exchange(); });
}

void Game::WatchUntil(std::string_view what, const std::function<bool()>& isSo) {
  tour.StepUntil(what, [&] {
    servers.Exchange();
    TellMessages();
    if (tellsPlaces) TellPlaces();
    // Comes before the condition, so a problem is not passed over in the step that would end the
    // watch.
    tour.ExpectNoProblem();
    return isSo();
  });
}

void Game::WatchForPlayer(std::string_view type) {
  WatchUntil(fmt::format("the player as {}", type), [&] {
    const Ref<Entity> player = EntityMgr::Instance().CurrentEntity();
    return player && player->entityType == type;
  });
}

void Game::WatchForOthers(const std::vector<std::string>& types) {
  WatchUntil(fmt::format("beside the player [{}]", fmt::join(types, ", ")), [&] {
    EntityMgr& registry = EntityMgr::Instance();
    std::vector<std::string> others;
    for (const uint32_t id : registry.GetEntityIDs().items) {
      const Entity& entity = *registry.GetEntity(id);
      if (!registry.IsCurrentEntity(id) && !EntityMgr::IsClientEntity(entity))
        others.push_back(entity.entityType);
    }
    // The whole list must match; one entity too many or another order keeps the watch going. The
    // player is asked for as well, since an empty list of types would otherwise match before
    // anyone is there.
    return registry.CurrentEntity() && others == types;
  });
}

void Game::WatchForScene(std::string_view scene, const std::function<void()>& eachFrame) {
  const auto watch = [&](std::string_view what, const std::function<bool()>& isSo) {
    WatchUntil(what, [&] {
      if (eachFrame) eachFrame();
      return isSo();
    });
  };
  const std::string news = fmt::format("The scene {} stands.", scene);
  watch(news, [&] { return tour.HasLine(news); });
  // Takes the line out of the log, so a later visit to the same scene waits for a new one.
  tour.ExpectLine(news);
  watch("sky and light maps", [] { return !AssetStatus::IsNeedLoadingAsset(); });
  watch("her model", [] { return bool(Player().actor); });
  watch("the end of the loading screen", [] { return !ProgressBar::Instance()->IsShowing; });
}

void Game::OnPrint(std::string_view text) {
  printed.emplace_back(text);
  // Set before the talk is told, so that this very line is heard.
  if (text.starts_with("The scene ")) isInScene = true;
  TellTalk(fmt::format("  Lua: {}", text));
}

void Game::TellTalk(std::string_view text) {
  if (tellsTalk && (tellsLogin || isInScene)) tour.Tell("{}", text);
}

void Game::TellMessages() {
  for (const standin::ClientMessage& message : servers.TakeReceived()) {
    // Must be read before the new message is added. Of move, move, count_req, move, only the
    // second is left untold, yet all four are kept in read.
    const bool goesOn = !read.empty() && IsMove(read.back());
    read.push_back(message.ToString());
    if (!goesOn || !IsMove(read.back())) TellTalk(fmt::format("The server reads {}", read.back()));
  }
}

std::string Game::NameOf(const Entity& entity) {
  const auto* const creature = dynamic_cast<const EntityCreature*>(&entity);
  return creature && !creature->name.empty() ? creature->name
                                             : fmt::format("{} {}", entity.entityType, entity.id);
}

void Game::TellPlaces() {
  constexpr int FramesAtRest = 6;
  for (const uint32_t id : EntityMgr::Instance().GetEntityIDs().items) {
    const Entity& entity = *EntityMgr::Instance().GetEntity(id);
    Place& place = places[id];
    const std::string now = foundation::Format("{0}", entity.position);
    // Places are compared as text, so a movement too small to show in it counts as rest. Any other
    // movement sets the count back to 0.
    place.frames = std::exchange(place.now, now) == now ? place.frames + 1 : 0;
    // The equality makes this true once per stop, in the sixth step without a change. A stop at
    // the place told last is not repeated, and as told begins at the origin, an entity that rests
    // there from the start stays unmentioned.
    if (place.frames == FramesAtRest && std::exchange(place.told, now) != now)
      tour.Tell("{} is at {}.", NameOf(entity), now);
  }
}

std::function<bool()> After(double seconds) {
  // The end is fixed when After() is called, not at the first question, so a stored condition
  // cannot be used for a second wait.
  return [end = Clock::GameTime() + seconds] { return Clock::GameTime() >= end; };
}

// May be called only once there is a player.
EntityPlayer& Player() { return *EntityPlayer::Shared().Player; }

EntityCreature& Find(std::string_view name) {
  for (const Ref<Entity>& entity : EntityMgr::Instance().GetEntitys().GetAll()) {
    const Ref<EntityCreature> creature = entity.As<EntityCreature>();
    if (creature && creature->name == name) return *creature;
  }
  // There is no waiting here: the creature must have arrived already.
  throw Error("{} is not there", name);
}
}  // namespace demo
