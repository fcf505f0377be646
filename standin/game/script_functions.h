#pragma once

#include <functional>

#include "standin/game/script.h"

namespace standin {
class Definitions;
class GameServer;
class LoginServer;
class Network;

// What the functions of the scripts act on.
struct Stage {
  const Definitions& definitions;
  LoginServer& login;
  GameServer& game;
  Network& network;
};

Script::Functions ListFunctions(const Stage& stage);
}  // namespace standin
