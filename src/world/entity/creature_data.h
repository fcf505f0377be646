#pragma once

#include <cstdint>
#include <string>

#include "platform/math/vector.h"

// What the servers tell of a creature, as far as nothing else follows from it. A creature that comes back
// from its pool begins with the defaults.
struct CreatureAttributes {
  float speed = 0, base_speed = 0;  // centimetres a second
  uint32_t state_cell = 0;          // its states, a bit for each
  uint16_t vocation = 0;            // its class; 0 is none
  std::string facade;               // its look, as `ModelEquipTools` writes and reads it
  std::string name, guild_name;
  std::string buff_allclients, buff_client;  // "id:end;id:end", on the server's clock in ms; 0 is no end
  int64_t max_hp = 0;
  int16_t cur_mp = 0, max_mp = 0;
  uint8_t faction_id = 0;
  uint8_t pk_mode = 0;
  uint16_t pk_value = 0;
  uint32_t team_id = 0;
  uint32_t server_id = 0;  // of its home
  uint32_t fabao_eid = 0;  // its treasure
  uint8_t watch_war_status = 0, tire_flag = 0, online_flag = 0;
  bool isStatic = false;  // its model doesn't move
};

enum class CreatureType { PLAYER = 1, MONSTER = 2 };

// What scripts and fights set on a creature. It stays for its next life, since the scripts aren't asked
// again.
struct CreatureSettings {
  using Vector3 = platform::Vector3;

  // Its model.
  std::string defaultLayer = "Default";  // on which it can be run into
  float Gravity = -1;                    // -1 is the usual one
  uint8_t createRoleType = 0;            // of a new character: 0 moves as one is created, others as in panels
  bool isLoadImmediately = false;        // its model doesn't wait for its turn
  bool canRelease = false;               // in the end its model goes to the pool, and isn't destroyed
  bool hasActorDeathController = false;  // its body stays for a while after its death
  bool showProjection = true;            // it has a blob shadow, while the device shows those
  bool isPreviewState = false;           // of the player: meanwhile his copy doesn't follow his look

  // Its size, in metres.
  float hitRadius = 0.5f, hitHeight = 2;
  float boxRadius = 0.5f, boxHeight = 2;

  // How it moves.
  float rotateSpeed = 0;  // in degrees a second, where it is steered like a vehicle
  bool isMovingByTouch = false;
  bool checkCrashWall = false;
  bool banBeControlled = false;  // it stays where it is, whoever wants to move it

  // Its fights.
  CreatureType creatureType = CreatureType::PLAYER;
  uint8_t clientCamp = 0;  // takes the place of `faction_id` where the client decides fights
  int32_t monsterType = 0;
  bool cantBeHit = false;
  bool aiControlling = true;
  bool isOpenAutoFightCheck = false;
  bool isCollectSing = false;   // it gathers something
  int32_t eudemonSkillId = 0;   // the skill that the server shall hear of as that of a called beast
  Vector3 pickUpSkillPosition;  // where an aimed skill shall strike

  // Of traps and thrown objects: who left it, what it is, and where it looked then.
  uint32_t castEntityId = 0;
  int32_t spawnObjectId = 0;
  Vector3 spawnEntityFace;

  // Only scripts read these.
  uint32_t assignId = 0;
  bool setFabao = false;
};

// What `FlyControl` has set last; only scripts read it. Speeds are in metres a second, heights in metres.
struct FreeFlight {
  float freeFlyRotaRate = 1;  // degrees a second
  float freeFlyHspeed = 0, freeHdeceleration = 0;
  float freeFlyVspeed = 0, freeFlyG = 0, freeFlyMinH = 0;
  float deltaHv = 0;
  float freeFlycx = 0, freeFlycy = 0, freeFlycz = 0;
  bool freeFlyEnd = false;
  bool limitCameraRotation = false;  // turned over by each call of `FlyControl`
};
