#pragma once

#include <string>

#include "foundation/text/a10001.h"
#include "platform/scene/layers.h"

// The layers that the game names.
struct PhysicsLayerDefine : foundation::Names<PhysicsLayerDefine> {
  const std::string Actor = Text(11337);
  const std::string Avatar = Text(456);
  const std::string Monster = Text(11338);
  const std::string Dummy = Text(459);
  const std::string Ghost = Text(11339);
  const std::string Pet = Text(11340);
  const std::string Air = Text(11341);
  const std::string DynamicWall = Text(109);
  const std::string Wall = Text(11342);
  const std::string CameraWall = Text(535);
  const std::string UI = Text(11343);
  const std::string Terrain = Text(11344);
  const std::string Bloom = Text(11345);
  const std::string TransparentFX = Text(247);
  const std::string Trigger = Text(11346);
  const std::string SpaceAction = "SpaceAction";

  // `Layers::Unknown` where the layer table lacks the name.
  const int LAYER_ACTOR = platform::Layers::NumberOf(Actor);
  const int LAYER_UI = platform::Layers::NumberOf(UI);
  const int LAYER_CAMERA_WALL = platform::Layers::NumberOf(CameraWall);
  const int LAYER_PET = platform::Layers::NumberOf(Pet);
  const int LAYER_TERRAIN = platform::Layers::NumberOf(Terrain);
  const int LAYER_BLOOM = platform::Layers::NumberOf(Bloom);
  const int LAYER_TRANSPARENTFX = platform::Layers::NumberOf(TransparentFX);
  const int LAYER_TRIGGER = platform::Layers::NumberOf(Trigger);
  const int LAYER_GHOST = platform::Layers::NumberOf(Ghost);
  const int LAYER_WALL = platform::Layers::NumberOf(Wall);
  const int LAYER_AVATAR = platform::Layers::NumberOf(Avatar);
  const int LAYER_SPACEACTION = platform::Layers::NumberOf(SpaceAction);
};
