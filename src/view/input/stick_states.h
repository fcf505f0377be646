#pragma once

#include <cstdint>

#include "platform/core/singleton.h"
#include "platform/math/vector.h"

// What one of the sticks on the screen does. The stick, the scripts or the keyboard write it, and the last
// one wins.
struct StickState {
  static constexpr int32_t NoFinger = -1;

  // The way that the stick points in the world, as seen from the main camera, with length 1. It rises and
  // sinks only for a player who can fly. Zero while the stick rests, and without a camera.
  platform::Vector3 GetMoveDirection() const;

  platform::Vector2 direction;  // to the right and forward, of any length
  float strength = 0;           // 0 while it rests
  bool isDragging = false;
  int32_t fingerId = NoFinger;
};

// Steers the player.
struct ControlStickState : StickState {
  static ControlStickState& Instance() { return platform::Singleton<ControlStickState>(); }

  enum Zone : int32_t { Nowhere, Forward, Right, Back, Left };
  // The `Zone` to which the stick points: on the screen, or as seen by somebody who looks from the player
  // towards his target. `Nowhere` while it rests, and without a target.
  int32_t GetDirectionZone() const;
  int32_t GetSkillDirectionZone() const;
  // The ground under the mouse; zero without any.
  static platform::Vector3 GetMoveDirectionByMouse();

  bool strengthFlag = false;  // of the scripts
};

// Aims a skill at the ground.
struct SkillStickState : StickState {
  static SkillStickState& Instance() { return platform::Singleton<SkillStickState>(); }
};

// Chooses a target. Only the scripts use it.
struct LockStickState : StickState {
  static LockStickState& Instance() { return platform::Singleton<LockStickState>(); }
};

// What developers may switch off.
struct GMState {
  static GMState& Instance() { return platform::Singleton<GMState>(); }

  bool showBlood = true;
  bool showLifeBar = true;
  bool showPointingArrow = true;
  bool showName = true;
  bool showSpeech = true;
  bool showheartbeatinfo = false;  // logs the questions for the server's time
  bool staticBatching = true;
  bool openMainChatAnim = true;
  bool keyboardCtrl = true;  // the player moves by keys
  bool enableSortOrderedRender = true;
  bool enableVoiceTest = false;
  bool includeWindowsEditor = true;
};

enum class AvatarState { Normal, Battle };

// How the player's avatar is. Only the scripts use it.
struct PlayerAvatarState {
  static PlayerAvatarState& Instance() { return platform::Singleton<PlayerAvatarState>(); }

  AvatarState state = AvatarState::Battle;
  bool isPowerfully = false;
  bool isWeakly = false;
};
