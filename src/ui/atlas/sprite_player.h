#pragma once

#include <string>
#include <vector>

#include "ui/atlas/x_icon_anim_proxy.h"

// Shows sprites of one atlas in the rectangle of its object, a new one in each frame. It waits while the
// atlas is not there yet. A name that leads to no sprite is left out, with an error line.
class SpritePlayer final : public platform::Component {
 public:
  // Once. The first one tells the atlas.
  void Play(std::vector<std::string> names);
  // Pauses it, or lets it go on.
  void SetAnimation(bool on);

 private:
  void AskForAtlas();
  void TakeAtlas(platform::Ref<platform::SceneObject> atlas);

  std::vector<std::string> spriteNameList;
  bool isAnimation = true;
  platform::Ref<XIconAnimProxy> proxy;  // once the atlas is there
};
