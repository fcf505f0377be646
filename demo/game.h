#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "demo/phone.h"
#include "platform/core/object.h"
#include "standin/game/game_servers.h"
#include "world/entity/entity_player.h"

namespace demo {
// The sample game on a phone: once it has booted, its scripts log in at the stand-in servers. What the
// scripts print, what the servers read and where the entities come to a stop is told as it happens. Of the
// player's way the servers read many places, and only the first is told.
class Game final : public platform::Object {
 public:
  // The servers run the script of that name in content/server_scripts/.
  Game(Phone& phone, std::string_view serverScript);

  // Boots until the main script has run.
  void Boot();
  // Steps client and servers. An error in a script ends the chapter.
  void WatchUntil(std::string_view what, const std::function<bool()>& isSo);
  void WatchForPlayer(std::string_view type);
  // Watches until the servers' entities beside the player are just of these types, in the order of arrival.
  void WatchForOthers(const std::vector<std::string>& types);
  // Watches until the scene stands, with the player in it, and the loading screen has gone.
  void WatchForScene(std::string_view scene, const std::function<void()>& eachFrame = {});

  // Tells what scripts and servers say, if that is wanted now.
  void TellTalk(std::string_view text);

  // Whether the message tells the place of somebody whom the client moves.
  static bool IsMove(const std::string& message) { return message.starts_with("move("); }

  Tour& tour;
  standin::GameServers servers;
  std::vector<std::string> read;     // all that the servers have read, as "count_req(7)"
  std::vector<std::string> printed;  // by the scripts
  bool tellsTalk = true;             // what scripts and servers say
  bool tellsLogin = false;           // also before the first scene stands
  bool tellsPlaces = true;           // where everybody comes to rest

 private:
  void TellMessages();
  void TellPlaces();
  static std::string NameOf(const Entity& entity);
  void OnPrint(std::string_view text);

  Phone& phone;
  bool isInScene = false;
  struct Place {
    std::string now, told = "(0, 0, 0)";
    int frames = 0;  // for which the entity has been there
  };
  std::map<uint32_t, Place> places;
};

EntityPlayer& Player();
// True once so much game time has passed, from now on.
std::function<bool()> After(double seconds);
// The first creature with that name.
EntityCreature& Find(std::string_view name);
}  // namespace demo
